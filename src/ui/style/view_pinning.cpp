/*
 * Places views by constraints, either in a stack below one another or against the edges of their
 * superview. Insets are given as positive distances inwards, and pinInside() turns them into
 * offsets. A view must have its superview before it is pinned, so the methods that add a view do
 * that first. By then the new view is itself the last child, which is why its upper neighbour is
 * the last child but one.
 */
#include "toolkit/view/view.h"

namespace {

void pinInside(View& view, Edge edge, double inset) {
    // Offsets grow to the right and downwards, so an inset of 10 from the right or bottom edge
    // becomes -10.
    const bool pointsBack = edge == Edge::Right || edge == Edge::Bottom;
    view.pin(edge, view.superview(), edge, pointsBack ? -inset : inset);
}

void pinSides(View& view, double left, double right) {
    pinInside(view, Edge::Left, left);
    pinInside(view, Edge::Right, right);
}

// Without a view above: below the parent's last child but one, else below the parent's top.
void pinBelow(View& view, Ref<View> above, double gap) {
    if (!above && view.superview()) above = view.superview()->lastTwoSubview();
    if (above)
        view.pin(Edge::Top, above, Edge::Bottom, gap);
    else
        pinInside(view, Edge::Top, gap);
}

}  // namespace

// The height chooses among four cases: heightToBottom or more reaches down to the superview's
// bottom, a smaller positive value is fixed, 0 fixes the present height if there is one, and a
// negative value leaves the height open.
void View::pinToViewBottom(const Ref<View>& above, double top, double left, double right, double height) {
    pinBelow(*this, above, top);
    pinSides(*this, left, right);
    if (height >= heightToBottom)
        pinInside(*this, Edge::Bottom, 0);
    else if (height > 0)
        pinHeight(height);
    else if (height == 0 && this->height() > 0)
        pinHeight(this->height());
}

void View::pinToSuperviewBottom(double left, double right, double bottom, double height) {
    pinHeight(height);
    pinSides(*this, left, right);
    pinInside(*this, Edge::Bottom, bottom);
}

void View::pinToSuperviewBottomBottomMargin(double left, double bottom, double width, double height) {
    pinHeight(height);
    pinWidth(width);
    pinInside(*this, Edge::Left, left);
    pinInside(*this, Edge::Bottom, bottom);
}

// Sets no width, so that has to come from the content or from another constraint.
void View::pinToSuperviewRight(double right, double top, double height) {
    pinHeight(height);
    pinInside(*this, Edge::Right, right);
    pinInside(*this, Edge::Top, top);
}

// Fixes the view at its present size, which must therefore be set before. The top is measured from
// the superview and not from the neighbour.
void View::pinToViewRight(const Ref<View>& view, double left, double top) {
    pinWidth(width());
    pinHeight(height());
    pin(Edge::Left, view, Edge::Right, left);
    pinInside(*this, Edge::Top, top);
}

Ref<View> View::addSubviewWithFlowLayout(double height, double offset) {
    const auto view = addSubview(make<View>());
    // The offset also applies to the first view, which is then that far below the top.
    pinBelow(*view, nullptr, offset);
    view->pinHeight(height);
    pinSides(*view, 0, 0);
    return view;
}

void View::addSubviewWithLinearLayout(const Ref<View>& view, double offsetTop) {
    if (!view) return;
    addSubview(view);
    const auto above = lastTwoSubview();
    // Unlike in addSubviewWithFlowLayout(), the first view sits right at the top and the offset
    // separates just the later ones.
    pinBelow(*view, above, above ? offsetTop : 0);
    pinSides(*view, 0, 0);
}

void View::setAutoLayoutHeight(double height) {
    pinHeight(height);
}

void View::resizeAutoLayoutHeightFitSubviews() {
    // Must come first, since the height it sets on the frame is the one pinned next.
    resizeHightToFitSubviews();
    setAutoLayoutHeight(height());
}
