/*
 * Lists the records behind the "creditHistory" path in a paged table with one BookingCell to a
 * row. viewDidLoad does the whole work, and sets the cells, their height and the pull before it
 * asks for the first page.
 */
#include "account/vip/kq_credit_history_view_controller.h"

#include "account/points/booking_cell.h"
#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/paged_table.h"

SCREEN(KQCreditHistoryViewController);

void KQCreditHistoryViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("VIP.CREDITS"));
    const auto list = containerView()->addSubview(
        make<PagedTable>(containerView()->bounds(), *this, PagedRows::pagesOf(*this, Assumed::path("creditHistory"))));
    list->tellsFailedNextPage = true;
    list->setRowHeight(BookingCell::plainHeight);
    list->setCell<BookingCell>([](BookingCell& cell, const Ref<Record>& row) { cell.show(row->json); });
    list->enablePull();
    list->loadFirstPage(PagedRows::Wait::PageLoading);
}
