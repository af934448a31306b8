#include "toolkit/view/clear_pixels.h"

#ifdef __linux__
#include <sys/mman.h>
#endif

namespace {

constexpr auto pixelFormat = QImage::Format_ARGB32_Premultiplied;

#ifdef MADV_HUGEPAGE
constexpr size_t hugePage = 2 * 1024 * 1024;

// Fresh memory is paid for page by page at its first touch: a screen has a thousand usual pages, or two huge ones.
QImage onHugePages(QSize size) {
    struct Mapping {
        void* start;
        size_t length;
    };
    const size_t bytes = size_t(size.width()) * size.height() * sizeof(QRgb);
    if (bytes < hugePage) return {};
    // Room to begin on a boundary. What stays untouched costs nothing.
    const size_t length = bytes + 2 * hugePage;
    void* start = mmap(nullptr, length, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (start == MAP_FAILED) return {};
    uchar* pixels = static_cast<uchar*>(start) + -quintptr(start) % hugePage;
    // A last page that would stay mostly empty is not made a huge one.
    madvise(pixels, (bytes + hugePage / 4) / hugePage * hugePage, MADV_HUGEPAGE);
    const auto unmap = [](void* info) {
        const std::unique_ptr<Mapping> mapping(static_cast<Mapping*>(info));
        munmap(mapping->start, mapping->length);
    };
    return {pixels, size.width(), size.height(), pixelFormat, unmap, new Mapping{start, length}};
}
#else
QImage onHugePages(QSize) {
    return {};
}
#endif

}  // namespace

QImage clearPixels(QSize size) {
    QImage pixels = onHugePages(size);
    if (!pixels.isNull()) return pixels;
    pixels = QImage(size, pixelFormat);
    pixels.fill(Qt::transparent);
    return pixels;
}
