#pragma once

#include <optional>

#include "app/net/kelb_forum.h"
#include "platform/json/json.h"

// The forums and their groups, as the app ships them in "forums.json". The file is read once.
class ForumsHandler {
public:
    struct Group {
        QString gid;
        QString name;
        QList<KelbForum> forums;
    };

    // Absent when the file is missing or damaged.
    static Json forumsJson();
    // In the order of the file, with its plain names.
    static QList<Group> groups();
    // Of an id that stands twice, the later.
    static std::optional<KelbForum> getForum(const QString& forumId);

    // In the app's language; a forum that has no text there by its plain name, an unknown one by none.
    static QString forumTitle(const QString& forumId);
    static QString groupTitle(const QString& gid);
};
