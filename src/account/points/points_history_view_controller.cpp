/*
 * Lists the bookings of points page by page. A booking with a coupon code gets a higher row, and
 * addCouponButtons fills the extra strip. The height and the drawing both ask couponCodeOf, and
 * must go on agreeing, or buttons would lie outside their row. A tap on a button tells the rest of
 * the app by a notification and then leaves the screen.
 */
#include "account/points/points_history_view_controller.h"

#include "account/points/booking_cell.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/errands.h"
#include "ui/base/paged_table.h"

SCREEN(PointsHistoryViewController);

namespace {

constexpr double couponLineHeight = 40;

QString couponCodeOf(const Json& booking) {
    return booking.safeString("change_coupon_code");
}

}  // namespace

void PointsHistoryViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("POINTS.HISTORY"));
    const auto list = containerView()->addSubview(
        make<PagedTable>(containerView()->bounds(), *this, PagedRows::pagesOf(*this, Assumed::path("pointsHistory"))));
    list->tellsFailedNextPage = true;
    list->heightFor = [](const Json& booking) {
        // A plain row is 64 high, one with a coupon 64 + 40 = 104.
        return BookingCell::plainHeight + (couponCodeOf(booking).isEmpty() ? 0 : couponLineHeight);
    };
    list->setCell<BookingCell>({this, [this](BookingCell& cell, const Ref<Record>& row) {
                                    // show() clears the whole content, so the buttons have to be
                                    // added after it.
                                    cell.show(row->json);
                                    if (!couponCodeOf(row->json).isEmpty())
                                        addCouponButtons(*cell.content(), row->json);
                                }});
    list->enablePull();
    list->loadFirstPage(PagedRows::Wait::PageLoading);
}

// The strip begins where the plain part ends. Its buttons are 30 high and leave 10 free below
// them.
void PointsHistoryViewController::addCouponButtons(View& row, const Json& booking) {
    const auto line = row.addSubview(make<View>(QRectF(0, BookingCell::plainHeight, row.width(), couponLineHeight)));
    const auto code = line->addLabel({15, 0, 0, 30}, "b13,#accent,center,{#accent:1}", couponCodeOf(booking));
    code->fitWidth(12);
    code->onTap(this, [this, booking] {
        copyAndTell(couponCodeOf(booking));
        Notifications::post(Notify::couponSelected, booking);
        close();
    });
    if (booking.intValueForKey(Assumed::field("bookingCouponIsApplied")) == 1) {
        // Offered only for a coupon that is applied. It stands 5 right of the code, so the code
        // must have its fitted width by then.
        const auto remove = line->addLabel({code->right() + 5, 0, 0, 30}, "13,#soft,center", KQLanguage::get("REMOVE"));
        remove->fitWidth(12);
        remove->onTap(this, [this] {
            Notifications::post(Notify::couponUnselected);
            close();
        });
    }
    line->rtlChilds();
}

void PointsHistoryViewController::close() {
    if (const auto stack = navigationController()) stack->pop();
}
