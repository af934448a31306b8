/*
 * Shows the balance of points above a paged list of coupon offers and exchanges points for an
 * offer. A balance takes one path: takeBalance writes it from a page or an exchange reply to the
 * user and posts userPointsUpdate, and showBalance then reads it from there. A tap on an offer
 * leads through a confirmation to the request, and when its outcome stays unknown, the first page
 * is loaded anew.
 */
#include "account/points/points_exchange_view_controller.h"

#include "account/points/points_history_view_controller.h"
#include "account/wallet/ticket_table.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "checkout/coupons/coupon_look.h"
#include "platform/core/saturated.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/style/shrunk_to_fit.h"
#include "user/kq_user.h"

SCREEN(PointsExchangeViewController);

namespace {

constexpr double balanceHeight = 84;

int priceOf(const Json& offer) {
    return offer.intValueForKey(Assumed::field("offerPoints"));
}

// Takes the new balance from a page of offers as well as from an exchange. A record that doesn't
// mention points leaves the old balance standing. The user is written before the post, because
// observers read the balance from there.
void takeBalance(const Json& record) {
    if (!record.has("points")) return;
    IContext::getCtx()->user->userPoints = record.intValueForKey("points");
    Notifications::post(Notify::userPointsUpdate);
}

// Uses the user, notifications and an alert but nothing of the screen, so it can run after that
// has gone. The saturated sum keeps the count of coupons from overflowing.
void takeCoupon(const Json& reply) {
    KQUser& user = *IContext::getCtx()->user;
    user.userCoupons = saturatedSum<int>(user.userCoupons, 1);
    takeBalance(reply.result());
    Notifications::post(Notify::couponPointsChange, reply.result());
    AlertUtils::ok(KQLanguage::get("POINTS.EXCHANGED"));
}

}  // namespace

void PointsExchangeViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("POINTS.EXCHANGE"));
    drawBalance();
    offers_ = containerView()->addSubview(
        make<TicketTable>(containerView()->bounds().adjusted(0, balanceHeight, 0, 0), *this,
                          PagedRows::pagesOf(*this, Assumed::path("pointsOffers")),
                          TicketTable::Draw(this, &PointsExchangeViewController::drawOffer)));
    offers_->removeFooter();
    offers_->enablePull();
    offers_->onPage = [](const PagedRows::Page& page) { takeBalance(page.reply); };
    // Observed before the first page is asked for, so that the balance it brings is not missed.
    Notifications::observe(Notify::userPointsUpdate, this, &PointsExchangeViewController::showBalance);
    offers_->loadFirstPage(PagedRows::Wait::PageLoading);
}

// The left half holds the balance, the right half the way to the history, whose text ends 35
// before the edge to leave room for the arrow. The closing showBalance fills in the balance known
// so far, until the shop sends a newer one.
void PointsExchangeViewController::drawBalance() {
    const auto block = containerView()->addSubview(make<View>(QRectF(0, 0, containerView()->width(), balanceHeight)));
    block->setCss("#page");
    const double half = block->width() / 2;
    block->addLabel({15, 14, half - 15, 18}, "13,#soft", KQLanguage::get("MY.POINTS"));
    balance_ = block->addLabel({15, 34, half - 15, 38}, "b30,#accent");
    balance_->setIdentifier("PointsBalance");
    block->addLabel({half, 0, half - 35, balanceHeight}, "13,#soft,right,line2", KQLanguage::get("POINTS.HISTORY"));
    block->addArrow();
    block->addLineDown();
    block->rtlChilds();
    block->onTap(this, [this] {
        if (const auto stack = navigationController()) stack->push(make<PointsHistoryViewController>());
    });
    showBalance();
}

void PointsExchangeViewController::showBalance() {
    balance_->setText(QString::number(ctx->user->userPoints));
}

void PointsExchangeViewController::drawOffer(View& row, const Json& offer) {
    const CouponLook::Ticket ticket = CouponLook::addBlankTicket(row, false);
    ticket.describe(offer);
    const double y = ticket.box->bottom() + 5;
    // The button is fitted to its text and then set against the right edge of the box, since the
    // price needs its final x. With the button at 250, the price runs from 5 to 245.
    const auto button =
        ticket.card->addLabel({0, y, 0, 25}, "b12,white,#accent,2,center", KQLanguage::get("POINTS.REDEEM"));
    button->fitWidth(14);
    button->setRight(ticket.box->right());
    button->setIdentifier("Exchange-" + offer.safeString(Assumed::field("offerId")));
    // The handler keeps its own copy of the offer, as the reference is good only for this call.
    button->onTap(this, [this, offer] { askToExchange(offer); });
    ticket.card->addLabel({5, y, button->x() - 10, 25}, "b13,#5d574b",
                          format("%i %@", priceOf(offer), KQLanguage::get("KQ.POINTS")));
    ticket.card->rtlChilds();
}

void PointsExchangeViewController::askToExchange(const Json& offer) {
    AlertUtils::confirm(format(KQLanguage::get("POINTS.CONFIRM"), priceOf(offer), offer.safeString("coupon_name")),
                        {this, [this, offer] { exchange(offer); }});
}

// The points are spent also when the customer leaves meanwhile, so the request outlives the screen.
void PointsExchangeViewController::exchange(const Json& offer) {
    const QString idField = Assumed::field("offerId");
    // Holds the recount as a Callback bound to the screen instead of a bare this, because the
    // answer may come after the screen has gone.
    const auto lookAgain = [countAnew = Callback<>(this, &PointsExchangeViewController::countAnew)] {
        tellAnswerLost();
        countAnew();
    };
    const QString id = offer.safeString(idField);
    KQCloud::change(Assumed::path("pointsExchange"), {{idField, id}},
                    {.done = &takeCoupon,
                     .refused = tellRefusal,
                     .unknown = lookAgain,
                     .always = [hud = showHUD()] { hud->hide(); },
                     .onceFor = id});
}

// Until the shop has said what is left, there is nothing to exchange points for: they may be spent already.
void PointsExchangeViewController::countAnew() {
    // The first page renews the balance too, through onPage.
    offers_->loadFirstPage(PagedRows::Wait::Hud);
}
