/*
 * Builds the parts common to cards and rows and runs the loading of the product picture.
 * loadImage, autoReloadImg and tapReloadImage all end in fetch, which drives the spinner, the
 * "Reload" button and the discount tag. A filling sets imageURL, discountNumber and the price
 * before it calls loadImage, since the callbacks read what these left behind. prepareForReuse
 * clears the traces of one product before the cell shows the next.
 */
#include "ui/cells/prod_cell.h"

#include "app/core/i_context.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/device/device.h"
#include "routing/share/share_handler.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/recognizer.h"
#include "ui/style/decoration.h"
#include "ui/style/shrunk_to_fit.h"
#include "ui/widgets/discount_tag_view.h"
#include "ui/widgets/star_view.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

namespace {

constexpr int loadedImageTag = -23;
constexpr int reloadLabelTag = -779;
constexpr QColor priceColor{0xfd, 0x66, 0x00};
constexpr QColor oneCentColor{0xce, 0x02, 0x0b};
constexpr double priceFontSize = 14;

}  // namespace

ProdCell::ProdCell(QRectF frame, QSizeF imageSize, double logoSide) : Cell(frame) {
    image = content()->addSubview(make<View>(QRectF({}, imageSize)));
    loadedImage_ = image->addSubview(make<ImageView>(image->bounds()));
    loadedImage_->setTag(loadedImageTag);
    spinner_ = image->addSubview(make<Spinner>());
    spinner_->setTag(ViewTag::loadingSpinner);

    activityImage = content()->addSubview(make<ImageView>(QRectF(0, 0, logoSide, logoSide)));
    activityImage->setHidden(true);
    discountTag = content()->addSubview(make<DiscountTagView>(QRectF(0, 0, 30, 32), 12));

    infoContainer = content()->addSubview(make<View>());
    prodName = infoContainer->addSubview(make<Label>());
    prodName->setAlignment(Alignment::Left);
    prodName->setLines(2);
    price = infoContainer->addSubview(make<Label>());
    price->setAlignment(Alignment::Left);
    price->setColor(priceColor);
    price->setFont(Font::bold(fontSize(priceFontSize)));
    actionContainer = infoContainer->addSubview(make<View>());
}

double ProdCell::fontSize(double onPhone) {
    return Device::current().isPad() ? onPhone + 2 : onPhone;
}

void ProdCell::addStars(QPointF origin) {
    stars = make<StarView>(QRectF(origin, QSizeF(120, 15)));
    stars->setPadLeft(0);
    // On a narrow screen the two overlap, and the buttons need the taps.
    infoContainer->insertBelow(stars, actionContainer);
}

void ProdCell::prepareForReuse() {
    Cell::prepareForReuse();
    // The load is cancelled before the picture is emptied, so that a late result for the former
    // product does not fill it again.
    loadedImage_->cancelLoad();
    loadedImage_->setImage({});
    // A fade-in may have been cut short, so its animation goes and the picture becomes opaque
    // again.
    removeAnimations(loadedImage_);
    loadedImage_->setAlpha(1);
    showLoadingSpin(false);
    showReloadBtn(false);
    image->removeLoading();
    image->setUserInteraction(true);
    removeChildByTag(badgeTag);
    // The tag is made invisible here; fetch sets it anew once the next picture has loaded.
    discountTag->setAlpha(0);
    imageURL.clear();
    price->setColor(priceColor);
    price->setFont(Font::bold(fontSize(priceFontSize)));
}

void ProdCell::showPrice(const QString& text, float usdPrice, double oneCentFontSize) {
    // Zero and negative prices count as one cent too. As a float, 0.01 is about 0.0099999998, so
    // it passes the comparison with the double.
    const bool isOneCent = usdPrice <= 0.01;
    // Kept for setDiscount, which fetch calls later, so the price has to be set before the picture
    // is loaded.
    hideDiscount_ = isOneCent;
    const Font font = Font::bold(fontSize(isOneCent ? oneCentFontSize : priceFontSize));
    price->setColor(isOneCent ? oneCentColor : priceColor);
    // The label must have its full width by now, since the type is shrunk to fit it.
    price->setFont(shrunkToFit(font, text, price->width()));
    price->setText(text);
}

