#include "platform/net/picture_reader.h"

#include <QtEndian>
#include <algorithm>
#include <ctime>

namespace {

// A few bytes can claim any size. Long product descriptions and photos of 48 megapixels still pass.
constexpr int longestSide = 32'000;
constexpr qint64 mostPixels = 50'000'000;
constexpr qint64 mostBytesWhileReading = 64 << 20;
constexpr double mostSeconds = 5;
constexpr qint64 pixelsOfStrip = 1'000'000;
constexpr qint64 bytesOfSmall = 4 << 20;

// The decoders of other formats take any amount of memory for a few bytes, and a drawing (SVG) could name local files.
const QByteArrayList formats{"jpeg", "png", "gif", "webp", "bmp"};

qint64 area(QSize size) {
    return qint64(size.width()) * size.height();
}

QSize partOf(QSize size, int part) {
    return QSize(size.width() / part, size.height() / part).expandedTo({1, 1});
}

double secondsWorked() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// Without a PNG's notes, of which a megabyte can unfold to a thousand.
QByteArray withoutNotes(const QByteArray& file) {
    constexpr qsizetype signature = 8, frameOfPart = 12;
    if (!file.startsWith("\x89PNG")) return file;
    QByteArray result = file.left(signature);
    for (qsizetype at = signature; at + frameOfPart <= file.size();) {
        const qsizetype length = frameOfPart + qFromBigEndian<quint32>(file.constData() + at);
        if (QByteArrayList{"IHDR", "PLTE", "tRNS", "IDAT", "IEND"}.contains(file.sliced(at + 4, 4)))
            result.append(file.mid(at, length));
        at += length;
    }
    return result;
}

// In one of the two formats that are painted without conversion. Any other is converted strip by strip, since it may
// take a quarter of the room.
QImage paintable(QImage image, QSize size) {
    const auto format = image.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32;
    const auto converted = [format](QImage pixels, QSize to) {
        pixels.convertTo(format);
        return pixels.scaled(to, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    };
    if (image.depth() == 32 || area(image.size()) <= pixelsOfStrip) return converted(std::move(image), size);

    QImage result(size, format);
    const int rows = int(std::max<qint64>(1, size.height() * pixelsOfStrip / area(image.size())));
    for (int top = 0; top < result.height(); top += rows) {
        const int bottom = std::min(top + rows, size.height());
        const auto lineAt = [&](int row) { return int(qint64(row) * image.height() / size.height()); };
        const QImage strip = image.copy(0, lineAt(top), image.width(), std::max(1, lineAt(bottom) - lineAt(top)));
        const QImage part = converted(strip, {size.width(), bottom - top});
        std::copy_n(part.constBits(), part.sizeInBytes(), result.scanLine(top));
    }
    return result;
}

}  // namespace

// The bytes of the file. They end early for a decoder that works too long: a JPEG of one megabyte can hold thousands of
// layers, each a pass over all pixels.
class PictureReader::File : public QIODevice {
public:
    explicit File(const QByteArray& bytes) : bytes_(bytes) { open(ReadOnly | Unbuffered); }

    bool isLate() const { return secondsWorked() - start_ > mostSeconds; }
    char byteAt(qsizetype place) const { return bytes_.size() > place ? bytes_[place] : 0; }
    qint64 size() const override { return bytes_.size(); }

private:
    qint64 readData(char* data, qint64 most) override {
        const qint64 count = isLate() ? 0 : std::clamp<qint64>(bytes_.size() - pos(), 0, most);
        std::copy_n(bytes_.constData() + pos(), count, data);
        return count;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

    const QByteArray bytes_;
    const double start_ = secondsWorked();
};

PictureReader::PictureReader(const QByteArray& file)
    : file_(std::make_unique<File>(withoutNotes(file))), reader_(file_.get()) {
    reader_.setAutoTransform(true);
    format_ = reader_.format();
    if (!formats.contains(format_)) return;
    storedSize_ = reader_.size();
    isTurned_ = reader_.transformation() & QImageIOHandler::TransformationRotate90;
    pixelFormat_ = reader_.imageFormat();
    if (reader_.supportsAnimation()) frameCount_ = std::max(1, reader_.imageCount());
}

PictureReader::~PictureReader() = default;

QSize PictureReader::fullSize() const {
    return isTurned_ ? storedSize_.transposed() : storedSize_;
}

bool PictureReader::canRead(QSize size) const {
    return !storedSize_.isEmpty() && std::max(storedSize_.width(), storedSize_.height()) <= longestSide &&
           area(storedSize_) <= mostPixels && bytesToRead(size) <= mostBytesWhileReading;
}

qint64 PictureReader::bytesToRead(QSize size) const {
    if (isTurned_) size.transpose();
    if (format_ == "jpeg") return area(partOf(storedSize_, partOfJpeg(size))) * 4;
    if (format_ == "gif") return area(storedSize_) * 8;
    if (format_ == "webp") return area(storedSize_) * (frameCount_ > 1 ? 12 : 4);
    return shrinksWhileReading() ? area(size) * 4 : area(storedSize_) * bytesPerPixel();
}

QImage PictureReader::read(QSize size) {
    if (file_->isLate()) return {};
    QSize first = isTurned_ ? size.transposed() : size;
    if (format_ == "jpeg") first = first.boundedTo(partOf(storedSize_, partOfJpeg(first)));
    if (first != storedSize_ && (format_ == "jpeg" || shrinksWhileReading())) reader_.setScaledSize(first);
    QImage image = reader_.read();
    return image.isNull() ? QImage() : paintable(std::move(image), size);
}

// A JPEG can be read at a half, a quarter or an eighth of its size: at the smallest that still has the wanted pixels,
// or that there is room for.
int PictureReader::partOfJpeg(QSize wanted) const {
    int part = 1;
    while (part < 8 && (wanted.boundedTo(partOf(storedSize_, 2 * part)) == wanted ||
                        area(partOf(storedSize_, part)) * 4 > mostBytesWhileReading))
        part *= 2;
    return part;
}

// That takes longer, and with transparency the colours run at the edges.
bool PictureReader::shrinksWhileReading() const {
    constexpr int interlaceByte = 28;
    const qint64 bytes = area(storedSize_) * 4;
    return format_ == "png" && file_->byteAt(interlaceByte) == 0 && bytesPerPixel() == 4 &&
           bytes > (pixelFormat_ == QImage::Format_RGB32 ? bytesOfSmall : mostBytesWhileReading);
}

qint64 PictureReader::bytesPerPixel() const {
    return std::max(1, QImage::toPixelFormat(pixelFormat_).bitsPerPixel() / 8);
}
