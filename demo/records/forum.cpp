/*
 * Keeps the forum's posts in memory and turns them into the records that the app reads. The
 * constructor fills the list from forum.json through add(), which numbers each post and puts it in
 * front, so the list stays newest first. Pictures are stored as paths or full addresses, and a
 * path becomes an address of a certain size only when a record is built for a request.
 */
#include "demo/records/forum.h"

#include <QDateTime>

#include "demo/pictures/addresses.h"
#include "demo/records/catalog.h"
#include "demo/records/customers.h"
#include "demo/records/files.h"
#include "platform/queues/clock.h"

namespace {

using Kind = DemoPost::Kind;

constexpr int hour = 3600;

DemoMessage seededMessage(DemoCatalog& catalog, const Json& seed, qint64 time) {
    DemoMessage message{.nickname = seed["by"].toText(), .text = seed["text"].toText(), .time = time};
    if (const DemoProduct* shown = catalog.find(seed["picture"].toText())) {
        message.picture = shown->picturePath(2);
        message.pictureSize = pictureSize("large", shown->hasTallPictures);
    }
    if (const DemoProduct* shown = catalog.find(seed["film"].toText()))
        message.videoCode = shown->drawing + '-' + shown->colour;
    return message;
}

// Only a path can be had in the asked size. An address that starts with "http" goes out as it is,
// and no picture stays an empty text.
QString pictureOf(const DemoCall& request, const DemoMessage& message, const QString& size) {
    const bool isPath = !message.picture.isEmpty() && !message.picture.startsWith("http");
    return isPath ? pictureAddress(request, message.picture, size) : message.picture;
}

QString avatarOf(const DemoCall& request, const DemoMessage& message) {
    return message.avatar.isEmpty() ? avatarAddress(request, message.nickname) : message.avatar;
}

// Since some servers escape a text anew whenever they store it, the app undoes three layers before it reads a topic.
QString escapedThrice(QString text) {
    // Replacing the ampersand is enough: "&lt;" goes out as "&amp;amp;amp;lt;", and each
    // unescaping takes one "amp;" away until "&lt;" is left.
    return text.replace("&", "&amp;amp;amp;");
}

QString contentOf(const DemoCall& request, const DemoMessage& message) {
    // The text is escaped before the tags are appended, so the addresses inside them stay as they
    // are.
    QString content = escapedThrice(message.text);
    if (!message.picture.isEmpty()) content += "[img]" + pictureOf(request, message, "large") + "[/img]";
    if (!message.videoCode.isEmpty())
        content += "[youtube]" + request.address("videoPlayer", "/watch?v=" + message.videoCode) + "[/youtube]";
    return content;
}

// A default QSize is -1 by -1; the lower bound makes that 0 by 0 for a message without a picture
// size.
Json messageRecord(const DemoCall& request, const DemoMessage& message) {
    return {{"customers_id", message.customerId},
            {"customers_nikename", message.nickname},
            {"customers_avatar", avatarOf(request, message)},
            {"image_width", std::max(message.pictureSize.width(), 0)},
            {"image_height", std::max(message.pictureSize.height(), 0)}};
}

}  // namespace

// Expects plain text and escapes it here, so "a < b" is stored as "a &lt; b". Ready HTML would
// show its tags as text.
DemoMessage DemoMessage::of(const DemoCustomer& customer, const QString& text) {
    return {.customerId = customer.id,
            .nickname = customer.nickname,
            .avatar = customer.photoAddress,
            .text = text.toHtmlEscaped(),
            .time = qint64(Clock::now())};
}

