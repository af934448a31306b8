#pragma once

#include "routing/web/floating_web_page.h"

// A public translation page with a text of the app filled in. It floats over the window, and shrinks to a round button
// that can be dragged. Closed, it is only transparent: the next text needs no new load.
class GoogleTranslateView : public FloatingWebPage {
public:
    explicit GoogleTranslateView(const QString& text);
    ~GoogleTranslateView() override;

    // No after a failed load, and once a change of the language has taken it from the window.
    bool isOfUse() const { return superview() && !hasFailed_; }
    void switchToMaxWithText(const QString& text);

    void tapMinus();
    void tapMax();
    void tapClose();

private:
    void drawIt();
    void drawTopBarMenus();
    void switchToMax();
    void setDefaultText(const QString& text);
    void didArrive(WebView& view, const QString& host) override;
    void didFinishLoad(WebView& view) override;
    void didFailLoad(WebView&, const WebError& error) override { hasFailed_ |= error.code != WebError::cancelled; }

    QString text_;
    // Of another site, to which the page or a frame in it has led.
    Ref<Label> site_;
    bool isMinus_ = false;
    bool isClosed_ = false;
    bool hasFailed_ = false;
};
