#pragma once

#include <memory>

#include "platform/core/ref.h"

class QTemporaryFile;

// A picture's file on its way from the net. A large one lies on disk, so that many at once take little memory.
class PictureFile : public Counted {
public:
    // A larger one waits for its turn to be read into memory.
    static constexpr qint64 mostBytesOfSmall = 1'000'000;

    PictureFile();
    ~PictureFile() override;

    // No beyond 20 MB, and when the disk refuses.
    bool append(const QByteArray& piece);
    qint64 size() const { return size_; }
    QByteArray read();

private:
    qint64 size_ = 0;
    QByteArray small_;
    std::unique_ptr<QTemporaryFile> large_;
};
