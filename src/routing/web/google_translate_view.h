#pragma once

#include "toolkit/controls/web_view.h"

// A public translation page with a text of the app filled in. It floats over the window, and shrinks to a round button
// that can be dragged. Closed, it is only transparent: the next text needs no new load.
class GoogleTranslateView : public View, public WebViewDelegate {
public:
    explicit GoogleTranslateView(const QString& text);
    ~GoogleTranslateView() override;

    void switchToMaxWithText(const QString& text);

    void tapMinus();
    void tapMax();
    void tapClose();

private:
    void drawIt();
    void drawTopBarMenus();
    void switchToMax();
    void springTo(QRectF frame, double cornerRadius, double borderWidth, Callback<> finish = {});
    void setDefaultText(const QString& text);
    void didFinishLoad(WebView& view) override;

    QString text_;
    Ref<WebView> translateView_;
    Ref<Spinner> indicator_;
    Ref<Label> btnMinus_, btnMax_, btnClose_;
    // Empty until it was first made small.
    QRectF lastMinusFrame_;
    bool isMinus_ = false;
    bool isClosed_ = false;
};
