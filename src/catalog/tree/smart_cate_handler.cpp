/*
 * Keeps the smart categories of one language in memory and answers lookups for their top entries.
 * Loading tries the stored copy of the wanted version first, then the shipped set, followed by a
 * download that replaces it if it is still wanted. Records become a tree of entries plus a map
 * from category ids to top entries, and both are swapped in together. That map is built through
 * CateHandler, so the category tree has to be loaded earlier.
 */
#include "catalog/tree/smart_cate_handler.h"

#include <QUrl>

#include "app/core/app_envs.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/net/kq_cloud.h"
#include "app/net/kq_img_handler.h"
#include "app/store/cache_handler.h"
#include "app/util/text_util.h"
#include "catalog/tree/cate_handler.h"
#include "platform/core/per_app.h"
#include "platform/store/resources.h"
#include "user/language/language_handler.h"

namespace {

using SmartCates = QList<Ref<XSmartCate>>;

enum Level { Top, Second, Third };

constexpr auto droppedTopId = u"1098";

// Replaced as a whole, so that no reader meets the entries of one set with the map of another.
struct LoadedSet {
    // Tells a loaded set from the initial state, in which version already has a value.
    bool hasRecords = false;
    QString version = SmartCateHandler::shippedVersion;
    // Empty until the first load; takeDownload() then accepts a set of whichever language.
    QString languageKey;
    SmartCates roots;
    QHash<QString, Ref<XSmartCate>> topBySubId;
};

PerApp<Shared<LoadedSet>> loaded;

// Calls itself for the children with level + 1 and stops at Third, so deeper records are ignored.
Ref<XSmartCate> readEntry(const Json& record, int level) {
    const auto entry = make<XSmartCate>();
    entry->cateId = record.safeString("i");
    entry->name = record.safeString("n");
    entry->level = level;
    if (level != Second) entry->imgUrl = KQImgHandler::getImgWebURL(record.safeString("m"), "grid");
    if (level != Third)
        for (const Json& child : record["c"]) entry->childs.append(readEntry(child, level + 1));
    return entry;
}

// Never null, unlike the query of a record without children.
QString queryOf(const SmartCates& childs) {
    QStringList ids;
    for (const Ref<XSmartCate>& child : childs) ids.append(child->cateId);
    return ids.isEmpty() ? "" : ids.join(u'-');
}

SmartCates initSmartCateTree(const Json& records) {
    SmartCates roots;
    int sid = 0;
    for (const Json& record : records) {
        // The dropped record counts too: the interest ranks are stored under these numbers.
        --sid;
        // When the second of three records is dropped, the remaining roots have sid -1 and -3.
        if (record.safeString("i") == droppedTopId) continue;
        const Ref<XSmartCate> top = readEntry(record, Top);
        top->sid = sid;
        // Children 12 and 34 give "12-34", an empty list gives "", and a record without a list
        // leaves the string null.
        if (record["c"].isList()) top->queryStyleDot = queryOf(top->childs);
        roots.append(top);
    }
    return roots;
}

// Maps the ids of the children and of the categories below them to their top entry. An id found
// under several roots ends up with the last one, because insert replaces.
QHash<QString, Ref<XSmartCate>> initCateToSmartTopMap(const SmartCates& roots) {
    QHash<QString, Ref<XSmartCate>> topBySubId;
    for (const Ref<XSmartCate>& top : roots)
        for (const QString& cateId : CateHandler::getCateIdWithChildCates(top->queryStyleDot))
            topBySubId.insert(cateId, top);
    return topBySubId;
}

// Searches in file order on a list returned by value, so a set swapped in meanwhile does not
// disturb the loop.
Ref<XSmartCate> firstRoot(const Callback<bool(const XSmartCate&)>& matches) {
    for (const Ref<XSmartCate>& top : SmartCateHandler::getRootSmartCates())
        if (matches(*top)) return top;
    return nullptr;
}

bool isSameVersion(const QString& version, const QString& other) {
    return version.compare(other, Qt::CaseInsensitive) == 0;
}

// An empty set would leave the customer without categories until the shop names another version.
bool isUsable(const Json& records) {
    return records.isList() && records.count() > 0;
}

void takeDownload(const Json& reply, const QString& version, const QString& languageKey) {
    if (reply.isError()) return CrashHandler::logNotFatalError("Category", "getCatTree json error");
    const Json records = reply["result"];
    if (!isUsable(records)) return;
    const QString key = SmartCateHandler::genKey(version, languageKey);
    // Stored before the language check, so a set that arrives after a language switch is still
    // there when the customer switches back.
    IContext::getCtx()->cacheHandler->save(key, records);
    const QString languageNow = loaded->get().languageKey;
    // The customer has changed the language since the request; showing this set would bring back
    // the old one.
    if (!languageNow.isEmpty() && languageNow != languageKey) return;
    SmartCateHandler::setLoadedCate(records, version, languageKey);
    CrashHandler::logFormat("Updated smart cates to:%@", key);
}

}  // namespace

