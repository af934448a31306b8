#pragma once

#include "toolkit/web/web_view.h"

// What a web view needs of a page in the engine. Only for the web view's own classes.
class WebPage {
public:
    virtual ~WebPage() = default;

    virtual void loadAddress(const QUrl& url, const HttpHeaders& headers, WebNavigation kind, WebWish wish) = 0;
    virtual void loadInstead(const QUrl& url) = 0;
    virtual void loadFile(const QString& path, const QString& anchor) = 0;
    virtual void loadText(const QString& html, const QUrl& base, bool isPageOfBase) = 0;
    virtual void loadAgain(const Callback<>& orElse) = 0;
    virtual void stopLoading() = 0;
    // Back (-1) or forward (1).
    virtual bool canMoveInHistory(int step) const = 0;
    virtual void moveInHistory(int step) = 0;
    // A PDF, where she says. It is not asked for again as the answer to a form.
    virtual void savePdf() = 0;
    virtual void run(const QString& script, Callback<void(const Json&)> completion) = 0;

    virtual bool isUnderWay() const = 0;
    virtual bool isBlank() const = 0;
    virtual int errorStatus() const = 0;
    virtual QUrl shownUrl() const = 0;
    // Empty for a page without one, where the engine would name its address.
    virtual QString ownTitle() const = 0;

    virtual double zoom() const = 0;
    virtual void setZoom(double zoom) = 0;
    virtual bool isZoomedByHer() const = 0;
};

// The view's page, and over it the windows that have been opened there.
class WebWindows {
public:
    virtual ~WebWindows() = default;

    virtual QWidget* widget() = 0;
    virtual WebPage& front() const = 0;
    virtual bool leaveWindow() = 0;
    virtual void awaitAnswer() = 0;
    virtual bool awaitsAnswer() const = 0;
    virtual void readAnswer(WebAnswer answer) = 0;

    virtual bool takeTap() = 0;
    virtual void endAlerts() = 0;
    virtual void setIndicators(bool shown) = 0;
    virtual void renewCookies() = 0;

    // After each new picture of a page.
    Listeners<> onPaint;
};
