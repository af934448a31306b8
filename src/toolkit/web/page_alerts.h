#pragma once

#include <QPointer>
#include <memory>

#include "toolkit/overlays/alert.h"

class QDialog;

// The messages of one web page: one at a time, and no more than three until the customer taps the page. They end with
// it.
class PageAlerts : public Counted {
public:
    ~PageAlerts() override;

    // Returns once she has read it, as long as there is a desktop: until then a browser's page goes nowhere.
    void show(QWidget& page, const QString& site, const QString& message);
    // In a dialogue of the desktop, which answers in place: whether she said yes. She may change `answer` first.
    bool ask(QWidget& page, const QString& site, const QString& message, QString* answer = nullptr);
    // The same for a file to be saved: the path that she has chosen, or an empty text.
    QString askForPlace(QWidget& page, const QString& site, const QString& folder, const QString& name);
    void pageTapped() { turnsTaken_ = 0; }

private:
    bool takeTurn();
    void showNext();

    struct Message {
        QString site, text;
    };
    QList<Message> waiting_;
    Weak<Alert> shown_;
    // While one is shown. Its end lets the page go on.
    std::unique_ptr<QObject> pause_;
    QPointer<QDialog> question_;
    int turnsTaken_ = 0;
};
