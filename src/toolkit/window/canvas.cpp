/*
 * Cuts trees of views into slices that lie between real widgets, and repaints the parts of them
 * that have changed. Slice::of walks the roots in drawing order and begins a new slice at each
 * host whose widget can stand by itself, so what is drawn later lies above that widget.
 * Canvas::takeDamage walks the same trees for changed pixels and clears their marks on the way.
 * Canvas::paint then renews those pixels of one slice in the picture that it keeps between calls.
 */
#include "toolkit/window/canvas.h"

#include "toolkit/view/host_view.h"
#include "toolkit/view/rounded_corners.h"
#include "toolkit/view/view_painter.h"
#include "toolkit/view/view_state.h"

namespace {

using Kind = Slice::Piece::Kind;

// With more separate parts than this, one walk over the trees is cheaper than one for each.
constexpr int mostDamagedParts = 8;

// Where this fails, the view and all inside it become one painted piece, and no widget below it
// gets a slice.
bool letsWidgetsStand(View::State& state) {
    const Placement& placement = state.placement();
    const bool isAnimated = std::any_of(state.motions.begin(), state.motions.end(),
                                        [](const Ref<Motion>& motion) { return bool(motion->run); });
    return placement.look.alpha >= 1 && !isAnimated && !isTurned(placement.toParent);
}

HostView* standingHost(View& view, const QTransform& toPixels, double scale) {
    // The role has to be checked before the cast below. At scale 2, a host inside a view enlarged
    // by 1.5 has m11 of 3, so it is drawn instead of standing as a widget.
    if (view.state().role != View::State::Role::Host || toPixels.m11() != scale || toPixels.m22() != scale)
        return nullptr;
    auto* host = static_cast<HostView*>(&view);
    return host->widget() ? host : nullptr;
}

void cutUp(View& view, const Slice::Setting& outer, double scale, std::vector<Slice>& slices) {
    const Placement& placement = view.state().placement();
    if (!placement.isVisible) return;
    // Looks up the last slice at each call, so the border of a view whose child began a new slice
    // lands above that child's widget.
    const auto add = [&](Kind kind, const Slice::Setting& setting) {
        slices.back().pieces.push_back({&view, kind, setting});
    };
    // A subtree is passed the parent's setting, the pieces below the view's own.
    // Slice::Piece::area relies on this difference.
    if (!placement.holdsHost || !letsWidgetsStand(view.state())) return add(Kind::Subtree, outer);

    Slice::Setting own = outer;
    own.toPixels = placement.toParent * outer.toPixels;
    // Shadow and border keep to the outer clip, while ground, content and children are also cut to
    // this view's bounds.
    Slice::Setting inner = own;
    if (view.clips()) {
        const QRect bounds = nearestPixels(own.toPixels.mapRect(placement.bounds));
        inner.clip = bounds.isEmpty() ? QRect() : inner.clip & bounds;
        if (const double radius = radiusInPixels(view, own.toPixels)) inner.roundings.push_back({bounds, radius});
    }
    if (view.state().castsShadow()) add(Kind::Shadow, own);
    add(Kind::Ground, inner);
    if (HostView* host = standingHost(view, own.toPixels, scale))
        slices.push_back({host, inner});
    else
        add(Kind::Drawing, inner);
    for (View* child : placement.drawOrder) cutUp(*child, inner, scale, slices);
    if (view.borderWidth() > 0) add(Kind::Border, own);
}

QRect inWholePoints(QRect pixels, double scale) {
    return nearestPixels({QPointF(pixels.topLeft()) / scale, QSizeF(pixels.size()) / scale});
}

// What the widget hides at most.
QRect hostPixels(const Slice& slice, double scale) {
    // Both rectangles are brought to whole points before they meet, and only the result goes back
    // to pixels.
    const QRect points = slice.hostFrame(scale) & inWholePoints(slice.hostSetting.clip, scale);
    return nearestPixels(QTransform::fromScale(scale, scale).mapRect(QRectF(points)));
}

// Beside the widgets all is painted on the lowest slice: on a transparent one Qt smooths dark text bolder.
void keepAboveWidgets(Slice& slice, Slice& lowest) {
    // A piece 100 pixels wide over a widget at 20 to 59 leaves 0 to 19 and 60 to 99 to the lowest
    // slice, and keeps only the middle here.
    std::vector<Slice::Piece> above;
    const auto add = [](std::vector<Slice::Piece>& pieces, Slice::Piece piece, const QRegion& parts) {
        for (const QRect& part : parts) {
            piece.setting.clip = part;
            pieces.push_back(piece);
        }
    };
    for (const Slice::Piece& piece : slice.pieces) {
        const QRegion area = piece.area();
        add(lowest.pieces, piece, area - slice.widgets);
        add(above, piece, area & slice.widgets);
    }
    slice.pieces = std::move(above);
}

// Larger than any screen or picture.
constexpr QRect everywhere(-1'000'000, -1'000'000, 2'000'000, 2'000'000);

void collectDamage(View::State& state, const QTransform& parentToPixels, QRect clip, QRegion& damage);

void addDamage(QRegion& damage, const QTransform& toPixels, QRectF rect, QRect clip) {
    // Filtering a scaled or turned picture reaches a pixel further.
    if (!rect.isEmpty() && !clip.isEmpty()) damage += touchedPixels(grown(toPixels.mapRect(rect), 1), clip);
}

void collectDamageInside(View::State& state, const QTransform& toPixels, QRect clip, QRegion& damage) {
    // Emptied as it is read, so the place is reported once.
    addDamage(damage, toPixels, std::exchange(state.vacated, {}), clip);
    for (const Ref<View>& child : state.children) collectDamage(child->state(), toPixels, clip, damage);
}

// With an empty clip it only notes where things stand now.
void collectDamage(View::State& state, const QTransform& parentToPixels, QRect clip, QRegion& damage) {
    // An unmarked branch is not entered, so a change deep inside is found only if every view above
    // it has isChangedBelow set.
    if (!state.isChanged && !state.isChangedBelow) return;
    const Placement& placement = state.placement();
    const QRectF before = std::exchange(state.painted, placement.extent);
    // A turned view is drawn from one picture of its whole subtree.
    if (std::exchange(state.isChanged, false) || isTurned(placement.toParent)) {
        addDamage(damage, parentToPixels, before, clip);
        addDamage(damage, parentToPixels, placement.extent, clip);
        clip = {};
    }
    if (!std::exchange(state.isChangedBelow, false)) return;

    const QTransform toPixels = placement.toParent * parentToPixels;
    if (!placement.isVisible) clip = {};
    if (state.clips && !clip.isEmpty()) clip = touchedPixels(toPixels.mapRect(placement.bounds), clip);
    KeptPicture& kept = state.keptPicture;
    if (kept.isEmpty()) return collectDamageInside(state, toPixels, clip, damage);

    // The picture must learn of all changes, also of those that the screen does not show.
    const QTransform toKept = QTransform::fromScale(kept.scale(), kept.scale());
    // Gathered in the kept picture's pixels. With that picture at scale 2, a part at 10 to 20 is 5
    // to 10 in the view, and toPixels takes it on to the screen.
    QRegion inside;
    collectDamageInside(state, toKept, everywhere, inside);
    kept.outdate(inside);
    for (const QRect& part : inside) addDamage(damage, toKept.inverted() * toPixels, part, clip);
}

}  // namespace

