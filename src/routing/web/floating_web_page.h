#pragma once

#include "toolkit/web/web_view.h"

class Label;
class Spinner;

// A web page that floats over the screens, and shrinks to a round button that can be dragged. When it does which, and
// what its three buttons look like, is left to the subclass.
class FloatingWebPage : public View, public WebViewDelegate {
protected:
    static constexpr double buttonSide = 44;
    static constexpr QRectF cornerButton{0, 0, buttonSide, buttonSide};
    static constexpr QColor buttonGray{0xaa, 0xaa, 0xaa};

    FloatingWebPage();

    static QRectF closeButtonFrame();
    static Ref<Label> addButton(View& parent, const char* identifier, char16_t glyph, const Action& action,
                                int size = 16, QColor color = buttonGray);
    // A spinner stands in for the page until it is revealed.
    void addPage(QRectF frame, QPointF spinnerCenter);
    void hidePage();
    void revealPage(const Callback<>& finish);

    // To where the round button was last remembered; the first time to the lower left.
    void shrink();
    void rememberIconPlace() { lastIconFrame_ = frame(); }
    void grow();
    void shrinkIntoCloseButton(const Callback<>& finish);
    // Before each of these movements.
    virtual void endTyping() { endEditing(); }

    Ref<WebView> webView_;
    Ref<Label> btnMinus_, btnMax_, btnClose_;

private:
    void springTo(QRectF frame, double cornerRadius, double borderWidth, Callback<> finish = {});

    Ref<Spinner> indicator_;
    QRectF lastIconFrame_;
};
