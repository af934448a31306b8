#pragma once

#include "toolkit/overlays/alert.h"

// The messages of one web page: one at a time, and no more than three until the customer taps the page. They end with
// it.
class PageAlerts : public Counted {
public:
    ~PageAlerts() override;

    void show(const QString& site, const QString& message);
    // For a question that the desktop asks instead. It counts as a message.
    bool takeTurn();
    void pageTapped() { turnsTaken_ = 0; }

private:
    void showNext();

    struct Message {
        QString site, text;
    };
    QList<Message> waiting_;
    Weak<Alert> shown_;
    int turnsTaken_ = 0;
};
