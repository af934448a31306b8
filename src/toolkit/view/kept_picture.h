#pragma once

#include <QImage>
#include <QRegion>

// A subtree as it was painted, and which parts of that no longer hold. Its measures are pixels in the view's bounds.
class KeptPicture {
public:
    bool isEmpty() const { return pixels_.isNull(); }
    QImage& pixels() { return pixels_; }
    QRect area() const { return area_; }
    double scale() const { return scale_; }

    // With another area or scale it begins anew, all outdated. It stays empty for an absurd area.
    void cover(QRect area, double scale);
    // Leaves its memory to the next picture.
    void drop();

    void outdate(const QRegion& part) { outdated_ += part & area_; }
    void outdateAll() { outdated_ = area_; }
    // Answers what is outdated in and near `wanted`, which the caller paints now.
    QRegion takeOutdated(QRect wanted);

private:
    // Holds the memory of `pixels_`, and may be larger.
    QImage room_;
    QImage pixels_;
    QRect area_;
    double scale_ = 1;
    QRegion outdated_;
};
