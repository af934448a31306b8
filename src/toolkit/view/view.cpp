/*
 * Ties a view to its separately allocated state, and reads and writes names, direction and keyed
 * values there. The state is made in the view's constructor and deleted in its destructor. It
 * copies the app's default direction as it is made, so a later change of the default leaves
 * existing views as they are.
 */
#include "toolkit/view/view.h"

#include "platform/core/per_app.h"
#include "platform/queues/main_queue.h"
#include "toolkit/view/view_state.h"

namespace {

struct Defaults {
    Direction direction = Direction::LeftToRight;
};
PerApp<Defaults> defaults;

}  // namespace

View::State::State(View& view) : view(view), self(&view), direction(defaultDirection()), madeInBlock(currentBlock()) {}

View::State::~State() {
    // A child that is still referenced elsewhere outlives this view and would keep a dangling
    // parent.
    for (const Ref<View>& child : children) child->state().parent = nullptr;
}

View::View(QRectF frame) : frame_(frame), state_(new State(*this)) {
    if (!MainQueue::isCurrent()) qFatal("A view was made outside the main thread");
    state_->look.frame = frame;
}

View::~View() {
    delete state_;
}

int View::tag() const {
    return state_->tag;
}

void View::setTag(int tag) {
    state_->tag = tag;
}

QString View::identifier() const {
    return state_->identifier;
}

void View::setIdentifier(const QString& identifier) {
    state_->identifier = identifier;
}

Direction View::direction() const {
    return state_->direction;
}

void View::setDirection(Direction direction) {
    state_->direction = direction;
    setNeedsLayout();
    setNeedsDisplay();
}

Direction View::defaultDirection() {
    return defaults->direction;
}

void View::setDefaultDirection(Direction direction) {
    defaults->direction = direction;
}

Payload View::value(const QString& key) const {
    return state_->values.value(key);
}

// An empty value just removes the key. The old one is taken out before the new one goes in, so the
// map is already up to date when the old value is destroyed.
void View::setValue(const QString& key, const Payload& value) {
    // The old value goes last: its destructor may reach this view again.
    const Payload old = state_->values.take(key);
    if (!value.isEmpty()) state_->values.insert(key, value);
}
