#include "home/quick_add_cart.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/kq_img_handler.h"
#include "app/net/shop_change.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "platform/core/visit.h"
#include "platform/queues/main_queue.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "product/page/stick_bottom_cart.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/drawer/rtl_helper.h"
#include "user/kq_user.h"

namespace {

constexpr auto addToCartPath = "/index.php?com=ajax&t=addToCart";
// For so many seconds an addition waits for a slow one before it.
constexpr double longestTurn = 10;

// The shop names the new row of the cart, at times wrapped in a list or dictionary; 0 means that nothing was added.
bool namesCartRow(const Json& cartId) {
    const bool isWrapped = cartId.isList() || cartId.isDict();
    return (isWrapped ? Json(EXUtil::stripNonDigits(cartId.serialize())) : cartId).toInt() != 0;
}

}  // namespace

// One addition until the shop has answered it. It goes when it ends, and with it the sign of waiting.
struct QuickAddCart::Addition : Counted {
    ~Addition() override { overlay->hide(); }

    Json item;
    Json form;
    Ref<ProgressOverlay> overlay;
    const Weak<Visit> visit = Visit::now();
    // A login, a logout and a payment wait for it also while it waits itself.
    const Ref<Counted> change = beginChange(addToCartPath);
    bool isSent = false;
    Timer turn;
};

QuickAddCart::QuickAddCart(KelbViewController& home) : ctx(IContext::getCtx()), home_(&home) {
    Notifications::observe(Notify::quickAddCart, this, &QuickAddCart::onNotifyQuickAddCart);
    Notifications::observe(Notify::userLogout, this, &QuickAddCart::sendNext);
}

void QuickAddCart::onNotifyQuickAddCart(const Json& item) {
    Json form = item;
    form.set("device_number", ctx->user->deviceId).remove("prodInfo");
    // When she has lost patience, she does not want it twice.
    if (std::ranges::any_of(onTheirWay_, [&](const Ref<Addition>& each) { return each->form == form; }))
        return void(AlertUtils::info(KQLanguage::get("WAIT.COMPLETE")));

    const auto addition = make<Addition>();
    addition->item = item;
    addition->form = form;
    addition->overlay = isShowingRightWish() ? KQUIHandler::showHUD(home_->drawerController()->frontChild()->view())
                                             : KQUIHandler::showHUDFullScreen();
    // She may go on meanwhile.
    addition->overlay->setUserInteraction(false);
    onTheirWay_.append(addition);
    sendNext();
}

// Each after the one before it: its answer counts the whole cart, and the first begins a guest's session.
void QuickAddCart::sendNext() {
    // The next customer waits for nothing of hers.
    onTheirWay_.removeIf([](const Ref<Addition>& each) { return !each->visit; });
    if (std::ranges::any_of(onTheirWay_, [](const Ref<Addition>& each) { return each->turn.isActive(); })) return;
    const auto next = std::ranges::find_if(onTheirWay_, [](const Ref<Addition>& each) { return !each->isSent; });
    if (next != onTheirWay_.end()) send(**next);
}

void QuickAddCart::sendAll() {
    for (const Ref<Addition>& each : QList(onTheirWay_))
        if (!each->isSent) send(*each);
}

void QuickAddCart::send(Addition& addition) {
    addition.isSent = true;
    addition.turn = MainQueue::after(longestTurn, this, &QuickAddCart::sendNext);
    const auto takeReply = [this, &addition](const Json& reply) {
        end(addition);
        if (!namesCartRow(reply["cart_id"])) return void(AlertUtils::error(KQLanguage::get("CART.ADD.SOLDOUT")));
        if (!reply["qty"].isNothing()) ctx->user->shopcartNum = reply.intValueForKey("qty");
        didAdd(addition.item);
    };
    const auto refuse = [this, &addition](const Json& refusal) {
        end(addition);
        tellRefusal(refusal);
    };
    const auto tell = [this, &addition](CartRequests::Addition finding) {
        end(addition);
        tellOfAddition(addition.item, finding);
    };
    const auto look = [=, &addition] {
        CartRequests::lookForAddition(addition.item.safeString("pid"), {&addition, tell});
    };
    KQCloud::change(addToCartPath, addition.form,
                    {.done = {&addition, takeReply}, .refused = {&addition, refuse}, .unknown = {&addition, look}});
}

void QuickAddCart::end(const Addition& addition) {
    addition.overlay->hide();
    onTheirWay_.removeIf([&](const Ref<Addition>& each) { return each == &addition; });
    sendNext();
}

void QuickAddCart::tellOfAddition(const Json& item, CartRequests::Addition addition) {
    switch (addition) {
        case CartRequests::Addition::Made: return didAdd(item);
        case CartRequests::Addition::NotMade: return tellRefusal(KQCloud::errorHttpJson());
        case CartRequests::Addition::Unknown: return tellAnswerLost();
    }
}

void QuickAddCart::didAdd(const Json& item) {
    KQAnalytics::addToCart(item["prodInfo"]);
    if (item.intValueForKey("isShopcart") == 1) return Notifications::post(Notify::shopcartAddCartDone, item);

    Notifications::post(Notify::cartProdsDirty, item);
    if (isShowingRightWish() || (TextUtil::isNotEmpty(item.safeString("image_url")) && !flyToCart(item)))
        showAddedCartMessage();
}

// No when the screen on top has no cart to fly to.
bool QuickAddCart::flyToCart(const Json& item) {
    const QString picture = KQImgHandler::changeImgSizeKey(item["image_url"], "grid");
    const QString accessories = item.safeString("accProdImgs");
    const Ref<ViewController> top = ctx->rootNavController->top();
    if (const auto productPage = top.as<ProdDetailNewViewController>()) {
        productPage->aniGoodToCart(picture, accessories);
        return true;
    }
    const auto cart = top->view()->viewWithTag(StickBottomCart::viewTag).as<StickBottomCart>();
    if (cart) cart->aniGoodToCart(picture, accessories, item);
    return bool(cart);
}

void QuickAddCart::showAddedCartMessage() {
    home_->updateTopShopcartNum();
    AlertUtils::showMessage(KQLanguage::get("ONE.ITEM.ADDED"), 2);
}

// Right to left the wishes stand on the left.
bool QuickAddCart::isShowingRightWish() const {
    const Ref<DrawerController> drawer = home_->drawerController();
    return drawer && drawer->openSide() == (RTLHelper::isRTL() ? DrawerSide::Left : DrawerSide::Right);
}
