/*
 * Shows a product's reviews and posts, and takes votes, photos and new reviews. Reading goes
 * through aboutProduct, which hands the product to a lambda; voting, uploading and writing need a
 * logged-in customer, and writing also needs a purchase. Photos come before the review: upload
 * stores each in DemoUploads and answers with its name, write accepts only names found there, and
 * uploadedPhoto serves the bytes.
 */
#include "demo/records/reviews.h"

#include <QSet>

#include "demo/records/cards.h"
#include "demo/records/customers.h"
#include "demo/records/details.h"
#include "demo/records/language.h"
#include "demo/routes.h"
#include "platform/queues/clock.h"

namespace {

using Kind = DemoPost::Kind;

struct Votes {
    // The customer's id, a blank, the review's id.
    QSet<QString> given;
};

int pageSize(const DemoCall& request) {
    return request.intParam("page_size", 10);
}

// Pages count from 1: page 3 with a page_size of 10 skips 20 entries.
int skipped(const DemoCall& request) {
    return (request.intParam("page", 1) - 1) * pageSize(request);
}

DemoReply reviews(DemoCall& request) {
    return aboutProduct(request, request.param("products_id"), [](DemoCall& request, const DemoProduct& product) {
        return reviewRecords(request, product, request.param("filter") == "1", skipped(request), pageSize(request));
    });
}

// The kind is a template parameter, so each kind is a function of its own that fits into a route
// table, and the lambda needs no capture.
template <Kind kind>
DemoReply posts(DemoCall& request) {
    return aboutProduct(request, request.param("products_id"), [](DemoCall& request, const DemoProduct& product) {
        return productPostRecords(request, product, kind, skipped(request), pageSize(request));
    });
}

DemoReply vote(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    DemoReviewDetails* review = request.state<DemoReviews>().find(request.param("reviews_id"));
    if (!review) return refusal(translated("This review no longer exists.", request));
    QSet<QString>& given = request.state<Votes>().given;
    // The blank keeps pairs apart that would otherwise run together: customer 1 with review 23 and
    // customer 12 with review 3 would both give "123".
    const QString vote = customer->id + ' ' + request.param("reviews_id");
    if (given.contains(vote)) return refusal(translated("You have voted on this review already.", request));
    // Stored only after the review was found and the earlier votes were checked, so a refused vote
    // does not use up the customer's one vote.
    given.insert(vote);
    // The choice yields the counter itself and not its value, so the increment changes the stored
    // review. Any field other than "good" counts as bad.
    ++(request.param("field") == "good" ? review->good : review->bad);
    return success(translated("Thank you for your vote!", request));
}

// An order counts as a purchase in every state but Unpaid and Cancelled, and one row with the
// product is enough.
bool hasBought(const DemoCustomer& customer, const QString& productId) {
    return std::ranges::any_of(customer.orders.all(), [&](const DemoOrder& order) {
        return order.state != DemoOrder::State::Unpaid && order.state != DemoOrder::State::Cancelled &&
               std::ranges::count(order.rows, productId, &DemoCartRow::productId) > 0;
    });
}

// Guests are not refused here: they get 0 for both is_login and is_buy, so the app can tell a
// missing login from a missing purchase. The test of the pointer comes first, as hasBought needs a
// customer.
DemoReply permission(DemoCall& request) {
    return aboutProduct(request, request.param("products_id"), [](DemoCall& request, const DemoProduct& product) {
        const DemoCustomer* customer = customerOf(request);
        return Json{{"is_login", int(bool(customer))},
                    {"is_buy", int(customer && hasBought(*customer, product.id))},
                    {"product", productCard(request, product)}};
    });
}

// Repeats the checks of permission, since a client need not have asked there first. All refusals
// come before the first change, so a refused review leaves nothing behind.
DemoReply write(DemoCall& request) {
    DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    DemoProduct* product = request.state<DemoCatalog>().find(request.param("products_id"));
    if (!product) return noSuchProduct(request);
    if (!hasBought(*customer, product->id))
        return refusal(translated("Only those who bought this product can review it.", request));

    DemoReviewDetails details{.title = request.param("title"), .avatar = customer->photoAddress};
    // Empty parts are skipped, so a review without pictures passes, and "1.jpg,,2.jpg" gives two
    // names. One unknown name refuses the whole review.
    for (const QString& name : request.param("imageNames").split(',', Qt::SkipEmptyParts)) {
        if (!request.state<DemoUploads>().byName.contains(name))
            return refusal(translated("The picture is missing.", request));
        details.smallPhotos.append(DemoUploads::address(request, name));
    }
    // Each upload is kept in one size, so both lists hold the same addresses.
    details.largePhotos = details.smallPhotos;
    double sum = 0;
    // A missing grade converts to 0 and pulls the average down. Grades of 5, 4 and 4 add up to 13,
    // and 13 / 3 = 4.33 is stored as 4.
    for (const char* grade : {"price", "quality", "appearance"}) sum += request.param(grade).toDouble();
    // Taken in UTC, so the date of a review does not depend on the time zone of the machine.
    const QDate today = QDateTime::fromSecsSinceEpoch(qint64(Clock::now()), Qt::UTC).date();
    request.state<DemoReviews>().add(
        *product, {customer->nickname, "", qRound(sum / 3), request.param("comment"), today}, details);
    // The order is optional: the review has been added already, and an unknown orders_id only
    // means that no order notes the product as reviewed.
    if (DemoOrder* order = customer->orders.find(request.param("orders_id")))
        order->reviewedProductIds.append(product->id);
    return success(translated("Thank you for your review!", request));
}

DemoReply upload(DemoCall& request) {
    if (!customerOf(request)) return loginFirst(request);
    const QByteArray photo = request.file("imageFiles").bytes;
    if (photo.isEmpty()) return refusal(translated("The picture is missing.", request));
    QHash<QString, QByteArray>& photos = request.state<DemoUploads>().byName;
    // The first photo becomes 1.jpg, the next 2.jpg. The names stay unique only as long as no
    // photo is removed from the map.
    const QString name = QString::number(photos.size() + 1) + ".jpg";
    photos.insert(name, photo);
    return success(DemoUploads::address(request, name)).set("imageName", name);
}

DemoReply uploadedPhoto(DemoCall& request) {
    // Takes the part after the last slash, so "/images/reviews/2.jpg" looks up "2.jpg". An unknown
    // name gives empty bytes, and as upload refuses empty photos, these can only mean a 404.
    const QByteArray bytes = request.state<DemoUploads>().byName.value(request.path().section('/', -1));
    return bytes.isEmpty() ? DemoReply::notFound() : DemoReply("image/jpeg", bytes);
}

const ComRoutes detail("detail", {{"getReviewsNew", reviews},
                                  {"getReviews", reviews},
                                  {"getProdImageDiscussByQueue", posts<Kind::Image>},
                                  {"voteReview", vote},
                                  {"canWriteReview", permission},
                                  {"writeReview", write}});
const ComRoutes review("review", {{"getVideoReview", posts<Kind::Video>},
                                  {"getProductTopic", posts<Kind::Text>},
                                  {"uploadReviewImage", upload}});
const PathRoute uploaded("/images/reviews/*", uploadedPhoto);

}  // namespace
