#include "promotions/hot_coupons_view_controller.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "checkout/coupons/coupon_look.h"
#include "reviews/prod_questions_view_controller.h"
#include "search/search_handler.h"
#include "toolkit/lists/cell.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/errands.h"
#include "ui/base/paged_table.h"

SCREEN(HotCouponsViewController);

namespace {

constexpr auto couponForumId = "9";
constexpr int searchIcon = 2;
constexpr double questionsRowHeight = 44;

}  // namespace

Ref<HotCouponsViewController> HotCouponsViewController::withSelectMode() {
    const auto screen = make<HotCouponsViewController>();
    screen->isSelectMode_ = true;
    return screen;
}

void HotCouponsViewController::viewDidLoad() {
    PromotionScreen::viewDidLoad();
    setNaviTitle(KQLanguage::get("HOT.COUPONS"));
    addRightMenuWithIcon(searchIcon, [this] { ctx->searchHandler->show(); });
    const auto list = addTable(PagedRows::pagesOf(*this, Assumed::path("hotCoupons")), questionsRowHeight);
    list->setRowHeight(CouponLook::ticketRowHeight);
    list->idOf = [](const Json& coupon) { return coupon.safeString("change_coupon_code"); };
    list->setCell<Cell>({this, &HotCouponsViewController::drawCoupon});
    list->onSelect = {this, &HotCouponsViewController::tapCoupon};
    addQuestionsRow();
    loadList();
}

void HotCouponsViewController::addQuestionsRow() {
    const auto row =
        containerView()->addSubview(make<View>(QRectF(0, 0, containerView()->width(), questionsRowHeight)));
    row->setBackground(Qt::white);
    row->addLabel({10, 0, row->width() - 50, row->height()}, "14,#ink", KQLanguage::get("COUPON.QUESTIONS"));
    row->addArrow();
    row->rtlChilds();
    row->addLineDown();
    row->onTap(this, [this] {
        if (const auto stack = navigationController())
            stack->push(ProdQuestionsViewController::withForumId(couponForumId));
    });
}

void HotCouponsViewController::drawCoupon(Cell& cell, const Ref<Record>& coupon) {
    cell.setSelectionStyle(Cell::SelectionStyle::None);
    cell.content()->removeAllSubviews();
    const Ref<View> ticket = CouponLook::addTicket(*cell.content(), coupon->json);
    if (isSelectMode_ || !coupon->json.safeBool(Assumed::field("hotCouponIsApplied"))) return;

    const auto remove = ticket->addLabel({0, 10, 0, 28}, "12,#accent,center,2,{#accent:1}", KQLanguage::get("REMOVE"));
    remove->fitWidth(16);
    remove->setRight(ticket->width() - 10);
    remove->rtlToParent();
    remove->onTap(this, &HotCouponsViewController::tapRemove);
}

void HotCouponsViewController::tapCoupon(const Ref<Record>& coupon) {
    const QString code = coupon->json.safeString("change_coupon_code");
    if (code.isEmpty()) return;
    if (isSelectMode_) {
        onSelCoupon_(code);
    } else {
        copyAndTell(code);
        Notifications::post(Notify::couponSelected, coupon->json);
    }
    doBackPrev();
}

void HotCouponsViewController::tapRemove() {
    Notifications::post(Notify::couponUnselected);
    doBackPrev();
}
