/*
 * Runs the screen where points or a coupon are applied to the order. A paged list of tickets has
 * the entry fields as its header; a typed code, a tapped ticket and a number of points end in
 * apply, which sends the change and, on success, tells the opener and closes. Codes picked on the
 * hot-coupon and gift-card screens only land in the field. A login or a change of points loads the
 * list again and refreshes the header.
 */
#include "checkout/coupons/place_order_use_coupon_view_controller.h"

#include "account/wallet/my_gift_cards_view_controller.h"
#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "app/util/text_util.h"
#include "cart/cart_requests.h"
#include "checkout/coupons/coupon_chooser_header.h"
#include "checkout/coupons/coupon_look.h"
#include "checkout/page/order_wishes.h"
#include "promotions/hot_coupons_view_controller.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/base/paged_table.h"

namespace {

constexpr auto listPath = "/index.php?com=customer&t=coupon";
constexpr int questionCircleIcon = 84;

// A tap only closes an open keyboard, and a second tap on a coupon only lets go of it.
class UsableCouponTable : public PagedTable {
public:
    using PagedTable::PagedTable;

protected:
    // With row 3 selected, a tap on it deselects it and returns false, so onSelect does not run;
    // the next tap on it applies the coupon again.
    bool willSelectRow(TableView&, IndexPath path) override {
        if (KQUIHandler::isKeyboardShowing()) {
            endEditing();
            return false;
        }
        if (selectedRow() != path) return true;
        deselect(path, true);
        return false;
    }
    void didSelectRow(TableView&, IndexPath path) override { onSelect(rowAt(path)); }
};

}  // namespace

void PlaceOrderUseCouponViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Coupon_Select");
    setNaviTitle(KQLanguage::get("COUPON.POINTS"));
    addRightMenuWithIcon(questionCircleIcon, [this] { viewCouponHelp(); })->setIdentifier("CouponHelp");
    // The list comes before the header, which is hung into it, and the first page is asked for
    // last, because its reply writes the balance into header_.
    drawList();
    drawHeader();
    tableView_->loadFirstPage(PagedRows::Wait::PageLoading);
    Notifications::observe(Notify::userLogined, this, &PlaceOrderUseCouponViewController::onLogin);
}

void PlaceOrderUseCouponViewController::drawList() {
    // Page 1 goes out with the filter alone; page 3 sends page "3", filter 1 and sort "1".
    const auto request = [this](int page, const Finish& finish) {
        const Json further = {{"page", QString::number(page)}, {"filter", 1}, {"sort", "1"}};
        return httpGet(listPath, page == 1 ? Json{{"filter", 1}} : further, finish);
    };
    tableView_ = containerView()->addSubview(
        make<UsableCouponTable>(containerView()->bounds(), *this, PagedRows::Request(this, request)));
    tableView_->setIdentifier("CouponList");
    tableView_->setSeparator({});
    tableView_->setRowHeight(CouponLook::ticketRowHeight);
    // A cell may still hold the ticket of another coupon, which has to go before the new one is
    // drawn.
    tableView_->setCell<Cell>([](Cell& cell, const Ref<Record>& coupon) {
        cell.setSelectionStyle(Cell::SelectionStyle::None);
        cell.content()->removeAllSubviews();
        CouponLook::addTicket(*cell.content(), coupon->json);
    });
    // Without coupons of her own the customer still has the fields.
    tableView_->showEmpty = [] {};
    // Only a first page that has arrived sets the balance; after a failure the header keeps what
    // it showed.
    tableView_->onPage = {this, [this](const PagedRows::Page& page) {
                              if (page.isFirst && !page.failed())
                                  header_->setBalance(page.reply.intValueForKey("total_point"));
                          }};
    // Passing the code through the field gives a tapped ticket the same path as a typed code,
    // including the stop when the code is empty.
    tableView_->onSelect = {this, [this](const Ref<Record>& coupon) {
                                header_->setCode(coupon->json.safeString("change_coupon_code"));
                                tapUseInputCoupon();
                            }};
}

