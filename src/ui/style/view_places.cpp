#include "toolkit/pictures/image_view.h"

namespace {

Ref<View> firstWithLargest(const QList<Ref<View>>& views, double (View::*measure)() const) {
    if (views.isEmpty()) return nullptr;
    return std::ranges::max(views, {}, [measure](const Ref<View>& view) { return (view.get()->*measure)(); });
}

}  // namespace

double View::absX() const {
    return convert(bounds()).x();
}

double View::absY() const {
    return convert(bounds()).y();
}

double View::absBottom() const {
    return absY() + height();
}

int View::getLastChildPosY() const {
    return int(lastSubviewBottom());
}

double View::lastSubviewBottom() const {
    const auto children = subviews();
    return children.isEmpty() ? 0 : children.last()->bottom();
}

Ref<View> View::lastSubviewOnX() const {
    return firstWithLargest(subviews(), &View::x);
}

Ref<View> View::lastSubviewOnY() const {
    return firstWithLargest(subviews(), &View::y);
}

QList<Ref<View>> View::subviewsContainersOnly() const {
    auto children = subviews();
    children.removeIf([](const Ref<View>& child) { return bool(child.as<ImageView>()); });
    return children;
}

Ref<View> View::lastTwoSubview() const {
    const auto children = subviews();
    return children.value(children.size() - 2);
}

void View::removeChildByTag(int tag) {
    if (const auto found = viewWithTag(tag)) found->removeFromSuperview();
}

void View::hideChildByTag(int tag) {
    if (const auto found = viewWithTag(tag)) found->setAlpha(0);
}

void View::showChildByTag(int tag) {
    if (const auto found = viewWithTag(tag)) found->setAlpha(1);
}
