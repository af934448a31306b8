/*
 * Gives views their frames: autoresizing shares out a parent's change of size, pins tie edges to
 * the parent or a sibling, and layoutSubviews is called where layout was asked for. Requests set
 * needsLayout on the view and needsLayoutBelow on its ancestors, and layoutIfNeeded later walks
 * down the flagged branches. Pins write through setFrame, which flags the ancestors again after a
 * real change, so passes repeat until the frames settle or the limit is reached.
 */
#include "toolkit/view/view_state.h"
#include "toolkit/window/phone_screen.h"

namespace {

// Views that keep asking one another for layout get no more than this in one go.
constexpr int mostPasses = 16;

// A frame along one axis.
struct Span {
    double start, length;
};

QRectF frameOf(Span across, Span down) {
    return {across.start, down.start, across.length, down.length};
}

// The three lowest bits of `flexible` stand for the margin before, the length and the margin after.
Span autoresized(Span span, int flexible, double oldRoom, double newRoom) {
    const double parts[] = {span.start, span.length, oldRoom - span.start - span.length};
    double weights[3], total = 0;
    // Flexible parts take up the change in proportion to their size. For {10, 50} in a room
    // growing from 100 to 200, with all three parts flexible, the weights are 10, 50 and 40, the
    // share is 1 and the result is {20, 100}.
    for (int i = 0; i < 3; ++i) total += weights[i] = flexible >> i & 1 ? std::max(parts[i], 0.0) : 0;
    // Flexible parts without any size split the change evenly: {0, 50} in a room growing from 50
    // to 70, with both margins flexible, moves to 10.
    if (total == 0)
        for (int i = 0; i < 3; ++i) total += weights[i] = flexible >> i & 1;
    if (total == 0) return span;
    const double share = (newRoom - oldRoom) / total;
    return {span.start + share * weights[0], std::max(span.length + share * weights[1], 0.0)};
}

using Place = std::optional<double>;

Span pinned(Span span, Place start, Place end, Place center, Place length) {
    // Start and end together fix the length and overrule the other two. Otherwise the length is
    // settled first, since centre and end count back from it, and a start or end wins over the
    // centre.
    if (start && end) return {*start, std::max(*end - *start, 0.0)};
    span.length = length.value_or(span.length);
    if (center) span.start = *center - span.length / 2;
    if (end) span.start = *end - span.length;
    return {start.value_or(span.start), span.length};
}

double edgeOf(QRectF rect, Edge edge) {
    switch (edge) {
        case Edge::Left: return rect.left();
        case Edge::Top: return rect.top();
        case Edge::Right: return rect.right();
        case Edge::Bottom: return rect.bottom();
        case Edge::CenterX: return rect.center().x();
        case Edge::CenterY: return rect.center().y();
    }
    return 0;
}

// Nothing for a pin to a view that is no longer a sibling or the parent.
Place placeOfPin(const std::optional<Pin>& pin, const View* parent) {
    if (!pin || !parent) return {};
    if (!pin->other || *pin->other == parent) return edgeOf({{}, parent->size()}, pin->otherEdge) + pin->offset;
    const Ref<View> sibling = pin->other->ref();
    if (!sibling || sibling->state().parent != parent) return {};
    return edgeOf(sibling->frame(), pin->otherEdge) + pin->offset;
}

}  // namespace

void View::setNeedsLayout() {
    state_->needsLayout = true;
    state_->askAncestorsForLayout();
}

void View::State::askAncestorsForLayout() {
    for (View* above = parent; above; above = above->state_->parent) above->state_->needsLayoutBelow = true;
    if (root().state_->isOnScreen) PhoneScreen::setNeedsUpdate();
}

void View::layoutIfNeeded() {
    // layoutSubviews may release the last other reference to this view.
    const Ref<View> held = state_->self.ref();
    for (int pass = 0; pass < mostPasses && (state_->needsLayout || state_->needsLayoutBelow); ++pass) state_->layOut();
}

void View::State::layOut() {
    solvePinsOfChildren();
    // The flag is cleared before the call, so a request made inside layoutSubviews survives for
    // the next pass.
    if (std::exchange(needsLayout, false)) view.layoutSubviews();
    if (!std::exchange(needsLayoutBelow, false)) return;
    // layoutSubviews may have moved the siblings that pins refer to.
    solvePinsOfChildren();
    // The copy keeps the children alive and the loop valid while layout adds or removes views; a
    // child that has left this parent is skipped.
    for (const Ref<View>& child : std::vector(children)) {
        State& below = child->state();
        if (below.parent == &view && (below.needsLayout || below.needsLayoutBelow)) below.layOut();
    }
}

QSizeF View::sizeThatFits(QSizeF) const {
    return size();
}

void View::sizeToFit() {
    setSize(sizeThatFits(size()));
}

int View::autoresizing() const {
    return state_->autoresizing;
}

void View::setAutoresizing(int flags) {
    state_->autoresizing = flags;
}

void View::State::autoresizeChildren(QSizeF oldSize) {
    const QSizeF newSize = view.size();
    for (const Ref<View>& child : std::vector(children)) {
        const int flags = child->autoresizing();
        if (!flags || child->state_->parent != &view) continue;
        // Dividing by FlexibleTop brings the vertical flags down to the lowest three bits, where
        // autoresized reads them.
        child->setFrame(frameOf(
            autoresized({child->x(), child->width()}, flags, oldSize.width(), newSize.width()),
            autoresized({child->y(), child->height()}, flags / FlexibleTop, oldSize.height(), newSize.height())));
    }
}

void View::pin(Edge edge, const Ref<View>& other, Edge otherEdge, double offset) {
    if (!other) return;
    state_->ownPins().byEdge[int(edge)] = Pin{weak(other), otherEdge, offset};
    state_->pinsChanged();
}

void View::pinEdges(QMarginsF insets) {
    const auto toParent = [this](Edge edge, double offset) {
        state_->ownPins().byEdge[int(edge)] = Pin{std::nullopt, edge, offset};
    };
    toParent(Edge::Left, insets.left());
    toParent(Edge::Top, insets.top());
    // Offsets are added to the edge, so insets on the far sides are negated: 20 in a parent 300
    // wide puts the right edge at 280.
    toParent(Edge::Right, -insets.right());
    toParent(Edge::Bottom, -insets.bottom());
    state_->pinsChanged();
}

void View::pinWidth(double width) {
    state_->ownPins().width = width;
    state_->pinsChanged();
}

void View::pinHeight(double height) {
    state_->ownPins().height = height;
    state_->pinsChanged();
}

Pins& View::State::ownPins() {
    if (!pins) pins = std::make_unique<Pins>();
    return *pins;
}

void View::State::pinsChanged() {
    // Without a parent no edge has a place, so only a pinned width or height takes effect.
    if (!parent) return solvePins();
    parent->state_->hasPinnedChildren = true;
    parent->state_->solvePinsOfChildren();
}

void View::State::solvePins() {
    if (!pins) return;
    const auto at = [this](Edge edge) { return placeOfPin(pins->byEdge[int(edge)], parent); };
    view.setFrame(
        frameOf(pinned({view.x(), view.width()}, at(Edge::Left), at(Edge::Right), at(Edge::CenterX), pins->width),
                pinned({view.y(), view.height()}, at(Edge::Top), at(Edge::Bottom), at(Edge::CenterY), pins->height)));
}

void View::State::solvePinsOfChildren() {
    if (!hasPinnedChildren) return;
    for (const Ref<View>& child : std::vector(children)) child->state_->solvePins();
}
