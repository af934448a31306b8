/*
 * Turns the loose JSON record of a post or reply into typed ids, plain names, times and picture
 * heights. A numeric id becomes a PostId, whose kind then sets the request parameter and the key
 * for likes and counters. Nothing is cached, so each call reads the record again.
 */
#include "community/posts/forum_post.h"

#include "app/util/first_text.h"
#include "platform/core/ratio.h"
#include "routing/web/kq_text_handler.h"

namespace {

// A row keeps a picture of itself, so a size from outside must not make it as high as it likes.
constexpr double slimmestPicture = 10;

// An id of 0 counts as missing and becomes an empty string, so the PostId tests false and its key
// is empty.
PostId idOf(PostKind kind, qint64 id) {
    return {kind, id != 0 ? QString::number(id) : QString()};
}

// Whoever goes by an e-mail address is shown without its domain, since others must not learn it.
QString nameIn(const Json& record, std::initializer_list<const char*> keys) {
    // Unescaping comes first, so that an "@" it brings out is cut at as well. Empty parts are
    // skipped: "ann@home" and "@ann" both give "ann".
    return KQTextHandler::unescapeHtml(firstText(record, keys)).section(u'@', 0, 0, QString::SectionSkipEmpty);
}

}  // namespace

QString PostId::typeName() const {
    return kind == PostKind::Image ? "image" : kind == PostKind::Video ? "video" : "text";
}

QString PostId::parameter() const {
    return kind == PostKind::Topic ? "topic_id" : typeName() + "_id";
}

QString PostId::key() const {
    return id.isEmpty() ? QString() : typeName() + id;
}

PostKind kindOfContent(const QString& text) {
    if (text.contains(u"[youtube]")) return PostKind::Video;
    return text.contains(u"[img]") ? PostKind::Image : PostKind::Topic;
}

int pictureHeightAt(int width, const Json& record, int fallback) {
    // A picture 300 high and 400 wide gives 0.75, so 240 at width 320. One 1200 by 100 is held to
    // 10 and gives 3200. A negative size is held to 0 and ends in the fallback.
    const float slimness = float(ratio(record["image_height"].toInt(), record["image_width"].toInt(), 0));
    const int height = int(std::clamp<float>(slimness, 0, slimmestPicture) * float(width));
    return height >= 1 ? height : fallback;
}

PostId ForumPost::idImageFirst() const {
    return imageId() != 0 ? idOf(PostKind::Image, imageId()) : idVideoFirst();
}

PostId ForumPost::idVideoFirst() const {
    if (videoId() != 0) return idOf(PostKind::Video, videoId());
    return imageId() != 0 ? idOf(PostKind::Image, imageId()) : idOf(PostKind::Topic, topicId());
}

QString ForumPost::title() const {
    return KQTextHandler::unescapeHtml(json.safeString("topic_title"));
}

QString ForumPost::nickname() const {
    return nameIn(json, {"customers_nikename"});
}

QString ForumPost::author() const {
    return nameIn(json, {"customers_nikename", "customers_name", "customers_id"});
}

int ForumPost::addTime() const {
    const qint64 time = json["topic_add_datetime"].toInt();
    return int(time != 0 ? time : json["add_time"].toInt());
}

QString ForumReply::nickname() const {
    return nameIn(json, {"customers_nikename"});
}

QString ForumReply::author() const {
    return nameIn(json, {"customers_nikename", "customers_nickname", "customers_id"});
}
