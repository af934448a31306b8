/*
 * Paints a view and its subtree into an image, from the lowest to the highest, within a rectangle
 * of pixels. paint() narrows the rectangle to what the view reaches and picks a way: through a
 * picture of its own for turned and kept views, in bands for faded ones, straight into the image
 * otherwise. The ways meet in paintBody(), which paints ground, drawing, children (through paint()
 * again) and border. Solid views are looked for ahead, so that what they hide can be skipped. The
 * steps share one painter and leave it without transform and clip and at full opacity.
 */
#include "toolkit/view/view_painter.h"

#include "toolkit/view/clear_pixels.h"
#include "toolkit/view/rounded_corners.h"
#include "toolkit/view/shadow_picture.h"
#include "toolkit/view/view_state.h"

namespace {

constexpr double mostPixelsOfPicture = 100e6;
constexpr double mostPixelsKept = 4e6;
// A whole screen at once would need a second screen of fresh memory in every frame.
constexpr int mostPixelsFadedAtOnce = 200'000;
// Fewer pixels are filled sooner than it is found out that they need not be.
constexpr int fewestPixelsWorthSparing = 20'000;
// Keeps the edges of a very large view within what an int holds.
constexpr double farthestPixel = 1e8;
// At a scale such as 1.5 an edge that lies between two pixels is computed a hair beside that.
constexpr double roundingError = 1e-6;

// Sets a painter to a view's coordinates for as long as it lives.
class InView {
public:
    // The clip is set before the transform, while the painter still counts in pixels. Afterwards
    // it would be read in the view's coordinates.
    InView(QPainter& painter, const QTransform& toPixels, QRect clip) : painter_(painter) {
        painter.save();
        painter.setClipRect(clip);
        painter.setTransform(toPixels);
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    }
    InView(const InView&) = delete;
    ~InView() { painter_.restore(); }

private:
    QPainter& painter_;
};

bool isSolid(QColor color) {
    return color.isValid() && color.alpha() == 255;
}

bool isSeen(QColor color) {
    return color.isValid() && color.alpha() > 0;
}

bool keepsScale(const QTransform& toPixels, double scale) {
    return toPixels.m11() == scale && toPixels.m22() == scale && !isTurned(toPixels);
}

// What the view's own background hides for certain.
QRect solidPixels(View& view, const QTransform& toPixels) {
    const Placement& placement = view.state().placement();
    if (!isSolid(placement.look.background)) return {};
    // Rows that a round corner touches are left out across the full width. Bounds of 100 by 40
    // pixels with a radius of 7.5 give an inset of 8 and leave rows 8 to 31.
    const int inset = int(std::ceil(radiusInPixels(view, toPixels)));
    const QRect solid = nearestPixels(toPixels.mapRect(placement.bounds)).adjusted(0, inset, 0, -inset);
    // Large insets can cross, and QRect::contains() would take the reversed rectangle for a real
    // one.
    return solid.isEmpty() ? QRect() : solid;
}

// The place in the drawing order of the highest child that covers the area, or -1.
int coveringChild(const Placement& placement, const QTransform& toPixels, QRect area) {
    int place = int(placement.drawOrder.size()) - 1;
    while (place >= 0 && !ViewPainter::covers(*placement.drawOrder[place], toPixels, area)) --place;
    return place;
}

// Takes away what the larger views of the subtree will hide for certain.
void leaveOutHidden(QRegion& seen, const Placement& parent, const QTransform& parentToPixels, QRect clip,
                    double scale) {
    // An area left in needlessly is merely painted twice, while one taken out wrongly would show a
    // hole. So a child that is in doubt is passed over.
    for (View* child : parent.drawOrder) {
        const Placement& placement = child->state().placement();
        const QRect reach = touchedPixels(parentToPixels.mapRect(placement.extent), clip);
        if (reach.width() * reach.height() < fewestPixelsWorthSparing || placement.look.alpha < 1) continue;
        const QTransform toPixels = placement.toParent * parentToPixels;
        const QRectF bounds = toPixels.mapRect(placement.bounds);
        // Anywhere else than on whole pixels a kept picture has soft or shifted edges.
        if (!keepsScale(toPixels, scale) || bounds != QRectF(nearestPixels(bounds))) continue;
        // A child without a solid background can still hide the ground through its own children,
        // so the search goes down into it.
        if (const QRect solid = solidPixels(*child, toPixels); !solid.isEmpty())
            seen -= solid & clip;
        else if (!child->state().keepsPicture && placement.look.cornerRadius <= 0)
            leaveOutHidden(seen, placement, toPixels, reach, scale);
    }
}

// The reach is in the view's units and the limit in pixels. At scale 2 a reach of 1000 by 1000
// makes 4 million and is kept, one of 1100 by 1000 is not.
bool isWorthKeeping(View::State& state, double scale) {
    const Placement& placement = state.placement();
    return state.keepsPicture && !placement.holdsHost &&
           placement.reach.width() * placement.reach.height() * scale * scale <= mostPixelsKept;
}

}  // namespace

