/*
 * Builds the addresses and the short-link parameters for sharing. A product's address is
 * generated, given the campaign and then marked with ios_share; shortLinkParameters() starts from
 * that same address, so the short link and its fallback lead to one page. Extra parameters of this
 * code's own are joined by withQuery().
 */
#include "routing/share/share_links.h"

#include <QUrl>

#include "analytics/utm_handler.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "product/product_handler.h"
#include "routing/branch_handler.h"

namespace {

QString getUtmContent() {
    const QString stored = EXUtil::getVal("utm_content");
    return stored.isEmpty() ? "iosApp" : stored;
}

}  // namespace

QString ShareLinks::ofProduct(const Json& product) {
    return withQuery(UtmHandler::appendUtmToUrl(ProductHandler::generateShareURL(product)), "ios_share=1");
}

Json ShareLinks::shortLinkParameters(const Json& product) {
    const QString url = ofProduct(product);
    Json parameters = {{"$og_title", product.kq_productName()},
                       {"$og_description", "$" + product.kq_productPriceUsdFormatted()},
                       {"$og_image_url", TextUtil::fixUrlEncode4ImageUrl(product.safeString("image_url"))},
                       {"$desktop_url", QString(url).replace("://m.", "://www.")},
                       {"$deeplink_path", "prod-" + product.kq_productId()}};
    for (const char* key : {"$ios_url", "$android_url", "$og_url", "$og_redirect"}) parameters.set(key, url);
    BranchHandler::appendBranchInviteUserInfo(parameters);
    return parameters;
}

QString ShareLinks::ofGroupOnFacebook(const QString& groupLink) {
    // Only the stored value is encoded; the "&" and "=" of the fixed part must stay as separators.
    return withQuery(groupLink, "utm_source=sem&utm_campaign=wishlistshare&utm_medium=facebook&utm_content=" +
                                    QUrl::toPercentEncoding(getUtmContent()));
}

QString ShareLinks::withQuery(const QString& url, const QString& query) {
    // The fragment is cut off first, so a "?" inside it does not count. "/p?x=1#top" with "y=2"
    // gives "/p?x=1", then "&y=2", then "#top".
    const QString address = url.section('#', 0, 0);
    return address + (address.contains(u'?') ? u'&' : u'?') + query + url.mid(address.size());
}
