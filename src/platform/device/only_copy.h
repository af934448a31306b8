#pragma once

#include <QFile>
#include <QLocalServer>

#include "platform/device/application_delegate.h"

// Sees to it that one copy of the app runs on a set of folders: two would overwrite each other's files. A later start
// hands its link or push to the running copy, through a socket that only the same user can reach.
class OnlyCopy {
public:
    OnlyCopy();

    // No while another copy runs; waits that long for its end.
    bool claim(int patienceMilliseconds = 0);
    // After a failed claim. Waits until the running copy has taken them, and answers whether it has.
    bool handOver(const LaunchOptions& options) const;

    // In the running copy, on the main thread.
    Callback<void(const LaunchOptions&)> onLaterStart;

private:
    bool isOtherRunning();
    void accept();

    const QString socket_;
    QFile lock_;
    // Where no lock can be had, as on a disk that can't be written.
    QLocalServer name_;
    QLocalServer server_;
};
