#pragma once

#include "toolkit/view/view.h"

class ImageView;

// The top of the option selector: the product's picture, name, prices and the line about its stock.
class SelectorHead : public View {
public:
    explicit SelectorHead(const Json& product);

    void changeProductTopImage(const QString& imagePath);
    // Of the value that was shown last, else the product's own.
    QString imageUrl() const;

    void showPrice(const QString& price, bool isVipPrice);
    // The price and the struck one of a stock reply's "result".
    void takePrices(const Json& stock);

    void showChecking();
    void showStock(const QString& text, bool isPreorder = false);
    void flashStockLine();

private:
    void addPicture();
    void showPicture(const Image& cached, const QString& url);
    void setReferencePrice(const QString& price, bool isShown);
    void arrangePrices();
    void doTapProdPic();

    Json product_;
    QString lastPOAImg_, plainPrice_;
    QColor stockColor_;
    Ref<ImageView> picture_;
    Ref<Label> price_, referencePrice_, vipBadge_, stockLine_;
};
