/*
 * Gathers stateless helpers around products: search and alert dialogs, removal of duplicate rows,
 * category suggestions, share addresses, ids read from addresses, and the price alert. The three
 * methods that add categories differ in where their ids come from, and all end in
 * prependSuggestions(). The three that scan an address differ only in the marker they pass to
 * idAfter(). What lasts lives elsewhere, in the user, the session, the history table and the wish
 * list.
 */
#include "product/product_handler.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/store/cache_handler.h"
#include "app/util/text_util.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/cate_node.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/random.h"
#include "platform/store/settings.h"
#include "platform/text/html.h"
#include "product/options/presell_alert_me_view_controller.h"
#include "product/price_reminder.h"
#include "search/string_tag_search_view_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

namespace {

// Nothing for a category that the tree lacks or that has no picture.
Json suggestionFor(const QString& cateId) {
    const Ref<CateNode> node = CateHandler::getCate(cateId);
    if (!node || !CateHandler::cateImgs().has(cateId)) return {};
    return {{"name", node->name}, {"toCateId", node->nodeId}};
}

// The order of the ids decides who gets in: those without a suggestion are passed over and do not
// count towards the limit. The page stays untouched when none is left.
void prependSuggestions(Json& page, const QStringList& cateIds, int most) {
    Json entries = Json::list();
    for (const QString& id : cateIds)
        if (const Json entry = suggestionFor(id); entry.isDict() && entries.count() < most) entries.append(entry);
    if (entries.count() > 0) page.insert(0, {{"mockItem", "1"}, {"mockValue", entries}});
}

// Draws different ids at random. A repeated draw uses up one of the 21 tries, so the loop ends
// even when there are too few ids: 3 ids and a count of 5 yield at most 3. Fewer than asked for
// can come back in other cases too.
QStringList drawnFrom(const QStringList& ids, int count) {
    QStringList drawn;
    for (int draw = 0; draw < 21 && drawn.size() < count && !ids.isEmpty(); ++draw)
        if (const QString id = ids[Random::below(int(ids.size()))]; !drawn.contains(id)) drawn.append(id);
    return drawn;
}

// Collects the categories of the products viewed last, newest first. A path such as "3-17-204"
// adds each of its parts, so parent categories are included; of duplicates the first place is
// kept.
QStringList viewedCateIds(int productCount) {
    Json rows;
    IContext::getCtx()->cacheHandler->mainDBQueue.run([&](Sql& sql) {
        rows = sql.rows("select json from history order by updateTime desc limit 0,?", productCount);
    });
    QStringList ids;
    for (const Json& row : rows)
        ids += Json::parse(row["json"].toText())["cate_path"].toText().split('-', Qt::SkipEmptyParts);
    ids.removeDuplicates();
    return ids;
}

// Reads the number behind the first occurrence of the marker. A missing marker and a number below
// 1 both give an empty text. The markers do not get in each other's way: "-pnew-12" does not
// contain "-p-".
QString idAfter(const QString& marker, const QString& url) {
    const qsizetype place = url.indexOf(marker);
    const qint64 id = place < 0 ? 0 : Json(url.mid(place + marker.size())).toInt();
    return id < 1 ? QString("") : QString::number(id);
}

}  // namespace

void ProductHandler::tapProdName(Recognizer& tap) {
    KQAnalytics::logEvent("Product_Detail", "Name_Search");
    const auto label = tap.view().as<Label>();
    const auto picker = make<StringTagSearchViewController>(label ? label->text() : QString());
    // The sheet takes its height from the picker, so the picker has to exist with its words first.
    const auto sheet = make<FormSheet>(picker, QSizeF(Decoration::screenWidth() - 40, picker->getTotalHeight()));
    sheet->setEntrance(FormSheet::Entrance::Bounce);
    sheet->setCornerRadius(2);
    PopWinHandler::pop(sheet);
}

void ProductHandler::longPressProdName(Recognizer& press) {
    // A press reports several states; reacting to more than the first would open the sheet again.
    // It is logged as the same event as a tap.
    if (press.state() == Recognizer::State::Began) tapProdName(press);
}

void ProductHandler::showAlertMeDialog(const Json& product) {
    PresellAlertMeViewController::open(product, Decoration::screenWidth() - 40, FormSheet::Entrance::FromTop);
}

Json ProductHandler::filterSameProds(const Json& rows, const Json& newRows) {
    QSet<QString> listed;
    for (const Json& row : rows) listed.insert(row["products_id"].toText());

    Json kept = Json::list();
    for (const Json& row : newRows) {
        const QString id = row["products_id"].toText();
        if (!listed.contains(id)) kept.append(row);
        // Recorded for new rows as well, so a product that comes twice among them is kept once:
        // with 1 and 2 listed, the new rows 2, 3, 3 leave a single 3.
        listed.insert(id);
    }
    return kept;
}

