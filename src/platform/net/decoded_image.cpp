#include "platform/net/decoded_image.h"

#include <algorithm>
#include <atomic>

#include "platform/net/picture_reader.h"

namespace {

constexpr qint64 mostPixelsDecoded = 12'500'000;
// Once others hold so much, a picture that covers its place by far comes with fewer pixels, and a film stands still.
constexpr qint64 mostBytesHeld = 64 << 20;
constexpr qint64 modestPixels = 500'000;
constexpr qint64 bytesOfSmall = 4 << 20;
// A JPEG that comes in layers keeps up to six bytes for each, whatever size it is read in.
constexpr qint64 pixelsOfSmall = 2'000'000;
// Colour profiles and the like.
constexpr qint64 mostBytesOfNotes = 1 << 20;

// By all decoded pictures that anybody still has.
std::atomic<qint64> bytesHeld = 0;

qint64 area(QSize size) {
    return qint64(size.width()) * size.height();
}

QSize shrunk(QSize size, double factor) {
    if (factor <= 0 || factor >= 1) return size;
    const auto scaled = [factor](int side) { return std::max(1, qRound(side * factor)); };
    return {scaled(size.width()), scaled(size.height())};
}

QSize withAtMost(qint64 pixels, QSize size) {
    return shrunk(size, std::sqrt(double(pixels) / area(size)));
}

QSize covering(QSize full, QSize drawn) {
    if (full.isEmpty()) return {};
    const double factor = std::max(double(drawn.width()) / full.width(), double(drawn.height()) / full.height());
    return withAtMost(mostPixelsDecoded, shrunk(full, factor));
}

// Whoever names no size shares or uploads the picture, and gets it whole in any case.
QSize modestlyCovering(QSize full, QSize drawn) {
    if (!drawn.isValid()) return covering(full, drawn);
    return withAtMost(std::max(modestPixels, 2 * area(drawn)), covering(full, drawn));
}

// The same pixels, which count as held until the last copy has gone.
QImage counted(const QImage& image) {
    const auto letGo = [](void* kept) {
        const auto* pixels = static_cast<const QImage*>(kept);
        bytesHeld -= pixels->sizeInBytes();
        delete pixels;
    };
    bytesHeld += image.sizeInBytes();
    return QImage(image.constBits(), image.width(), image.height(), image.bytesPerLine(), image.format(), letGo,
                  new QImage(image));
}

// Browsers show frames without a usable delay for a tenth of a second, and GIFs are made for that.
double frameSeconds(int milliseconds) {
    return milliseconds > 10 ? milliseconds / 1000.0 : 0.1;
}

DecodedImage decodeFrom(PictureReader& reader, QSize drawnSize, qsizetype bytesOfFile) {
    const QSize fullSize = reader.fullSize();
    QSize size = covering(fullSize, drawnSize);
    if (!reader.canRead(size)) return {};
    const QSize modestSize = modestlyCovering(fullSize, drawnSize);
    const bool isReduced = modestSize != size && bytesHeld + area(size) * 4 > mostBytesHeld;
    if (isReduced) size = modestSize;

    // Each frame costs something beside its pixels, too.
    const qint64 bytesOfFilm = reader.frameCount() * (area(size) * 4 + 1024);
    const int frameCount = bytesHeld + bytesOfFilm <= mostBytesHeld ? reader.frameCount() : 1;
    QList<DecodedImage::Frame> frames;
    for (QImage image; frames.size() < frameCount && !(image = reader.read(size)).isNull();)
        frames.append({counted(image), frameCount > 1 ? frameSeconds(reader.milliseconds()) : 0});
    if (frames.isEmpty()) return {};
    const bool fillsFile = bytesOfFile <= reader.frameCount() * area(fullSize) * 4 + mostBytesOfNotes;
    return {frames, fullSize, isReduced || frameCount < reader.frameCount(), fillsFile};
}

}  // namespace

DecodedImage DecodedImage::decode(const QByteArray& file, QSize drawnSize) {
    PictureReader reader(file);
    return decodeFrom(reader, drawnSize, file.size());
}

std::optional<DecodedImage> DecodedImage::decodeSmall(const QByteArray& file, QSize drawnSize) {
    PictureReader reader(file);
    const QSize size = covering(reader.fullSize(), drawnSize);
    const qint64 bytes = reader.bytesToRead(size) + reader.frameCount() * area(size) * 4;
    if (reader.canRead(size) && (bytes > bytesOfSmall || area(reader.fullSize()) > pixelsOfSmall)) return std::nullopt;
    return decodeFrom(reader, drawnSize, file.size());
}

bool DecodedImage::isSharpAt(QSize drawnSize) const {
    if (frames.isEmpty()) return false;
    const QSize needed = (isReduced ? modestlyCovering : covering)(fullSize, drawnSize);
    return image().width() >= needed.width() && image().height() >= needed.height();
}

qsizetype DecodedImage::byteCount() const {
    return frames.count() * image().sizeInBytes();
}
