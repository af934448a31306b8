#pragma once

#include <QImage>
#include <vector>

// Rounds whatever is painted into a rectangle while it lives: it remembers the pixels of the four corners and puts them
// back through a mask, which costs a small part of what a clip path does. All measures are pixels.
class RoundedCorners {
public:
    // The image is premultiplied ARGB and shares its pixels with no other.
    RoundedCorners(QImage& image, QRect rect, double radius, QRect clip);
    RoundedCorners(const RoundedCorners&) = delete;
    ~RoundedCorners();

private:
    struct Pixel {
        QRgb* place;
        QRgb old;
        // How much of the new pixel stays, of 256.
        unsigned cover;
    };

    std::vector<Pixel> pixels_;
};
