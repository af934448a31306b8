#pragma once

#include "toolkit/view/view.h"

class ProductOrId;

// The heart that saves a product to the wish list or takes it out again. All hearts of one product change together,
// once the shop has agreed.
class WishButton : public View {
public:
    enum class Kind { Plain, Detail, Card, AfterProdDesc, Row };

    static Ref<WishButton> insideCard();
    static Ref<WishButton> insideRow(QRectF frame);
    // These two also show how many customers have saved the product.
    static Ref<WishButton> insideDetail(QRectF frame, const Json& product);
    static Ref<WishButton> afterProdDesc(QRectF frame, const Json& product);

    WishButton();
    WishButton(Kind kind, QRectF frame, int savedCount = 0);

    // Every kind is empty until it is given its product.
    void setCellProd(const Json& product);
    bool isAddedWishList() const { return isAddedWishList_; }
    void setIsAddedWishList(bool saved);

    QString prodId() const { return prodInfo_.safeString("products_id"); }
    QString sku() const { return prodInfo_.safeString("products_model"); }
    QString cover() const { return prodInfo_["image_url"].toText(); }
    QString groupId() const { return groupId_; }
    void setGroupId(const QString& groupId) { groupId_ = groupId; }

    void tapWishSave();
    void drawIt();

private:
    void showSpinner();
    void reportAdding() const;
    void sendChange(bool saves);
    void finishChange(bool saved);

    void onNotifyWishProductAdded(const Json& product);
    void onNotifyWishProductRemoved(const ProductOrId& product);
    void onNotifyWishProductReset(const QString& productId);
    void onNotifyUserLogout();
    bool shows(const QString& productId) const;

    // wish_button_drawing.cpp
    void drawPlain();
    void drawDetail();
    void drawCard();
    void drawAfterProdDesc();
    void drawRow();
    Ref<Label> makeHeart(QRectF frame, double size, const char* savedColor, const char* unsavedColor) const;
    void finishRow(const Ref<View>& row);
    QString savedSentence() const;

    const Kind kind_;
    Json prodInfo_;
    QString groupId_;
    int savedCount_;
    bool isAddedWishList_ = false;
    // An add is under way.
    bool isActioning_ = false;
};
