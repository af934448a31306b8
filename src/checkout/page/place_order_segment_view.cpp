/*
 * Gives the blocks of the place-order page their common ground. From construction on, a block
 * listens for the record the page announces, keeps it, and then calls the hook in which a subclass
 * refreshes what it shows. The free functions build small pieces and add them to the parent they
 * are given.
 */
#include "checkout/page/place_order_segment_view.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "toolkit/controls/html_label.h"
#include "ui/style/decoration.h"

PlaceOrderSegmentView::PlaceOrderSegmentView() : View({0, 0, double(Decoration::screenWidth()), 0}) {
    Notifications::observe(Notify::placeOrderState, this,
                           [this](const Json& record) { onNotifyPlaceOrderState({record}); });
}

void PlaceOrderSegmentView::drawIt() {
    setHeight(addLabel({0, 0, width(), 50}, "12,black", format("%@ not implement", className()))->height());
}

void PlaceOrderSegmentView::onNewPlaceOrderJson() {
    IContext::debugLog("override me");
}

Ref<View> PlaceOrderSegmentView::addHeader(const QString& icon, const QString& title, QSizeF iconSize) {
    const auto header = addSubview(make<View>(QRectF(0, 0, width(), 45)));
    addIconBox(*header, {0, 0, 40, 45}, icon, iconSize);
    header->addLabel({40, 0, 0, 45}, "b16,black,fitWidth", title);
    header->addLineDown();
    return header;
}

void PlaceOrderSegmentView::onNotifyPlaceOrderState(const PlaceOrderRecord& record) {
    // An empty record neither replaces the one held nor reaches the hook, so the block goes on
    // showing the last real order.
    if (record.isNothingToPay()) return;
    // Stored first, because the hook takes no argument and reads the record from here.
    record_ = record;
    onNewPlaceOrderJson();
}

Ref<View> addIconBox(View& parent, QRectF box, const QString& icon, QSizeF iconSize) {
    const auto holder = parent.addSubview(make<View>(box));
    const auto picture = holder->addSubview(make<View>(QRectF({}, iconSize)));
    picture->setImg(icon);
    // In the holder's own coordinates: a 22 by 22 icon in a 40 by 45 box lands at 9, 11.5.
    picture->setCenter(holder->bounds().center());
    return holder;
}

Ref<HtmlLabel> addHtmlLabel(View& parent, QRectF frame, const Style& style, const QString& html) {
    const auto label = parent.addSubview(make<HtmlLabel>(frame));
    label->setHtml(html);
    label->setCss(style);
    return label;
}

Ref<View> drawGrayBand(View& parent) {
    const auto band = parent.addSubview(make<View>(QRectF(0, 0, parent.width(), 10)));
    band->setCss("#page");
    band->addLineUp();
    return band;
}
