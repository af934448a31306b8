/*
 * Runs the cart screen: it loads the cart, shows its lines with the bar below or an empty page,
 * and follows changes made elsewhere. The first answer draws the page, so table_ and bar_ are null
 * until then. Later the data comes in two ways: load fetches the whole cart and hands it to
 * takeLoadedCart, while a posted cart state is merged by onNotifyCartProdsState. Both replace
 * cart_, then the rows, and end in showState, which reads the table. isDataDirty_ and isLoading_
 * keep it to one load at a time, which repeats until its answer is current.
 */
#include "cart/page/cart_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "cart/cart_look.h"
#include "cart/cart_requests.h"
#include "cart/empty/cart_no_data_view.h"
#include "cart/page/cart_bottom_bar.h"
#include "cart/page/cart_notice_banner.h"
#include "cart/page/cart_table.h"
#include "cart/saved/save_later_handler.h"
#include "platform/queues/main_queue.h"
#include "routing/route_handler.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/view/reading_direction.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kq_ui_handler.h"
#include "user/currency/currency_handler.h"
#include "user/session_renewal.h"

SCREEN(CartViewController);

namespace {

constexpr double iconSlot = 44;

// The slot takes the taps and is larger than the picture: 44 against 30 or 22 points.
Ref<View> addBarIcon(View& icons, const char* identifier, const QString& picture, double side) {
    const auto slot = icons.addSubview(make<View>(QRectF(0, 0, iconSlot, iconSlot)));
    slot->setIdentifier(identifier);
    slot->addIcon(picture, side, 0);
    return slot;
}

void removeLines(const QStringList& cartIds) {
    const Ref<ProgressOverlay> hud = KQUIHandler::showHUDFullScreen();
    // The overlay stays up until the request calls back. The callback holds a bare pointer and
    // names the overlay itself as its owner.
    CartRequests::removeAll(cartIds, {hud, [hud = hud.get()] { hud->hide(); }});
}

}  // namespace

void CartViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent(CartLook::page);
    setNaviTitle(KQLanguage::get("PAGE.TITLE.SHOPCART"));
    topNavBar()->setNavigationTitleAlignLeft();
    // No load starts here, so table_ stays null, and the methods that can run in that state test
    // for it.
    if (isInitByRestoration()) return;

    // Observed before the first load, so that a change during it marks the cart dirty and the load
    // repeats.
    for (const char* change : {Notify::cartProdsReload.name, Notify::cartProdsDirty.name, Notify::userLogined.name,
                               Notify::reloadIndex.name})
        Notifications::observe(QString(change), this, &CartViewController::follow);
    // drawPage must run first, as takeLoadedCart fills the table and the bar. The observers added
    // after it use table_ without a test, so they too have to wait for it.
    loadPage({this, &CartViewController::load}, [this](const Json& reply) {
        drawPage();
        takeLoadedCart(reply);
        if (!table_->lines().isEmpty()) addNotice(cart_.json["notics"].at(0));
        observeNotifications();
        SaveLaterHandler::checkSaveLaterFirstTime(this);
    });
}

void CartViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    // Null when the screen first appears, where viewDidLoad has already begun the load. From then
    // on each return loads the cart again.
    if (!table_) return;
    reloadDatas(false, true);
    CurrencyHandler::initExchangeRate();
}

void CartViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    renewal_.replaceIfOutdated(*this, [] { return make<CartViewController>(); });
}

void CartViewController::doBackPrev() {
    CartLook::log("Navi_Back");
    KelbViewController::doBackPrev();
}

void CartViewController::drawPage() {
    addBarIcons();
    // The bar comes first because the table ends at its upper edge.
    bar_ = containerView()->addSubview(make<CartBottomBar>(cart_));
    table_ = containerView()->addSubview(make<CartTable>(QRectF(0, 0, bar_->width(), bar_->y())));
    PullToRefresh::attach(table_, {this, [this] {
                                       CartLook::log("Pull_Reload");
                                       reloadDatas(false, false);
                                   }});
}