void ProdCell::setImageSize(int width, int height) {
    image->setFrame(QRectF(0, 0, width, height));
    loadedImage_->setFrame(image->bounds());
    spinner_->setCenter(image->bounds().center());
}

void ProdCell::setDiscount(float percent) {
    discountTag->setDiscount(percent, hideDiscount_);
}

void ProdCell::setActivityImageURL(const QString& url) {
    // The logo survives reuse, so the next product with the same one needs no new load. The same
    // address without a drawn picture goes on, which gives a failed load another try.
    if (url == activityImageURL_ && (url.isEmpty() || activityImage->drawnImage())) return;
    activityImageURL_ = url;
    activityImage->cancelLoad();
    activityImage->removeActivityIndicator();
    activityImage->setHidden(TextUtil::isEmpty(url));
    if (url.startsWith(u"http", Qt::CaseInsensitive))
        activityImage->setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(url), SpinnerStyle::Gray);
    else
        activityImage->setImage(Image::named(url));
}

void ProdCell::loadImage(Callback<> onShown) {
    const auto finish = [this, onShown](const ImageView::Loaded& loaded) {
        if (loaded.image) return onShown();
        // Only addresses with "://img" move on to the next host by themselves; after any other
        // failure the customer has to tap "Reload".
        if (imageURL.contains(u"://img")) return autoReloadImg();
        showReloadBtn(true);
        log(format("get image error:%@", loaded.error));
    };
    fetch(TextUtil::fixUrlEncode4ImageUrl(imageURL), finish);
}

void ProdCell::autoReloadImg() {
    IContext::debugLog("start auto reload image");
    tapReloadImage();
}

void ProdCell::tapReloadImage() {
    // imageURL itself stays as it is, so a further tap starts from the product's own address
    // again. A failure here shows "Reload" instead of calling autoReloadImg, which keeps dead
    // hosts from being retried without end.
    const QString next = KQImgHandler::getNextImageServerURL(imageURL);
    IContext::debugLog(format("url err:%@ auto switchTo:%@", imageURL, next));
    fetch(TextUtil::fixUrlEncode(next), [this](const ImageView::Loaded& loaded) {
        if (loaded.image) return;
        showReloadBtn(true);
        log(format("get image error:%@ %@", loaded.error, loaded.url));
    });
}

void ProdCell::fetch(const QString& url, const ImageView::Completion& completion) {
    showReloadBtn(false);
    showLoadingSpin(true);
    const auto finish = [this, completion](const ImageView::Loaded& loaded) {
        showLoadingSpin(false);
        if (loaded.image) setDiscount(discountNumber);
        completion(loaded);
    };
    loadedImage_->load(url, {}, {.retryFailed = true}, {this, finish});
}

void ProdCell::showLoadingSpin(bool shown) {
    if (shown)
        spinner_->start();
    else
        spinner_->stop();
}

void ProdCell::showReloadBtn(bool shown) {
    const auto existing = image->childWithTag(reloadLabelTag);
    if (existing && !shown) existing->removeFromSuperview();
    // There is one button at most: asking for it twice leaves the first in place, and hiding it
    // when there is none does nothing.
    if (existing || !shown) return;
    Decoration::addReloadButton(*image, {this, &ProdCell::tapReloadImage})->setTag(reloadLabelTag);
}

void ProdCell::tapShare(Recognizer& tap) {
    IContext* const ctx = IContext::getCtx();
    if (!ctx->user->isLogined) return ctx->rootNavController->push(LoginViewController::withAutoBack(), true);
    // The context holds the handler, so it outlives this call while the sharing is under way.
    ctx->shareHandler = make<ShareHandler>(tap.view()->value("item").json());
    ctx->shareHandler->shareToFacebook(ctx->rootNavController->top());
}
