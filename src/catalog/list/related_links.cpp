/*
 * Fetches suggestions that belong to a list and turns them into one extra row of links among its
 * products. Each fetch clears the earlier suggestions and starts a new question, for a category or
 * else for a search word. Answers arrive later and are stored raw, and they become links only when
 * rows are handed in.
 */
#include "catalog/list/related_links.h"

#include "app/net/kq_cloud.h"
#include "app/util/text_util.h"
#include "catalog/list/prod_list_query.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/core/journal.h"
#include "platform/kits/object_store_kit.h"
#include "platform/text/format.h"
#include "user/language/language_handler.h"

namespace {

constexpr int mostKeywords = 5;

QString searchName(const QString& text) {
    return "🔍" + text;
}

Json keywordLink(const QString& encodedKeyword) {
    // The link needs the plain word both for display and for the next search: "red%20shoes"
    // becomes "red shoes".
    const QString keyword = TextUtil::urlDecode(encodedKeyword);
    return {{"name", searchName(keyword)}, {"keyword", keyword}};
}

Json categoryLink(const QString& cateId) {
    if (TextUtil::isEmpty(cateId)) return {};
    if (const auto node = CateHandler::getCate(cateId)) return {{"name", node->name}, {"toCateId", node->nodeId}};
    // An id that the category tree does not know may still belong to a smart category, whose link
    // keeps the full query id.
    if (const auto smartCate = SmartCateHandler::getSmartCateByFullCateQueryId(cateId))
        return {{"name", smartCate->name}, {"toCateId", cateId}};
    return {};
}

// Absent for an item that leads nowhere.
Json linkOf(const Json& item) {
    // The order decides for items with several fields: a filter wins over a keyword, and a keyword
    // over a category.
    if (item.isText()) return keywordLink(item.toText());
    if (const QString filterJson = item.safeString("filterJson"); TextUtil::isNotEmpty(filterJson))
        return {{"name", searchName(item.safeString("filterName"))},
                {"filterJson", filterJson},
                {"cateId", item.safeString("cateId")}};
    if (const QString keyword = item.safeString("keyword"); TextUtil::isNotEmpty(keyword)) return keywordLink(keyword);
    return categoryLink(item.safeString("toCateId"));
}

}  // namespace

void RelatedLinks::fetchRelateCateDatas(const ProdListQuery& query) {
    // Counts even when nothing is asked below, so that an answer still under way for the previous
    // list no longer matches.
    ++question_;
    items_ = {};
    if (LanguageHandler::isLangJP()) return;
    // A category takes precedence, so a search that also has a category id asks by category.
    if (TextUtil::isNotEmpty(query.cateId)) return fetchForCategory(query.cateId);
    if (query.mode == ProdListQuery::Mode::Search && TextUtil::isNotEmpty(query.keyword))
        fetchForKeyword(query.keyword);
}

void RelatedLinks::fetchForCategory(const QString& cateId) {
    const auto take = [this, question = question_](const KitAnswer& answer) {
        if (!answer.isDone()) return log(format("Error: %@", answer.error));
        // The number captured with the request must still be the current one, or a slow answer
        // would put links of an earlier list into this one.
        if (question == question_) items_ = answer.value;
    };
    ObjectStoreKit::callFunction("relateCates", {{"cateId", cateId}, {"lang", LanguageHandler::languageKey()}},
                                 {this, take});
}

void RelatedLinks::fetchForKeyword(const QString& keyword) {
    const auto take = [this, question = question_](const Json& reply) {
        if (reply.isError() || question != question_) return;
        items_ = Json::list();
        // Looks at the first five rows only. Rows that are not text are skipped and not made up
        // for, so fewer may remain.
        for (int index = 0; index < mostKeywords; ++index)
            if (const Json row = reply.rows().at(index); row.isText()) items_.append(row);
    };
    KQCloud::get("/index.php?com=search&t=getHotkeywords", {{"keywords", keyword}, {"AutoWeekCache", "1"}},
                 {this, take});
}

Json RelatedLinks::appendRelateMockRows(Json rows) {
    Json links = Json::list();
    // Takes the items out, so the links are inserted once and later pages come back unchanged. If
    // the answer has not arrived yet, a later call inserts them.
    for (const Json& item : std::exchange(items_, {}))
        if (const Json link = linkOf(item); link.isDict()) links.append(link);
    // The links form a single row at the front, marked by "mockItem" to tell it from a product. No
    // usable link means no row.
    if (links.count() > 0) rows.insert(0, {{"mockItem", "1"}, {"mockValue", links}});
    return rows;
}