void CartViewController::addBarIcons() {
    const Ref<View> strip = topNavBar()->navigationBar();
    const auto icons = strip->addSubview(make<View>(QRectF(strip->width() - 98, 0, 2 * iconSlot, iconSlot)));
    icons->rtlToParent();
    wishIcon_ = addBarIcon(*icons, "CartTopWish", "ic_wish2", 30);
    wishIcon_->onTap(this, [] {
        CartLook::log("Navi_Wish");
        RouteHandler::openWishListRight();
    });
    deleteIcon_ = addBarIcon(*icons, "CartTopDelete", "ic_shoppingcart_delete", 22);
    deleteIcon_->onTap(this, &CartViewController::tapRemoveSelected);
    placeInReadingDirection(*deleteIcon_, {iconSlot, 0, iconSlot, iconSlot});
}

void CartViewController::addNotice(const Json& notice) {
    if (!CartNoticeBanner::isWanted(notice)) return;
    const auto banner = containerView()->addSubview(make<CartNoticeBanner>(notice));
    // The table gives up at its top what the banner takes: a banner of 50 above a bar at 600
    // leaves it 550. With y at 0 it has the full height again.
    const auto beginTableAt = [this](double y) { table_->setFrame({0, y, table_->width(), bar_->y() - y}); };
    beginTableAt(banner->bottom());
    // This callback is kept in the banner itself, so it holds a bare pointer: a Ref would make the
    // banner keep itself alive.
    banner->onClose = {this, [beginTableAt, banner = banner.get()] {
                           const auto slideAway = [&] {
                               banner->setBottom(0);
                               beginTableAt(0);
                           };
                           animate(0.3, slideAway, {banner, [banner] { banner->removeFromSuperview(); }});
                       }};
}

void CartViewController::observeNotifications() {
    Notifications::observe(Notify::cartProdsState, this, &CartViewController::onNotifyCartProdsState);
    Notifications::observe(Notify::refreshCartCell, this, [this](const Json& row) { table_->reloadLine({row}); });
    Notifications::observe(Notify::saveLaterMoved, this, &CartViewController::onNotifySaveLaterMovedToCart);
}

void CartViewController::onNotifySaveLaterMovedToCart() {
    reloadDatas(true, true);
}

void CartViewController::onNotifyRightWishShowed(const QString& shown) {
    if (shown == u"0" && table_) reloadDatas(true, true);
}

// Under another screen she sees none of it, and coming back loads anyway. One change can be told several times. A page
// that could not be loaded has its own way to try again.
void CartViewController::follow() {
    isDataDirty_ = true;
    // Posted, so that several notices in a row cause one load: the first call to run clears the
    // flag through load, and the others find it false.
    MainQueue::post(this, [this] {
        if (isDataDirty_ && table_ && isInFront(this)) reloadDatas(true, false);
    });
}

// A late answer must not undo what has changed meanwhile, here or elsewhere.
void CartViewController::load(const Finish& finish) {
    // Cleared before the request leaves, so whatever sets it from here on is newer than the answer
    // to come.
    isDataDirty_ = false;
    isLoading_ = true;
    const auto isOutdated = [this, changes = CartRequests::changesSeen()] {
        return isDataDirty_ || changes != CartRequests::changesSeen();
    };
    httpGet(CartRequests::loadPath, [=, this](const Json& reply) {
        // Only a good answer is thrown away and asked for again. A failure goes to finish even
        // when it is outdated, so a broken connection does not lead to endless requests.
        // isLoading_ stays true through the repeats.
        if (reply.isOK() && isOutdated()) return load(finish);
        // The flag falls before finish runs, so a reload that finish sets off is not turned away.
        const auto end = [=, this](const Json& answer) {
            isLoading_ = false;
            finish(answer);
        };
        // A failure or a cart with lines is taken as it is. An empty cart is believed only after
        // the session was checked: a renewed session loads again, an unanswered check becomes an
        // error, and otherwise the empty reply stands.
        if (!reply.isOK() || CartJson{reply.result().toDict()}.rows().count() > 0) return end(reply);
        // So is a guest's cart.
        SessionRenewal::check({this, [=, this](SessionRenewal::Finding finding) {
                                   if (finding == SessionRenewal::Finding::Renewed || isOutdated()) return load(finish);
                                   end(finding == SessionRenewal::Finding::Unanswered ? KQCloud::errorHttpJson()
                                                                                      : reply);
                               }});
    });
}

