#pragma once

#include <QImage>
#include <QList>
#include <optional>

// The pixels of a picture file, upright: one frame, or those of a moving picture. Any thread.
struct DecodedImage {
    struct Frame {
        QImage image;
        double seconds = 0;
    };

    // Empty for what is no picture of the formats that web pages show, or one of absurd size. With `drawnSize` (pixels;
    // either side may be 0) a larger picture is made just small enough to still cover it, in its own proportions.
    static DecodedImage decode(const QByteArray& file, QSize drawnSize = {});
    // Nothing where that takes so much memory that only one such picture should be at it.
    static std::optional<DecodedImage> decodeSmall(const QByteArray& file, QSize drawnSize = {});

    explicit operator bool() const { return !frames.isEmpty(); }
    // The first frame.
    QImage image() const { return frames.value(0).image; }
    // Whether decoding again for that size would give no more pixels.
    bool isSharpAt(QSize drawnSize) const;
    qsizetype byteCount() const;

    QList<Frame> frames;
    // Of the picture in the file; the frames may be smaller.
    QSize fullSize;
    // Others left it little room, so that it has no more pixels than its place needs, or stands still.
    bool isReduced = false;
    // The file holds little else.
    bool fillsFile = false;
};
