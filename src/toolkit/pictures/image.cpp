/*
 * Holds pictures as shared data: frames of pixels, a scale from pixels to points, an orientation
 * and, for drawings, the SVG source. Named resources, files and decoded data all end in an Image,
 * and draw() is the common path for new pixels, on which cropping, resizing, mirroring and JPEG
 * output are built. paint() sets the stored pixels upright and picks a fitting size through
 * bestPixels(). An Image without data is the empty one; the methods answer it with zero sizes or
 * empty results.
 */
#include "toolkit/pictures/image.h"

#include <QBuffer>
#include <QPainter>
#include <QSvgRenderer>

#include "platform/core/payload.h"
#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/device/device.h"
#include "platform/net/decoded_image.h"
#include "platform/store/resources.h"
#include "platform/store/whole_file.h"
#include "toolkit/pictures/image_of.h"
#include "toolkit/view/clear_pixels.h"

// The constructor makes this for pixels that are not null, so there is at least one frame, and the
// methods read frame 0 without asking.
struct Image::Data : Counted {
    // The first frame in another size, so that a drawing stays sharp and a much reduced photo smooth.
    QImage pixelsAt(QSize size);

    QList<QImage> frames;
    // Stays empty for a still picture, for which frameSeconds() then gives 0.
    QList<double> seconds;
    double scale = 1;
    Orientation orientation = Orientation::Up;
    QString name;
    // The source is kept for drawing in other sizes, and the tint with it, as fresh pixels come
    // out in the original colours.
    QByteArray svg;
    QColor svgTint;
    Shared<QList<QImage>> otherSizes;
};

namespace {

constexpr double mostPixels = 100'000'000;
constexpr double largestRedrawnSvg = 4'000'000;
constexpr int keptSizes = 4;
// What is larger, as the launch picture is, goes with its last view.
constexpr qsizetype mostBytesKeptByName = 2'000'000;
constexpr double shortestFrame = 0.02;

PerApp<Shared<QHash<QString, Image>>> namedImages;

QImage transparentPixels(QSizeF size) {
    // Written as a negation so that NaN is turned away too.
    if (!(size.width() > 0 && size.height() > 0)) return {};
    // A side never rounds down to nothing: 0.3 x 20 becomes 1 x 20. The product is taken in
    // double, where it cannot overflow as an int could.
    const QSizeF whole(std::max(1.0, std::round(size.width())), std::max(1.0, std::round(size.height())));
    if (whole.width() * whole.height() > mostPixels) return {};
    return clearPixels(whole.toSize());
}

QImage tintedPixels(QImage pixels, QColor color) {
    if (!color.isValid() || pixels.isNull()) return pixels;
    pixels.convertTo(QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&pixels);
    // SourceIn takes the colour from the fill and the opacity from the pixels: half transparent
    // black tinted red becomes half transparent red.
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(pixels.rect(), color);
    painter.end();
    return pixels;
}

QImage rendered(QSvgRenderer&& svg, QSizeF size) {
    QImage pixels = transparentPixels(size);
    if (!svg.isValid() || pixels.isNull()) return {};
    QPainter painter(&pixels);
    svg.render(&painter, pixels.rect());
    painter.end();
    return pixels;
}

bool liesOnItsSide(Image::Orientation orientation) {
    using enum Image::Orientation;
    return orientation == Left || orientation == Right || orientation == LeftMirrored || orientation == RightMirrored;
}

// Sets stored pixels upright, about their middle.
QTransform uprightTransform(Image::Orientation orientation) {
    using enum Image::Orientation;
    // QTransform maps x to m11 * x + m21 * y and y to m12 * x + m22 * y. For Right, (1, 0) goes to
    // (0, 1): with y pointing down, a quarter turn clockwise.
    switch (orientation) {
        case Up: return {};
        case Down: return {-1, 0, 0, -1, 0, 0};
        case Left: return {0, -1, 1, 0, 0, 0};
        case Right: return {0, 1, -1, 0, 0, 0};
        case UpMirrored: return {-1, 0, 0, 1, 0, 0};
        case DownMirrored: return {1, 0, 0, -1, 0, 0};
        case LeftMirrored: return {0, 1, 1, 0, 0, 0};
        case RightMirrored: return {0, -1, -1, 0, 0, 0};
    }
    return {};
}

// Measures the length of the transformed axes, so a rotation does not distort the result: at scale
// 2 with a quarter turn, m11 is 0 and m12 is 2, and the width still doubles.
QSizeF sizeOnDevice(const QPainter& painter, QSizeF size) {
    const QTransform& toDevice = painter.deviceTransform();
    return {size.width() * std::hypot(toDevice.m11(), toDevice.m12()),
            size.height() * std::hypot(toDevice.m21(), toDevice.m22())};
}

QImage bestPixels(Image::Data& data, int frame, QSizeF wanted) {
    const QImage& stored = std::as_const(data.frames)[frame];
    if (data.frames.size() > 1 || !(wanted.width() >= 1 && wanted.height() >= 1)) return stored;
    // A photo is reduced beforehand when both sides shrink to less than half: 1000 x 800 for 300 x
    // 200, but not for 600 x 480. A drawing is redrawn for a different size, larger or smaller,
    // below the limit.
    const bool gains = data.svg.isEmpty()
                           ? wanted.width() * 2 < stored.width() && wanted.height() * 2 < stored.height()
                           : wanted.width() * wanted.height() < largestRedrawnSvg && wanted.toSize() != stored.size();
    return gains ? data.pixelsAt(wanted.toSize()) : stored;
}

QByteArray encoded(const QImage& pixels, const char* format, int quality) {
    QBuffer buffer;
    buffer.open(QBuffer::WriteOnly);
    return pixels.save(&buffer, format, quality) ? buffer.data() : QByteArray();
}

}  // namespace

