/*
 * Fills a cell with labels built from the links under "mockValue" and opens the matching list when
 * one is tapped. setMockItem empties the cell and lets the subclass place the labels with
 * makeLabel and addLabel. The label carries its own link, so tapMockLabel needs no index to know
 * where to go.
 */
#include "ui/cells/mock_cell.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"

namespace {

constexpr auto linkKey = "mock";

void push(const Ref<CategoryProdsViewController>& list) {
    IContext::getCtx()->rootNavController->push(list, true);
}

// Nothing opens for a category that the app does not know.
template <class Category>
void openFiltered(const Ref<Category>& category, const QString& filterJson) {
    if (!category) return;
    const auto list = make<CategoryProdsViewController>(category);
    list->setFilterJson(filterJson);
    push(list);
}

void openLink(const Json& link) {
    const QString cateIds = link.safeString("toCateId");
    const QString keyword = link.safeString("keyword");
    const QString filterJson = link.safeString("filterJson");
    // The order decides when a link has several fields: "toCateId" wins over "keyword", and that
    // over a filter alone. An id such as "12,15" or "3-7" goes to the smart categories together
    // with the filter; a single id opens its category and leaves the filter unused.
    if (cateIds.contains(u',') || cateIds.contains(u'-')) {
        openFiltered(SmartCateHandler::getSmartCateByFullCateQueryId(cateIds), filterJson);
    } else if (TextUtil::isNotEmpty(cateIds)) {
        if (const auto category = CateHandler::getCate(cateIds)) CateHandler::openCate(category);
    } else if (TextUtil::isNotEmpty(keyword)) {
        push(make<CategoryProdsViewController>(keyword, CategoryProdsViewController::ListMode::Search));
    } else if (TextUtil::isNotEmpty(filterJson)) {
        openFiltered(CateHandler::getCate(link.safeString("cateId")), filterJson);
    }
}

}  // namespace

void MockCell::setMockItem(const Json& item) {
    // A reused cell still holds the labels of its last item, and they must go even when the new
    // one has no links.
    content()->removeAllSubviews();
    const Json links = item["mockValue"];
    if (links.isNothing()) return;
    const auto container = content()->addSubview(make<View>(bounds()));
    container->setBackground(Qt::white);
    addToRightContainer(links, *container);
    // The children are mirrored only once they all have their places.
    container->rtlChilds();
}

Ref<Label> MockCell::makeLabel(const Json& link, QRectF frame) {
    const auto label = make<Label>(frame);
    label->setCss("12,black,center");
    label->setText(link.safeString("name"));
    label->setValue(linkKey, link);
    return label;
}

void MockCell::addLabel(const Ref<Label>& label, View& container) {
    container.addSubview(label)->onTap(this, &MockCell::tapMockLabel);
}

void MockCell::tapMockLabel(Recognizer& tap) {
    openLink(tap.view()->value(linkKey).json());
    KQAnalytics::logEvent("Product_List", "Relate_Jump");
}
