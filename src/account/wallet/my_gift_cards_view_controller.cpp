/*
 * Lists the customer's gift cards as tickets, for two uses. Opened plainly, each ticket carries a
 * "COPY" or "USED" label, and a tap on a usable card copies its code and says so. Opened through
 * withSelectMode, the labels are left out and the tap hands the code to onSelGiftCode and leaves
 * the screen. isUsed decides both how a ticket looks and how far a tap on it goes.
 */
#include "account/wallet/my_gift_cards_view_controller.h"

#include "account/wallet/ticket_table.h"
#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "checkout/coupons/coupon_look.h"
#include "platform/device/pasteboard.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/drawer/rtl_helper.h"

SCREEN(MyGiftCardsViewController);

namespace {

bool isUsed(const Json& card) {
    return card.intValueForKey("is_use") == 1;
}

}  // namespace

Ref<MyGiftCardsViewController> MyGiftCardsViewController::withSelectMode() {
    const auto screen = make<MyGiftCardsViewController>();
    // renderCell and didSelect both read the mode, so it is set before the caller gets the screen.
    screen->isSelectMode_ = true;
    return screen;
}

void MyGiftCardsViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Gift_Cards");
    setNaviTitle(KQLanguage::get("MY.GIFT.CARDS"));
    const auto list = containerView()->addSubview(make<TicketTable>(
        containerView()->bounds(), *this, PagedRows::Request(this, &MyGiftCardsViewController::askPage),
        TicketTable::Draw(this, &MyGiftCardsViewController::renderCell)));
    list->showEmpty = [] {};
    list->onSelect = {this, &MyGiftCardsViewController::didSelect};
    list->loadFirstPage(PagedRows::Wait::PageLoading);
}

Ref<CloudFuture> MyGiftCardsViewController::askPage(int page, const Finish& finish) {
    // Page 1 is asked for without any parameters; page 2 sends "page" as 2.
    return httpGet("/index.php?com=customer&t=getGiftcards", page == 1 ? Json::dict() : Json{{"page", page}}, finish);
}

void MyGiftCardsViewController::renderCell(View& row, const Json& card) {
    const CouponLook::Ticket ticket = CouponLook::addBlankTicket(row, isUsed(card));
    ticket.addHeading(10, 24, "b24", card.safeString("gift_amount"));
    ticket.addHeading(40, 20, "b14",
                      format("%@ : %@", KQLanguage::get("ORDER.OVER"), card.safeString("min_order_amount")));
    ticket.addSmallPrint(card.safeString("card_code"));
    // The expiry date and the action label share this line, 5 below the box.
    const double y = ticket.box->bottom() + 5;
    ticket.addFootnote(
        {5, y, ticket.box->width(), 25},
        format("%@:%@", KQLanguage::get("EXPIRE.DATE"), RTLHelper::dateAfterCaption(card.safeString("expired"))));
    if (!isSelectMode_) {
        const auto action = ticket.card->addLabel({0, y, 0, 25}, "b12,white,#e0b768,2,center",
                                                  KQLanguage::get(isUsed(card) ? "USED" : "COPY"));
        if (isUsed(card)) action->setBackground({0xc8, 0xc8, 0xc8});
        // The order matters: the width comes from the text, is then raised to at least 60, and
        // only the final width lets the label end flush with the box.
        action->fitWidth(6);
        action->setWidth(std::max(60.0, action->width()));
        action->setRight(ticket.box->right());
    }
    // Comes last, so that the action label is mirrored along with the rest.
    ticket.card->rtlChilds();
}

void MyGiftCardsViewController::didSelect(const Ref<Record>& card) {
    const QString code = card->json.safeString("card_code");
    Pasteboard::setText(code);
    // The code of a used card has been copied by now, but the tap gives no message and chooses
    // nothing.
    if (isUsed(card->json)) return;
    if (!isSelectMode_) return void(AlertUtils::ok(format(KQLanguage::get("LABEL.MYCOUPON.COPYED"), code)));
    // Without a receiver the screen stays open, and the code is only on the pasteboard.
    if (!onSelGiftCode) return;
    onSelGiftCode(code);
    if (const auto stack = navigationController()) stack->pop();
}
