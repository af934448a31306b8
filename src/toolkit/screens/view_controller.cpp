/*
 * Runs the life of a screen: loads its view on first use, keeps the tree of parents and children,
 * and passes appearance, stays and rotation down that tree. Being in sight and staying are
 * separate: beginAppearance() and endAppearance() follow the first, while a stay lasts from
 * beginStay() to leave() and goes on when the screen is covered or changes its parent. Screens may
 * change the tree from their callbacks, so several methods hold a reference to their own object,
 * and the loops that pass on appearance and leaving check each child's parent again.
 */
#include "toolkit/screens/view_controller.h"

#include "platform/device/device.h"
#include "platform/queues/main_queue.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/stray_taps.h"
#include "toolkit/view/view_state.h"
#include "toolkit/window/status_bar.h"

ViewController::ViewController() = default;

ViewController::~ViewController() = default;

Ref<View> ViewController::view() {
    if (view_) return view_;
    const Ref<ViewController> self = this;
    view_ = loadView();
    view_->state().screen = this;
    // view_ is set by now, so viewDidLoad() can call view() without loading a second time.
    viewDidLoad();
    return view_;
}

Ref<View> ViewController::loadView() {
    const auto view = make<View>(QRectF({}, Device::current().screenSize()));
    view->setAutoresizing(FlexibleSize);
    return view;
}

Ref<Responder> ViewController::nextResponder() const {
    return view_ ? view_->superview() : nullptr;
}

void ViewController::endEditing() {
    if (view_) view_->endEditing();
}

void ViewController::setTitle(const QString& title) {
    barItems_.title = title;
    barItemsChanged();
}

void ViewController::setTitleView(const Ref<View>& view) {
    barItems_.titleView = view;
    barItemsChanged();
}

void ViewController::setLeftButton(const BarButton& button) {
    barItems_.left = button;
    barItemsChanged();
}

void ViewController::setRightButton(const BarButton& button) {
    barItems_.right = button;
    barItemsChanged();
}

void ViewController::setHidesSystemBar(bool hides) {
    hidesSystemBar_ = hides;
    barItemsChanged();
}

void ViewController::barItemsChanged() {
    const auto navigation = parent().as<NavigationController>();
    // Only the top screen of the direct parent updates the bar; others just keep their items.
    if (navigation && navigation->top() == this) navigation->updateBar();
}

void ViewController::addChild(const Ref<ViewController>& child, const Ref<View>& container) {
    if (!child) return;
    // link() takes the child out of its former parent, which may hold the last reference.
    const Ref<ViewController> held = child;
    link(held);
    if (container) container->addSubview(held->view());
    held->didMoveToParent(this);
    // Brings the child up to the state of this screen, which may long be in sight.
    if (forwardsAppearance()) held->followAppearanceOf(*this);
}

void ViewController::removeFromParent() {
    if (!parent_) return;
    const Ref<ViewController> self = this;
    detach();
    leave();
    // The caller may be a handler of this screen.
    MainQueue::post([self] {});
}

void ViewController::link(const Ref<ViewController>& child) {
    // A child that is already here is not entered twice and gets no new callbacks.
    if (child->parent_ == this) return;
    // detach() does not call leave(), so a child that moves between containers goes on with its
    // stay.
    child->detach();
    child->willMoveToParent(this);
    child->parent_ = this;
    children_.append(child);
    child->beginStay();
}

void ViewController::unlink() {
    const Ref<ViewController> self = this;
    if (const Ref<ViewController> former = std::exchange(parent_, nullptr).ref()) former->children_.removeOne(self);
    if (view_) view_->removeFromSuperview();
}

