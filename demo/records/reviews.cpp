#include "demo/records/reviews.h"

#include "demo/pictures/addresses.h"
#include "demo/records/language.h"

namespace {

constexpr int all = std::numeric_limits<int>::max();

DemoReviewDetails madeUp(const DemoCall& request, const DemoProduct& product, int index) {
    static const QStringList titles{"Not for me", "Could be better", "Fair", "Good buy", "Would buy again"};
    const int number = int(product.reviews.size()) - index;
    const int stars = product.reviews[index].stars;
    DemoReviewDetails details{.title = titles.value(stars - 1), .good = number * 7 % 23, .bad = number % 4};
    const int photoCount = number % 3 == 0 ? number * 5 / 3 % 6 + 1 : 0;
    for (int photo = 0; photo < photoCount; ++photo) {
        const QString path = product.picturePath(photo % DemoProduct::viewCount + 1);
        details.smallPhotos.append(pictureAddress(request, path, "grid"));
        details.largePhotos.append(pictureAddress(request, path, "large"));
    }
    if (stars < 4)
        details.reply =
            "Thank you for telling us, and we are sorry that you are not quite happy. You can send the item back "
            "within thirty days for an exchange or a refund; our customer service is glad to help with that.";
    return details;
}

Json reviewRecord(const DemoCall& request, const DemoProduct& product, int index, const DemoReviewDetails& details) {
    const DemoReview& review = product.reviews[index];
    const QString avatar = details.avatar.isEmpty() ? avatarAddress(request, review.author) : details.avatar;
    Json images = Json::list();
    for (int photo = 0; photo < details.smallPhotos.size(); ++photo)
        images.append({{"image_url", details.smallPhotos[photo]}, {"large_image_url", details.largePhotos[photo]}});
    return {{"reviews_id", DemoReviews::idOf(product, index)},
            {"customers_name", review.author},
            {"avatar", avatar},
            {"avatars_url", avatar},
            {"date_added", review.date.toString(Qt::ISODate)},
            {"reviews_title", details.title},
            {"reviews_text", review.text},
            {"reviews_rating", review.stars},
            {"images", images},
            {"reviews_reply_text", details.reply.isEmpty() ? "" : "<p>" + translated(details.reply, request) + "</p>"},
            {"good", details.good},
            {"bad", details.bad}};
}

Json productPostRecord(const DemoCall& request, const DemoPost& post) {
    Json record = postRecord(request, post);
    if (post.kind == DemoPost::Kind::Text) {
        Json replies = Json::list();
        // Below a question the app shows the answer's words alone, and undoes one layer of escapes.
        if (!post.replies.isEmpty())
            replies.append(replyRecord(request, post.replies.first()).set("post_content", post.replies.first().text));
        return record.set("reply", replies);
    }
    if (post.kind == DemoPost::Kind::Image)
        record.set("description", post.title).set("image_url", Json::list({record["image_url"]}));
    else
        record.set("topic_type", "video").set("video_title", post.title);
    return record.set("customers_nickname", post.message.nickname)
        .set("add_date", QDateTime::fromSecsSinceEpoch(post.message.time, Qt::UTC).date().toString(Qt::ISODate));
}

}  // namespace

QString DemoReviews::idOf(const DemoProduct& product, int index) {
    return product.id + '-' + QString::number(product.reviews.size() - index);
}

DemoReviewDetails& DemoReviews::details(const DemoCall& request, const DemoProduct& product, int index) {
    const QString id = idOf(product, index);
    if (!byId_.contains(id)) byId_.insert(id, madeUp(request, product, index));
    return byId_[id];
}

DemoReviewDetails* DemoReviews::find(const QString& id) {
    return byId_.contains(id) ? &byId_[id] : nullptr;
}

void DemoReviews::add(DemoProduct& product, const DemoReview& review, const DemoReviewDetails& details) {
    product.reviews.prepend(review);
    byId_.insert(idOf(product, 0), details);
}

Json reviewRecords(DemoCall& request, const DemoProduct& product, bool onlyWithPhotos, int skipped, int most) {
    Json rows = Json::list();
    for (int index = 0; index < product.reviews.size() && rows.count() < most; ++index) {
        const DemoReviewDetails& details = request.state<DemoReviews>().details(request, product, index);
        if ((!onlyWithPhotos || !details.smallPhotos.isEmpty()) && skipped-- <= 0)
            rows.append(reviewRecord(request, product, index, details));
    }
    return rows;
}

Json productPostRecords(DemoCall& request, const DemoProduct& product, DemoPost::Kind kind, int skipped, int most) {
    Json rows = Json::list();
    for (const DemoPost& post : request.state<DemoForum>().posts())
        if (rows.count() < most && post.kind == kind && post.productId == product.id && skipped-- <= 0)
            rows.append(productPostRecord(request, post));
    return rows;
}

Json reviewFields(DemoCall& request, const DemoProduct& product) {
    using Kind = DemoPost::Kind;
    const Json counts{{"reviews", int(product.reviews.size())},
                      {"images", reviewRecords(request, product, true, 0, all).count()},
                      {"video", productPostRecords(request, product, Kind::Video, 0, all).count()}};
    // The page shows both lists one below the other, so no review is in both.
    const Json withPhotos = reviewRecords(request, product, true, 0, 1);
    Json others = Json::list();
    for (const Json& review : reviewRecords(request, product, false, 0, 4))
        if (others.count() < 3 && !withPhotos.contains(review)) others.append(review);
    const Json newest{{"images", withPhotos},
                      {"videos", productPostRecords(request, product, Kind::Video, 0, 1)},
                      {"reviews", others}};
    const Json questions{{"text_num", productPostRecords(request, product, Kind::Text, 0, all).count()}};
    return {{"reviewCount", counts}, {"reviewsNew", newest}, {"discussion_num", questions}};
}
