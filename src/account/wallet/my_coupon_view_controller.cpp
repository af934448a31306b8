/*
 * Shows three coupon lists in one table, switched by segments. A change of segment sets
 * currentList_ and loads from the first page; askPage sends that number as the filter. Only when a
 * first page has come does takePage copy it to shownList_, which renderCell goes by, so the old
 * rows keep their look while the new list is loading. A tapped ticket goes to copyCode, whichever
 * list it is in.
 */
#include "account/wallet/my_coupon_view_controller.h"

#include "account/wallet/ticket_table.h"
#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "checkout/coupons/coupon_look.h"
#include "promotions/hot_coupons_view_controller.h"
#include "toolkit/controls/segments.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_layout.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/right_tag_view.h"

SCREEN(MyCouponViewController);

namespace {

double tagWidthFor(const QString& text) {
    // A text 70 wide gets a tag of 90; one of 30 gets the least width, 60.
    return std::max(60.0, textSize(text, Font::bold(12)).width() + 20);
}

Ref<View> addCornerTag(View& card, QColor color, const QString& text) {
    const double width = tagWidthFor(text);
    const auto tag = card.addSubview(make<RightTagView>(QRectF(card.width() - width, 100, width, 25), color, text));
    tag->rtlToParent();
    return tag;
}

void tapUseCates(const Json& categories) {
    QStringList names;
    for (const Json& category : categories) names.append(category.safeString("name"));
    AlertUtils::alert(format("%@:\n%@", KQLanguage::get("COUPON.LIMIT.CATES"), names.join(u'\n')));
}

void renderCellForUnused(View& row, const Json& coupon) {
    // A coupon without categories gets no tag. For the others addTicket is told the same width
    // that addCornerTag will use.
    if (coupon.safeArray("cateInfos").count() == 0) return void(CouponLook::addTicket(row, coupon));
    const QString title = KQLanguage::get("MENU.CATE");
    addCornerTag(*CouponLook::addTicket(row, coupon, tagWidthFor(title)), {0xe0, 0xb7, 0x68}, title)
        ->onTap([categories = coupon["cateInfos"]] { tapUseCates(categories); });
}

void renderCellForUsed(View& row, const Json& coupon) {
    const CouponLook::Ticket ticket = CouponLook::addBlankTicket(row, true);
    ticket.describe(coupon);
    ticket.addExpiry(coupon);
    // Comes before the corner tag is added, because the tag mirrors itself and would otherwise be
    // turned twice.
    ticket.card->rtlChilds();
    // Expired coupons are drawn here too, so the tag depends on the coupon's own is_used, which
    // has to be the text "1".
    if (coupon["is_used"].isText() && coupon["is_used"].toText() == u"1")
        addCornerTag(*ticket.card, {0xd8, 0xd8, 0xd8}, KQLanguage::get("USED"));
}

void copyCode(const Ref<Record>& coupon) {
    copyAndTell(coupon->json.safeString("change_coupon_code"));
}

}  // namespace

void MyCouponViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("My_Coupons");
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.MYCOUPON"));
    addRightMenu(KQLanguage::get("HOT"), [this] { viewHotCoupons(); });

    const Ref<View> page = containerView();
    tabs_ = page->addSubview(
        make<Segments>(QStringList{KQLanguage::get("UNUSED"), KQLanguage::get("USED"), KQLanguage::get("EXPIRED")},
                       QRectF(10, 10, page->width() - 20, 30)));
    tabs_->setTint(ShopLook::accent);
    tabs_->setSelectedIndex(0);
    // Invisible until takePage gets a first page.
    tabs_->setAlpha(0);
    tabs_->onChange = {this, &MyCouponViewController::onSegChange};

    tvCoupons_ = page->addSubview(make<TicketTable>(page->bounds().adjusted(0, 40, 0, -10), *this,
                                                    PagedRows::Request(this, &MyCouponViewController::askPage),
                                                    TicketTable::Draw(this, &MyCouponViewController::renderCell)));
    tvCoupons_->showEmpty = [] {};
    // Set before the first load, whose answer has to reach takePage for the segments to appear.
    tvCoupons_->onPage = {this, &MyCouponViewController::takePage};
    tvCoupons_->onSelect = &copyCode;
    tvCoupons_->loadFirstPage(PagedRows::Wait::PageLoading);
}

Ref<CloudFuture> MyCouponViewController::askPage(int page, const Finish& finish) {
    Json params{{"filter", currentList_}, {"sort", "1"}};
    // exchange gives back the former value: the very first request of the screen goes out without
    // a page, and each later one carries it, even when it asks for page 1 of another list.
    if (std::exchange(hasAsked_, true)) params.set("page", page);
    return httpGet("/index.php?com=customer&t=coupon", params, finish);
}

void MyCouponViewController::onSegChange(int index) {
    // Segments count from 0 and filters from 1, so the third segment, index 2, asks for filter 3.
    currentList_ = index + 1;
    tvCoupons_->loadFirstPage(PagedRows::Wait::Hud);
}

void MyCouponViewController::takePage(const PagedList::Page& page) {
    // Further pages belong to the list that is already shown, so the scroll position and the style
    // stay as they are.
    if (!page.isFirst) return;
    // Has to change before the reload below, which draws the rows by it.
    shownList_ = currentList_;
    tabs_->setAlpha(1);
    tvCoupons_->scrollTo({0, 0}, false);
    tvCoupons_->reload();
}

void MyCouponViewController::renderCell(View& row, const Json& coupon) {
    shownList_ == unusedList ? renderCellForUnused(row, coupon) : renderCellForUsed(row, coupon);
}

void MyCouponViewController::viewHotCoupons() {
    if (const auto stack = navigationController()) stack->push(make<HotCouponsViewController>());
}