// Takes the screen out of its parent or its window, which by itself is no leaving.
void ViewController::detach() {
    const Ref<ViewController> self = this;
    const Ref<ViewController> former = parent();
    if (former) willMoveToParent(nullptr);
    beginAppearance(false, false);
    // Between the two halves: the screen hears viewWillDisappear() with its view still in place
    // and viewDidDisappear() once it is out.
    unlink();
    endAppearance();
    // A screen without a parent, such as a window's root, gets no parent callbacks.
    if (!former) return;
    didMoveToParent(nullptr);
    former->didRemoveChild(self);
}

void ViewController::beginStay() {
    isStaying_ = true;
    for (const Ref<ViewController>& child : std::as_const(children_)) child->beginStay();
}

void ViewController::leave() {
    // Makes didLeave() run once for each stay; a further leave() does nothing.
    if (!std::exchange(isStaying_, false)) return;
    // Children leave before their container. The loop runs over a copy, as didLeave() may take
    // children out.
    for (const Ref<ViewController>& child : children())
        if (child->parent_ == this) child->leave();
    didLeave();
}

Ref<NavigationController> ViewController::navigationController() const {
    return ancestor<NavigationController>();
}

// Climbs to the container without a parent, which carries the presenting links for all that stand
// in it.
Ref<ViewController> ViewController::outermost() const {
    const Ref<ViewController> above = parent();
    return above ? above->outermost() : const_cast<ViewController*>(this);
}

Ref<ViewController> ViewController::frontScreen() {
    const Ref<ViewController> next = presented_ ? presented_ : frontChild();
    return next ? next->frontScreen() : this;
}

void ViewController::beginAppearance(bool shown, bool animated) {
    const Ref<ViewController> self = this;
    if (shown) view();
    // Closes an open transition the other way first: a screen that is still appearing gets
    // viewDidAppear() before viewWillDisappear().
    if (shown != isShown()) endAppearance();
    // Asked again because the callbacks just made may have turned the state. A repeated call in
    // the same direction ends here too.
    if (shown == isShown()) return;

    appearance_ = shown ? Appearance::Appearing : Appearance::Disappearing;
    appearsAnimated_ = animated;
    if (shown) {
        StatusBar::update();
        viewWillAppear(animated);
    } else {
        endEditing();
        viewWillDisappear(animated);
    }
    StrayTaps::frontChanges();
    passAppearanceOn();
}

void ViewController::endAppearance() {
    // Without an open transition there is nothing to end, so extra calls do no harm.
    if (!isInTransition()) return;
    const Ref<ViewController> self = this;
    if (isShown()) {
        appearance_ = Appearance::Appeared;
        // Passes on the flag that beginAppearance() stored, so "will" and "did" agree.
        viewDidAppear(appearsAnimated_);
    } else {
        appearance_ = Appearance::Disappeared;
        viewDidDisappear(appearsAnimated_);
    }
    passAppearanceOn();
}

void ViewController::passAppearanceOn() {
    if (!forwardsAppearance()) return;
    for (const Ref<ViewController>& child : children())
        if (child->parent_ == this) child->followAppearanceOf(*this);
}

void ViewController::followAppearanceOf(const ViewController& container) {
    // A child added to a container that has appeared gets both steps at once, without animation.
    // If the container is still appearing, the child gets the first step now and the second when
    // the container ends its own.
    beginAppearance(container.isShown(), container.isInTransition() && container.appearsAnimated_);
    if (!container.isInTransition()) endAppearance();
}

void ViewController::willRotate(bool toLandscape, double seconds) {
    for (const Ref<ViewController>& child : children()) child->willRotate(toLandscape, seconds);
}

void ViewController::willAnimateRotation(bool toLandscape, double seconds) {
    for (const Ref<ViewController>& child : children()) child->willAnimateRotation(toLandscape, seconds);
}

void ViewController::didRotate() {
    for (const Ref<ViewController>& child : children()) child->didRotate();
}

int ViewController::orientations() const {
    // turnDevice() refuses landscape to a root that answers PortraitOnly, so by default a screen
    // turns there on a pad alone.
    return Device::current().isPad() ? AllOrientations : PortraitOnly;
}