bool isTurned(const QTransform& transform) {
    return transform.m12() != 0 || transform.m21() != 0;
}

QRect nearestPixels(QRectF rect) {
    // Each edge is rounded by itself, so views that share an edge leave no gap. Edges at 1.5 and
    // 3.5 become 2 and 4, which are pixels 2 and 3, as a QRect includes its last one.
    const auto nearest = [](double edge) {
        return int(std::floor(std::clamp(edge, -farthestPixel, farthestPixel) + 0.5));
    };
    return {QPoint(nearest(rect.left()), nearest(rect.top())),
            QPoint(nearest(rect.right()) - 1, nearest(rect.bottom()) - 1)};
}

QRect touchedPixels(QRectF rect, QRect limit) {
    // Without the shrinking, an edge computed as 20.0000001 would claim pixel 20 as well, because
    // toAlignedRect() rounds outwards.
    const QRectF inside = grown(rect.intersected(limit), -roundingError);
    return inside.isEmpty() ? QRect() : inside.toAlignedRect() & limit;
}

double radiusInPixels(View& view, const QTransform& toPixels) {
    const Placement& placement = view.state().placement();
    const double largest = std::min(placement.bounds.width(), placement.bounds.height()) / 2;
    return std::clamp(placement.look.cornerRadius, 0.0, largest) *
           std::min(std::abs(toPixels.m11()), std::abs(toPixels.m22()));
}

QPainterPath roundedPath(QRectF rect, double radius) {
    QPainterPath path;
    radius = std::min({radius, rect.width() / 2, rect.height() / 2});
    if (!rect.isEmpty()) path.addRoundedRect(rect, radius, radius);
    return path;
}

// The painter stays open on the image for the life of this object, so the image must outlive it.
ViewPainter::ViewPainter(QImage& target, double scale) : target_(target), scale_(scale), painter_(&target) {}

QImage ViewPainter::clearImage(QSizeF size, double scale) {
    size *= scale;
    // Written as a negated comparison, the test refuses a size that is not a number as well.
    if (size.isEmpty() || !(size.width() * size.height() < mostPixelsOfPicture)) return {};
    return clearPixels(nearestPixels({{}, size}).size().expandedTo({1, 1}));
}

QImage ViewPainter::pictureOf(View& view, QRectF area, double scale, bool withShadow) {
    QImage picture = clearImage(area.size(), scale);
    if (picture.isNull()) return picture;
    const QTransform toPixels(scale, 0, 0, scale, -area.x() * scale, -area.y() * scale);
    {
        // The block ends this painter, so that the picture is no longer painted on when it is
        // handed out.
        ViewPainter painter(picture, scale);
        if (withShadow) painter.paintShadow(view, toPixels, picture.rect());
        painter.paintBody(view, toPixels, picture.rect());
    }
    return picture;
}

// A wrong yes would leave old pixels standing, a wrong no merely costs time, so doubtful cases
// answer no. Together with coveringChild() it goes down the tree until a solid view is found.
bool ViewPainter::covers(View& view, const QTransform& parentToPixels, QRect area) {
    const Placement& placement = view.state().placement();
    if (!placement.isVisible || placement.look.alpha < 1 || isTurned(placement.toParent)) return false;
    if (!nearestPixels(parentToPixels.mapRect(placement.extent)).contains(area)) return false;
    const QTransform toPixels = placement.toParent * parentToPixels;
    // A kept picture that is stretched has soft edges.
    if (view.state().keepsPicture && !placement.look.transform.isIdentity()) return false;
    if (solidPixels(view, toPixels).contains(area)) return true;
    if (view.state().clips && placement.look.cornerRadius > 0) return false;
    return coveringChild(placement, toPixels, area) >= 0;
}

