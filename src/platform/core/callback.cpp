/*
 * Copies of a callback share one counted closure, and the last holder deletes it. A closure with
 * an owner also watches that owner, and a call has to secure both before it runs.
 */
#include "platform/core/callback.h"

namespace detail {

namespace {

Closure* held(Closure* closure) {
    if (closure) ++closure->holders;
    return closure;
}

void release(Closure* closure) {
    if (closure && --closure->holders == 0) delete closure;
}

}  // namespace

Closure::~Closure() = default;

// A new closure already counts one holder, which is this callback, so held() is not used.
CallbackBase::CallbackBase(Closure* closure, const Counted* owner) : closure_(closure) {
    closure->owner = Watch(owner);
}

CallbackBase::CallbackBase(const CallbackBase& other) : closure_(held(other.closure_)) {}

CallbackBase& CallbackBase::operator=(const CallbackBase& other) {
    // The new closure is held before the old one is released, so self-assignment goes from 1 to 2
    // and back instead of deleting it.
    release(std::exchange(closure_, held(other.closure_)));
    return *this;
}

CallbackBase::~CallbackBase() {
    release(closure_);
}

CallbackBase::operator bool() const {
    return closure_ && (!closure_->owner.isSet() || closure_->owner.isAlive());
}

bool CallbackBase::isOwnedBy(const Counted* owner) const {
    return closure_ && closure_->owner.watches(owner);
}

CallbackBase::Call::Call(const CallbackBase& callback) {
    if (!callback.closure_) return;
    owner = callback.closure_->owner.lock();
    if (owner || !callback.closure_->owner.isSet()) closure = held(callback.closure_);
}

// The closure is released before the member `owner` goes, so captures destroyed here still find
// the owner alive.
CallbackBase::Call::~Call() {
    release(closure);
}

}  // namespace detail