QList<int> ProductHandler::getUpdateTablePaths(Json& rows, const Json& newRows) {
    QList<int> places;
    // The filter runs once, before the first row is appended. With two rows listed and two new
    // ones left, the places are 2 and 3.
    for (const Json& row : filterSameProds(rows, newRows)) {
        places.append(rows.count());
        rows.append(row);
    }
    return places;
}

Json ProductHandler::excludeSameImageProd(const Json& rows) {
    QSet<QString> ids, pictures;
    Json kept = Json::list();
    for (const Json& row : rows) {
        const QString id = row["products_id"].toText(), picture = row["image_url"].toText();
        // A dropped row leaves no trace in the sets, so later rows are compared only with those
        // kept. After (1, x), the row (1, y) goes because of its id, and (2, y) still stays.
        if (ids.contains(id) || pictures.contains(picture)) continue;
        ids.insert(id);
        pictures.insert(picture);
        kept.append(row);
    }
    return kept;
}

QString ProductHandler::getAttributesDesc(const Json& cartLine) {
    QStringList parts;
    for (const Json& attribute : cartLine[cartLine["attributes"].isNothing() ? "attribute" : "attributes"])
        parts.append(TextUtil::trim(attribute["name"]) + ':' + TextUtil::trim(attribute["value"]));
    // Unescaped after joining, which covers names and values in one pass.
    return Html::unescape(parts.join(' '));
}

void ProductHandler::appendUserLikeMockCateItems(Json& page, int pickCount) {
    const Json scores = IContext::getCtx()->session->recommendsScores;
    QStringList ids = scores.keys();
    // The negative ones are smart categories.
    ids.removeIf([](const QString& id) { return Json(id).toInt() <= 0; });
    prependSuggestions(page, ids, pickCount);
}

void ProductHandler::appendRandomMockCateItems(Json& page, int pickCount) {
    // Drawn from the categories with a picture; one that the tree lacks falls out afterwards, so
    // the row can be shorter than pickCount.
    prependSuggestions(page, drawnFrom(CateHandler::cateImgs().keys(), pickCount), pickCount);
}

void ProductHandler::appendByViewHistoryCateItems(Json& page, int pickCount) {
    // Looks at three times as many products as categories are wanted: 12 products for a pickCount
    // of 4.
    const QStringList ids = viewedCateIds(3 * pickCount);
    // With 8 categories or fewer the history is set aside and the draw is made from all that have
    // a picture.
    if (ids.size() <= 8) return appendRandomMockCateItems(page, pickCount);
    prependSuggestions(page, drawnFrom(ids, pickCount), pickCount);
}

QString ProductHandler::generateShareURL(const Json& product) {
    // The product's own address is used without the campaign parameters; only one that is built
    // here gets them.
    QString url = product["url"].toText();
    if (url.isEmpty()) {
        const QString id = product.kq_productId();
        const QString page = "/index.php?com=detail&t=index&products_id=" + id;
        url = appendPSaleParamsToURL("https://" + Settings::text("hosts.mobileWeb") + page, id);
    }
    // An address that already begins with "https:" is left as it is, because "http:" does not
    // occur in it.
    return url.replace("http:", "https:");
}

// The parameters begin with "&", so the address must already have a query, as the one built in
// generateShareURL() does.
QString ProductHandler::appendPSaleParamsToURL(const QString& url, const QString& productId) {
    const KQUser& user = *IContext::getCtx()->user;
    return url + format("&af_pid=PSALE&utm_campaign=%@-%@-OPENPID%@", user.ownId(), user.deviceId, productId);
}

QString ProductHandler::scanProdIdFromUrl(const QString& url) {
    return idAfter("-p-", url);
}

QString ProductHandler::scanProdNewIdFromUrl(const QString& url) {
    return idAfter("-pnew-", url);
}

QString ProductHandler::scanProdReviewsProdIdFromUrl(const QString& url) {
    return idAfter("-reviews-p", url);
}

void ProductHandler::priceAlertSaveWishList(const QString& productId) {
    // A note still on the screen ends the whole call, so the wish list is not touched either.
    if (PriceReminder::isShowing()) return;
    const QString text = KQLanguage::get("LABEL.PRICE.REMINDER");
    if (WishHandler::isProdInWish(productId)) return PriceReminder::show(text + '.', 3);

    // Reached only for a product that is not yet wished, so the count rises once for each. The
    // list is saved after the id has been added, so that the cache includes it.
    IContext::getCtx()->user->increaseWishCount();
    WishHandler::addProdId(productId);
    WishHandler::saveWishListToCache();
    PriceReminder::show(text + ' ' + KQLanguage::get("LABEL.NOTIFY.ADD.WISH.LIST"), 5);
}
