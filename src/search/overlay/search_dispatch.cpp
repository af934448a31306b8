#include "search/overlay/search_dispatch.h"

#include <QUrl>

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/dev/dev_utils.h"
#include "app/net/kq_cloud.h"
#include "app/util/text_util.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/cate_node.h"
#include "routing/route_handler.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/errands.h"

namespace {

// Smaller numbers are more likely a part of a product's name.
constexpr int leastProductNumber = 101;

// 0 without the prefix.
qint64 numberAfter(const QString& prefix, const QString& text) {
    return text.startsWith(prefix, Qt::CaseInsensitive) ? Json(text.mid(prefix.size())).toInt() : 0;
}

void push(const Ref<ViewController>& screen) {
    IContext::getCtx()->rootNavController->push(screen, true);
}

}  // namespace

bool SearchDispatch::runCommand(const QString& text) {
    if (!DevUtils::invokeCommand(text)) return false;
    didFind(text);
    return true;
}

void SearchDispatch::goSearch(const QString& text) {
    if (numberAfter("id", text) >= leastProductNumber) return lookUpProduct(text);
    if (numberAfter("sku", text) >= leastProductNumber) return lookUpSku(text);
    const Ref<CateNode> node = numberAfter("*", text) > 0 ? CateHandler::getCate(text.mid(1)) : nullptr;
    if (!node) return goSearchKey(text);
    willOpen();
    push(make<CategoryProdsViewController>(node));
}

void SearchDispatch::lookUpProduct(const QString& text) {
    const QString id = text.mid(2);
    willOpen();
    const auto finish = [this, text, id, wait = make<LookUp>()](const Json& reply) {
        if (!wait->end()) return;
        if (!reply.isOK() || !reply["result"].isDict()) return goSearchKey(id);
        didFind(text);
        RouteHandler::openProdDetailFromJson(reply["result"]);
    };
    KQCloud::getProdJson(id, {this, finish});
}

void SearchDispatch::lookUpSku(const QString& text) {
    willOpen();
    const auto open = [this, text](const Json& reply) {
        if (!reply.isOK() || reply.rows().count() != 1) return goSearchKey(text);
        didFind(text);
        RouteHandler::openProdDetail(reply.rows().at(0).safeString("products_id"));
    };
    lookUp("/cdn.html?com=search&t=getSearchData", {{"keyword", text}}, {this, open});
}

void SearchDispatch::goSearchKey(const QString& keyword) {
    if (TextUtil::isEmpty(keyword)) return willOpen();
    didFind(keyword);
    if (const auto list = listToReuse()) return list->reloadCardListPageWithSearchKey(keyword);
    pushSearchList(keyword);
}

void SearchDispatch::openCate(const QString& cateId) {
    const Ref<CateNode> node = CateHandler::getCate(cateId);
    if (!node) return;
    willOpen();
    if (const auto list = listToReuse())
        list->reloadCardListPageWithCateId(node->nodeId);
    else
        push(make<CategoryProdsViewController>(node));
}

// The list decodes its keyword, since links bring theirs encoded.
void SearchDispatch::pushSearchList(const QString& keyword) {
    const QString encoded = QString::fromLatin1(QUrl::toPercentEncoding(keyword));
    push(make<CategoryProdsViewController>(encoded, CategoryProdsViewController::ListMode::Search));
}

void SearchDispatch::didFind(const QString& text) {
    willOpen();
    Notifications::post(Notify::searchKeyAdd, text);
}

Ref<CategoryProdsViewController> SearchDispatch::listToReuse() const {
    if (!isSearchFoundLocal) return nullptr;
    return IContext::getCtx()->rootNavController->top().as<CategoryProdsViewController>();
}
