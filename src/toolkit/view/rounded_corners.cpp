/*
 * Saves the corner pixels of a rectangle before it is painted and blends them back afterwards. The
 * constructor records them with their coverage, and the destructor mixes them with what was
 * painted. Pixels are held by address, so the image must outlive the object and keep its memory.
 */
#include "toolkit/view/rounded_corners.h"

#include <cmath>

namespace {

QRgb mix(QRgb fresh, QRgb old, unsigned cover) {
    const auto pair = [cover](QRgb a, QRgb b) {
        // Two channels share one multiplication. The weights add up to 256, and 255 * 256 still
        // fits in 16 bits, so neither spills into the other.
        return ((a & 0xff00ff) * cover + (b & 0xff00ff) * (256 - cover)) >> 8 & 0xff00ff;
    };
    return pair(fresh, old) | pair(fresh >> 8, old >> 8) << 8;
}

}  // namespace

RoundedCorners::RoundedCorners(QImage& image, QRect rect, double radius, QRect clip) {
    radius = std::min({radius, rect.width() / 2.0, rect.height() / 2.0});
    if (radius <= 0) return;
    clip &= rect;
    for (int y = clip.top(); y <= clip.bottom(); ++y) {
        const double dy = radius - 0.5 - std::min(y - rect.top(), rect.bottom() - y);
        if (dy <= 0) continue;
        QRgb* const line = reinterpret_cast<QRgb*>(image.scanLine(y));
        for (int inset = 0; inset < radius - 0.5; ++inset) {
            const double dx = radius - 0.5 - inset;
            // With radius 8 the outermost pixel lies 10.6 from the arc's centre: the cover is
            // -2.1, taken as 0, and the old pixel returns whole.
            const double cover = radius + 0.5 - std::sqrt(dx * dx + dy * dy);
            // The cover grows with the inset, so the rest of the row lies inside the arc.
            if (cover >= 1) break;
            for (const int x : {rect.left() + inset, rect.right() - inset})
                if (x >= clip.left() && x <= clip.right())
                    pixels_.push_back({line + x, line[x], unsigned(std::max(cover, 0.0) * 256)});
        }
    }
}

RoundedCorners::~RoundedCorners() {
    for (const Pixel& pixel : pixels_) *pixel.place = mix(*pixel.place, pixel.old, pixel.cover);
}
