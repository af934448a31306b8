#pragma once

#include "platform/json/json.h"

// Something to choose or to filter by, such as the size, with those of its values that one product has.
// Names are by language, for inLanguage().
struct DemoFeature {
    struct Value {
        QString id;
        Json name;
        // For a colour its key in data/features.json.
        QString colour;
        double surcharge = 0;
    };

    QString id;
    Json name;
    QList<Value> values;
};

struct DemoReview {
    QString author;
    QString country;
    int stars = 5;
    QString text;
    QDate date;
};

struct DemoProduct {
    // One value of each option, in the order of the options.
    using Choice = QList<DemoFeature::Value>;

    // From that many pieces on, each costs so much less.
    struct Tier {
        int from = 1;
        int percentOff = 0;
    };
    // For customers of that level and above, up to `limit` pieces.
    struct VipOffer {
        int level = 1;
        int percentOff = 0;
        int limit = 1;
    };
    // Another product, in its default choice, that is cheaper together with this one.
    struct Accessory {
        QString id;
        QString productId;
        // In dollars; a gift costs nothing.
        double price = 0;
        bool isTicked = false;
    };

    // What a customer pays for each of that many pieces, in dollars: the lowest of the plain, tier and VIP prices.
    double unitPrice(const Choice& choice, int quantity, int vipLevel) const;
    // Only with a `vipOffer`.
    double vipPrice(const Choice& choice) const;
    bool hasVipPriceFor(int vipLevel) const { return vipOffer && vipLevel >= vipOffer->level; }
    // In dollars, before the discount.
    double listPriceOf(const Choice& choice) const;
    // In dollars, after the discount.
    double finalPrice() const;
    double finalPrice(const Choice& choice) const;
    double averageStars() const;
    int totalStock() const;
    // The combinations share their warehouse's pieces, except those that are sold out.
    int stockOf(const Choice& choice, const QString& warehouse) const;
    const Accessory* accessory(const QString& accessoryId) const;
    // `wanted` when the product is kept there, else the main one, which keeps every product.
    QString warehouseFor(const QString& wanted) const;
    static constexpr auto mainWarehouse = "CN";
    // As customers know it: "EU" for "UK".
    static QString warehouseName(const QString& code);

    // All combinations; the first is the default. A product without options has one, which is empty.
    QList<Choice> choices() const;
    // From the cart's "1-104|2-203"; nothing unless that names one value of each option.
    std::optional<Choice> choice(const QString& text) const;
    QString cartFormat(const Choice& choice) const;
    // "104.203" and "POA104203"; both "" for a product without options.
    static QString combinationKey(const Choice& choice);
    static QString combinationCode(const Choice& choice);
    // From a stock request's "poa": a combination's code, or the SKU for the default.
    std::optional<Choice> choiceOfCode(const QString& code) const;

    // For pictureAddress(). Views count from 1 to `viewCount`.
    QString picturePath(int view = 1) const;
    QString picturePath(const Choice& choice) const;
    static constexpr int viewCount = 3;

    QString id;
    QString sku;
    Json name;
    QString categoryId;
    QString brandId;
    QString drawing;
    QString colour;
    bool hasTallPictures = false;

    double listPrice = 0;
    // In percent.
    int discount = 0;
    QList<DemoFeature> options;
    QList<DemoFeature> attributes;
    // Pieces by warehouse: "CN", "UK", "USA", "HK", "FR", "AU".
    QMap<QString, int> stock;
    // As cartFormat() writes them.
    QStringList soldOutChoices;
    // Rising; the first is that of one piece.
    QList<Tier> tiers;
    std::optional<VipOffer> vipOffer;
    QList<Accessory> accessories;

    QList<DemoReview> reviews;
    QStringList videoIds;
    int sold = 0;
    int wished = 0;
    int daysOnSale = 0;

    bool isFlashDeal = false;
    bool isPreorder = false;
    static constexpr int preorderLimit = 5;
    // Announced, and not yet on sale.
    bool isPresale = false;
    bool isSnapUp = false;
    // 0 once the snap-up runs.
    int secondsToSnapUp = 0;
    bool cannotShip = false;
    bool isClearance = false;
    bool shipsInADay = false;
    // The id of a DemoActivity, or "".
    QString activityId;
};

// A campaign whose badge stands on the pictures of its products.
struct DemoActivity {
    static const QList<DemoActivity>& all();
    static const DemoActivity* find(const QString& id);

    QString id;
    // The list parameter that asks for its products.
    QString keyword;
    Json name;
    QString badge;
};
