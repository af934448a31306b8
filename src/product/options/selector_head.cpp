/*
 * Builds the head of the option selector and keeps its picture, prices and stock line in step with
 * the choice. The constructor draws the product's own data; later takePrices() fills both prices
 * from a stock reply, and showStock() replaces the spinner that showChecking() started. Each
 * change of price ends in arrangePrices(), since the price labels stand side by side and depend on
 * one another's width. plainPrice_ keeps the last price that is known without a VIP offer, and
 * lastPOAImg_ the last chosen picture.
 */
#include "product/options/selector_head.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_img_handler.h"
#include "product/options/option_look.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/media/photo_list_browser.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "toolkit/text/rich_text.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

namespace {

constexpr double textLeft = 80;
constexpr double priceTop = 48;

// The price under vip_info is taken only if it is not empty and the user is a VIP of at least the
// record's level. With a level of 2 there, a VIP of level 3 gets it and one of level 1 gets the
// original price.
QString referencePriceOf(const Json& stock) {
    const KQUser& user = *IContext::getCtx()->user;
    const QString usualPrice = stock.path("vip_info.format_products_final_price").toText();
    const bool isVip = user.isVipUser && user.vipLevel >= stock.safeIntKeyPath("vip_info.level");
    return isVip && !usualPrice.isEmpty() ? usualPrice : stock["format_poa_ori_price"].toText();
}

// A bare path is first made into a "view" address, while one that starts with "http" is kept. The
// "large" form goes first into the result and the unchanged address second.
PhotoListBrowser::Picture pictureOf(const QString& pathOrUrl, const QString& caption) {
    const QString url = pathOrUrl.startsWith("http") ? pathOrUrl : KQImgHandler::getImgWebURL(pathOrUrl, "view");
    return {KQImgHandler::changeImgSizeKey(url, "large"), url, caption};
}

}  // namespace

SelectorHead::SelectorHead(const Json& product)
    : View(QRectF(0, 0, Decoration::screenWidth(), 110)),
      product_(product),
      plainPrice_(product["format_final_price"].toText()),
      stockColor_(OptionLook::caption) {
    addPicture();
    const double room = width() - textLeft - 10;
    addLabel({textLeft, 10, room, 36}, "14,#ink,line2", product.kq_productName());
    stockLine_ = addLabel({textLeft, 70, room, 36}, {14, stockColor_, "line2"});
    stockLine_->setIdentifier("SelectorStock");
    addLine(height() - Decoration::hairline());
    // Mirrors what has been added so far. The price labels follow later, as arrangePrices() places
    // and mirrors them itself at each change.
    rtlChilds();

    price_ = addLabel({0, priceTop, 0, 20}, {"b14", OptionLook::buy});
    price_->setIdentifier("SelectorPrice");
    referencePrice_ = addLabel({0, priceTop, 0, 20}, {12, OptionLook::caption});
    referencePrice_->setIdentifier("SelectorReferencePrice");
    vipBadge_ = addLabel({0, priceTop + 1, 50, 18}, "b12,white,#fc6107,center,4", KQLanguage::get("VIP.PRICE"));
    vipBadge_->autoMaxWidth(200, 5);
    // Has to come before showPrice(), because arrangePrices() reads the alpha that is set here to
    // find the badge's place.
    setReferencePrice(product["format_products_price"].toText(), product.safeIntKeyPath("discount") >= 1);
    showPrice(plainPrice_, false);
}

// The address is remembered before the picture has loaded, so imageUrl() and the photo browser
// follow the choice at once.
void SelectorHead::changeProductTopImage(const QString& imagePath) {
    lastPOAImg_ = KQImgHandler::getImgWebURL(imagePath, "grid");
    showPicture(KQImgHandler::getImageFromCache(lastPOAImg_), lastPOAImg_);
}

QString SelectorHead::imageUrl() const {
    return lastPOAImg_.isEmpty() ? product_["image_url"].toText() : lastPOAImg_;
}

void SelectorHead::showPrice(const QString& price, bool isVipPrice) {
    price_->setText(price);
    vipBadge_->setAlpha(isVipPrice);
    arrangePrices();
}

void SelectorHead::takePrices(const Json& stock) {
    // Stock with isOversea 1 hides the struck price, whatever its discount.
    setReferencePrice(referencePriceOf(stock),
                      stock.safeIntKeyPath("discount") >= 1 && stock.safeIntKeyPath("isOversea") != 1);
    // A reply without a poa_price above zero leaves the last known price standing.
    if (stock["poa_price"].toFloat() > 0) plainPrice_ = stock["format_poa_price"].toText();
    // This hides the badge too, so a VIP price must be set by showPrice() after this call, or it
    // is overwritten.
    showPrice(plainPrice_, false);
}

