#include "platform/net/decoded_image.h"

#include <QBuffer>
#include <QImageReader>

namespace {

// A few bytes can claim any size. Long product descriptions and photos of 48 megapixels still pass.
constexpr int longestSide = 32'000;
constexpr qint64 mostPixels = 50'000'000;
// A longer film is shown as its first frame.
constexpr qsizetype mostBytesOfFrames = 64 << 20;

bool isSane(QSize size) {
    return !size.isEmpty() && std::max(size.width(), size.height()) <= longestSide &&
           qint64(size.width()) * size.height() <= mostPixels;
}

QSize covering(QSize full, QSize drawn) {
    const double factor = std::max(double(drawn.width()) / full.width(), double(drawn.height()) / full.height());
    if (factor <= 0 || factor >= 1) return full;
    const auto scaled = [factor](int side) { return std::max(1, qRound(side * factor)); };
    return {scaled(full.width()), scaled(full.height())};
}

// Browsers show frames without a usable delay for a tenth of a second, and GIFs are made for that.
double frameSeconds(int milliseconds) {
    return milliseconds > 10 ? milliseconds / 1000.0 : 0.1;
}

// In one of the two formats that are painted without conversion.
QImage readFrame(QImageReader& reader, QSize size) {
    QImage image = reader.read();
    if (image.isNull()) return {};
    image.convertTo(image.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
    return image.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

void readFurtherFrames(QImageReader& reader, DecodedImage& picture) {
    const QImage first = picture.image();
    picture.frames.first().seconds = frameSeconds(reader.nextImageDelay());
    for (QImage image; !(image = readFrame(reader, first.size())).isNull();)
        picture.frames.append({image, frameSeconds(reader.nextImageDelay())});
}

}  // namespace

DecodedImage DecodedImage::decode(const QByteArray& bytes, QSize drawnSize) {
    QBuffer buffer;
    buffer.setData(bytes);
    QImageReader reader(&buffer);
    reader.setAutoTransform(true);
    // A drawing from outside could name local files as its parts.
    if (reader.format().startsWith("svg") || !isSane(reader.size())) return {};

    const bool isTurned = reader.transformation() & QImageIOHandler::TransformationRotate90;
    const QSize fullSize = isTurned ? reader.size().transposed() : reader.size();
    const QSize size = covering(fullSize, drawnSize);
    const qint64 frameCount = reader.supportsAnimation() ? reader.imageCount() : 1;
    if (size != fullSize && reader.format() == "jpeg") reader.setScaledSize(isTurned ? size.transposed() : size);

    const QImage first = readFrame(reader, size);
    if (first.isNull()) return {};
    DecodedImage picture{{{first}}, fullSize};
    if (frameCount > 1 && frameCount * first.sizeInBytes() <= mostBytesOfFrames) readFurtherFrames(reader, picture);
    return picture;
}

bool DecodedImage::isSharpAt(QSize drawnSize) const {
    if (frames.isEmpty()) return false;
    const QSize needed = covering(fullSize, drawnSize);
    return image().width() >= needed.width() && image().height() >= needed.height();
}

qsizetype DecodedImage::byteCount() const {
    return frames.count() * image().sizeInBytes();
}
