#include "ui/view/kept_picture.h"

#include "platform/core/per_app.h"

namespace {

constexpr QImage::Format format = QImage::Format_ARGB32_Premultiplied;
constexpr double mostPixels = 100e6;
// With more separate parts than this, one walk over the subtree is cheaper than one for each.
constexpr int mostParts = 3;
// A card that slides in is painted in a few bands: not all in one frame, nor its texts again for every sliver.
constexpr int rowsAhead = 128;

// Touching fresh memory costs more than painting a card, so a cell that comes takes the memory of one that went.
class SpareRooms {
public:
    QImage take(QSize size) {
        const qsizetype bytes = qsizetype(size.width()) * size.height() * sizeof(QRgb);
        const auto found = std::ranges::find_if(rooms_, [bytes](const QImage& room) {
            return room.sizeInBytes() >= bytes && room.sizeInBytes() < 2 * bytes;
        });
        return found == rooms_.end() ? QImage(size, format) : rooms_.takeAt(found - rooms_.begin());
    }

    void give(QImage room) {
        if (room.sizeInBytes() < fewestBytes || room.sizeInBytes() > mostBytes) return;
        if (rooms_.size() == mostRooms) rooms_.removeFirst();
        rooms_.append(std::move(room));
    }

private:
    static constexpr int mostRooms = 4;
    static constexpr qsizetype fewestBytes = 100'000, mostBytes = 1'500'000;

    QList<QImage> rooms_;
};

PerApp<SpareRooms> spare;

}  // namespace

void KeptPicture::cover(QRect area, double scale) {
    if (!isEmpty() && area == area_ && scale == scale_) return;
    drop();
    if (area.isEmpty() || double(area.width()) * area.height() >= mostPixels) return;
    room_ = spare->take(area.size());
    pixels_ = QImage(room_.bits(), area.width(), area.height(), format);
    outdated_ = area_ = area;
    scale_ = scale;
}

void KeptPicture::drop() {
    if (isEmpty()) return;
    if (spare.exists()) spare->give(std::move(room_));
    *this = {};
}

QRegion KeptPicture::takeOutdated(QRect wanted) {
    if (!outdated_.intersects(wanted)) return {};
    QRegion taken = outdated_ & wanted.adjusted(0, -rowsAhead, 0, rowsAhead);
    if (taken.rectCount() > mostParts) taken = taken.boundingRect();
    outdated_ -= taken;
    return taken;
}