void SelectorHead::showChecking() {
    // Goes first because showStock() removes any spinner, and would take away the new one too.
    showStock(OptionLook::getPaddingLoading());
    const Ref<Spinner> spinner = stockLine_->addSpin();
    spinner->setX(0);
    spinner->rtlToParent();
}

void SelectorHead::showStock(const QString& text, bool isPreorder) {
    stockColor_ = isPreorder ? QColor(0x5a, 0xbf, 0x41) : OptionLook::caption;
    stockLine_->removeSpin();
    stockLine_->setText(text);
    stockLine_->setColor(stockColor_);
}

void SelectorHead::flashStockLine() {
    stockLine_->setColor(OptionLook::buy);
    // stockColor_ is read when the 0.3 seconds are over, not now, so a stock text that arrives
    // meanwhile keeps its own colour.
    MainQueue::after(0.3, this, [this] { stockLine_->setColor(stockColor_); });
}

void SelectorHead::addPicture() {
    // A side that is missing or not above zero counts as 60, which also keeps the division below
    // from dividing by zero.
    const auto side = [this](const char* key) { return product_[key].toInt() > 0 ? product_[key].toFloat() : 60; };
    // The frame is 60 high, at most 60 wide and centred on x 40. A picture of 300 by 400 gets 60 *
    // 300 / 400 = 45 and starts at 17.5; one of 400 by 300 would get 80 and is held at 60.
    const double pictureWidth = std::min(60.0, 60 * side("image_width") / side("image_height"));
    picture_ = addSubview(make<ImageView>(QRectF(40 - pictureWidth / 2, 10, pictureWidth, 60)));
    picture_->setMode(ContentMode::Fit);
    picture_->setIdentifier("SelectorPicture");
    picture_->onTap(this, &SelectorHead::doTapProdPic);
    const Json url = product_["image_list"].at(0);
    showPicture(KQImgHandler::getImageFromCacheGridOrView(url.toText()), KQImgHandler::changeImgSizeKey(url, "grid"));

    constexpr QChar magnifier(0xf00e);
    Decoration::addGlyph(*picture_, {pictureWidth - 10, 50, 10, 10}, magnifier, 9, {0xdd, 0xdd, 0xdd});
}

void SelectorHead::showPicture(const Image& cached, const QString& url) {
    if (cached.isEmpty()) return picture_->setImageWithURL(url, SpinnerStyle::Gray);
    // A load still under way for an earlier picture could otherwise end later and replace this
    // one.
    picture_->cancelLoad();
    picture_->removeActivityIndicator();
    picture_->setImage(cached);
}

// Sets only text and visibility. The caller must have the labels arranged afterwards, which
// showPrice() does.
void SelectorHead::setReferencePrice(const QString& price, bool isShown) {
    referencePrice_->setRichText(RichText(price, {.strikeThrough = true}));
    referencePrice_->setAlpha(isShown);
}

// Goes from left to right, as each label starts from the right edge of the one before. A price 50
// wide ends at 130, so the struck price starts at 140; if that is hidden, the badge stands at 135.
void SelectorHead::arrangePrices() {
    price_->fitWidth();
    price_->setX(textLeft);
    referencePrice_->fitWidth();
    referencePrice_->setX(price_->right() + 10);
    vipBadge_->setX((referencePrice_->alpha() > 0 ? referencePrice_ : price_)->right() + 5);
    // Mirroring comes last, because a label mirrored earlier would give its neighbour a wrong edge
    // to start from.
    for (const auto& label : {price_, referencePrice_, vipBadge_}) label->rtlToParent();
}

void SelectorHead::doTapProdPic() {
    QList<PhotoListBrowser::Picture> pictures;
    // Brought to the "grid" size because the values' addresses are compared in that size below.
    const QString shown = KQImgHandler::changeImgSizeKey(imageUrl(), "grid");
    int shownIndex = -1;
    for (const Json& option : product_["options"]) {
        for (const Json& value : option["values"]) {
            const QString path = value["image_path"].toText();
            if (path.isEmpty()) continue;
            // The size before the append is the index this picture is about to get. Only the first
            // match counts, so a picture shared by several values opens at its first place.
            if (shownIndex < 0 && KQImgHandler::getImgWebURL(path, "grid") == shown) shownIndex = int(pictures.size());
            pictures.append(pictureOf(path, value["value_name"].toText()));
        }
    }
    // Without any value pictures the browser still opens, with the one picture on show.
    if (pictures.isEmpty()) pictures.append(pictureOf(imageUrl(), {}));
    if (const auto screen = controller())
        PhotoListBrowser::show(*screen, pictures, {.firstIndex = std::max(shownIndex, 0), .showsArrows = true});
}
