#pragma once

#include "platform/json/json.h"

enum class PostKind { Image = -1, Video = -2, Topic = -3 };

// How a post is asked for, liked and answered. Each kind counts its ids by itself.
struct PostId {
    explicit operator bool() const { return !id.isEmpty(); }
    // "text", "image" or "video".
    QString typeName() const;
    // "topic_id", "image_id" or "video_id".
    QString parameter() const;
    // Under which its likes and counters know it, such as "image12"; empty without an id.
    QString key() const;

    PostKind kind = PostKind::Topic;
    QString id;
};

// What the unescaped text of a post or reply shows: a film before a picture before words.
PostKind kindOfContent(const QString& text);
// The height at that width of the picture whose "image_width" and "image_height" a record gives. Without a size that
// can be true it is the fallback.
int pictureHeightAt(int width, const Json& record, int fallback = 200);
inline int filmHeightAt(int width) {
    return width * 3 / 4;
}

// A post as lists and topic pages hand it out. Its texts are other customers': title and names come as plain text, the
// content as the shop sent it, which may be HTML.
struct ForumPost {
    qint64 videoId() const { return json["video_id"].toInt(); }
    qint64 imageId() const { return json["image_id"].toInt(); }
    qint64 topicId() const { return json["forum_topic_id"].toInt(); }
    bool isMedia() const { return videoId() != 0 || imageId() != 0; }
    // The first id that is set, the topic's last; nothing without any.
    PostId idImageFirst() const;
    PostId idVideoFirst() const;

    QString title() const;
    QString content() const { return json.safeString("topic_content"); }
    QString nickname() const;
    // The nickname, else the name, else the customer's id.
    QString author() const;
    QString cover() const { return json.safeString("cover"); }
    QString imageUrl() const { return json.safeString("image_url"); }
    QString largeImageUrl() const { return json.safeString("large_image_url"); }
    QString forumId() const { return QString::number(json["forum_id"].toInt()); }

    qint64 views() const { return json["topic_views"].toInt(); }
    qint64 replies() const { return json["topic_replies"].toInt(); }
    qint64 diggs() const { return json["diggs"].toInt(); }
    // Seconds since 1970.
    int addTime() const;
    int lastPostTime() const { return int(json["topic_las_post_time"].toInt()); }

    Json json;
};

// One answer under a post.
struct ForumReply {
    QString content() const { return json.safeString("post_content"); }
    QString nickname() const;
    // The nickname in either spelling, else the customer's id.
    QString author() const;
    QString avatar() const { return json.safeString("customers_avatar"); }
    int addTime() const { return int(json["post_add_datetime"].toInt()); }

    Json json;
};
