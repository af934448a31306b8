#pragma once

#include <QImageReader>
#include <memory>

// Reads one picture file from outside, in little more memory than its pixels take, and in bounded time.
class PictureReader {
public:
    explicit PictureReader(const QByteArray& file);
    ~PictureReader();

    // Upright; empty for what is no picture of a format that web pages show.
    QSize fullSize() const;
    int frameCount() const { return frameCount_; }
    // Not a picture of absurd size, or one that takes too much memory on the way to `size`.
    bool canRead(QSize size) const;
    qint64 bytesToRead(QSize size) const;

    // The next frame in that size, in one of the two formats that are painted without conversion.
    QImage read(QSize size);
    int milliseconds() const { return reader_.nextImageDelay(); }

private:
    class File;

    int partOfJpeg(QSize wanted) const;
    bool shrinksWhileReading() const;
    qint64 bytesPerPixel() const;

    std::unique_ptr<File> file_;
    QImageReader reader_;
    QByteArray format_;
    // As it lies in the file, perhaps on its side.
    QSize storedSize_;
    bool isTurned_ = false;
    QImage::Format pixelFormat_ = QImage::Format_Invalid;
    int frameCount_ = 1;
};
