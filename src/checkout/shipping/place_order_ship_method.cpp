/*
 * Shows how one parcel is shipped and lets the customer change it where the record has at least
 * two methods. The constructor draws the chosen line, drawOptions puts the other methods in a
 * clipped box below it, and expandShipContainer opens or closes that box by its height and has the
 * page stack its parts again. A choice is shown at once and then sent to the shop. order_ is not
 * touched meanwhile, so the old method can be put back from it.
 */
#include "checkout/shipping/place_order_ship_method.h"

#include <numbers>

#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "checkout/page/order_wishes.h"
#include "checkout/page/place_order_segment_view.h"
#include "checkout/shipping/shipment_handler.h"
#include "platform/queues/clock.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"
#include "user/language/language_handler.h"

namespace {

constexpr double doubleClickSeconds = 0.4;

}  // namespace

PlaceOrderShipMethod::PlaceOrderShipMethod(const SplitOrder& order, const Weak<PlaceOrderDelegate>& page)
    : View({0, 0, double(Decoration::screenWidth()), 0}), order_(order), page_(page) {
    // Only the English word is short enough to stand beside the method.
    const bool isEnglish = LanguageHandler::isLangEn();
    if (isEnglish) addLabel({10, 10, 70, 20}, "14,black", KQLanguage::getColon("LABEL.SHOPCART.SHIPPING"));
    const double textX = isEnglish ? 80 : 10;
    chosen_ = addHtmlLabel(*this, {textX, 0, width() - textX - 20, 50}, "14,black,line0", {});
    chosen_->setIdentifier("Shipment-" + order.warehouse());

    // Has to come before showChosen, which sets the arrow's height and the box's place. With fewer
    // than two methods both stay null and no tap is wired.
    if (const auto shipments = order.shipments(); shipments.size() >= 2) drawOptions(shipments, textX);
    showChosen(order.defaultShipName());
    setHeight(chosen_->bottom());
    rtlChilds();
}

// The parcel's note, if there is one, goes in red under the text of each method, chosen or not.
QString PlaceOrderShipMethod::htmlOf(const QString& shipmentText) const {
    const QString html = ShipmentHandler::translateHtmlColorForShipment(shipmentText);
    const QString note = order_.shipmentNote();
    return note.isEmpty() ? html : html + format("<br><font color='#ff0000'>%@</font>", note);
}

void PlaceOrderShipMethod::drawOptions(const QList<SplitOrder::Shipment>& shipments, double textX) {
    arrow_ = UIUtil::addArrowDown20Center(this);
    arrow_->setAlpha(1);
    options_ = addSubview(make<View>(QRectF(0, 0, width(), 0)));
    options_->setClips(true);
    for (const SplitOrder::Shipment& shipment : shipments) {
        if (shipment.code == order_.defaultShip()) continue;
        // Rows stack inside a box of height 0, so they stay clipped until a tap opens it.
        const auto row = options_->addSubview(make<View>(QRectF(0, options_->lastSubviewBottom(), width(), 0)));
        row->setIdentifier("Shipment-" + order_.warehouse() + u'-' + shipment.code);
        addHtmlLabel(*row, {textX, 10, chosen_->width(), 20}, "14,black,line0,htmlFitHeight", htmlOf(shipment.text));
        row->resizeHightToFitSubviews(10);
        row->addLine(0, textX)->setWidth(width() - textX - 10);
        row->onTap(this, [this, shipment] { tapOrderShipmentChange(shipment); });
        row->rtlChilds();
    }
    onTap(this, &PlaceOrderShipMethod::tapOrderShipment);
}

void PlaceOrderShipMethod::tapOrderShipment() {
    // A height of 0 is what marks the box as closed; there is no separate flag.
    const bool opens = options_->height() == 0;
    // The second half of a double click does not close it again.
    if (!opens && Clock::monotonic() - openedAt_ < doubleClickSeconds) return;
    // Opened at 10.0 s, a tap at 10.3 s is ignored and one at 10.5 s closes the box.
    if (opens) openedAt_ = Clock::monotonic();
    expandShipContainer(opens);
}

void PlaceOrderShipMethod::showChosen(const QString& shipmentText) {
    chosen_->setHtml(htmlOf(shipmentText));
    // The 20 is spare room around the text. Texts differ in height, so the arrow and the box below
    // are adjusted after it.
    chosen_->setHeight(chosen_->sizeThatFits(chosen_->size()).height() + 20);
    if (!options_) return;
    arrow_->setHeight(chosen_->height());
    options_->setY(chosen_->bottom());
}

void PlaceOrderShipMethod::expandShipContainer(bool open) {
    animate(0.3, [&] {
        // The order matters: this view's height is read from the box's new bottom, and the page is
        // told only after that.
        options_->setHeight(open ? options_->lastSubviewBottom() : 0);
        arrow_->setTransform(Transform::turned(open ? std::numbers::pi : 0));
        setHeight(options_->bottom());
        if (page_) page_->reorderFlows();
    });
}

void PlaceOrderShipMethod::tapOrderShipmentChange(const SplitOrder::Shipment& shipment) {
    showChosen(shipment.text);
    expandShipContainer(false);

    // Until the page has the new record, what it had before holds.
    const Callback<> showConfirmed(this, [this] {
        // order_ still holds the old record, so this undoes the preview.
        showChosen(order_.defaultShipName());
        expandShipContainer(false);
    });
    const auto endWaiting = [showConfirmed, hud = showPageHUD(page_)] {
        hud->hide();
        showConfirmed();
    };
    // The key is worked out now, so the handler needs nothing from this view.
    const auto didChange = [key = SplitOrder::choiceKey(order_.warehouse(), "shipcode")] {
        OrderWishes::didChange(key);
    };
    const OrderChange change{.always = endWaiting,
                             .refused = [](const Json& refusal) { AlertUtils::alert(refusal.errorMsg()); },
                             .changed = didChange};
    KQCloud::change("/index.php?com=shopcart&t=setCartShipment",
                    {{"warehouse", order_.warehouse()}, {"shipcode", shipment.code}}, change.of(page_));
}