QImage Image::Data::pixelsAt(QSize size) {
    return otherSizes.change([&](QList<QImage>& kept) {
        for (const QImage& pixels : kept)
            if (pixels.size() == size) return pixels;
        // The entry added first goes first; being used again does not keep a size longer.
        if (kept.size() == keptSizes) kept.removeFirst();
        // The aspect ratio is ignored so that the result has exactly the size the search above
        // compares.
        return kept.emplaceBack(svg.isEmpty()
                                    ? frames.at(0).scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
                                    : tintedPixels(rendered(QSvgRenderer(svg), size), svgTint));
    });
}

Image::Image(const QImage& pixels, double scale, Orientation orientation) {
    if (pixels.isNull()) return;
    data_ = make<Data>();
    data_->frames = {pixels};
    // Points are worked out from the scale of the Image; a ratio left in the pixels would make
    // QPainter count them differently.
    data_->frames[0].setDevicePixelRatio(1);
    data_->scale = scale > 0 ? scale : 1;
    data_->orientation = orientation;
}

Image Image::moving(const QList<QImage>& frames, const QList<double>& seconds, double scale) {
    const Image image(frames.value(0), scale);
    if (!image || frames.size() == 1) return image;
    image.data_->frames = frames;
    // value() gives 0 for a missing duration, which is raised to the shortest one like any that is
    // too small.
    for (int frame = 0; frame < frames.size(); ++frame)
        image.data_->seconds.append(std::max(seconds.value(frame), shortestFrame));
    return image;
}

Image Image::named(const QString& name) {
    const double screenScale = Device::current().drawingScale();
    const Resources::ImageFile file = Resources::image(name);
    if (!file) return {};
    // The path and the screen scale belong to the key, since a name may lead to another file and a
    // drawing is rendered for one scale.
    const QString key = name + '|' + file.path + '|' + QString::number(screenScale);
    if (const Image kept = namedImages->get().value(key)) return kept;

    Image image;
    if (file.isSvg()) {
        const QByteArray svg = WholeFile::read(file.path);
        QSvgRenderer renderer(svg);
        // A drawing of 24 x 24 on a screen of scale 3 gets 72 x 72 pixels and still measures 24 x
        // 24 points.
        const QSizeF pixels = QSizeF(renderer.defaultSize()) * screenScale;
        image = Image(rendered(std::move(renderer), pixels), screenScale);
        if (image) image.data_->svg = svg;
    } else {
        image = fromFile(file.path, file.scale);
    }
    if (image) image.data_->name = name;
    if (image.pixels().sizeInBytes() <= mostBytesKeptByName)
        namedImages->change([&](QHash<QString, Image>& images) { images.insert(key, image); });
    return image;
}

Image Image::fromFile(const QString& path, double scale) {
    return fromData(WholeFile::read(path), scale);
}

Image Image::fromData(const QByteArray& data, double scale) {
    return imageOf(DecodedImage::decode(data), scale);
}

Image Image::draw(QSizeF size, double scale, const Callback<void(QPainter&)>& paint) {
    if (!(scale > 0)) scale = Device::current().drawingScale();
    QImage pixels = transparentPixels(size * scale);
    if (pixels.isNull()) return {};
    QPainter painter(&pixels);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    // Uses the rounded pixel size instead of the scale, so that painting in points reaches the
    // edges: 10.3 points at scale 2 make 21 pixels, a factor of about 2.04.
    painter.scale(pixels.width() / size.width(), pixels.height() / size.height());
    paint(painter);
    painter.end();
    return Image(pixels, scale);
}

Image Image::filled(QColor color, QSizeF size) {
    return draw(size, 1, [&](QPainter& painter) {
        if (color.isValid()) painter.fillRect(QRectF({}, size), color);
    });
}

