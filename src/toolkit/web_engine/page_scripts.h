#pragma once

#include <QString>
#include <map>

#include "platform/core/callback.h"
#include "platform/json/json.h"
#include "platform/queues/busy.h"

class QWebEnginePage;

// The scripts of one page: those that each of its documents gets as it begins, and those that the app runs in it.
class PageScripts : public Counted {
public:
    PageScripts(QWebEnginePage& page, bool isForPayment);
    ~PageScripts() override { giveUp(); }

    // Absent for a script that throws or answers nothing, and when its document has gone.
    void run(const QString& script, Callback<void(const Json&)> completion);
    // None that still waits will get an answer from the page.
    void giveUp() { answer(last_); }

    // A window into which its opener writes has no document of its own. Answers whose it is then.
    void readyBlankWindow(Callback<void(const QUrl& writer)> completion);

    // The engine has no signal for a new document, so each one says its origin on its console.
    Callback<void(const QUrl& origin)> onArrival;
    // It has been read to its end.
    Callback<> onRead;
    // The first of it that can be seen.
    Callback<> onShown;
    // It is about to lead on, and does so for a tap of hers.
    Callback<> onTapLeadsOn;
    // Nor does the engine ask about a frame whose text stands in the page. A sandbox takes its origin.
    Callback<> onNamelessFrame;
    void hear(const QString& consoleMessage) const;

private:
    struct Waiting {
        Callback<void(const Json&)> completion;
        Busy busy{"web script"};
    };

    void answer(int last, const Json& value = {});

    QWebEnginePage& page_;
    // The page's own scripts cannot know it.
    const QString password_;
    std::map<int, Waiting> waiting_;
    int last_ = 0;
};
