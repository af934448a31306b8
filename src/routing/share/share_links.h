#pragma once

#include "platform/json/json.h"

// The addresses that are handed to other people.
class ShareLinks {
public:
    // The product's page on the mobile site, with the customer's campaign.
    static QString ofProduct(const Json& product);
    // What the deep-link service makes a product's short link from.
    static Json shortLinkParameters(const Json& product);
    static QString ofGroupOnFacebook(const QString& groupLink);

    // After "?" or "&", and before a fragment.
    static QString withQuery(const QString& url, const QString& query);
};