void PlaceOrderUseCouponViewController::drawHeader() {
    header_ = make<CouponChooserHeader>(PlaceOrderRecord{cartJson_});
    header_->onUsePoints = {this, &PlaceOrderUseCouponViewController::tapUsePoints};
    header_->onUseCode = {this, &PlaceOrderUseCouponViewController::tapUseInputCoupon};
    header_->onHotCoupons = {this, &PlaceOrderUseCouponViewController::viewHotCoupons};
    header_->onGiftCards = {this, &PlaceOrderUseCouponViewController::viewGiftCards};
    tableView_->setHeaderView(header_);
    Notifications::observe(Notify::couponPointsChange, this,
                           &PlaceOrderUseCouponViewController::onNotifyCouponAndPointsChanged);
}

void PlaceOrderUseCouponViewController::onNotifyCouponAndPointsChanged(const Json& change) {
    header_->setBalance(change.intValueForKey("points"));
    // The HUD is up before the request starts, since the capture is evaluated first. When the
    // reply is a failure, the present rows stay.
    httpGet(listPath, {{"sort", "1"}}, [this, hud = showHUD()](const Json& reply) {
        hud->hide();
        reply.isOK() ? tableView_->setRows(reply.rows()) : AlertUtils::alert(reply.errorMsg());
    });
}

// A guest has logged in, perhaps on the way to her gift cards. Points and coupons are now those of the account.
void PlaceOrderUseCouponViewController::onLogin() {
    // The first page brings the new balance, but the most points for this order come from the
    // checkout record, hence the second request. If that fails, the old limit stays without a
    // message.
    tableView_->loadFirstPage(PagedRows::Wait::PageLoading);
    httpGet(CartRequests::checkoutPath, [this](const Json& reply) {
        if (reply.isOK() && header_) header_->setMostPoints(PlaceOrderRecord{reply.result()}.usePointsMax());
    });
}

// A missing number gets a message, whereas tapUseInputCoupon passes over an empty code in silence.
void PlaceOrderUseCouponViewController::tapUsePoints() {
    view()->endEditing();
    if (TextUtil::isEmpty(header_->points())) return void(AlertUtils::error(KQLanguage::get("MSG.NEED.POINTS.NUM")));
    apply("setCartPoints", {{"points", header_->points()}}, onUsedPoints_);
}

void PlaceOrderUseCouponViewController::tapUseInputCoupon() {
    const QString code = header_->code();
    if (TextUtil::isEmpty(code)) return;
    view()->endEditing();
    apply("setCartCoupon", {{"coupon_code", code}, {"clearCode", "0"}}, [this, code] { onUsed_(code); });
}

// There are three ends. Success tells the opener first and then closes; a refusal alerts and
// leaves the screen open for another try; a lost answer closes without calling onApplied, since it
// is not known whether the change was made.
void PlaceOrderUseCouponViewController::apply(const QString& action, const Json& fields, const Finish& onApplied) {
    const auto close = [this, onApplied](const Json& reply) {
        onApplied(reply);
        popIfOnTop(*this);
    };
    // The order shows whether the shop has taken it.
    const auto showOrder = [this] {
        tellAnswerLost();
        popIfOnTop(*this);
    };
    // Whatever becomes of it, also if she leaves before: the order is loaded anew.
    OrderWishes::didChange(PlaceOrderRecord::savingsKey);
    change("/index.php?com=shopcart&t=" + action, fields,
           {.done = close,
            .refused = [](const Json& refusal) { AlertUtils::alert(refusal.errorMsg()); },
            .unknown = showOrder,
            .always = [hud = showHUDContainer()] { hud->hide(); }});
}

// Choosing a coupon there just fills the field; nothing is sent until she uses the code here.
void PlaceOrderUseCouponViewController::viewHotCoupons() {
    const auto screen = HotCouponsViewController::withSelectMode();
    screen->setOnSelCoupon({header_, &CouponChooserHeader::setCode});
    if (const auto stack = navigationController()) stack->push(screen);
}

void PlaceOrderUseCouponViewController::viewGiftCards() {
    const auto screen = MyGiftCardsViewController::withSelectMode();
    screen->onSelGiftCode = {header_, &CouponChooserHeader::setCode};
    RouteHandler::loginThenGoToVC(screen);
}

void PlaceOrderUseCouponViewController::viewCouponHelp() {
    if (const auto stack = navigationController()) stack->push(WebViewController::withLocalHtml("Pay-2"));
}
