#pragma once

#include "demo/records/forum.h"
#include "demo/records/product.h"

// What a review has beside the author, stars, text and date that DemoProduct::reviews keeps.
struct DemoReviewDetails {
    QString title;
    // The author's portrait. Empty: one is drawn from the name.
    QString avatar;
    // Addresses.
    QStringList smallPhotos, largePhotos;
    // The shop's, in English.
    QString reply;
    int good = 0;
    int bad = 0;
};

// The details of the reviews, as `request.state<DemoReviews>()`.
class DemoReviews {
public:
    // A product's reviews stand newest first, and are numbered from its oldest: "1001-1".
    static QString idOf(const DemoProduct& product, int index);

    // Those of a review that the shop began with are made up at first use.
    DemoReviewDetails& details(const DemoCall& request, const DemoProduct& product, int index);
    // Nothing for one that nobody was shown.
    DemoReviewDetails* find(const QString& id);
    void add(DemoProduct& product, const DemoReview& review, const DemoReviewDetails& details);

private:
    QHash<QString, DemoReviewDetails> byId_;
};

// The photos that customers upload for reviews and posts, as `request.state<DemoUploads>()`.
struct DemoUploads {
    static constexpr auto folder = "/images/reviews/";
    static QString address(const DemoCall& request, const QString& name) {
        return request.address("images", folder + name);
    }

    QHash<QString, QByteArray> byName;
};

// As the app reads them, the newest first.
Json reviewRecords(DemoCall& request, const DemoProduct& product, bool onlyWithPhotos, int skipped, int most);
// The forum's questions, photos or films about the product.
Json productPostRecords(DemoCall& request, const DemoProduct& product, DemoPost::Kind kind, int skipped, int most);
// "reviewCount", "reviewsNew" and "discussion_num" of the product page.
Json reviewFields(DemoCall& request, const DemoProduct& product);