void SmartCateHandler::initSmartCatesJson(const QString& version, const QString& languageKey) {
    if (!LanguageHandler::isLanguageKey(languageKey)) return;
    const LoadedSet current = loaded->get();
    // On the very first call the loaded version is the shipped one, so an empty version then asks
    // for the shipped set.
    const QString wanted = TextUtil::isEmpty(version) ? current.version : version;
    if (current.hasRecords && current.languageKey == languageKey && isSameVersion(current.version, wanted)) return;

    const QString key = genKey(wanted, languageKey);
    if (const Json stored = IContext::getCtx()->cacheHandler->get(key); isUsable(stored)) {
        CrashHandler::logFormat("Smart cates %@ already loaded", key);
        return setLoadedCate(stored, wanted, languageKey);
    }
    // Loaded under the shipped version and not the wanted one. Should the download fail, the next
    // call with the same version still sees a difference and tries again.
    setLoadedCate(Resources::json("Cate-" + languageKey)["result"], shippedVersion, languageKey);
    if (isSameVersion(wanted, shippedVersion)) return;
    CrashHandler::log("Start update smart cates json datas");
    downRemoteCateDefines(wanted, languageKey);
}

void SmartCateHandler::setLoadedCate(const Json& records, const QString& version, const QString& languageKey) {
    // Tree and map are complete before the assignment, so readers keep getting the previous set
    // until then.
    const SmartCates roots = initSmartCateTree(records);
    *loaded = LoadedSet{records.isList(), version, languageKey, roots, initCateToSmartTopMap(roots)};
}

void SmartCateHandler::downRemoteCateDefines(const QString& version, const QString& languageKey) {
    const QString url =
        format("%@/cdn.html?com=cate&t=getCatTree&lang=%@&v=%@", IContext::getCtx()->envs->hostServer.get(),
               languageKey, QString::fromLatin1(QUrl::toPercentEncoding(version)));
    // The version and language are captured by value because the reply comes later and is stored
    // under exactly these two.
    KQCloud::get(url, [version, languageKey](const Json& reply) { takeDownload(reply, version, languageKey); });
}

QString SmartCateHandler::genKey(const QString& version, const QString& languageKey) {
    return version + u'-' + languageKey;
}

QList<Ref<XSmartCate>> SmartCateHandler::getRootSmartCates() {
    return loaded->get().roots;
}

Ref<XSmartCate> SmartCateHandler::getSmartCateBySubCateId(const QString& cateId) {
    const Ref<XSmartCate> top = getSmartCateBySubCateIdCanReturnNull(cateId);
    // With no roots loaded, value(0) gives null instead of failing.
    return top ? top : getRootSmartCates().value(0);
}

Ref<XSmartCate> SmartCateHandler::getSmartCateBySubCateIdCanReturnNull(const QString& cateId) {
    // The map knows the ids below the roots; the roots' own ids are tried next.
    const Ref<XSmartCate> top = loaded->get().topBySubId.value(cateId);
    return top ? top : getSmartCateByTopCateId(cateId);
}

Ref<XSmartCate> SmartCateHandler::getSmartCateByFullCateQueryId(const QString& query) {
    const auto dashed = [](QString ids) { return ids.replace(u',', u'-'); };
    return firstRoot([&](const XSmartCate& top) {
        // Both sides are brought to dashes, so "12,34" matches "12-34". Qt treats a null string as
        // equal to an empty one, so without the null test an empty query would match a root that
        // lists no children.
        return !top.queryStyleDot.isNull() && dashed(top.queryStyleDot) == dashed(query);
    });
}

Ref<XSmartCate> SmartCateHandler::getSmartCateByTopCateId(const QString& cateId) {
    return firstRoot([&](const XSmartCate& top) { return top.cateId == cateId; });
}

Ref<XSmartCate> SmartCateHandler::getSmartCateBySid(int sid) {
    return firstRoot([&](const XSmartCate& top) { return top.sid == sid; });
}