void ViewPainter::erase(QRect area, QColor color) {
    // Source mode replaces the pixels instead of blending, so that a transparent colour really
    // clears them. The later steps count on SourceOver being back.
    painter_.setCompositionMode(QPainter::CompositionMode_Source);
    painter_.fillRect(area, color);
    painter_.setCompositionMode(QPainter::CompositionMode_SourceOver);
}

void ViewPainter::paint(View& view, const QTransform& parentToPixels, QRect clip) {
    const Placement& placement = view.state().placement();
    clip = touchedPixels(parentToPixels.mapRect(placement.extent), clip);
    if (clip.isEmpty()) return;
    const QTransform toPixels = placement.toParent * parentToPixels;
    // This comes before the test for alpha, because paintFromPicture() applies the alpha itself.
    if (isTurned(toPixels) || isWorthKeeping(view.state(), scale_)) return paintFromPicture(view, toPixels, clip);
    if (placement.look.alpha < 1) return paintFaded(view, toPixels, clip);
    paintOpaque(view, toPixels, clip);
}

void ViewPainter::paintOpaque(View& view, const QTransform& toPixels, QRect clip) {
    // The drawer's centre has no background of its own, but its screen hides the shadow in every frame.
    if (view.state().castsShadow() && coveringChild(view.state().placement(), toPixels, clip) < 0)
        paintShadow(view, toPixels, clip);
    paintBody(view, toPixels, clip);
}

void ViewPainter::paintBody(View& view, const QTransform& toPixels, QRect clip) {
    const Placement& placement = view.state().placement();
    const bool clips = view.state().clips;
    const QRect bounds = nearestPixels(toPixels.mapRect(placement.bounds));
    // A view that clips and has no pixels shows nothing at all. One that does not clip may still
    // have children outside its bounds.
    if (clips && bounds.isEmpty()) return;
    if (clips) clip &= bounds;
    if (clip.isEmpty()) return;
    {
        // Lives for the ground, the drawing and the children, and ends before the border, which is
        // rounded by itself.
        const RoundedCorners corners(target_, bounds, clips ? radiusInPixels(view, toPixels) : 0, clip);
        // If the child at place 3 covers the clip, the ground, the drawing and places 0 to 2 are
        // skipped.
        const int lowestSeen = coveringChild(placement, toPixels, clip);
        if (lowestSeen < 0) {
            paintSeenGround(view, toPixels, clip);
            paintDrawing(view, toPixels, clip);
        }
        // Asked anew for each child, since a view that draws itself may have changed the tree.
        for (size_t place = std::max(lowestSeen, 0); place < view.state().placement().drawOrder.size(); ++place)
            paint(*placement.drawOrder[place], toPixels, clip);
    }
    paintBorder(view, toPixels, clip);
}

void ViewPainter::paintSeenGround(View& view, const QTransform& toPixels, QRect clip) {
    const Placement& placement = view.state().placement();
    if (!isSeen(placement.look.background) || placement.drawOrder.empty()) return paintGround(view, toPixels, clip);
    QRegion seen = clip;
    leaveOutHidden(seen, placement, toPixels, clip, scale_);
    for (const QRect& part : seen) paintGround(view, toPixels, part);
}

// The subtree fades as one: where its views overlap, the lower does not shine through.
void ViewPainter::paintFaded(View& view, const QTransform& toPixels, QRect clip) {
    // At a width of 1000 pixels a band has 200 rows, and beyond 200,000 it still has one. The clip
    // is not empty here, so nothing is divided by zero.
    const int rows = std::max(mostPixelsFadedAtOnce / clip.width(), 1);
    painter_.setOpacity(view.state().placement().look.alpha);
    for (int top = clip.top(); top <= clip.bottom(); top += rows) {
        const QRect band = clip & QRect(clip.x(), top, clip.width(), rows);
        QImage group = clearImage(band.size(), 1);
        // Paints the band at full strength, moved to 0, 0. This painter is gone at the end of the
        // statement, before the group is drawn with the opacity.
        ViewPainter(group, scale_)
            .paintOpaque(view, toPixels * QTransform::fromTranslate(-band.x(), -band.y()), group.rect());
        painter_.drawImage(band.topLeft(), group);
    }
    painter_.setOpacity(1);
}

