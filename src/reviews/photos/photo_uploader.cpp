/*
 * Takes photos from camera or album to the shop and keeps its replies. A pick becomes a Batch, and
 * each photo goes round one loop: prepareNext() scales it on a global queue, send() uploads it,
 * and takeReply() stores the reply and calls prepareNext() again. Apart from the scaling, the
 * steps work on the main queue and share batch_. Replacing or clearing batch_ is what makes late
 * results void, so each callback compares its own batch with it.
 */
#include "reviews/photos/photo_uploader.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/format_utils.h"
#include "app/util/text_util.h"
#include "platform/device/camera.h"
#include "platform/device/permission.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/text/format.h"
#include "reviews/photos/review_photo.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/media/image_picker.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_ui_handler.h"

namespace {

constexpr double longestSide = 800;
constexpr double mostKilobytes = 1024;

// A file that is damaged or too large holds no photo.
QList<Image> takePhotos(const QList<ImagePicker::Item>& items) {
    QList<Image> photos;
    for (const ImagePicker::Item& item : items) {
        // An edited picture wins over the original. Each item that yields neither shows an error,
        // and the rest are still taken.
        if (const Image photo = item.edited ? item.edited : item.original)
            photos.append(photo);
        else
            AlertUtils::error(ControlWords::notLoaded());
    }
    return photos;
}

void withAlbumAccess(const Callback<>& open) {
    // Posting lets the current tap finish before a picker opens. After a refusal nothing opens.
    if (Permission::isAllowed(Permission::Kind::Album)) return MainQueue::post(open);
    Permission::ask(Permission::Kind::Album, [open](bool isAllowed) {
        if (isAllowed) open();
    });
}

}  // namespace

// The state of one upload run. Its identity matters too: callbacks recognise by it whether their
// run is still the current one.
struct PhotoUploader::Batch : Counted {
    QList<Image> waiting;
    int total = 0;
    // Of the photo under way.
    int number = 0;
    // The size before scaling, which is recorded with the reply.
    QSizeF pickedSize;
    // Bytes of the JPEG being sent, from which the progress text is worked out.
    qsizetype length = 0;
    Ref<CloudFuture> request;
    Ref<ProgressOverlay> hud;
};

QByteArray PhotoUploader::reSizeImageData(const Image& image, double maxImageSize, double maxSizeWithKB) {
    if (maxImageSize <= 0) maxImageSize = 1024;
    if (maxSizeWithKB <= 0) maxSizeWithKB = 1024;
    // The factor is at least 1, so small photos are not enlarged. With a limit of 800, 4000 x 3000
    // gives 5 and becomes 800 x 600.
    const double excess = std::max({image.width() / maxImageSize, image.height() / maxImageSize, 1.0});
    // A very narrow photo would otherwise vanish: 4000 x 2 divided by 5 is 0.4 high, and is raised
    // to 1.
    const Image upright = image.resized((image.size() / excess).expandedTo({1, 1}), 1);

    QByteArray jpeg = upright.jpeg(1);
    // Goes down from 0.9 to 0.1 and stops at the first result that fits. If even 0.1 is too large,
    // that one is returned. Each try encodes the scaled image anew, so losses do not add up.
    for (int tenths = 9; tenths >= 1 && double(jpeg.size()) / 1024 > maxSizeWithKB; --tenths)
        jpeg = upright.jpeg(tenths / 10.0);
    return jpeg;
}

PhotoUploader::PhotoUploader(const QString& productId) : postProdId(productId) {}

// Defined here, where Batch is a complete type, because the header only declares it.
PhotoUploader::~PhotoUploader() = default;

QString PhotoUploader::address(int index) const {
    return TextUtil::fixUrlEncode4ImageUrl(uploadedImages_.at(index).safeString("result"));
}

QStringList PhotoUploader::imageNames() const {
    QStringList names;
    for (const Json& photo : uploadedImages_) names.append(photo.safeString("imageName"));
    return names;
}

void PhotoUploader::tapMediaAdd(const Ref<View>& in) {
    if (postProdId.isEmpty()) return void(AlertUtils::error(KQLanguage::get("ERRMSG.POSTIMAGE.NOPROD")));
    if (count() >= mostPhotos) return void(AlertUtils::error(KQLanguage::get("ERRMSG.POSTIMAGE.MAX")));
    const auto useCamera = [this] {
        if (!Camera::isAvailable()) return AlertUtils::alert(KQLanguage::get("MSG.NO.CAMERA"));
        withAlbumAccess({this, &PhotoUploader::doTaskPhoto});
    };
    const auto useAlbum = [this] { withAlbumAccess({this, &PhotoUploader::doImportPhoto}); };
    const auto sheet = make<ActionSheet>();
    sheet->addAction(KQLanguage::get("LABEL.ACCOUNT.USE.CAMERA"), {this, useCamera});
    sheet->addAction(KQLanguage::get("LABEL.ACCOUNT.USE.ALBUM"), {this, useAlbum});
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show(in);
}

void PhotoUploader::doTaskPhoto() {
    const auto picker = ImagePicker::camera();
    picker->onPick = {this, [this](const QList<ImagePicker::Item>& items) { upload(takePhotos(items)); }};
    IContext::getCtx()->rootNavController->present(picker);
}

