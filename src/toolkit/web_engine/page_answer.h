#pragma once

#include <QUrl>

#include "platform/core/ref.h"
#include "toolkit/web/web_view.h"

// Whether a page still owes the screen the answer to something that has gone out from it, such as the form with which
// she pays. Only the page that comes of that is one, wherever it was redirected, or led on by a page that only says to
// wait. Once anything else has taken its place, or a second one has gone out, no page can answer any more.
class PageAnswer : public Counted {
public:
    bool isOwed() const { return debt_ != None; }

    // Before the screen is asked about an address. The page is about to be left for it: by her, where she has just
    // tapped there, or by itself.
    void leave(bool isHers);
    // Or a load is redirected there, which may be that of the answer.
    void follow(bool isAnswer) { isNext_ = isAnswer; }

    // While it is asked: what comes of that is to be an answer.
    void await(const QUrl& url);
    // The same of a frame in the page. What comes there nobody tells, but then it leads the whole page on. What a page
    // only shows there, such as terms, counts where it is an answer itself: a bank may tell the shop by it.
    void awaitInFrame(WebNavigation kind);

    // Afterwards: the app itself takes the address, and loads nothing.
    void takeNext();
    // Or it begins to load. Whether that is to bring the answer.
    bool begin();
    // What had gone out before is given up. What has taken its place may still bring the last word.
    void lose();

    // Another document stands in the page.
    void arrive(bool isAnswer) { document_ = isAnswer ? Answer : Other; }
    // The screen has read it.
    void read(WebAnswer answer);
    // The page was a window over this one, and has closed.
    void takeOver(const PageAnswer& window);
    void settle() { debt_ = None; }

private:
    enum Debt { None, Owed, Lost } debt_ = None;
    // It is the answer, or would be if it said anything, or a frame in it is to bring that.
    enum Document { Other, Answer, Silent, WithFrame } document_ = Other;
    // Of what the screen is asked about.
    bool isNext_ = false;
    bool isHers_ = false;
    // What was sent last.
    QUrl url_;
    double sentAt_ = 0;
};
