#include "community/compose/post_image_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "community/compose/form_parts.h"
#include "community/compose/my_product_selector.h"
#include "community/topic/need_login_notice.h"
#include "reviews/photos/photo_uploader.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/text_view.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

SCREEN(PostImageViewController);

namespace {

constexpr QChar circledCross{0xf057};

// Two rows of four. After the eighth photo the add tile is the fifth of the second row.
QPointF tilePlace(int index) {
    const int row = index < 4 ? 0 : 1;
    return QPointF(10 + (index - row * 4) * 75, row * 75);
}

}  // namespace

PostImageViewController::PostImageViewController(const QString&, const Json& product, const QString& orderId)
    : PostForm("PAGE.TITLE.POSTIMAGE"),
      prodJson_(product),
      orderId_(orderId),
      photos_(make<PhotoUploader>(product.kq_productId())) {
    photos_->onChange = {this, &PostImageViewController::redrawMediaBox};
    photos_->showHUD = {this, [this] { return showSending(); }};
}

PostImageViewController::~PostImageViewController() = default;

void PostImageViewController::didLeave() {
    PostForm::didLeave();
    photos_->cancel();
}

bool PostImageViewController::isHalfWritten() const {
    return PostForm::isHalfWritten() || photos_->count() > 0 || photos_->isUploading();
}

QStringList PostImageViewController::texts() const {
    return {typedIn(textContent_)};
}

void PostImageViewController::drawIt() {
    const QString typed = typedIn(textContent_);
    textContent_ = FormParts::addTextBox(*container, drawNeedLogin(), 60, KQLanguage::get("LABEL.POSTIMAGE.FEWWORDS"));
    textContent_->setIdentifier("PostText");
    textContent_->setText(typed);

    double y = textContent_->superview()->bottom() + 10;
    if (!prodJson_.isDict()) {
        MyProductSelector::addWithCaptions(*container, y, selectedProdObj_, KQLanguage::get("LABEL.POSTIMAGE.PRODLINK"),
                                           KQLanguage::get("LABEL.POSTIMAGE.INCREASE"))
            ->onProdSelected = {this, &PostImageViewController::setPostProd};
        y += 100;
    }
    mediaBox_ = container->addSubview(make<View>(QRectF(0, y, container->width(), 200)));
    redrawMediaBox();
}

double PostImageViewController::drawNeedLogin() {
    const QString html = (ctx->user->isLogined ? QString() : KQLanguage::get("MSG.TOPICREPLY.NEEDLOGIN")) +
                         KQLanguage::get("MSG.POSTIMAGE.IMGONLY") + KQLanguage::get("LABEL.UPLOADING.PHOTO.AGREEMENT");
    return container->addSubview(make<NeedLoginNotice>(10, container->width(), html))->height() + 20;
}

void PostImageViewController::redrawMediaBox() {
    mediaBox_->removeAllSubviews();
    const int count = photos_->count();
    for (int index = 0; index < count; ++index) drawPhoto(index, tilePlace(index));
    FormParts::addMediaTile(*mediaBox_, tilePlace(count), count == 0 ? KQLanguage::get("LABEL.POSTIMAGE.ADD") : "")
        ->onTap(this, [this] { photos_->tapMediaAdd(view()); });
    mediaBox_->rtlChilds();
}

void PostImageViewController::drawPhoto(int index, QPointF place) {
    const auto photo =
        mediaBox_->addSubview(make<ImageView>(QRectF(place, QSizeF(65, 65)), Image(), ContentMode::Fill));
    photo->setIdentifier(format("UploadedPhoto%i", index));
    photo->setClips(true);
    photo->setBorder(bw, Decoration::hairlineColor);
    photo->setImageWithURL(photos_->address(index), SpinnerStyle::Gray);
    photo->onTap(this, [this, index] { photos_->tapImg(index); });

    const auto badge = Decoration::addGlyph(*mediaBox_, QRectF(place + QPointF(55, -6), QSizeF(16, 16)), circledCross,
                                            12, QColor(0xcc, 0xcc, 0xcc));
    badge->setIdentifier(format("RemovePhoto%i", index));
    badge->setAlignment(Alignment::Center);
    badge->setBackground(QColor::fromRgbF(0, 0, 0, 0.5f));
    badge->setCornerRadius(8);
    badge->onTap(this, [this, index] { photos_->tapRemoveImg(index); });
}

void PostImageViewController::setPostProd(const Json& product) {
    selectedProdObj_ = product;
    photos_->postProdId = product.safeString("products_id");
}

void PostImageViewController::doSubmit() {
    if (TextUtil::isEmpty(textContent_->text())) return refuse("ERRMSG.POSTIMAGE.NEEDALL");
    if (photos_->count() == 0) return refuse("ERRMSG.POSTIMAGE.NOIMG");
    if (photos_->count() > PhotoUploader::mostPhotos) return refuse("ERRMSG.POSTIMAGE.MAX");
    if (photos_->postProdId.isEmpty()) return refuse("ERRMSG.POSTIMAGE.NOPROD");
    Json fields{{"imageNames", photos_->imageNames().join(',')},
                {"txtContent", textContent_->text()},
                {"products_id", photos_->postProdId}};
    fields.set("uuid", ctx->user->deviceId);
    if (!orderId_.isEmpty()) fields.set("orders_id", orderId_);
    publish("/index.php?com=review&t=postImages", fields);
}

void PostImageViewController::didPublish(const Json& reply) {
    KQAnalytics::logEvent("Share", "Buyed_Prod_Img");
    AlertUtils::ok(doneMessage(reply), 5);
}
