#pragma once

#include "platform/json/json.h"
#include "toolkit/pictures/image.h"

class CloudFuture;
class ProgressOverlay;
class View;

// The photos that a customer adds to a review or a post: picked, scaled off the main thread, and uploaded at once,
// one at a time and in order. One that fails is told and left out, and the next goes on. A form only draws them:
//
//     photos_ = make<PhotoUploader>(productId);
//     photos_->onChange = {this, &PostForm::redrawMediaBox};
//     addTile->onTap(this, [this] { photos_->tapMediaAdd(view()); });
class PhotoUploader : public Counted {
public:
    static constexpr int mostPhotos = 8;

    // A JPEG that stands upright, is no larger than `maxImageSize` on its longer side, and has the best quality that
    // stays within `maxSizeWithKB`, or else the worst. A limit of 0 or less means 1024. Any thread.
    static QByteArray reSizeImageData(const Image& image, double maxImageSize, double maxSizeWithKB);

    explicit PhotoUploader(const QString& productId);
    ~PhotoUploader() override;

    // The shop takes photos only for a product, so without one it is asked for before she picks any.
    QString postProdId;
    // After a batch and after a removal.
    Callback<> onChange;
    // Shows the overlay of a batch; without it that covers the whole app.
    Callback<Ref<ProgressOverlay>()> showHUD;

    // Asks for camera or album, in a sheet in that view.
    void tapMediaAdd(const Ref<View>& in);
    // Opens the photo browser.
    void tapImg(int index);
    // Asks first.
    void tapRemoveImg(int index);
    // A batch runs to its end also when nobody holds the uploader any more, unless this ends it.
    void cancel();

    // The shop's replies, each with the photo's address as "result", in the order of uploading.
    Json uploadedImages() const { return uploadedImages_; }
    int count() const { return uploadedImages_.count(); }
    bool isUploading() const { return bool(batch_); }
    QString address(int index) const;
    // By which a review or a post cites them.
    QStringList imageNames() const;

private:
    struct Batch;

    void doTaskPhoto();
    void doImportPhoto();
    void upload(const QList<Image>& photos);
    void prepareNext();
    void send(const QByteArray& jpeg);
    void takeReply(const Json& reply);
    void setProgress(double progress);

    Json uploadedImages_ = Json::list();
    Ref<Batch> batch_;
};
