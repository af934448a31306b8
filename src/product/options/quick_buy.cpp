/*
 * Draws a buy button in one of five looks and, on a tap, fetches the product's JSON and opens the
 * option selector with it. The look given at construction decides both what is drawn and how
 * waiting is shown. A tap goes to the tap handler if there is one; otherwise it takes the app-wide
 * isQuickBuying flag, and further taps on such buttons do nothing until the reply clears it.
 */
#include "product/options/quick_buy.h"

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "platform/device/device.h"
#include "platform/json/record.h"
#include "product/options/quick_option_selector_view_controller.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/pictures/image_view.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/labels/kelb_label.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/style/decoration.h"

namespace {

constexpr QColor ink(0x4d, 0x54, 0x5a);

// The width is halved in whole numbers: a card of 175 gives a button 87 wide that starts at 87.
QRectF secondHalfOfCard() {
    const int half = IContext::getCtx()->envs->prodCardWidth / 2;
    return QRectF(half, 0, half, 33);
}

}  // namespace

QuickBuy::QuickBuy(Look look, QRectF frame) : View(frame), look_(look) {
    setIdentifier("QuickBuy");
    onTap(this, &QuickBuy::tapQuickBuy);
    drawIt();
}

QuickBuy::QuickBuy() : QuickBuy(Look::Half, secondHalfOfCard()) {}

// Only the validity of iconColor counts here. The tinted look is drawn in ink whatever the colour
// is.
QuickBuy::QuickBuy(QRectF frame, QColor iconColor)
    : QuickBuy(iconColor.isValid() ? Look::TintedRow : Look::Row, frame) {}

Ref<QuickBuy> QuickBuy::cardNew() {
    return make<QuickBuy>(Look::Card, QRectF(40, 20, 40, Device::current().isPad() ? 75 : 60));
}

Ref<QuickBuy> QuickBuy::prodInTopic(const Json& product, QRectF frame) {
    const auto button = make<QuickBuy>(Look::Topic, frame);
    button->product_ = make<Record>(product);
    return button;
}

// A button that gets another product during a request stops spinning, but the request goes on and
// the app's flag stays set until its reply.
void QuickBuy::setCellProd(const Ref<Record>& product, const Ref<ViewController>&) {
    product_ = product;
    if (isHasRunningSpin()) setWaiting(false);
}

void QuickBuy::drawIt() {
    const auto addCart = [this](double x, double y) {
        return addSubview(make<ImageView>(QRectF(x, y, 17, 14), Image::named("quickcart.png")));
    };
    const auto addWord = [this](QRectF frame, const Style& style, const QString& key) {
        const auto word = addSubview(make<KelbLabel>(frame));
        word->setCss(style);
        word->setLangableText(key);
    };
    const QPointF centred((width() - 17) / 2, (height() - 14) / 2);
    switch (look_) {
        case Look::Half: {
            // The cart never starts left of 12. A width of 87 gives 8, so 12 is taken and the word
            // starts at 30; a width of 100 gives 15 and 33.
            const double left = addCart(std::max(12, int(width() - 70) / 2), 8)->x() + 18;
            return addWord({left, 1, width() - left, 30}, {10, ink, "center"}, "BUY");
        }
        case Look::Card: return addCart(11.5, 43)->setTint(ink);
        case Look::Topic:
            setBackground({0xff, 0xf7, 0xea});
            border(Decoration::hairline(), {0xff, 0xe2, 0xcb}, 4);
            return addWord(bounds(), "13,#af9d8e,center", "BUY.NOW");
        case Look::Row: addCart(centred.x(), centred.y()); return;
        case Look::TintedRow: return addCart(centred.x(), centred.y())->setTint(ink);
    }
}

void QuickBuy::tapQuickBuy() {
    // This stands before the check for a product, so the handler can be called with none.
    if (tapHandler_) return tapHandler_(product_);
    KQAnalytics::logEvent("Quick_Buy");
    if (!product_ || !product_->json.isDict()) return;
    RecommendTracker::sharedInstance()->increaseCateRanksCountGCD(product_->json["cate_id"].toText(), TrackBuy);
    // exchange() reads and sets the flag in one step. A tap that finds it set ends here, though it
    // has already been counted above.
    if (IContext::getCtx()->state->isQuickBuying.exchange(true)) return;

    setWaiting(true);
    // No owner: the app's flag must be cleared also when the button has gone.
    const auto finish = [button = Weak<QuickBuy>(this), screen = Weak<ViewController>(controller()),
                         asked = product_](const Json& reply) {
        // Cleared before anything can return, or a failed reply would block the taps that follow.
        IContext::getCtx()->state->isQuickBuying = false;
        if (button) button->setWaiting(false);
        if (!reply.isOK()) {
            AlertUtils::error(reply.errorMsg());
            return;
        }
        const Json product = reply.result();
        // Its cell may show another product by now.
        if (button && button->product_ == asked) button->product_ = make<Record>(product);
        // By now she may be about to pay.
        if (!isBare(screen.ref())) return;
        const auto selector = make<QuickOptionSelectorViewController>(product["options"], product);
        PopWinHandler::popFromBottomCareStatusBar(selector, selector->dialogHeight());
    };
    KQCloud::getProdJson(product_->json.kq_productId(), finish);
}

void QuickBuy::setWaiting(bool isWaiting) {
    // Only the tinted row hides its subviews while it waits, so only there do they have to be
    // brought back.
    if (!isWaiting) return look_ == Look::TintedRow ? removeSpinAndShowSubs() : removeSpin();
    switch (look_) {
        case Look::Card: addSpinWithMask(Qt::white, 20); break;
        case Look::TintedRow: addSpinAndHideSubs(); break;
        case Look::Row: addSpinWithMask(Qt::white); break;
        case Look::Half:
        case Look::Topic: addSpinWithMask({0xf2, 0xf6, 0xf9}); break;
    }
}
