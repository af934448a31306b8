#include "community/compose/post_video_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "community/compose/channel_uploader.h"
#include "community/compose/form_parts.h"
#include "community/compose/my_product_selector.h"
#include "community/topic/need_login_notice.h"
#include "platform/store/settings.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/view/button.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/labels/linked_text.h"
#include "ui/widgets/fix_ui_text_field.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

SCREEN(PostVideoViewController);

namespace {

QString watchPage(const QString& videoId) {
    return "https://" + Settings::text("hosts.videoPlayer") + "/watch?v=" + videoId;
}

}  // namespace

PostVideoViewController::PostVideoViewController(const Json& product, const QString& orderId)
    : PostForm("PAGE.TITLE.POSTVIDEO"),
      prodJson_(product),
      orderId_(orderId),
      channel_(make<ChannelUploader>(*this, product.kq_productName())),
      postProdId_(product.kq_productId()) {
    channel_->onSignedIn = {this, &PostVideoViewController::tapMediaAdd};
    channel_->onUploaded = {this, &PostVideoViewController::drawUpladedSuccessResult};
}

PostVideoViewController::~PostVideoViewController() = default;

void PostVideoViewController::didLeave() {
    PostForm::didLeave();
    channel_->abandon();
}

bool PostVideoViewController::isHalfWritten() const {
    return PostForm::isHalfWritten() || typedIn(textURL_) != watchPage("") || channel_->isUploading();
}

QStringList PostVideoViewController::texts() const {
    return {typedIn(textTitle_)};
}

void PostVideoViewController::drawIt() {
    const QString notice = (ctx->user->isLogined ? QString() : KQLanguage::get("TIPS.LOGIN.BUYED")) +
                           KQLanguage::get("MSG.POSTVIDEO.VIDEOONLY");
    const int top =
        int(container->addSubview(make<NeedLoginNotice>(10, container->width(), notice, 12))->height()) + 20;
    textTitle_ = addField(container, top, "MSG.POSTVIDEO.POSTTITLE", typedIn(textTitle_));
    textTitle_->setIdentifier("PostTitle");
    textTitle_->rtlToParent();
    drawEnterView(top + 45, textURL_ ? textURL_->text() : watchPage(""));

    lowerRows_ = container->addSubview(make<View>(QRectF(0, 0, container->width(), 0)));
    if (!prodJson_.isDict())
        MyProductSelector::addWithCaptions(*lowerRows_, 0, selectedProdObj_, KQLanguage::get("MSG.POSTVIDEO.PRODLINK"),
                                           KQLanguage::get("MSG.POSTVIDEO.INCREASE"))
            ->onProdSelected = {this, &PostVideoViewController::setPostProd};
    const double agreementBottom = drawAgreement(prodJson_.isDict() ? 0 : 100);
    mediaBox_ = lowerRows_->addSubview(make<View>(QRectF(0, agreementBottom + 10, container->width(), 90)));
    lowerRows_->setHeight(mediaBox_->bottom());
    drawMediaBox();
    placeRows();
}

Ref<TextField> PostVideoViewController::addField(const Ref<View>& page, int y, const char* placeholderKey,
                                                 const QString& text) {
    const auto field = UIUtil::insertTextFieldToRow(KQLanguage::get(placeholderKey), page, y);
    field->setText(text);
    return field;
}

void PostVideoViewController::drawEnterView(double y, const QString& url) {
    enterView_ = container->addSubview(make<View>(QRectF(0, y, container->width(), 0)));
    enterView_->setClips(true);
    textURL_ = addField(enterView_, 0, "MSG.POSTVIDEO.POSTURL", url);
    textURL_->setIdentifier("PostVideoAddress");
    enterView_->addLabel(QRectF(10, 40, container->width() - 20, 20), "12,#7b7f82", "eg:" + watchPage("xxx"));
}

