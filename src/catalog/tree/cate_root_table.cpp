/*
 * Shows what belongs to the chosen root: warehouses, brands, or the sections and rows of a smart
 * category. show() fixes the kind of content, and the table's callbacks branch on it, so content_
 * and sections_ must be set together before a reload. Warehouse banners and brands are read from
 * the session and not from the root. Their fetches differ: new banners go to the session and the
 * cache, new brands to the cache alone. A tapped category leaves through onCategory.
 */
#include "catalog/tree/cate_root_table.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "app/store/cache_handler.h"
#include "catalog/tree/cate_root_column.h"
#include "catalog/tree/x_smart_cate.h"
#include "ui/style/decoration.h"
#include "user/language/language_handler.h"

namespace {

// The children of the root become sections and their children the rows. The section put in front
// bears the root's own id and so stands for the root as a whole.
QList<Ref<XSmartCate>> sectionsOf(const XSmartCate& root) {
    const auto all = make<XSmartCate>();
    all->name = KQLanguage::get("ALL");
    all->cateId = root.cateId;
    return QList{all} + root.childs;
}

}  // namespace

CateRootTable::CateRootTable(QRectF frame, CheckMark checkMark) : View(frame), checkMark_(checkMark) {
    table_ = addSubview(make<TableView>(bounds()));
    table_->setIdentifier("CateTable");
    table_->setAutoresizing(FlexibleHeight);
    table_->setBackground(Qt::white);
    // One identifier for each kind of content, so a cell is reused within its kind; rowCell must
    // ask for these same names.
    for (const char* identifier : {"Cell", "CellEU", "CellBrand"}) table_->registerCell<Cell>(identifier);
    table_->setDelegate(this);
}

void CateRootTable::show(const Ref<XSmartCate>& root, const QString& currentCateId) {
    root_ = root;
    currentCateId_ = currentCateId;
    content_ = root->cateId == QStringView(CateRootColumn::directId)  ? Content::Warehouses
               : root->cateId == QStringView(CateRootColumn::brandId) ? Content::Brands
                                                                      : Content::Categories;
    sections_ = content_ == Content::Categories ? sectionsOf(*root) : QList<Ref<XSmartCate>>();
    if (isBrandSection()) refreshBrands();

    table_->setSeparator(content_ == Content::Categories ? Decoration::hairlineColor : QColor());
    table_->reload();
    // Clears the offset left by the former root; the current category, if it has a row here, is
    // then brought to the middle.
    table_->scrollTo({0, 0}, false);
    if (const auto path = getCurrentPath()) table_->scrollToRow(*path, ScrollPosition::Middle, false);
}

void CateRootTable::initDirectBanners() {
    const IContext* ctx = IContext::getCtx();
    if (!ctx->session->directHouseBanners.isNothing()) return;
    // The session was tested before this, so the request below goes out whatever the cache holds.
    ctx->cacheHandler->loadWarehouseBanner();
    // Remembers the language of the question, so that an answer arriving after a change of
    // language is dropped. The table is held weakly: if it is gone, session and cache are still
    // filled and only the reload is left out.
    const auto keep = [self = weak(this), language = LanguageHandler::languageKey()](const Json& reply) {
        if (!reply.isOK() || language != LanguageHandler::languageKey()) return;
        IContext::getCtx()->session->directHouseBanners = reply.result();
        // Is handed no banners, so the session has to be set first.
        IContext::getCtx()->cacheHandler->saveWarehouseBanner();
        if (self && self->isDirectSection()) self->table_->reload();
    };
    KQCloud::get("/index.php?com=cate&t=getWarehouseBanners", {{"AutoMemCache", "1"}}, keep);
}

// For the next start: the rows keep showing the brands that this run began with.
void CateRootTable::refreshBrands() {
    // Yields the former value while raising the flag: the first call passes, later ones return. As
    // the flag goes up before the reply, a failed request is not repeated.
    if (std::exchange(isInitedBrands_, true)) return;
    KQCloud::get("/index.php?com=cate&t=getBrands", KQCloud::Finish([](const Json& reply) {
                     if (reply.isOK()) IContext::getCtx()->cacheHandler->saveBrandDatas(reply);
                 }));
}

std::optional<IndexPath> CateRootTable::getCurrentPath() const {
    // Several ids joined by commas match no single row.
    if (currentCateId_.contains(u',')) return {};
    // For warehouses and brands sections_ is empty, so there is no path and show() stays at the
    // top.
    for (int section = 0; section < sections_.size(); ++section)
        for (int row = 0; row < sections_[section]->childs.size(); ++row)
            if (sections_[section]->childs[row]->cateId == currentCateId_) return IndexPath(section, row);
    return {};
}

int CateRootTable::sectionCount(TableView& table) {
    return content_ == Content::Categories ? int(sections_.size()) : 1;
}

int CateRootTable::rowCount(TableView& table, int section) {
    if (isDirectSection()) return 2;
    // Two brands share a row and an odd one gets its own: 7 brands give 8 / 2 = 4 rows, and 8 give
    // 9 / 2 = 4 as well.
    if (isBrandSection()) return (IContext::getCtx()->session->brands.toList().count() + 1) / 2;
    return int(sections_[section]->childs.size());
}

double CateRootTable::rowHeight(TableView& table, IndexPath path) {
    if (isDirectSection()) return warehouseRowHeight();
    if (isBrandSection()) return IContext::getCtx()->envs->isIPhoneBig ? 85 : 65;
    return 100;
}

Ref<Cell> CateRootTable::rowCell(TableView& table, IndexPath path) {
    const bool isCategory = content_ == Content::Categories;
    const auto cell = table.dequeue(isCategory ? "Cell" : isBrandSection() ? "CellBrand" : "CellEU", path);
    cell->setSelectionStyle(isCategory ? Cell::SelectionStyle::Gray : Cell::SelectionStyle::None);
    // A reused cell still carries the views of its former row, which would otherwise lie beneath
    // the new ones.
    cell->content()->removeAllSubviews();
    if (isCategory)
        fillCategoryRow(*cell, *sections_[path.section]->childs[path.row]);
    else if (isBrandSection())
        fillBrandRow(*cell->content(), path.row);
    else
        fillWarehouseRow(*cell->content(), path.row);
    // Follows the filling, so that the views just added are covered too.
    cell->content()->rtlChilds();
    return cell;
}

Ref<View> CateRootTable::sectionHeader(TableView& table, int section) {
    return content_ == Content::Categories ? makeSectionHeader(sections_[section]) : nullptr;
}

std::optional<double> CateRootTable::sectionHeaderHeight(TableView& table, int section) {
    return content_ == Content::Categories ? headerHeight : 0;
}

void CateRootTable::didSelectRow(TableView& table, IndexPath path) {
    table.deselect(path, true);
    // Warehouse and brand rows have no entry in sections_, so going on would index an empty list.
    if (content_ != Content::Categories) return;
    KQAnalytics::logEvent("Categories", "Category_Row");
    // A reference of its own keeps the entry alive even if the callback leads to show() and
    // replaces the sections.
    const auto entry = sections_[path.section]->childs[path.row];
    onCategory(*entry);
}
