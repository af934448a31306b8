#pragma once

#include "platform/json/json.h"
#include "reviews/photos/review_photo.h"

// Reads a review or a customer's film, as the shop's lists and the product's data have them.
struct ReviewRecord {
    // Some customers go by their e-mail address, which is not for strangers to read.
    static QString publicName(const QString& name);
    // From a list of dictionaries with both addresses.
    static QList<ReviewPhoto> photosIn(const Json& images);
    // 14, on a pad 16.
    static int fontSize();

    // The first of these fields that is not empty.
    QString firstOf(std::initializer_list<const char*> keys) const;
    float rating() const { return float(json["reviews_rating"].toFloat()); }
    // What the shop has answered, without its tags; "" when it has not.
    QString reply() const;
    QString videoAvatar() const { return firstOf({"avatars_url", "customers_avatar", "customers_avatars"}); }
    // The film's id at the video service.
    QString videoCode() const;

    Json json;
};