// In points and upright: 200 x 100 pixels at scale 2 with orientation Right give 50 x 100.
QSizeF Image::size() const {
    if (!data_) return {0, 0};
    const QSizeF stored = QSizeF(data_->frames.at(0).size()) / data_->scale;
    return liesOnItsSide(data_->orientation) ? stored.transposed() : stored;
}

double Image::scale() const {
    return data_ ? data_->scale : 1;
}

Image::Orientation Image::orientation() const {
    return data_ ? data_->orientation : Orientation::Up;
}

QString Image::name() const {
    return data_ ? data_->name : QString();
}

QImage Image::pixels() const {
    return data_ ? data_->frames.at(0) : QImage();
}

int Image::frameCount() const {
    return data_ ? int(data_->frames.size()) : 0;
}

double Image::frameSeconds(int frame) const {
    return data_ ? data_->seconds.value(frame) : 0;
}

void Image::paint(QPainter& painter, QRectF target, int frame) const {
    if (!data_ || target.isEmpty()) return;
    const bool isTurned = data_->orientation != Orientation::Up;
    if (isTurned) {
        painter.save();
        painter.translate(target.center());
        painter.setTransform(uprightTransform(data_->orientation), true);
        // The target is given upright, but the pixels are drawn before the turn: for 100 x 200
        // they are drawn as 200 x 100 about the origin, and the transform turns them into place.
        if (liesOnItsSide(data_->orientation)) target = target.transposed();
        target.moveCenter({0, 0});
    }
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    frame = std::clamp(frame, 0, frameCount() - 1);
    painter.drawImage(target, bestPixels(*data_, frame, sizeOnDevice(painter, target.size())));
    if (isTurned) painter.restore();
}

Image Image::cropped(QRectF points) const {
    const QRectF inside = points & QRectF({}, size());
    // The whole picture is painted shifted, and what lies outside the new pixels falls away. The
    // result is upright and has one frame. A crop that misses the picture gives an empty image.
    return draw(inside.size(), scale(), [&](QPainter& painter) { paint(painter, {-inside.topLeft(), size()}); });
}

Image Image::resized(QSizeF size, double scale) const {
    if (!data_) return {};
    return draw(size, scale, [&](QPainter& painter) { paint(painter, {{}, size}); });
}

Image Image::mirrored() const {
    return draw(size(), scale(), [&](QPainter& painter) {
        painter.scale(-1, 1);
        // The flipped axis maps -width to 0 onto 0 to width, so the picture is painted left of the
        // origin.
        paint(painter, {{-width(), 0}, size()});
    });
}

Image Image::tinted(QColor color) const {
    if (!data_ || !color.isValid()) return *this;
    QList<QImage> frames;
    for (const QImage& frame : std::as_const(data_->frames)) frames.append(tintedPixels(frame, color));
    const Image image = moving(frames, data_->seconds, data_->scale);
    // moving() made new data, so the rest has to be carried over; the original keeps its colours.
    image.data_->orientation = data_->orientation;
    image.data_->name = data_->name;
    image.data_->svg = data_->svg;
    image.data_->svgTint = color;
    return image;
}

QByteArray Image::png() const {
    // The turn goes into the pixels themselves. transformed() shifts its result into view, so no
    // centring is needed here.
    return encoded(pixels().transformed(uprightTransform(orientation())), "PNG", -1);
}

QByteArray Image::jpeg(double quality) const {
    // The format has no transparency, and what is transparent would turn black.
    const Image onWhite = draw(size(), scale(), [&](QPainter& painter) {
        painter.fillRect(QRectF({}, size()), Qt::white);
        paint(painter, {{}, size()});
    });
    return encoded(onWhite.pixels(), "JPEG", qRound(std::clamp(quality, 0.0, 1.0) * 100));
}

Image imageOf(const DecodedImage& decoded, double scale) {
    if (!decoded) return {};
    QList<QImage> frames;
    QList<double> seconds;
    for (const DecodedImage::Frame& frame : decoded.frames) {
        frames.append(frame.image);
        seconds.append(frame.seconds);
    }
    // Corrects the scale for a picture decoded smaller than it is: 1000 of 4000 pixels at scale 2
    // give 0.5, so the width is 2000 points, as it would be in full size.
    return Image::moving(frames, seconds, scale * frames[0].width() / std::max(1, decoded.fullSize.width()));
}

// The payload refers to the same data as the image; no pixels are copied.
Payload::Payload(const Image& image) : object_(image.data_) {}

Image Payload::image() const {
    Image image;
    // A payload that holds something else yields null here and thus an empty image.
    image.data_ = object_.as<Image::Data>();
    return image;
}
