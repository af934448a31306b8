/*
 * Builds the record behind a shared link for a search or a category list. Each kind adds its own
 * addresses and deep link, then the preview of the first product and the inviter's data are added
 * to either. Deep links carry the sort index, while the web address of a category list carries the
 * separate web value.
 */
#include <QUrl>

#include "app/util/text_util.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/prod_list_query.h"
#include "catalog/tree/cate_handler.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "routing/branch_handler.h"

namespace {

constexpr auto sourceTag = "ios";

QString encoded(const QString& text) {
    return QUrl::toPercentEncoding(text);
}

// A dash would end that part of the route.
QString routePart(const QString& text) {
    // The encoder leaves dashes alone unless told otherwise. With this, "t-shirt" becomes
    // "t%2Dshirt" and stays one part when the route is split.
    return QUrl::toPercentEncoding(text, {}, "-");
}

void setWebAddress(Json& record, const QString& path) {
    const QString address = "https://" + Settings::text("hosts.mobileWeb") + path;
    for (const char* key : {"$og_redirect", "$ios_url", "$android_url", "$og_url", "$desktop_url"})
        record.set(key, address);
}

Json searchRecord(const ProdListQuery& query) {
    Json record;
    // Spaces turn into dashes before the encoding, which would otherwise make them "%20": "red
    // shoes" gives "red-shoes".
    const QString pageName = encoded(QString(query.keyword).replace(u' ', u'-'));
    setWebAddress(record, format("/search/%@.html?utm_source=%@&utm_campaign=search-share", pageName, sourceTag));
    return record.set("$deeplink_path", format("search-%@-%i", routePart(query.keyword), query.sort));
}

Json categoryRecord(const ProdListQuery& query) {
    Json record;
    const bool isFiltered = TextUtil::isNotEmpty(query.filterJson);
    if (const Ref<CateNode> node = CateHandler::getCate(query.cateId)) record.set("$og_title", node->name);
    // Only a list of several ids, such as "12,34", gets its web address here. For a single id this
    // function sets just the deep link and, if the category is known, the title.
    if (query.cateId.contains(u',')) {
        QString path =
            format("/index.php?com=cate&t=showFilterProduct&cate_id=%@&sort=%i&utm_source=%@&utm_campaign=cate-share",
                   query.cateId, ListSort::at(query.sort).webValue, sourceTag);
        if (isFiltered) path += "&searchtag=" + AttributeFilter::shortForm(query.filterJson);
        setWebAddress(record, path);
    }
    QString deepLink = format("cate-%@-%i", query.cateId, query.sort);
    // The filter is JSON and may contain dashes itself, so it is encoded as a route part. It goes
    // last, because it is optional.
    if (isFiltered) deepLink += u'-' + routePart(query.filterJson);
    return record.set("$deeplink_path", deepLink);
}

}  // namespace

Json ProdListQuery::shareRecord(const Json& firstProduct) const {
    // Without a first product there is no preview to show, so the record stays empty.
    if (!isFilterable() || firstProduct.isNothing()) return Json::dict();
    Json record = mode == Mode::Search ? searchRecord(*this) : categoryRecord(*this);
    record.set("$og_image_url", TextUtil::fixUrlEncode4ImageUrl(firstProduct.safeString("image_url")));
    record.set("$og_description",
               format("%@ \n $%@", firstProduct.kq_productName(), firstProduct.kq_productPriceUsdFormatted()));
    BranchHandler::appendBranchInviteUserInfo(record);
    return record;
}