void ViewPainter::paintFromPicture(View& view, const QTransform& toPixels, QRect clip) {
    View::State& state = view.state();
    const Placement& placement = state.placement();
    const QTransform toOwnPixels = QTransform::fromScale(scale_, scale_);
    QRect pixels = nearestPixels(toOwnPixels.mapRect(placement.reach));
    // A clear rim makes the edges of a turned picture smooth.
    if (isTurned(toPixels)) pixels.adjust(-1, -1, 1, 1);
    const QRectF area = toOwnPixels.inverted().mapRect(QRectF(pixels));

    // Off the screen, or between two of its updates, the kept picture knows nothing of what has changed inside. It is
    // taken out meanwhile, since a view that draws itself may change the tree.
    const bool isKept = !placement.holdsHost && !state.isChangedBelow;
    KeptPicture picture = isKept ? std::exchange(state.keptPicture, {}) : KeptPicture();
    const bool wasChanged = state.isChanged;
    picture.cover(pixels, scale_);
    if (picture.isEmpty()) return;

    painter_.setOpacity(placement.look.alpha);
    // At the same scale pixels match one to one, so just the visible part must be up to date and
    // the place is rounded to whole pixels.
    if (keepsScale(toPixels, scale_)) {
        const QRect target(nearestPixels(toPixels.mapRect(area)).topLeft(), pixels.size());
        const QRect part = clip & target;
        // From the target to the picture's own pixels: with the target at 100, 50 and pixels
        // starting at -4, -4, a part at 110, 60 becomes 6, 6.
        refresh(picture, view, part.translated(pixels.topLeft() - target.topLeft()));
        if (placement.look.alpha >= 1 && solidPixels(view, toOwnPixels).contains(pixels))
            copy(picture.pixels(), target.topLeft(), part);
        else if (!part.isEmpty())
            painter_.drawImage(part.topLeft(), picture.pixels(), part.translated(-target.topLeft()));
    } else {
        refresh(picture, view, pixels);
        const InView inView(painter_, toPixels, clip);
        painter_.drawImage(area, picture.pixels());
    }
    painter_.setOpacity(1);
    // If painting has itself marked the view or its subtree as changed, the picture may be stale
    // already and is not put back.
    if (isKept && !state.isChangedBelow && state.isChanged == wasChanged)
        state.keptPicture = std::move(picture);
    else
        picture.drop();
}

void ViewPainter::refresh(KeptPicture& picture, View& view, QRect wanted) {
    const QRegion outdated = picture.takeOutdated(wanted).translated(-picture.area().topLeft());
    if (outdated.isEmpty()) return;
    const QTransform toPixels(picture.scale(), 0, 0, picture.scale(), -picture.area().x(), -picture.area().y());
    ViewPainter painter(picture.pixels(), picture.scale());
    for (const QRect& part : outdated) {
        // Old pixels would shine through whatever is not solid.
        if (!solidPixels(view, toPixels).contains(part)) painter.erase(part, Qt::transparent);
        // The view's alpha is left out here, since paintFromPicture() sets it as the opacity when
        // it draws the picture.
        painter.paintShadow(view, toPixels, part);
        painter.paintBody(view, toPixels, part);
    }
}

void ViewPainter::copy(const QImage& opaque, QPoint place, QRect part) {
    // The rows are copied in memory, past the painter and its clip, so the part is cut to the
    // image here. Both images must have four bytes per pixel in the same format.
    part &= target_.rect();
    if (part.isEmpty()) return;
    const QPoint from = part.topLeft() - place;
    const uchar* source = opaque.constScanLine(from.y()) + from.x() * sizeof(QRgb);
    uchar* line = target_.scanLine(part.y()) + part.x() * sizeof(QRgb);
    const qsizetype sourceStep = opaque.bytesPerLine(), step = target_.bytesPerLine();
    for (int row = 0; row < part.height(); ++row)
        std::memcpy(line + row * step, source + row * sourceStep, part.width() * sizeof(QRgb));
}