double PostVideoViewController::drawAgreement(double y) {
    const auto row = lowerRows_->addSubview(make<View>(QRectF(0, y, container->width(), 0)));
    const auto terms = addLinkedText(*row, QRectF(40, 0, row->width() - 50, 0), 14, 1,
                                     KQLanguage::get("LABEL.UPLOADING.VIDEOS.AGREEMENT"));
    const auto check = row->addSubview(make<Button>(QRectF(10, 0, 15, 15)));
    check->setIdentifier("PostAgreement");
    check->setImage(Image::named("wel_uncheck"));
    check->setImage(Image::named("wel_checked"), Button::Look::Selected);
    check->setSelected(isAgreement_);
    check->setCenterY(terms->centerY());
    check->onTap(this, [this, box = check.get()] { agreementClick(box); });
    row->setHeight(terms->bottom());
    row->rtlChilds();
    return row->bottom();
}

void PostVideoViewController::agreementClick(Button* box) {
    box->setSelected(isAgreement_ = !isAgreement_);
}

void PostVideoViewController::drawMediaBox() {
    mediaBox_->removeAllSubviews();
    if (lastUploadedVCode_.isEmpty()) {
        drawMediaAddBox();
    } else {
        const auto still = mediaBox_->addSubview(make<ImageView>(QRectF(10, 0, 120, 90)));
        still->setIdentifier("UploadedVideo");
        still->setImageWithURL(KQImgHandler::getYoutubeClipImageJustUpload(lastUploadedVCode_), SpinnerStyle::Gray);
        still->addPlayIcon(lastUploadedVCode_, true, "Video Play In Posted Share");
    }
    mediaBox_->rtlChilds();
}

void PostVideoViewController::drawMediaAddBox() {
    FormParts::addMediaTile(*mediaBox_, {10, 0}, KQLanguage::get("LABEL.POSTVIDEO.ADD"))
        ->onTap(this, &PostVideoViewController::tapMediaAdd);
}

void PostVideoViewController::placeRows() {
    enterView_->setHeight(showsURL_ ? 70 : 0);
    enterView_->setHidden(!showsURL_);
    lowerRows_->setY(enterView_->bottom());
    container->fitContent();
}

void PostVideoViewController::tapMediaAdd() {
    const auto sheet = make<ActionSheet>();
    sheet->addAction(KQLanguage::get("LABEL.FORUM.USE.RECORD"), {channel_.get(), &ChannelUploader::recordVideo});
    sheet->addAction(KQLanguage::get("LABEL.FORUM.USE.ALBUM.VIDEO"), {channel_.get(), &ChannelUploader::pickVideo});
    sheet->addAction(KQLanguage::get("LABEL.FORUM.USE.VIDEO.URL"), {this, &PostVideoViewController::showVideoURL});
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show(view());
}

void PostVideoViewController::showVideoURL() {
    showsURL_ = !showsURL_;
    placeRows();
    showsURL_ ? void(textURL_->focus()) : view()->endEditing();
}

void PostVideoViewController::setPostProd(const Json& product) {
    selectedProdObj_ = product;
    postProdId_ = product.safeString("products_id");
}

void PostVideoViewController::drawUpladedSuccessResult(const QString& videoId) {
    KQAnalytics::logEvent("Share", "Buyed_Prod_Video");
    lastUploadedVCode_ = videoId;
    textURL_->setText(watchPage(videoId));
    drawMediaBox();
}

void PostVideoViewController::doSubmit() {
    const QString title = textTitle_->text(), url = textURL_->text();
    if (!isAgreement_) return AlertUtils::alert(KQLanguage::get("LABEL.UPLOADING.VIDEOS.ERROR"));
    if (TextUtil::isEmpty(title)) return refuse("ERRMSG.POSTIMAGE.NEEDALL");
    if (TextUtil::isEmpty(url)) return refuse("ERRMSG.POSTVIDEO.NOVIDEO");
    if (!url.contains(Settings::text("hosts.videoDomain"))) return refuse("ERRMSG.POSTVIDEO.YOUTUBEONLY");
    if (postProdId_.isEmpty()) return refuse("ERRMSG.POSTIMAGE.NOPROD");
    Json fields{{"video_title", title}, {"video_url", url}, {"products_id", postProdId_}};
    if (!orderId_.isEmpty()) fields.set("orders_id", orderId_);
    publish("/index.php?com=review&t=postVideos", fields);
}

void PostVideoViewController::didPublish(const Json& reply) {
    AlertUtils::ok(doneMessage(reply), 5);
}