void PhotoUploader::doImportPhoto() {
    // With 6 photos uploaded there is room for 2 and the picker allows 3. If she picks 3, she sees
    // the error and the first two usable ones are uploaded.
    const int room = mostPhotos - count();
    // One more, to notice when she picks too many.
    const auto picker = ImagePicker::photos(room + 1);
    picker->onPick = {this, [this, room](const QList<ImagePicker::Item>& items) {
                          if (items.size() > room) AlertUtils::error(KQLanguage::get("ERRMSG.POSTIMAGE.MAX"));
                          // Cut after the unusable items are dropped, so that a damaged one does
                          // not take the place of a good one.
                          upload(takePhotos(items).mid(0, room));
                      }};
    IContext::getCtx()->rootNavController->present(picker);
}

void PhotoUploader::upload(const QList<Image>& photos) {
    // There is at most one batch at a time; a pick that arrives during it is dropped.
    if (photos.isEmpty() || batch_) return;
    batch_ = make<Batch>();
    batch_->waiting = photos;
    batch_->total = int(photos.size());
    batch_->hud = showHUD ? showHUD() : KQUIHandler::showHUD();
    prepareNext();
}

void PhotoUploader::prepareNext() {
    if (batch_->waiting.isEmpty()) {
        // Cleared before onChange, so that isUploading() is already false when the form redraws.
        std::exchange(batch_, nullptr)->hud->hide();
        return onChange();
    }
    const Image photo = batch_->waiting.takeFirst();
    // The number goes up before setProgress(), which shows it. The first of three photos reads
    // 1/3.
    ++batch_->number;
    batch_->pickedSize = photo.size();
    setProgress(0);

    // The reference to the uploader keeps it alive while the photo is scaled. If the batch was
    // cancelled meanwhile, the JPEG is thrown away.
    const Callback<void(const QByteArray&)> whenReady = [self = Ref(this), batch = batch_](const QByteArray& jpeg) {
        if (self->batch_ == batch) self->send(jpeg);
    };
    const auto scale = [photo, whenReady] {
        MainQueue::post([whenReady, jpeg = reSizeImageData(photo, longestSide, mostKilobytes)] { whenReady(jpeg); });
    };
    GlobalQueue::post(scale, GlobalQueue::Priority::High);
}

void PhotoUploader::send(const QByteArray& jpeg) {
    // Has to be set before the request starts, as the progress text divides this length.
    batch_->length = jpeg.size();
    // The batch is held weakly because it owns the request, which holds this callback; a strong
    // reference would close a circle. Success, refusal and an unknown outcome all come here, since
    // the loop goes on only through takeReply().
    const Callback<void(const Json&)> finish = [self = Ref(this), batch = Weak<Batch>(batch_)](const Json& reply) {
        if (batch && self->batch_ == batch.ref()) self->takeReply(reply);
    };
    // A photo that no post cites is nowhere to be seen, so it can be picked again.
    batch_->request =
        KQCloud::change("/index.php?com=review&t=uploadReviewImage", {{"products_id", postProdId}},
                        {.done = finish, .refused = finish, .unknown = [finish] { finish(KQCloud::errorHttpJson()); }},
                        {{{"imageFiles", jpeg}}, {this, &PhotoUploader::setProgress}});
}

void PhotoUploader::takeReply(const Json& reply) {
    if (reply.isOK()) {
        // The stored size is that of the picked photo: 4000 x 3000 is recorded even when 800 x 600
        // was sent.
        const QSizeF size = batch_->pickedSize;
        uploadedImages_.append(Json(reply).set("image_width", size.width()).set("image_height", size.height()));
    } else {
        AlertUtils::error(reply.errorMsg());
    }
    prepareNext();
}

void PhotoUploader::setProgress(double progress) {
    // Progress can still arrive after cancel(), when there is no overlay left to write to.
    if (!batch_) return;
    const auto size = [this](double part) { return FormatUtils::transformedValueNoSpace(batch_->length * part); };
    // At 0 the length may still be that of the photo before, so no numbers are shown. At 1 all
    // bytes are sent but the reply is awaited.
    batch_->hud->setText(progress <= 0   ? KQLanguage::get("UPLOADING")
                         : progress >= 1 ? KQLanguage::get("PROCESSING")
                                         : format("%@/%@", size(progress), size(1)));
    if (batch_->total > 1) batch_->hud->setDetail(format("%li/%li", batch_->number, batch_->total));
}

void PhotoUploader::cancel() {
    // Emptied first, so that whatever the request reports on being cancelled no longer matches a
    // current batch. While the first photo is being scaled there is no request yet. Photos already
    // uploaded stay, and onChange is not called.
    const Ref<Batch> batch = std::exchange(batch_, nullptr);
    if (!batch) return;
    if (batch->request) batch->request->cancel();
    batch->hud->hide();
}

void PhotoUploader::tapImg(int index) {
    QList<ReviewPhoto> photos;
    // The shop names one address per photo, which serves as both sizes.
    for (const Json& photo : uploadedImages_) photos.append({photo.safeString("result"), photo.safeString("result")});
    showReviewPhotos(*IContext::getCtx()->rootNavController, photos,
                     {.firstIndex = index, .alwaysShowsControls = true});
}

void PhotoUploader::tapRemoveImg(int index) {
    const auto remove = [this, index] {
        uploadedImages_.removeAt(index);
        onChange();
    };
    AlertUtils::confirm(KQLanguage::get("CONFIRM.POSTIMAGE.REMOVE"), {this, remove}, KQLanguage::get("REMOVE"));
}
