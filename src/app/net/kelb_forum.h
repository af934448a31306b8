#pragma once

#include <QString>

// A forum of the community, with the group that it belongs to.
struct KelbForum {
    // "0" stands for all forums.
    QString forumId;
    QString forumName;
    QString cateName;
    int cateIdx = 0;
};
