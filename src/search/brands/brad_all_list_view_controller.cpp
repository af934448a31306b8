/*
 * Lists brands by letter, with an index bar to jump between the letters. The first load and the
 * later request for a category both end in drawIt, which replaces groups_ and builds table, index
 * and menu anew. The table then asks this screen for its sections and rows, which come from
 * groups_ by way of brandsOf and letterOf. A pick in the title's menu starts the next request.
 */
#include "search/brands/brad_all_list_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "search/brands/brand_all_list_top_handler.h"
#include "search/brands/lgui_view.h"
#include "search/brands/new_brand_prod_scroll_view.h"
#include "toolkit/lists/cell.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/widgets/reply_picture.h"
#include "user/language/language_handler.h"

// Makes the screen available to makeScreen() by its class name. The brands home opens it with that
// string, so the two must change together.
SCREEN(BradAllListViewController);

namespace {

constexpr auto lettersPath = "/cdn.html?com=brands&t=getBrandsLettersByCat";
constexpr double letterHeight = 30;
constexpr double indexWidth = 40;
// Right to left the index stands a little off the edge.
constexpr double mirroredIndexX = 10;

}  // namespace

void BradAllListViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("LABEL.BRAND.ALL"));
    // Made after the title is set, because it works on the title's label, and before the load,
    // because drawIt uses it without a check.
    titleMenu_ = make<BrandAllListTopHandler>(*this);
    titleMenu_->selectOrderStatusID = {this, &BradAllListViewController::selectOrderStatusID};

    const Json params{{"lang", LanguageHandler::languageKey()}};
    StatboxTracker::sharedIntance()->trackCall(lettersPath, params, className());
    loadPage(lettersPath, params, [this](const Json& reply) { drawIt(reply); });
}

// A finger that strays sideways on the index must not pull the drawer.
void BradAllListViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    if (const auto drawer = drawerController()) drawer->setOpenDrawerGestureModeMask(DrawerController::OpenNever);
}

void BradAllListViewController::viewWillDisappear(bool animated) {
    KelbViewController::viewWillDisappear(animated);
    // Reached through the root controller, since this screen may be on its way out of the stack.
    if (const auto drawer = ctx->rootNavController->drawerController())
        drawer->setOpenDrawerGestureModeMask(DrawerController::OpenByPanOnCenter);
}

void BradAllListViewController::selectOrderStatusID(qint64 cateId) {
    // Stored before the request, so that drawIt can mark the category in the new menu. After an
    // error the former groups and table stay.
    catID_ = QString::number(cateId);
    const Json params{{"lang", LanguageHandler::languageKey()}, {"cat_id", catID_}};
    httpGet(lettersPath, params, [this, hud = showHUD()](const Json& reply) {
        hud->hide();
        if (!reply.isError()) return drawIt(reply);
        AlertUtils::error(reply.errorMsg());
    });
}

void BradAllListViewController::drawIt(const Json& reply) {
    // The old table goes before groups_ changes, as it reads its rows from there. The menu lies
    // outside this container, and its handler replaces it.
    containerView()->removeAllSubviews();
    groups_ = reply.rows();
    titleMenu_->drawIt(reply["categories"].toList(), catID_);

    const auto table =
        containerView()->addSubview(make<TableView>(containerView()->bounds(), TableView::Kind::Grouped));
    table->setIdentifier("Brand.letters");
    table->setCss("#F5F6F8");
    table->setSeparator({});
    table->setRowHeight(50);
    table->setDeceleration(ScrollView::Deceleration::Fast);
    table->registerCell<Cell>("Cell");
    // Set when groups_ is filled and the cell registered, since the delegate's methods need both.
    table->setDelegate(this);
    drawIndexBar(table);
}

void BradAllListViewController::drawIndexBar(const Ref<TableView>& table) {
    QStringList letters;
    for (int section = 0; section < groups_.count(); ++section) letters.append(letterOf(section));
    // In a table 375 wide the index starts at 335, or at 10 from right to left.
    const double x = table->isRTL() ? mirroredIndexX : table->width() - indexWidth;
    // Starts 60 below the top and ends 80 above the bottom: in a table 600 high it reaches from 60
    // to 520.
    const auto bar =
        containerView()->addSubview(make<LGUIView>(QRectF(x, 60, indexWidth, table->height() - 140), letters));
    bar->selectedBlock = {this, [this, table](int section) {
                              // The letters were gathered in section order, so the block's number
                              // is the section's. A letter without brands has no row 0 to scroll
                              // to.
                              if (brandsOf(section).count() > 0)
                                  table->scrollToRow({section, 0}, ScrollPosition::Top, false);
                          }};
}

std::optional<double> BradAllListViewController::sectionHeaderHeight(TableView&, int) {
    return letterHeight;
}

Ref<View> BradAllListViewController::sectionHeader(TableView& table, int section) {
    const auto header = make<View>(QRectF(0, 0, table.width(), letterHeight));
    header->addLabel({10, 0, table.width() - 20, letterHeight}, "14,#464D51", letterOf(section));
    header->rtlChilds();
    return header;
}

Ref<Cell> BradAllListViewController::rowCell(TableView& table, IndexPath path) {
    const Json brand = brandsOf(path.section).at(path.row);
    const auto cell = table.dequeue<Cell>("Cell", path);
    cell->setSelectionStyle(Cell::SelectionStyle::None);
    cell->setCss("#F5F6F8");
    View& row = *cell->content();
    // A reused cell still holds the logo and name of its former brand.
    row.removeAllSubviews();
    addReplyPicture(row, {10, 10, 90, 30}, brand.safeString("logo"), ContentMode::Fit);
    // Leaves room for the index on either side. At a width of 375 the name gets 215 and ends at
    // 325, 10 short of the index; mirrored it starts at 50, where the index ends.
    const double nameWidth = table.width() - 110 - indexWidth - mirroredIndexX;
    row.addLabel({110, 10, nameWidth, 30}, "14,#464D51", brand.safeString("brands_name"));
    row.rtlChilds();
    return cell;
}

void BradAllListViewController::didSelectRow(TableView&, IndexPath path) {
    const Json brand = brandsOf(path.section).at(path.row);
    ctx->rootNavController->push(
        make<NewBrandProdScrollView>(brand.safeString("brands_id"), brand.safeString("brands_name")), true);
}
