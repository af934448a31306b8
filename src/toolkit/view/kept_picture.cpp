#include "toolkit/view/kept_picture.h"

#include "platform/core/per_app.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"

namespace {

constexpr QImage::Format format = QImage::Format_ARGB32_Premultiplied;
constexpr double mostPixels = 100e6;
// With more separate parts than this, one walk over the subtree is cheaper than one for each.
constexpr int mostParts = 3;
// A card that slides in is painted in a few bands: not all in one frame, nor its texts again for every sliver.
constexpr int rowsAhead = 128;

// Touching fresh memory costs more than painting a card. So a cell that comes takes the memory of one that went, and
// when none is left a worker makes the next ready.
constexpr int mostSpareRooms = 4;
constexpr qsizetype fewestSpareBytes = 100'000, mostSpareBytes = 1'500'000;

struct Spare {
    QList<QImage> rooms;
    bool isPreparing = false;
};
PerApp<Spare> spare;

qsizetype bytesOf(QSize size) {
    return qsizetype(size.width()) * size.height() * qsizetype(sizeof(QRgb));
}

bool isWorthSparing(QSize size) {
    return bytesOf(size) >= fewestSpareBytes && bytesOf(size) <= mostSpareBytes;
}

// The place of the smallest that fits without wasting half of itself, or -1.
qsizetype spareRoomFor(QSize size) {
    qsizetype best = -1, bestBytes = 2 * bytesOf(size);
    for (qsizetype place = 0; place < spare->rooms.size(); ++place) {
        const qsizetype bytes = spare->rooms.at(place).sizeInBytes();
        if (bytes >= bytesOf(size) && bytes < bestBytes) std::tie(best, bestBytes) = std::pair(place, bytes);
    }
    return best;
}

void giveRoom(QImage room) {
    if (!isWorthSparing(room.size())) return;
    if (spare->rooms.size() == mostSpareRooms) spare->rooms.removeFirst();
    spare->rooms.append(std::move(room));
}

void prepareRoom(QSize size) {
    // The next card may be a taller one.
    size.rheight() += size.height() / 4;
    if (!isWorthSparing(size) || std::exchange(spare->isPreparing, true)) return;
    GlobalQueue::post([size] {
        const auto room = std::make_shared<QImage>(size, format);
        room->fill(0);
        MainQueue::post([room] {
            spare->isPreparing = false;
            giveRoom(std::move(*room));
        });
    });
}

QImage takeRoom(QSize size) {
    const qsizetype place = spareRoomFor(size);
    QImage room = place < 0 ? QImage(size, format) : spare->rooms.takeAt(place);
    if (spareRoomFor(size) < 0) prepareRoom(size);
    return room;
}

}  // namespace

void KeptPicture::cover(QRect area, double scale) {
    if (!isEmpty() && area == area_ && scale == scale_) return;
    drop();
    if (area.isEmpty() || double(area.width()) * area.height() >= mostPixels) return;
    room_ = takeRoom(area.size());
    pixels_ = QImage(room_.bits(), area.width(), area.height(), format);
    outdated_ = area_ = area;
    scale_ = scale;
}

void KeptPicture::drop() {
    if (isEmpty()) return;
    if (spare.exists()) giveRoom(std::move(room_));
    *this = {};
}

QRegion KeptPicture::takeOutdated(QRect wanted) {
    if (!outdated_.intersects(wanted)) return {};
    QRegion taken = outdated_ & wanted.adjusted(0, -rowsAhead, 0, rowsAhead);
    if (taken.rectCount() > mostParts) taken = taken.boundingRect();
    outdated_ -= taken;
    return taken;
}
