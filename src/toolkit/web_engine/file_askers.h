#pragma once

#include <QPointer>
#include <QUrl>

#include "toolkit/web_engine/engine_page.h"

// Which page has asked for a file. The engine itself ends the app when it is asked about one that has gone.
class FileAskers {
public:
    void add(const QUrl& url, EnginePage& page);
    // Nothing once she has left it.
    EnginePage* of(const QUrl& file) const;

private:
    // The newest first.
    QList<std::pair<QUrl, QPointer<EnginePage>>> askers_;
};
