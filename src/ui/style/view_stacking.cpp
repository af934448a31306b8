#include "platform/device/device.h"
#include "toolkit/lists/scroll_view.h"
#include "ui/style/decoration.h"

namespace {

// Up to this alpha a view is not drawn.
constexpr double unseenAlpha = 0.01;

// Puts the visible ones below one another, each on a whole point, and answers where the next would stand.
double stack(const QList<Ref<View>>& views, double y = 0, int spacing = 0) {
    for (const auto& view : views) {
        if (view->alpha() <= unseenAlpha) continue;
        view->setY(y);
        y = std::trunc(view->bottom() + spacing);
    }
    return y;
}

QSizeF extentOf(const QList<Ref<View>>& views) {
    QSizeF extent(0, 0);
    for (const auto& view : views) extent = extent.expandedTo({view->right(), view->bottom()});
    return extent;
}

QSizeF parentSize(const View& view) {
    const auto parent = view.superview();
    return parent ? parent->size() : QSizeF(0, 0);
}

}  // namespace

void View::reorderSubviews(int spacing) {
    setHeight(stack(subviews(), 0, spacing));
}

void View::reorderSubviewsFromTag(int tag) {
    const auto fixed = childWithTag(tag);
    if (!fixed) return setHeight(0);
    const auto children = subviews();
    setHeight(stack(children.mid(children.indexOf(fixed) + 1), std::trunc(fixed->bottom())));
}

void View::reorderScrollerSubviews() {
    const double bottom = stack(subviews());
    if (auto* scroller = dynamic_cast<ScrollView*>(this)) scroller->setContentSize({width(), bottom});
}

double View::deployByRow(const QList<Ref<View>>& views, double rowHeight, double spacing) {
    const double padding = (rowHeight - (views.isEmpty() ? 0 : views.first()->height())) / 2;
    QPointF next(spacing, padding);
    for (const auto& view : views) {
        if (next.x() + view->width() + spacing > width()) next = {spacing, next.y() + rowHeight};
        view->setOrigin({next.x(), next.y() + (rowHeight - view->height()) / 2});
        addSubview(view);
        next.setX(view->right() + spacing);
    }
    setHeight(2 * padding + (views.isEmpty() ? 0 : views.last()->bottom()));
    return height();
}

void View::resizeHightToFitSubviews() {
    auto children = subviews();
    children.removeIf([](const Ref<View>& child) { return child->tag() == ViewTag::pinnedHairline; });
    setHeight(extentOf(children).height());
}

void View::resizeHightToFitSubviews(double padding) {
    setHeight(extentOf(subviews()).height() + padding);
}

void View::resizeWidthToFitSubviews(double padding) {
    double needed = 0;
    for (const auto& child : subviews()) needed = std::max(child->right(), needed) + padding;
    setWidth(needed);
}

void View::resizeToFitSubviews() {
    setSize(extentOf(subviews()));
}

void View::fitHeight() {
    resizeHightToFitSubviews();
}

void View::alignCenter() {
    setCenter(QRectF({}, parentSize(*this)).center());
}

void View::autoFillParentView() {
    setWidth(parentSize(*this).width());
}

void View::centerToParent() {
    if (!superview()) return;
    const QSizeF room = parentSize(*this);
    setCenter(QRectF({}, Device::current().isLandscape() ? room.transposed() : room).center());
}

void View::pinToSuperviewRight(double right, double top) {
    setOrigin({parentSize(*this).width() - width() - right, top});
}

void View::pinToSuperviewRight(double right, double top, double, double) {
    pinToSuperviewRight(right, top);
}
