/*
 * Collects a picture piece by piece, in a byte array up to 1 MB and in a temporary file beyond
 * that. append() moves the start across once, and read() returns the whole from whichever holds
 * it.
 */
#include "platform/net/picture_file.h"

#include <QTemporaryFile>

#include "platform/store/folders.h"

namespace {

constexpr qint64 mostBytes = 20'000'000;

}  // namespace

PictureFile::PictureFile() = default;
PictureFile::~PictureFile() = default;

bool PictureFile::append(const QByteArray& piece) {
    // A refused piece counts too, so once past the limit every later append fails.
    size_ += piece.size();
    if (size_ > mostBytes) return false;
    if (large_) return large_->write(piece) == piece.size();
    small_ += piece;
    if (size_ <= mostBytesOfSmall) return true;

    large_ = std::make_unique<QTemporaryFile>(Folders::temporary() + "/picture-XXXXXX");
    const QByteArray start = std::exchange(small_, {});
    return large_->open() && large_->write(start) == start.size();
}

QByteArray PictureFile::read() {
    if (!large_) return small_;
    large_->seek(0);
    return large_->readAll();
}
