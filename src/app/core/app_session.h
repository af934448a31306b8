#pragma once

#include "platform/core/ref.h"
#include "platform/core/shared.h"
#include "platform/json/json.h"

// What the areas of the shop hand one another during one run. Plain fields are for the main thread.
struct AppSession : Counted {
    // Requests under way that change the cart; the checkout waits for them.
    std::atomic<int> cartAtomicCounter = 0;
    // By product id: the campaign parameters of the link that opened it.
    Json utmWithURLs = Json::dict();
    // By SKU: "1" for what went into the search index in this run.
    Json indexedSKUS = Json::dict();
    Json directHouseBanners;
    Json brands;
    // By category id: the customer's interest.
    Shared<Json> recommendsScores;

    QString payComments;
    QString payPhone;
    // See `OrderWishes`.
    QHash<QString, QString> orderWishes;
    QString lastUsePayment;
    Shared<QString> lastListCateId;
    Shared<QString> lastSelectedWarehouse;
    // Tells the screen below what was left last, or what to open again.
    Shared<QString> lastPopViewControllerClass;
};
