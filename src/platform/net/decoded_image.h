#pragma once

#include <QImage>
#include <QList>

// The pixels of a picture file, upright: one frame, or those of a moving GIF.
struct DecodedImage {
    struct Frame {
        QImage image;
        double seconds = 0;
    };

    // Empty for what is no picture, or one of absurd size. With `drawnSize` (pixels; either side may be 0) a larger
    // picture is made just small enough to still cover it, in its own proportions. Any thread.
    static DecodedImage decode(const QByteArray& bytes, QSize drawnSize = {});

    explicit operator bool() const { return !frames.isEmpty(); }
    // The first frame.
    QImage image() const { return frames.value(0).image; }
    // Whether decoding again for that size would give no more pixels.
    bool isSharpAt(QSize drawnSize) const;
    qsizetype byteCount() const;

    QList<Frame> frames;
    // Of the picture in the file; the frames may be smaller.
    QSize fullSize;
};
