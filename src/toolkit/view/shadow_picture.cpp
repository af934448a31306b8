/*
 * Turns a view's shape into a blurred, tinted picture, made at the first request and then served
 * from the view's state. The shape becomes an alpha mask, the mask is blurred, and the colour is
 * laid in last. A picture that is there is not made again, so whatever changes the shape has to
 * clear it.
 */
#include "toolkit/view/shadow_picture.h"

#include <QPainter>

#include "toolkit/view/view_painter.h"
#include "toolkit/view/view_state.h"

namespace {

// Three box blurs come close to a Gaussian one.
constexpr int blurPasses = 3;

// Averages 2 * radius + 1 neighbours as the difference of two running sums, so the cost does not
// grow with the radius. The sums are complete before the first pixel is overwritten, which allows
// blurring in place. Beyond the ends pixels count as 0, because the divisor stays the same. A
// stride of one row's bytes walks down a column.
void blurLine(uchar* first, int count, qsizetype stride, int radius, std::vector<int>& sums) {
    sums.assign(count + 1, 0);
    for (int i = 0; i < count; ++i) sums[i + 1] = sums[i] + first[i * stride];
    for (int i = 0; i < count; ++i)
        first[i * stride] = (sums[std::min(i + radius + 1, count)] - sums[std::max(i - radius, 0)]) / (2 * radius + 1);
}

void blur(QImage& mask, int radius) {
    if (radius <= 0) return;
    uchar* const bits = mask.bits();
    const qsizetype stride = mask.bytesPerLine();
    std::vector<int> sums;
    for (int pass = 0; pass < blurPasses; ++pass) {
        for (int y = 0; y < mask.height(); ++y) blurLine(bits + y * stride, mask.width(), 1, radius, sums);
        for (int x = 0; x < mask.width(); ++x) blurLine(bits + x, mask.height(), stride, radius, sums);
    }
}

QImage shapeOf(View& view, QRectF area, double scale) {
    if (view.state().shadowFollowsContent()) return ViewPainter::pictureOf(view, area, scale, false);
    QImage shape = ViewPainter::clearImage(area.size(), scale);
    if (shape.isNull()) return shape;
    const Placement& placement = view.state().placement();
    QPainterPath path = placement.look.shadowPath;
    if (path.isEmpty()) path = roundedPath(placement.bounds, placement.look.cornerRadius);
    QPainter painter(&shape);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.scale(scale, scale);
    // The area may begin left of and above the bounds; its corner becomes the first pixel.
    painter.translate(-area.topLeft());
    painter.fillPath(path, Qt::black);
    painter.end();
    return shape;
}

QImage makeShadow(View& view) {
    const Shadow shadow = view.shadow();
    // A wide blur has no detail that would need more than a pixel for a point.
    const double scale = shadow.radius < 3 ? 2 : 1;
    // The mask is made where the shape stands, so the offset is taken out of the rectangle again.
    const QRectF area = view.state().shadowRect().translated(-shadow.offset);
    QImage mask = shapeOf(view, area, scale).convertToFormat(QImage::Format_Alpha8);
    // A null picture is not kept as a result: shadowPictureOf() tries again at its next call.
    if (mask.isNull()) return mask;
    // Each pass reaches its own radius further. Radius 6 at scale 1 gives 2 * 6 / 3 = 4 a pass and
    // 12 in all, within the 14 that shadowSpread() answers.
    blur(mask, int(std::lround(2 * shadow.radius * scale / blurPasses)));

    QColor color = shadow.color;
    color.setAlphaF(float(color.alphaF() * std::min(shadow.opacity, 1.0)));
    QImage picture = mask.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&picture);
    // Keeps the mask's alpha and multiplies it by that of the colour.
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(picture.rect(), color);
    painter.end();
    return picture;
}

}  // namespace

double shadowSpread(const Shadow& shadow) {
    return std::ceil(2 * std::max(shadow.radius, 0.0)) + 2;
}

const QImage& shadowPictureOf(View& view) {
    if (view.state().shadowPicture.isNull()) view.state().shadowPicture = makeShadow(view);
    return view.state().shadowPicture;
}