std::vector<Slice> Slice::of(const QList<Ref<View>>& roots, QRect screen, double scale) {
    std::vector<Slice> slices(1);
    for (const Ref<View>& root : roots) cutUp(*root, {QTransform::fromScale(scale, scale), screen}, scale, slices);
    // Has to go upwards, since each slice adds its widget to those of the slice before.
    for (size_t i = 1; i < slices.size(); ++i) {
        slices[i].widgets = slices[i - 1].widgets + hostPixels(slices[i], scale);
        keepAboveWidgets(slices[i], slices.front());
    }
    return slices;
}

QRect Slice::Piece::area() const {
    const Placement& placement = view->state().placement();
    const QRectF rect = kind == Kind::Subtree ? placement.extent : placement.reach;
    return touchedPixels(setting.toPixels.mapRect(rect), setting.clip);
}

QRect Slice::area() const {
    QRect all;
    for (const Piece& piece : pieces) all |= piece.area();
    return all;
}

// Not for the lowest slice, which has no host. The clip is left out here.
QRect Slice::hostFrame(double scale) const {
    return inWholePoints(nearestPixels(hostSetting.toPixels.mapRect(host->bounds())), scale);
}

// Clears the marks, so a second call without a change between gives nothing, and the result has to
// reach every slice.
QRegion Canvas::takeDamage(const QList<Ref<View>>& roots, QRect screen, double scale) {
    QRegion damage;
    for (const Ref<View>& root : roots)
        collectDamage(root->state(), QTransform::fromScale(scale, scale), screen, damage);
    return damage.rectCount() > mostDamagedParts ? damage.boundingRect() : damage;
}

