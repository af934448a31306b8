#pragma once

#include "checkout/page/place_order_delegate.h"
#include "checkout/page/place_order_record.h"
#include "toolkit/view/view.h"

class HtmlLabel;

// A block of the place-order page. It is drawn once, and follows every record that the page announces.
class PlaceOrderSegmentView : public View {
public:
    // As wide as the screen, without a height.
    PlaceOrderSegmentView();

    // Called by the owner once it has set the delegate.
    virtual void drawIt();

    const PlaceOrderRecord& record() const { return record_; }
    Json placeOrderJson() const { return record_.json; }
    void setPlaceOrderJson(const Json& json) { record_ = {json}; }
    Weak<PlaceOrderDelegate> delegate() const { return delegate_; }
    void setDelegate(const Weak<PlaceOrderDelegate>& delegate) { delegate_ = delegate; }

protected:
    virtual void onNewPlaceOrderJson();

    // The title row at the top, 45 high and not yet mirrored, with a line below it.
    Ref<View> addHeader(const QString& icon, const QString& title, QSizeF iconSize = {22, 22});

private:
    void onNotifyPlaceOrderState(const PlaceOrderRecord& record);

    PlaceOrderRecord record_;
    Weak<PlaceOrderDelegate> delegate_;
};

// A picture of the app in the middle of a box, which is added to the parent.
Ref<View> addIconBox(View& parent, QRectF box, const QString& icon, QSizeF iconSize);
Ref<HtmlLabel> addHtmlLabel(View& parent, QRectF frame, const Style& style, const QString& html);
// The grey band, 10 high, with which a block ends. The parent stacks it.
Ref<View> drawGrayBand(View& parent);
