/*
 * Holds the category tree of the current language, the disabled ids and the category pictures, and
 * answers lookups from them. A load reads the resource for a language key, builds a complete new
 * group and only then puts it in place of the shared one, so whoever still holds the former group
 * can finish with it. Disabled ids are consulted while nodes are built, hence
 * initDisabledCateFromIndexData has to run before the load that is to respect them.
 */
#include "catalog/tree/cate_handler.h"

#include "app/core/crash_handler.h"
#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/queues/main_queue.h"
#include "platform/store/resources.h"
#include "ui/base/alert_utils.h"
#include "user/language/language_handler.h"

namespace {

struct Pictures {
    const Json byCateId = Resources::json("cateImgs");
};

PerApp<Shared<Ref<CategoryGroup>>> tree;
PerApp<Shared<QSet<QString>>> disabledIds;
PerApp<Pictures> pictures;

// An unknown key and a file of mere white space both give empty data, which the caller takes as a
// missing file.
QByteArray treeFile(const QString& languageKey) {
    if (!LanguageHandler::isLanguageKey(languageKey)) return {};
    return Resources::data("cate_filter_" + languageKey, "json").trimmed();
}

}  // namespace

bool CateHandler::initLangCateByKey(const QString& languageKey) {
    const QByteArray file = treeFile(languageKey);
    if (file.isEmpty()) {
        CrashHandler::logNotFatalError("Cate", "Read cate text fail");
        return false;
    }
    *tree = sortCates(Json::parse(file));
    // Tells only that there was a file: when sortCates refuses its content, the shared tree is
    // null and this is still reached.
    return true;
}

Ref<CategoryGroup> CateHandler::sortCates(const Json& document) {
    if (document.isError()) {
        // Loading may happen off the main thread, so the toast is handed to the main queue with
        // its own copy of the message.
        MainQueue::now([message = document.errorMsg()] { AlertUtils::error(message); });
        return nullptr;
    }
    const auto group = make<CategoryGroup>();
    // The test for hidden and disabled ids sits in CateNode::attachChilds, so it applies below the
    // roots only.
    for (const Json& record : document["result"]) group->roots.append(make<CateNode>(record, 0, group->map));
    if (!group->roots.isEmpty()) group->roots.last()->isLast = true;
    return group;
}

Ref<CategoryGroup> CateHandler::kelbCates() {
    return tree->get();
}

Ref<CateNode> CateHandler::getCate(const QString& cateId) {
    const Ref<CategoryGroup> group = kelbCates();
    return group ? group->getCate(cateId) : nullptr;
}

Json CateHandler::cateImgs() {
    return pictures->byCateId;
}

void CateHandler::initDisabledCateFromIndexData(const Json& indexData) {
    disabledIds->change([&](QSet<QString>& ids) {
        for (const Json& cateId : indexData["disableCates"]) ids.insert(cateId.toText());
    });
}

bool CateHandler::isCateDisabled(const QString& cateId) {
    return disableCateIds().contains(cateId);
}

QSet<QString> CateHandler::disableCateIds() {
    return disabledIds->get();
}

QSet<QString> CateHandler::getCateIdWithChildCates(const QString& cateIds) {
    QSet<QString> joined;
    // One comma makes the comma the separator for the whole text: "12-34,5" is split into "12-34"
    // and "5".
    for (const QString& cateId : cateIds.split(cateIds.contains(u',') ? u',' : u'-')) {
        const Ref<CateNode> node = getCate(cateId);
        if (!node) break;
        getChildCateIds(node, joined);
    }
    return joined;
}

void CateHandler::getChildCateIds(const Ref<CateNode>& node, QSet<QString>& joined) {
    if (!node) return;
    joined.insert(node->nodeId);
    for (const Ref<CateNode>& child : std::as_const(node->childs)) getChildCateIds(child, joined);
}

QList<Ref<CateNode>> CateHandler::getCateObjsByCateIds(const QString& cateIds) {
    QList<Ref<CateNode>> nodes;
    for (const QString& cateId : cateIds.split(u','))
        if (const Ref<CateNode> node = getCate(cateId)) nodes.append(node);
    return nodes;
}

QString CateHandler::scanCateIdFromUrl(const QString& url) {
    // For ".../Phones-c-271.html" the part after the first "-c-" is "271.html", which is read as
    // 271.
    const qint64 cateId = Json(url.section("-c-", 1)).toInt();
    return cateId >= 1 ? QString::number(cateId) : "";
}

QString CateHandler::getGACategoryDescription(const QString& cateId) {
    // Holding the tree keeps the parents alive while the language changes.
    const Ref<CategoryGroup> group = kelbCates();
    if (!group) return "";
    QStringList names, ids;
    // Climbs from the category to the top and prepends at each step: for 34 below 12 the ids grow
    // from [34] to [12, 34].
    for (Ref<CateNode> node = group->getCate(cateId); node; node = node->parentCate.ref()) {
        names.prepend(node->name);
        ids.prepend(node->nodeId);
    }
    return ids.isEmpty() ? "" : format("%@ [%@]", names.join(u'>'), ids.join(u'.'));
}
