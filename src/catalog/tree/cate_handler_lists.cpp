/*
 * Opens product lists and keeps a list style per category in the catestyle table, which SqlHandler
 * creates. Opening a node through openCate may go back to a list already on the navigation stack,
 * while openCateProds and the smart category variant push a new screen. Styles are read and
 * written on the main database queue.
 */
#include "app/core/i_context.h"
#include "app/store/cache_handler.h"
#include "app/util/text_util.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/cate_handler.h"
#include "platform/queues/clock.h"
#include "platform/text/format.h"
#include "ui/base/kq_navigation_controller.h"

namespace {

constexpr int mostStackedLists = 3;

Ref<KQNavigationController> navigation() {
    return IContext::getCtx()->rootNavController.as<KQNavigationController>();
}

// Counts from the bottom of the stack, or from the form if one is open, in which case lists
// beneath it do not count. With home, list A, list B, a product and list C the answer is C. The
// stack must not be empty, as its first screen is read.
Ref<CategoryProdsViewController> listToReuse() {
    QList<Ref<ViewController>> screens = navigation()->screens();
    // She has not asked to leave what she is writing.
    if (const Ref<ViewController> form = navigation()->formAbove(screens.first()))
        screens = screens.mid(screens.indexOf(form));
    int found = 0;
    for (const Ref<ViewController>& screen : std::as_const(screens)) {
        const auto list = screen.as<CategoryProdsViewController>();
        if (list && ++found == mostStackedLists) return list;
    }
    return nullptr;
}

Database& database() {
    return IContext::getCtx()->cacheHandler->mainDBQueue;
}

Json styleRow(Sql& sql, const QString& cateId) {
    // Without a match the result is no dictionary, which writeStyle takes as the sign to insert.
    return sql.rows("select * from catestyle where cateId=?", Json(cateId).toInt()).at(0);
}

// The order of the values follows the question marks: cateId comes last in the update and first in
// the insert. An update leaves addTime as it was.
bool writeStyle(Sql& sql, const CateStyle& style) {
    const qint64 cateId = Json(style.cateId).toInt();
    const double now = Clock::now();
    if (styleRow(sql, style.cateId).isDict())
        return sql.exec(
            "update catestyle set sortType=?,listType=?,warehouse=?,filterJson=?,priceRange=?,updateTime=? "
            "where cateId=?",
            style.sortType, style.listType, style.warehouse, style.filterJson, style.priceRange, now, cateId);
    return sql.exec(
        "insert into catestyle (cateId,sortType,listType,warehouse,filterJson,priceRange,addTime,updateTime) "
        "values (?,?,?,?,?,?,?,?)",
        cateId, style.sortType, style.listType, style.warehouse, style.filterJson, style.priceRange, now, now);
}

}  // namespace

void CateHandler::openCateProds(const QString& cateId) {
    if (const Ref<CateNode> node = getCate(cateId)) navigation()->push(make<CategoryProdsViewController>(node));
}

void CateHandler::openCate(const Ref<CateNode>& node) {
    if (!node) return;
    const Ref<CategoryProdsViewController> list = listToReuse();
    if (!list) return navigation()->push(make<CategoryProdsViewController>(node));
    // The list gets its new category before the screens above it are popped.
    list->reloadCardListPageWithCateId(node->nodeId);
    navigation()->popTo(list);
}

void CateHandler::openCate(const Ref<XSmartCate>& smartCate) {
    if (smartCate) navigation()->push(make<CategoryProdsViewController>(smartCate));
}

CateStyle CateHandler::getCateStyle(const QString& cateId) {
    Json row;
    database().run([&](Sql& sql) { row = styleRow(sql, cateId); });
    // The id is the caller's and not the row's, so it is set even when no style was stored.
    return {.cateId = cateId,
            .sortType = row.intValueForKey("sortType"),
            .listType = row.intValueForKey("listType"),
            .warehouse = row.intValueForKey("warehouse"),
            .filterJson = row.safeString("filterJson"),
            .priceRange = row.safeString("priceRange")};
}

void CateHandler::saveCateStyle(const CateStyle& style) {
    // The id is the key of the row, so a style without one is not stored.
    if (TextUtil::isEmpty(style.cateId)) return;
    bool isWritten = false;
    database().run([&](Sql& sql) { isWritten = writeStyle(sql, style); });
    IContext::debugLog(format("added ok:%i", isWritten));
}
