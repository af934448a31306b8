/*
 * Lists, searches and shows the forum's posts, and takes likes and replies. The list calls differ
 * only in the filter they pass to listOf, which adds the keyword and the paging. The calls about a
 * single post look it up in DemoForum by kind and number, then change that post directly: its
 * views, likes or replies. Likes are also remembered in the session, so that a second one can be
 * refused.
 */
#include <QSet>

#include "demo/records/cards.h"
#include "demo/records/customers.h"
#include "demo/records/forum.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

using Kind = DemoPost::Kind;

constexpr int postsAPage = 10;
constexpr int repliesAPage = 12;

// Kept in the session and shared by the picture and video calls. A topic id enters when its like
// is counted.
struct LikedPosts {
    QSet<int> topicIds;
};

// The forum numbers its categories differently from the catalogue.
QString catalogueCategory(const QString& forumCategory) {
    static const QHash<QString, QString> ids{{"428", "4110"}, {"140", "4120"},  {"1091", "1200"}, {"1697", "1300"},
                                             {"896", "1400"}, {"133", "1729"},  {"155", "1500"},  {"274", "1800"},
                                             {"892", "2000"}, {"1134", "1900"}, {"1031", "2200"}, {"170", "1600"}};
    // An id without an entry is passed on unchanged.
    return ids.value(forumCategory, forumCategory);
}

Kind kindNamed(const QString& type) {
    // Whatever is neither "image" nor "video" counts as text, an empty type included.
    return type == "image" ? Kind::Image : type == "video" ? Kind::Video : Kind::Text;
}

// The page that the request asks for, of the posts that are wanted and hold its keyword.
template <class Filter>
DemoReply listOf(DemoCall& request, Filter isWanted) {
    const QString keyword = request.param("fk").trimmed();
    // Page 3 skips 20 matching posts. Page 0 or less makes this negative, which skips nothing and
    // so shows the first page.
    int toSkip = (request.intParam("page", 1) - 1) * postsAPage;
    Json rows = Json::list();
    for (const DemoPost& post : request.state<DemoForum>().posts()) {
        if (rows.count() == postsAPage) break;
        // The countdown stands last, so that only posts which pass the filter and hold the keyword
        // use it up. An empty keyword is found in every post.
        if (isWanted(post) && (post.title + ' ' + post.message.text).contains(keyword, Qt::CaseInsensitive) &&
            toSkip-- <= 0)
            rows.append(postRecord(request, post));
    }
    return success(rows);
}

DemoReply currentPosts(DemoCall& request) {
    if (request.param("type") == "text") {
        // Forum 0 stands for all forums.
        const int forum = request.intParam("forum_id");
        return listOf(request, [&](const DemoPost& post) {
            return post.kind == Kind::Text && (forum == 0 || post.forumId.toInt() == forum);
        });
    }
    const QString category = request.param("cate_id");
    const DemoQuery query{.categoryIds = {catalogueCategory(category)}};
    return listOf(request, [&](const DemoPost& post) {
        // Without a category every picture and video passes; text posts never do, as they are
        // listed by forum above.
        if (post.kind == Kind::Text || category.isEmpty()) return post.kind != Kind::Text;
        const DemoProduct* product = request.state<DemoCatalog>().find(post.productId);
        // A post whose product is not in the catalogue cannot be placed in a category and drops
        // out.
        return product && query.matches(*product);
    });
}

DemoReply myPosts(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    const QString type = request.param("type");
    return listOf(request, [&](const DemoPost& post) {
        // An empty type has to be tested first, since kindNamed would take it for text.
        return post.message.customerId == customer->id && (type.isEmpty() || post.kind == kindNamed(type));
    });
}

DemoReply search(DemoCall& request) {
    return listOf(request, [](const DemoPost&) { return true; });
}

// Each kind has its own parameter for the number. The result is null when there is no such post,
// which callers must check.
DemoPost* postOf(DemoCall& request, Kind kind) {
    const char* parameter = kind == Kind::Image ? "image_id" : kind == Kind::Video ? "video_id" : "topic_id";
    return request.state<DemoForum>().find(kind, request.intParam(parameter));
}

template <Kind kind>
DemoReply detail(DemoCall& request) {
    DemoPost* post = postOf(request, kind);
    if (!post) return refusal(translated("This post no longer exists.", request));
    // Only the call without a page number counts as a view, so leafing through the replies does
    // not raise the number.
    if (!request.has("page")) ++post->views;

    Json replies = Json::list();
    // Page 2 takes replies 13 to 24. A page past the end gives an empty list, while reply_count
    // below still tells the full number.
    for (const DemoMessage& reply : post->replies.mid((request.intParam("page", 1) - 1) * repliesAPage, repliesAPage))
        replies.append(replyRecord(request, reply));
    // May be null, as a text post can stand in a forum without being about a product.
    const DemoProduct* product = request.state<DemoCatalog>().find(post->productId);
    return success({{"topic", postRecord(request, *post)},
                    {"product", product ? productCard(request, *product) : Json::null()},
                    {"reply", replies},
                    {"reply_count", int(post->replies.size())}});
}

template <Kind kind>
DemoReply like(DemoCall& request) {
    DemoPost* post = postOf(request, kind);
    if (!post) return refusal(translated("This post no longer exists.", request));
    // A reference, so that the insertion below stays in the session.
    QSet<int>& liked = request.session<LikedPosts>().topicIds;
    if (liked.contains(post->topicId)) return refusal(translated("You have liked this already.", request));
    liked.insert(post->topicId);
    ++post->likes;
    return success(translated("Thank you!", request));
}

// Shared by replies and comments. The post may be null: it is tested only after the login, so a
// visitor is asked to log in first.
DemoReply answer(DemoCall& request, DemoPost* post) {
    const DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    if (!post) return refusal(translated("This post no longer exists.", request));
    if (request.param("content").trimmed().isEmpty()) return refusal(translated("Please write a few words.", request));
    post->replies.append(DemoMessage::of(*customer, request.param("content")));
    return success(translated("Your reply is online.", request));
}

DemoReply postReply(DemoCall& request) {
    return answer(request, postOf(request, Kind::Text));
}

DemoReply postComment(DemoCall& request) {
    // Comments name the kind in "type" and the number in "typeid", unlike the other calls, which
    // go through postOf.
    return answer(request,
                  request.state<DemoForum>().find(kindNamed(request.param("type")), request.intParam("typeid")));
}

const ComRoutes forum("forum", {{"getCurrentPostTopic", currentPosts},
                                {"getMyPostTopic", myPosts},
                                {"search", search},
                                {"postReply", postReply}});
const ComRoutes review("review", {{"getProductTopicDetail", detail<Kind::Text>},
                                  {"getImageReviewDetail", detail<Kind::Image>},
                                  {"getVideoReviewDetail", detail<Kind::Video>},
                                  {"digImage", like<Kind::Image>},
                                  {"digVideo", like<Kind::Video>},
                                  {"postComment", postComment}});

}  // namespace
