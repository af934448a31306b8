/*
 * Keeps the tree of views: a parent holds its children in one ordered list, layers among them, and
 * a child points back to its parent. insertChild() adds and moves, leaveParent() removes, and both
 * take the view out through unlink(), which notes the area it leaves. The public methods turn
 * siblings and indices into places in that list. A parent is told before a subview leaves and
 * after one has come, and since such calls may change the tree, the loops that make them run over
 * copies.
 */
#include "toolkit/view/layer.h"
#include "toolkit/view/view_state.h"
#include "toolkit/window/window.h"

namespace {

bool isLayer(const Ref<View>& view) {
    return view->state().role == View::State::Role::Layer;
}

}  // namespace

View& View::State::root() const {
    View* top = &view;
    while (top->state_->parent) top = top->state_->parent;
    return *top;
}

// The end for what is no child.
size_t View::State::placeOf(const View* child) const {
    return std::find(children.begin(), children.end(), child) - children.begin();
}

// The child comes to stand below the one that has that place now.
void View::State::insertChild(const Ref<View>& given, size_t place) {
    // A copy, since the caller's may be an element of a list that changes here.
    const Ref<View> child = given;
    // isInside() counts the view itself, so a view can go neither into itself nor into one of its
    // descendants, which would close a circle.
    if (!child || view.isInside(child)) return;
    State& moved = child->state();
    const bool isNew = moved.parent != &view;
    // Asked before unlink(), after which the old root is out of reach.
    const View* oldWindow = moved.isInWindow() ? &moved.root() : nullptr;
    // Taking the child out moves the later ones down. With A, B, C and A going below C, place 2
    // becomes 1, which gives B, A, C.
    if (!isNew && placeOf(child.get()) < place) --place;
    if (isNew && moved.parent && !isLayer(child)) moved.parent->willRemoveSubview(child);
    moved.unlink();

    // The limit turns a place past the end into the end, as insertAbove() asks for when the
    // sibling is no child.
    children.insert(children.begin() + std::min(place, children.size()), child);
    moved.parent = &view;
    moved.placeChanged();
    if (!isNew) return;

    hasPinnedChildren |= bool(moved.pins);
    moved.askAncestorsForLayout();
    if (oldWindow != (isInWindow() ? &root() : nullptr)) moved.tellMovedToWindow();
    child->didMoveToSuperview();
    if (!isLayer(child)) view.didAddSubview(child);
}

// The caller holds the view.
void View::State::unlink() {
    if (!parent) return;
    State& holder = parent->state();
    // The parent remembers where the child was painted, since the child can no longer report that
    // area itself.
    holder.vacated = unite(holder.vacated, std::exchange(painted, {}));
    holder.children.erase(holder.children.begin() + holder.placeOf(&view));
    parent = nullptr;
    holder.changedInside();
}

void View::State::leaveParent() {
    if (!parent) return;
    // The list may hold the last reference, and the view is still used after it has gone from
    // there.
    const Ref<View> held = &view;
    if (role != Role::Layer) parent->willRemoveSubview(held);
    const bool wasInWindow = isInWindow();
    unlink();
    if (wasInWindow) tellMovedToWindow();
    view.didMoveToSuperview();
}

void View::State::tellMovedToWindow() {
    keptPicture.drop();
    shadowPicture = {};
    view.didMoveToWindow();
    // didMoveToWindow() may change the children, so a copy is walked and one that has left is
    // passed over.
    for (const Ref<View>& child : std::vector(children))
        if (child->state_->parent == &view) child->state_->tellMovedToWindow();
}

Ref<View> View::superview() const {
    return state_->parent ? state_->parent->state_->self.ref() : nullptr;
}

QList<Ref<View>> View::subviews() const {
    QList<Ref<View>> result;
    result.reserve(qsizetype(state_->children.size()));
    for (const Ref<View>& child : state_->children)
        if (!isLayer(child)) result.append(child);
    return result;
}

Ref<Window> View::window() const {
    return state_->root().state_->self.ref().as<Window>();
}

bool View::isInside(const Ref<View>& ancestor) const {
    for (const View* step = this; step; step = step->state_->parent)
        if (ancestor == step) return true;
    return false;
}

Ref<View> View::viewWithTag(int tag) const {
    if (state_->tag == tag) return state_->self.ref();
    for (const Ref<View>& child : subviews())
        if (Ref<View> found = child->viewWithTag(tag)) return found;
    return nullptr;
}

Ref<View> View::childWithTag(int tag) const {
    for (const Ref<View>& child : subviews())
        if (child->tag() == tag) return child;
    return nullptr;
}

void View::appendSubview(const Ref<View>& view) {
    state_->insertChild(view, state_->children.size());
}

void View::insertSubview(const Ref<View>& view, int index) {
    QList<Ref<View>> others = subviews();
    others.removeOne(view);
    // The index counts subviews without layers and without the view itself. Past the end value()
    // gives a null reference, for which placeOf() answers the end, and the view comes on top.
    insertBelow(view, others.value(std::max(index, 0)));
}

void View::insertBelow(const Ref<View>& view, const Ref<View>& sibling) {
    state_->insertChild(view, state_->placeOf(sibling.get()));
}

void View::insertAbove(const Ref<View>& view, const Ref<View>& sibling) {
    state_->insertChild(view, state_->placeOf(sibling.get()) + 1);
}

void View::bringToFront(const Ref<View>& child) {
    if (child && child->state_->parent == this) appendSubview(child);
}

void View::sendToBack(const Ref<View>& child) {
    // Place 0 lies below the layers too, as they share the list.
    if (child && child->state_->parent == this) state_->insertChild(child, 0);
}

void View::removeFromSuperview() {
    state_->leaveParent();
}

void View::removeAllSubviews() {
    // An earlier removal may have moved this one to another parent, where it must stay.
    for (const Ref<View>& child : subviews())
        if (child->state_->parent == this) child->removeFromSuperview();
}

Ref<Layer> View::addLayer(const Ref<Layer>& layer) {
    return addSubview(layer);
}

Ref<Layer> View::layer(const QString& name) const {
    for (const Ref<Layer>& layer : layers())
        if (layer->name() == name) return layer;
    return nullptr;
}

QList<Ref<Layer>> View::layers() const {
    QList<Ref<Layer>> result;
    for (const Ref<View>& child : state_->children)
        if (isLayer(child)) result.append(child.as<Layer>());
    return result;
}
