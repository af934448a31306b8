/*
 * Shows two paged lists under a pair of tabs, product alerts and placed preorders. Both tables are
 * built at once by addTable and lie on top of each other; choosing a tab makes one visible and
 * loads it if it has no rows. From an alert the customer can open the product, pick its options
 * for a quick purchase or remove the alert, which takes its rows away and then refreshes the list.
 */
#include "orders/preorders/my_preorders_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "orders/preorders/preorder_cells.h"
#include "product/options/quick_option_selector_view_controller.h"
#include "routing/route_handler.h"
#include "toolkit/controls/segments.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "ui/base/paged_table.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/style/shop_look.h"

SCREEN(MyPreordersViewController);

namespace {

// The tabs start at 10 and are 30 high, which leaves 10 below them before the tables begin.
constexpr double switchBarHeight = 50;
// A shop that answers every page alike would be asked for ever.
constexpr int mostPagesPassed = 10;

// Runs after each page and asks for the next while the table is still empty. If pages 1 and 2 hold
// only entries that isWanted rejects, page 3 is requested. It stops at a failed page, at one
// without entries, at the first listed row, or after page 10.
void didLoadPage(PagedTable& table, const PagedRows::Page& page) {
    if (page.failed() || !table.rows()->isEmpty()) return;
    // A page of which nothing is listed would leave the customer with no reason to ask for the next.
    if (page.rows().count() > 0 && page.number < mostPagesPassed) table.loadNextPage();
}

void openProduct(const Ref<Record>& entry) {
    // The alerts are not filtered by product, so a row may lack one; tapping it then opens
    // nothing.
    const Json product = entry->json["productInfo"];
    if (!product.isNothing()) RouteHandler::openProdDetailFromJson(product);
}

}  // namespace

MyPreordersViewController::MyPreordersViewController() = default;

MyPreordersViewController::~MyPreordersViewController() = default;

void MyPreordersViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("My_PreOrderList");
    setNaviTitle(KQLanguage::get("MY.PREORDERS"));
    // Must come before showSegTableView, which uses both tables.
    drawIt();
    showSegTableView(0);
}

void MyPreordersViewController::drawIt() {
    const QStringList titles{KQLanguage::get("MY.ALERTS"), KQLanguage::get("MY.PREORDERS")};
    const auto tabs =
        containerView()->addSubview(make<Segments>(titles, QRectF(10, 10, containerView()->width() - 20, 30)));
    tabs->setIdentifier("PreorderTabs");
    tabs->setTint(ShopLook::accent);
    tabs->setSelectedIndex(0);
    tabs->onChange = {this, &MyPreordersViewController::showSegTableView};

    alerts_ = addTable("showAlerts");
    alerts_->setCell<PresaleAlertCell>({this, [this](PresaleAlertCell& cell, const Ref<Record>& row) {
                                            cell.renderCell4Presell(row->json,
                                                                    {this, &MyPreordersViewController::tapQuickBuy},
                                                                    {this, &MyPreordersViewController::tapRemove});
                                        }});

    preorders_ = addTable("showBooks");
    // Entries without a product are left out. A whole page of them lists nothing, which is the
    // case didLoadPage handles.
    preorders_->isWanted = [](const Json& entry) { return !entry["productInfo"].isNull(); };
    preorders_->setCell<PlacedPreorderCell>(
        [](PlacedPreorderCell& cell, const Ref<Record>& row) { cell.renderCell4Preorder(row->json); });
}

// `call` completes the request path and also serves as the table's identifier.
Ref<PagedTable> MyPreordersViewController::addTable(const QString& call) {
    const QRectF frame = containerView()->bounds().adjusted(0, switchBarHeight, 0, 0);
    const auto table = containerView()->addSubview(
        make<PagedTable>(frame, *this, PagedRows::pagesOf(*this, "/index.php?com=customer&t=" + call)));
    table->setIdentifier(call);
    table->setRowHeight(AwaitedProductCell::rowHeight);
    table->setSeparator({});
    table->insertion = RowAnimation::Bottom;
    table->asksEmptyPageAgain = true;
    // The table owns this callback, so it captures a plain reference. A Ref would make the table
    // hold itself and never be freed.
    table->onPage = [&table = *table](const PagedRows::Page& page) { didLoadPage(table, page); };
    table->onSelect = &openProduct;
    return table;
}

void MyPreordersViewController::showSegTableView(int segment) {
    // Only the opacity changes, so the hidden table keeps the rows it has loaded.
    alerts_->setAlpha(segment == 0 ? 1 : 0);
    preorders_->setAlpha(segment == 1 ? 1 : 0);
    PagedTable& shown = segment == 0 ? *alerts_ : *preorders_;
    // A list with rows is not requested again on a change of tabs, but one that is still empty is,
    // unless a request is already out.
    if (shown.rows()->isEmpty() && !shown.isLoading()) shown.loadFirstPage(PagedRows::Wait::Footer);
}

void MyPreordersViewController::tapQuickBuy(const QString& productId) {
    httpGetProdJson(productId, [this, hud = showHUD()](const Json& reply) {
        hud->hide();
        if (!reply.isOK()) {
            AlertUtils::error(reply.errorMsg());
            return;
        }
        // The customer may have moved on while the product was loading, so the selector opens only
        // if isBare still holds for this page. An error is told either way.
        if (!isBare(this)) return;
        const auto selector = make<QuickOptionSelectorViewController>(reply.result()["options"], reply.result());
        PopWinHandler::popFromBottomCareStatusBar(selector, selector->dialogHeight());
    });
}

void MyPreordersViewController::tapRemove(const QString& productId) {
    AlertUtils::confirm(KQLanguage::getQuestion("REMOVE"), {this, [this, productId] { removeAlert(productId); }},
                        KQLanguage::get("REMOVE"));
}

// Its row goes first, so that it is gone also when the list cannot be had again.
void MyPreordersViewController::removeAlert(const QString& productId) {
    // An empty id could match rows whose product has no id and take those away.
    if (productId.isEmpty()) return;
    const auto didRemove = [this, productId] {
        // Goes backwards because removing a row moves the later ones up. With matches at 2 and 3,
        // removing 3 first leaves 2 where it was; more than one row may have the same product.
        for (int index = alerts_->rows()->count() - 1; index >= 0; --index)
            if (alerts_->rows()->at(index)->json["productInfo"].kq_productId() == productId) alerts_->removeRow(index);
        alerts_->refresh(PagedRows::Wait::Hud);
    };
    changeByGet("/index.php?com=customer&t=delPreSell", {{"pid", productId}},
                {.done = didRemove,
                 .refused = tellRefusal,
                 .unknown =
                     [this] {
                         // Whether the alert is gone is not known, so no row is removed here and
                         // the refreshed list decides.
                         tellAnswerLost();
                         alerts_->refresh(PagedRows::Wait::Hud);
                     },
                 .always = [hud = showHUD()] { hud->hide(); },
                 .onceFor = productId});
}