void ViewPainter::paintShadow(View& view, const QTransform& toPixels, QRect clip) {
    if (!view.state().castsShadow()) return;
    for (const QRect& part : QRegion(clip) - solidPixels(view, toPixels)) {
        const InView inView(painter_, toPixels, part);
        painter_.drawImage(view.state().shadowRect(), shadowPictureOf(view));
    }
}

void ViewPainter::paintGround(View& view, const QTransform& toPixels, QRect clip) {
    View::State& state = view.state();
    const Placement& placement = state.placement();
    const QRect bounds = nearestPixels(toPixels.mapRect(placement.bounds));
    if ((isSeen(placement.look.background) || state.pattern) && !bounds.isEmpty() && bounds.intersects(clip)) {
        // For a view that clips, paintBody() already rounds the corners.
        const RoundedCorners corners(target_, bounds, state.clips ? 0 : radiusInPixels(view, toPixels), clip);
        // A pattern wins over the background colour. A tile of 64 pixels at a pattern scale of 2
        // covers 32 of the view's units.
        if (state.pattern) {
            QBrush tiles(state.pattern.pixels());
            tiles.setTransform(QTransform::fromScale(1 / state.pattern.scale(), 1 / state.pattern.scale()) * toPixels);
            painter_.fillRect(bounds & clip, tiles);
        } else {
            painter_.fillRect(bounds & clip, placement.look.background);
        }
    }
    if (!state.contents) return;
    const InView inView(painter_, toPixels, clip);
    state.contents.paint(painter_, state.contentsRect(placement.bounds));
}

void ViewPainter::paintDrawing(View& view, const QTransform& toPixels, QRect clip) {
    if (typeid(view) == typeid(View)) return;
    View::State& state = view.state();
    const QRectF shown = state.placement().bounds;
    clip = touchedPixels(toPixels.mapRect(grown(shown, state.drawMargin)), clip);
    // The view's size is also a divisor below, so it must not be empty.
    if (clip.isEmpty() || view.size().isEmpty()) return;
    const InView inView(painter_, toPixels, clip);
    // A view draws for the size it reads. While it is shown in another one, a picture stretches and a text does not.
    if (!state.motions.empty() && state.shown().frame.size() != view.size() && view.shownText().isEmpty()) {
        // Maps the size that the view reads onto the shown one: with 200 set and 100 shown the
        // factor is 0.5. The view's own origin is taken off first, as the last call acts first on
        // a point.
        painter_.translate(shown.topLeft());
        painter_.scale(shown.width() / view.width(), shown.height() / view.height());
        painter_.translate(-view.bounds().topLeft());
    }
    state.drawContent(painter_);
}

void ViewPainter::paintBorder(View& view, const QTransform& toPixels, QRect clip) {
    View::State& state = view.state();
    if (state.borderWidth <= 0 || !isSeen(state.borderColor)) return;
    const QRect outer = nearestPixels(toPixels.mapRect(state.placement().bounds));
    if (outer.isEmpty()) return;
    // A thin line does not vanish: 0.2 at scale 2 rounds to 0 and is raised to one pixel.
    const int width = std::max(1, int(std::lround(state.borderWidth * std::abs(toPixels.m11()))));
    const QRect inner = outer.adjusted(width, width, -width, -width);
    const double radius = radiusInPixels(view, toPixels);
    if (radius == 0) {
        for (const QRect& side : QRegion(outer & clip) - QRegion(inner)) painter_.fillRect(side, state.borderColor);
        return;
    }
    QPainterPath ring = roundedPath(outer, radius);
    // Under the path's odd-even filling the inner shape becomes a hole. With radius 10 and width 3
    // it gets radius 7. If the border leaves no inside, this path is empty and the whole shape is
    // filled.
    ring.addPath(roundedPath(inner, std::max(radius - width, 0.0)));
    const InView inView(painter_, {}, clip);
    painter_.fillPath(ring, state.borderColor);
}
