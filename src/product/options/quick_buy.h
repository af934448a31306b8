#pragma once

#include "toolkit/view/view.h"

class Record;

// The button of a product card or row that opens the option selector without the product page.
class QuickBuy : public View {
public:
    // Half as wide as a card, with the word for "buy".
    QuickBuy();
    // For rows: the cart alone. With any colour it is tinted and gives way to the spinner.
    explicit QuickBuy(QRectF frame, QColor iconColor = {});
    static Ref<QuickBuy> cardNew();
    static Ref<QuickBuy> prodInTopic(const Json& product, QRectF frame);

    void setCellProd(const Ref<Record>& product, const Ref<ViewController>& screen);
    // While its owner lives, a tap goes there instead.
    void setTapHandler(const Callback<void(const Ref<Record>& product)>& handler) { tapHandler_ = handler; }

    enum class Look { Half, Card, Topic, Row, TintedRow };
    QuickBuy(Look look, QRectF frame);

private:
    void drawIt();
    void tapQuickBuy();
    void setWaiting(bool isWaiting);

    Look look_;
    Ref<Record> product_;
    Callback<void(const Ref<Record>&)> tapHandler_;
};
