/*
 * Parses the bundled forum list into groups in file order and a hash by forum id, both filled in
 * one pass when the holder is built. Lookups and titles read from that one holder and hand out
 * copies.
 */
#include "community/posts/forums_handler.h"

#include <QHash>

#include "app/core/kq_language.h"
#include "platform/core/per_app.h"
#include "platform/store/resources.h"
#include "platform/text/format.h"

namespace {

struct Forums {
    Forums() : json(Resources::json("forums", "json")) { buildForums(); }

    void buildForums() {
        for (const Json& entry : json["result"].toList()) {
            ForumsHandler::Group group{entry.safeString("gid"), entry.safeString("name"), {}};
            for (const Json& forum : entry["forums"].toList()) {
                // The group is appended only after its forums, so the size of the list so far is
                // this group's own index: 0 for the first.
                group.forums.append({forum.safeString("id"), forum.safeString("name"), group.name, int(groups.size())});
                // A repeated id overwrites the earlier entry here, while the group lists keep
                // both.
                byId[group.forums.last().forumId] = group.forums.last();
            }
            groups.append(group);
        }
    }

    const Json json;
    QList<ForumsHandler::Group> groups;
    QHash<QString, KelbForum> byId;
};

PerApp<Forums> forums;

}  // namespace

Json ForumsHandler::forumsJson() {
    return forums->json;
}

QList<ForumsHandler::Group> ForumsHandler::groups() {
    return forums->groups;
}

std::optional<KelbForum> ForumsHandler::getForum(const QString& forumId) {
    if (!forums->byId.contains(forumId)) return {};
    return forums->byId.value(forumId);
}

QString ForumsHandler::forumTitle(const QString& forumId) {
    // An unknown id falls back to an empty KelbForum, so the optional is never read while empty.
    return KQLanguage::get(format("FORUM.%@", forumId), getForum(forumId).value_or(KelbForum()).forumName);
}

QString ForumsHandler::groupTitle(const QString& gid) {
    return KQLanguage::get(format("FORUM.GID.%@", gid));
}