QRegion Canvas::paint(const Slice& slice, QRect area, double scale, QColor ground, QRegion damage) {
    // A slice that only moved also starts with an empty picture, so the given damage is replaced
    // by the whole area.
    if (std::exchange(area_, area) != area) {
        pixels_ = ViewPainter::clearImage(area.size(), 1);
        damage = area;
    }
    damage &= area;
    if (damage.isEmpty()) return {};
    ViewPainter painter(pixels_, scale);
    for (const QRect& part : damage) paintPart(painter, slice, part, ground);
    return damage;
}

void Canvas::paintPart(ViewPainter& painter, const Slice& slice, QRect part, QColor ground) {
    const auto coversPart = [part](const Slice::Piece& piece) {
        return piece.kind == Kind::Subtree && piece.setting.roundings.empty() && piece.setting.clip.contains(part) &&
               ViewPainter::covers(*piece.view, piece.setting.toPixels, part);
    };
    // Searched from the top, since nothing below a piece that fills the part can be seen. Rounded
    // pieces do not count, as their corners show what lies beneath.
    const auto covering = std::find_if(slice.pieces.rbegin(), slice.pieces.rend(), coversPart);
    const bool isCovered = covering != slice.pieces.rend();
    if (!isCovered) painter.erase(part.translated(-area_.topLeft()), ground);
    // A reverse iterator's base is one place further on: for the piece at index 2 it is 3, so one
    // is taken off and painting runs from 2 upwards.
    for (auto piece = isCovered ? covering.base() - 1 : slice.pieces.begin(); piece != slice.pieces.end(); ++piece)
        paintPiece(painter, *piece, part);
}

void Canvas::paintPiece(ViewPainter& painter, const Slice::Piece& piece, QRect part, size_t rounding) {
    const QPoint shift = -area_.topLeft();
    const QRect clip = (part & piece.setting.clip).translated(shift);
    if (clip.isEmpty()) return;
    // One call for each rounding. Its corners object lives until the deeper calls have painted the
    // piece, so the innermost ends first.
    if (rounding < piece.setting.roundings.size()) {
        const auto& [rect, radius] = piece.setting.roundings[rounding];
        const RoundedCorners corners(pixels_, rect.translated(shift), radius, clip);
        return paintPiece(painter, piece, part, rounding + 1);
    }
    // Moves screen pixels into the picture: with the area at (100, 40), the pixel (120, 50)
    // becomes (20, 10).
    const QTransform toPixels = piece.setting.toPixels * QTransform::fromTranslate(shift.x(), shift.y());
    switch (piece.kind) {
        case Kind::Subtree: return painter.paint(*piece.view, toPixels, clip);
        case Kind::Shadow: return painter.paintShadow(*piece.view, toPixels, clip);
        case Kind::Ground: return painter.paintGround(*piece.view, toPixels, clip);
        case Kind::Drawing: return painter.paintDrawing(*piece.view, toPixels, clip);
        case Kind::Border: return painter.paintBorder(*piece.view, toPixels, clip);
    }
}