// During a load this only marks the cart dirty. The overlay and the scrolling asked for here are
// then dropped, and the load under way repeats with its own finish.
void CartViewController::reloadDatas(bool showsHUD, bool scrollsToBottom) {
    // What is under way begins again by itself.
    if (isLoading_) return (void)(isDataDirty_ = true);
    const Weak<ProgressOverlay> hud = showsHUD ? showHUDContainer() : nullptr;
    load([=, this](const Json& reply) {
        if (hud) hud->hide();
        // She may have pulled the list while it loaded anyway.
        PullToRefresh::of(table_)->stop();
        if (!reply.isOK()) return (void)AlertUtils::error(reply.errorMsg());
        // Counted before takeLoadedCart replaces the rows. Going from 5 lines to 6 scrolls to the
        // last one; from 1 to 3 does not, since the count must also be above 3.
        const int before = int(table_->lines().size());
        takeLoadedCart(reply);
        const int count = int(table_->lines().size());
        // What is new stands last. After any other change she goes on where she was.
        if (scrollsToBottom && count > std::max(before, 3))
            table_->scrollToRow(count - 1, ScrollPosition::Bottom, true);
    });
}

void CartViewController::takeLoadedCart(const Json& reply) {
    CrashHandler::log(reply.result().serialize());
    cart_ = {reply.result().toDict()};
    // setRows and not merge, because a full load also brings the order of the lines.
    table_->setRows(cart_.rows());
    bar_->onCartProds(cart_);
    showState();
}

void CartViewController::onNotifyCartProdsState(const Json& reply) {
    // A reply without a cart in it leaves the present one as it is.
    if (!reply["result"].isDict()) return;
    cart_ = {reply["result"]};
    table_->merge(cart_.rows());
    showState();
    // A guest's cart is empty too.
    if (table_->lines().isEmpty()) SessionRenewal::check();
}

void CartViewController::showState() {
    // Judges by the table's lines, so the rows must be set before.
    table_->lines().isEmpty() ? showMeNoData() : showMeTheItems();
    CartRequests::announceCount(cart_.kq_cart_total_num());
}

void CartViewController::showMeNoData() {
    // Also takes away an earlier empty page, so a second call in a row does not stack two of them.
    showLinesAndBar(false);
    noDataView_ = containerView()->addSubview(make<CartNoDataView>());
}

void CartViewController::showMeTheItems() {
    showLinesAndBar(true);
}

void CartViewController::showLinesAndBar(bool shown) {
    if (const Ref<View> earlier = std::exchange(noDataView_, nullptr)) earlier->removeFromSuperview();
    for (const Ref<View>& view : QList<Ref<View>>{table_, bar_, deleteIcon_}) view->setAlpha(shown ? 1 : 0);
    // Without the delete icon the wish icon moves into its slot, from 0 to 44 in reading
    // direction, and leaves no gap at the edge.
    placeInReadingDirection(*wishIcon_, {shown ? 0 : iconSlot, 0, iconSlot, iconSlot});
}

// A line that was unticked a moment ago still counts as selected until the shop has answered.
void CartViewController::tapRemoveSelected() {
    CartLook::log("Navi_Remove");
    // Further taps while the requests settle are ignored, otherwise each would bring up its own
    // question.
    if (!std::exchange(waitsToRemove_, true))
        CartRequests::whenSettled({this, &CartViewController::askToRemoveSelected});
}

// A link in another language may have replaced this screen by the time of the answer.
void CartViewController::askToRemoveSelected() {
    waitsToRemove_ = false;
    // Read only now, when cart_ holds the shop's answer to the latest ticks. The question keeps
    // this copy, so a cart that changes while it is open does not change what gets removed.
    const QStringList ids = getAllSelectedCartId();
    if (ids.isEmpty() || !view()->window()) return;
    Alert::show("", KQLanguage::get("CART.DELETE.CONFIRM"), KQLanguage::get("CANCEL"), {KQLanguage::get("REMOVE")},
                [ids](int choice) {
                    CartLook::log(choice == 1 ? "Navi_Remove_Popup_Confirm" : "Navi_Remove_Popup_Cancel");
                    if (choice == 1) removeLines(ids);
                });
}