DemoForum::DemoForum() {
    DemoCatalog catalog;
    // Copied, because the DemoCustomers it comes from is gone at the end of this statement.
    const DemoCustomer mia = *DemoCustomers().find(DemoCustomer::demoEmail);
    const Json seeds = demoJson("forum.json");
    // Runs backwards because add() puts each post in front: the first seed is added last and heads
    // the list, 5 hours old, followed by the second at 12 hours.
    for (int index = seeds.count() - 1; index >= 0; --index) {
        const Json seed = seeds.at(index);
        const qint64 time = qint64(Clock::now()) - (index * 7 + 5) * hour;
        DemoPost post{.title = seed["title"].toText(),
                      .message = seededMessage(catalog, seed, time),
                      .forumId = seed["forum"].toText(),
                      .productId = seed["product"].toText(),
                      .views = 40 + index * 17,
                      .likes = int(seed["likes"].toInt())};
        // A seed that names a forum stays a text topic, whatever it shows. Without a forum, a film
        // outranks a picture because its test comes last.
        if (post.forumId.isEmpty() && !post.message.picture.isEmpty()) post.kind = Kind::Image;
        if (post.forumId.isEmpty() && !post.message.videoCode.isEmpty()) post.kind = Kind::Video;
        if (post.message.nickname == mia.nickname) post.message.customerId = mia.id;
        // Replies follow the post a quarter of an hour apart, at 900 seconds, 1800 and so on, so
        // the last one in the list is also the latest.
        for (const Json& reply : seed["replies"])
            post.replies.append(seededMessage(catalog, reply, time + (post.replies.size() + 1) * hour / 4));
        add(post);
    }
}

// Overwrites both ids of the post it is given, so a copy of an existing post gets numbers of its
// own. The returned reference survives later calls, since a std::list does not move its elements.
DemoPost& DemoForum::add(DemoPost post) {
    // Counting works as a source of unique ids because the class removes no posts.
    post.topicId = 500001 + int(posts_.size());
    // Pictures and films are counted apart, so a picture and a film share each number.
    const int former = int(std::ranges::count(posts_, post.kind, &DemoPost::kind));
    // After two pictures and one film, the next picture gets 600003 and the next film 600002.
    post.mediaId = post.kind == Kind::Text ? 0 : 600001 + former;
    return posts_.emplace_front(std::move(post));
}

void DemoForum::multiply(int count) {
    QList<DemoPost> media, topics;
    // Copies the posts out first, because add() changes posts_ during the loop below. A positive
    // count needs at least one post in both groups, as the index is taken modulo their sizes.
    for (const DemoPost& post : posts_) (post.kind == Kind::Text ? topics : media).append(post);
    for (int index = 0; index < count; ++index) {
        add(media[index % media.size()]);
        add(topics[index % topics.size()]);
    }
}

DemoPost* DemoForum::find(Kind kind, int id) {
    // The media id alone would not do, as a picture and a film may share it; the kind has to match
    // too.
    for (DemoPost& post : posts_)
        if (kind == Kind::Text ? post.topicId == id : post.kind == kind && post.mediaId == id) return &post;
    return nullptr;
}

Json postRecord(const DemoCall& request, const DemoPost& post) {
    const DemoMessage& message = post.message;
    Json record{{"forum_topic_id", QString::number(post.topicId)},
                {"image_id", post.kind == Kind::Image ? post.mediaId : 0},
                {"video_id", post.kind == Kind::Video ? post.mediaId : 0},
                {"forum_id", post.forumId},
                {"products_id", post.productId},
                {"topic_title", escapedThrice(post.title)},
                {"topic_content", contentOf(request, message)},
                {"topic_views", post.views},
                {"topic_replies", int(post.replies.size())},
                {"diggs", post.likes},
                {"topic_add_datetime", message.time},
                {"topic_add_datetime_str", QDateTime::fromSecsSinceEpoch(message.time, Qt::UTC).toString("yyyy-MM-dd")},
                {"topic_las_post_time", post.replies.isEmpty() ? message.time : post.replies.last().time},
                {"avatars_url", avatarOf(request, message)},
                {"cover", post.kind == Kind::Text ? pictureOf(request, message, "grid") : QString()},
                {"image_url", pictureOf(request, message, "view")},
                {"large_image_url", pictureOf(request, message, "large")},
                {"vcode", message.videoCode}};
    // Adds the writer and the picture size, which a reply's record has under the same names.
    record.merge(messageRecord(request, message));
    return record;
}

Json replyRecord(const DemoCall& request, const DemoMessage& reply) {
    return messageRecord(request, reply)
        .set("post_content", contentOf(request, reply))
        .set("post_add_datetime", reply.time);
}
