/*
 * Shows one picture in a view, tinted and placed by its content mode, and fetches it by url or by
 * resource name. A load puts up the placeholder, then swaps in the decoded picture and remembers
 * how it was decoded. Each drawing compares that with the view's present size and fetches again
 * when the pixels have become too few. Pictures that arrive pass through setImage(), which forgets
 * what was known of the one before.
 */
#include "toolkit/pictures/image_view.h"

#include <QPainter>

#include "platform/device/device.h"
#include "platform/net/images.h"
#include "toolkit/pictures/image_of.h"
#include "toolkit/pictures/picture_player.h"
#include "toolkit/view/view_state.h"

namespace {

ImageView::Source sourceOf(const LoadedImage& loaded) {
    if (!loaded.picture) return ImageView::Source::None;
    switch (loaded.source) {
        case LoadedImage::Source::Net: return ImageView::Source::Net;
        case LoadedImage::Source::Disk: return ImageView::Source::Disk;
        case LoadedImage::Source::Memory: return ImageView::Source::Memory;
    }
    return ImageView::Source::None;
}

}  // namespace

struct ImageView::Picture {
    // The pixels that the view can show; not valid when it needs them all.
    QSize drawnSize(const ImageView& view) const {
        // A centred picture is not fitted to the view, and an empty view gives no measure yet.
        if (mode == ContentMode::Center || view.size().isEmpty()) return {};
        const QSizeF pixels = view.size() * Device::current().drawingScale();
        // Rounds outward, so that no edge lacks pixels: 33.5 points at a scale of 3 are 100.5
        // pixels and count as 101.
        return QRectF({}, pixels).toAlignedRect().size();
    }

    void showDecoded(ImageView& view, const DecodedImage& picture) {
        // Comes first, because setImage() clears `decoded` and `isOfUrl`.
        view.setImage(imageOf(picture));
        decoded = picture;
        isOfUrl = true;
    }

    // A view that has grown since its picture was decoded fetches it again, without telling anybody.
    void sharpen(ImageView& view) {
        const QSize wanted = drawnSize(view);
        if (!decoded || url.isEmpty() || decoded.isSharpAt(wanted)) return;
        // Emptied before the fetch, so that the drawings until it ends do not start another. After
        // a failure it stays empty and drawing does not try again.
        decoded = {};
        const auto take = [this, &view, blurred = image](const LoadedImage& loaded) {
            // An image set in the meantime is not overwritten.
            if (loaded.picture && image == blurred) showDecoded(view, loaded.picture);
        };
        transfer = Images::load(url, {.drawnSize = wanted}, {&view, take});
    }

    Image image;
    // `image` in the colour `tint`, kept between drawings. Whoever changes either one must empty
    // it.
    Image tinted;
    QColor tint;
    ContentMode mode = ContentMode::Stretch;
    PicturePlayer player;

    QString url;
    ImageLoad transfer;
    // Grows with each load and each cancel, so that a posted completion can tell that it is out of
    // date.
    int loadNumber = 0;
    // What `image` was made of, when it came from `url`.
    DecodedImage decoded;
    // False while a placeholder, a resource or an image from setImage() is shown; wholeImage()
    // then has nothing to fetch.
    bool isOfUrl = false;
};

ImageView::ImageView(QRectF frame) : View(frame), picture_(new Picture) {
    setUserInteraction(false);
}

ImageView::ImageView(const Image& image) : ImageView(QRectF({}, image.size()), image) {}

ImageView::ImageView(QRectF frame, const Image& image, ContentMode mode) : ImageView(frame) {
    picture_->image = image;
    picture_->mode = mode;
}

ImageView::~ImageView() {
    picture_->transfer.cancel();
    delete picture_;
}

Image ImageView::drawnImage() const {
    return picture_->image;
}

// Completes before it returns when the image is not from the url. Otherwise it loads without a
// size limit and falls back to the drawn picture if that fails.
void ImageView::wholeImage(Callback<void(const Image&)> completion) const {
    if (!picture_->isOfUrl) return completion(drawnImage());
    Images::load(picture_->url, {}, [completion, drawn = drawnImage()](const LoadedImage& loaded) {
        completion(loaded.picture ? imageOf(loaded.picture) : drawn);
    });
}

void ImageView::setImage(const Image& image) {
    if (image == picture_->image) return;
    picture_->image = image;
    picture_->tinted = {};
    picture_->decoded = {};
    picture_->isOfUrl = false;
    picture_->player.stop();
    setNeedsDisplay();
}

QColor ImageView::tint() const {
    return picture_->tint;
}

void ImageView::setTint(QColor color) {
    if (color == picture_->tint) return;
    picture_->tint = color;
    picture_->tinted = {};
    setNeedsDisplay();
}

ContentMode ImageView::mode() const {
    return picture_->mode;
}

void ImageView::setMode(ContentMode mode) {
    if (mode == picture_->mode) return;
    picture_->mode = mode;
    setNeedsDisplay();
}

QSizeF ImageView::sizeThatFits(QSizeF size) const {
    return picture_->image.size();
}

void ImageView::load(const QString& url, const Image& placeholder, Completion completion) {
    load(url, placeholder, {}, completion);
}

void ImageView::load(const QString& url, const Image& placeholder, const LoadOptions& options, Completion completion) {
    cancelLoad();
    picture_->url = url;
    // Cleared here as well, since setImage() returns early when the placeholder is already the
    // image shown.
    picture_->isOfUrl = false;
    if (url.startsWith(u"http", Qt::CaseInsensitive)) {
        setImage(placeholder);
        const auto finish = [this, completion](const LoadedImage& loaded) {
            if (loaded.picture) picture_->showDecoded(*this, loaded.picture);
            completion({loaded.picture ? drawnImage() : Image(), loaded.error, sourceOf(loaded), loaded.url});
        };
        const ImageOptions wish{options.retryFailed, picture_->drawnSize(*this), options.progress};
        picture_->transfer = Images::load(url, wish, {this, finish});
        return;
    }

    const Image own = Image::named(url);
    setImage(own ? own : placeholder);
    if (!completion) return;
    const Loaded loaded = own ? Loaded{own, {}, Source::Memory, url} : Loaded{{}, "No such picture", Source::None, url};
    // The completion runs after load() has returned. If load 1 posts it and load 2 starts before
    // its turn, 1 no longer equals 2 and it is dropped.
    MainQueue::post(this, [this, completion, loaded, number = picture_->loadNumber] {
        if (number == picture_->loadNumber) completion(loaded);
    });
}

QString ImageView::currentUrl() const {
    return picture_->url;
}

void ImageView::cancelLoad() {
    picture_->transfer.cancel();
    // Without it, drawing no longer fetches a sharper copy of the picture that stays on view.
    picture_->decoded = {};
    ++picture_->loadNumber;
}

void ImageView::draw(QPainter& painter) {
    if (!picture_->image) return;
    picture_->sharpen(*this);
    if (!picture_->tinted) picture_->tinted = picture_->image.tinted(picture_->tint);
    const Image& shown = picture_->tinted;
    shown.paint(painter, placeOfPicture(shown.size(), bounds(), picture_->mode), picture_->player.frame(shown, *this));
}

void ImageView::didMoveToWindow() {
    View::didMoveToWindow();
    // A picture that was playing begins again at its first frame.
    if (picture_->player.stop()) setNeedsDisplay();
}
