#pragma once

#include "toolkit/lists/cell.h"
#include "toolkit/pictures/image_view.h"

class DiscountTagView;
class QuickBuy;
class StarView;
class WishButton;

// What product cards and rows share. All parts are made once; filling the cell again only changes their values.
class ProdCell : public Cell {
public:
    // A list may put a view with this tag on a cell; it goes when the cell is reused.
    static constexpr int badgeTag = -10001;

    void prepareForReuse() override;

    // One cent or less shows in red and without the discount tag.
    virtual void setProductPrice(const QString& text, float usdPrice) = 0;
    // Sizes the picture and moves what depends on it.
    virtual void setImageSize(int width, int height);
    void setDiscount(float percent);
    // An address, the name of one of the app's pictures, or "" for no logo.
    void setActivityImageURL(const QString& url);
    QString activityImageURL() const { return activityImageURL_; }

    // Fetches `imageURL`, and after a failure tries the next host or offers "Reload". `onShown` hears only of a first
    // try that succeeds. Reusing the cell, or cancelling the load of loadedImage(), ends any try.
    void loadImage(Callback<> onShown);
    Ref<ImageView> loadedImage() const { return loadedImage_; }
    void showLoadingSpin(bool shown) override;
    void showReloadBtn(bool shown);
    void autoReloadImg();
    void tapReloadImage();

    // Shares the product that the tapped view keeps under "item"; a guest logs in first.
    void tapShare(Recognizer& tap);

    Ref<View> image;
    Ref<ImageView> activityImage;
    Ref<View> infoContainer;
    Ref<Label> prodName;
    Ref<Label> price;
    Ref<WishButton> wishBtn;
    // A phone's card has neither of these two.
    Ref<StarView> stars;
    Ref<QuickBuy> buyBtn;

    QString prodId;
    QString imageURL;
    float discountNumber = 0;
    int indexPath = 0;

protected:
    // Makes the picture with its logo and tag, and the information area with name and price.
    ProdCell(QRectF frame, QSizeF imageSize, double logoSide);

    // A size of type, which is larger on a pad.
    static double fontSize(double onPhone);
    void addStars(QPointF origin);
    // In smaller type when the text would not fit the label's width.
    void showPrice(const QString& text, float usdPrice, double oneCentFontSize);

    Ref<View> actionContainer;
    Ref<DiscountTagView> discountTag;

private:
    void fetch(const QString& url, const ImageView::Completion& completion);

    Ref<ImageView> loadedImage_;
    Ref<Spinner> spinner_;
    QString activityImageURL_;
    bool hideDiscount_ = false;
};
