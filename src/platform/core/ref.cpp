/*
 * Counts the references to shared objects and destroys each object with its last strong one. The
 * counts lie in a separate Life, so that a Watch can still ask after the object has gone. A new
 * object starts with a strong count of 1, which make() adopts, and a weak count of 1, which is the
 * object's own hold on its Life. A census of all living objects is kept beside this, under its own
 * lock.
 */
#include "platform/core/ref.h"

#include <cxxabi.h>

#include <cstdio>
#include <cstdlib>
#include <mutex>

#include "platform/queues/main_queue.h"

namespace {

// Spans app runs on purpose: it is how a test sees what outlived one.
struct Census {
    std::mutex mutex;
    QSet<const Counted*> objects;
};

Census& census() {
    static auto* const instance = new Census;
    return *instance;
}

QString nameOf(const std::type_info& type) {
    // The result is allocated with malloc, hence the free; it is null when the name cannot be
    // read.
    char* plain = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    QString name = QString::fromLatin1(plain ? plain : type.name());
    std::free(plain);
    return name.remove("(anonymous namespace)::").remove('*');
}

[[noreturn]] void stop(const char* what, const std::type_info& type) {
    std::fprintf(stderr, "%s %s\n", what, qPrintable(nameOf(type)));
    std::abort();
}

void forget(detail::Life* life) {
    // Whoever gives up the last weak count, the object or a Watch, deletes the Life.
    if (life && --life->weak == 0) delete life;
}

}  // namespace

Counted::Counted() : life_(new detail::Life) {
    life_->object = this;
    const std::lock_guard lock(census().mutex);
    census().objects.insert(this);
}

Counted::~Counted() {
    // An object whose derived constructor throws still counts 1 here. At 0 no Watch can lock it
    // any more.
    life_->strong = 0;
    forget(life_);
    const std::lock_guard lock(census().mutex);
    census().objects.remove(this);
}

QString Counted::className() const {
    return nameOf(typeid(*this));
}

QStringList Counted::living() {
    const std::lock_guard lock(census().mutex);
    QStringList names;
    for (const Counted* object : std::as_const(census().objects)) names << nameOf(typeid(*object));
    names.sort();
    return names;
}

namespace detail {

void callOnNothing(const std::type_info& pointerType) {
    stop("A call on an absent", pointerType);
}

Strong::Strong(const Counted* object) : object_(const_cast<Counted*>(object)) {
    // The count before the increment is 0 only once destruction is due. Inside a constructor it is
    // already 1, so a passing reference goes to 2 and back without destroying the object.
    if (object && object->life_->strong++ == 0) stop("A reference to a dying", typeid(*object));
}

Strong& Strong::operator=(const Strong& other) {
    return *this = Strong(other);
}

Strong& Strong::operator=(Strong&& other) noexcept {
    // The former object is released at the end of the scope, when this reference already holds the
    // new one. Moving onto itself leaves the reference as it was.
    const Strong former(std::exchange(object_, std::exchange(other.object_, nullptr)), adopt);
    return *this;
}

Strong::~Strong() {
    if (!object_ || --object_->life_->strong > 0) return;
    // While the object waits for the main thread its strong count is 0, so a Watch already finds
    // it gone.
    if (object_->diesOnMainThread() && !MainQueue::isCurrent())
        MainQueue::destroyLater(object_);
    else
        delete object_;
}

Watch::Watch(const Counted* object) : life_(object ? object->life_ : nullptr) {
    if (life_) ++life_->weak;
}

Watch::Watch(const Watch& other) : life_(other.life_) {
    if (life_) ++life_->weak;
}

Watch& Watch::operator=(const Watch& other) {
    // Counted up before the old one is forgotten: on self-assignment a weak count of 1 goes to 2
    // and back, not to 0.
    if (other.life_) ++other.life_->weak;
    forget(std::exchange(life_, other.life_));
    return *this;
}

Watch::~Watch() {
    forget(life_);
}

Strong Watch::lock() const {
    if (!life_) return {};
    // Raises the count only from above 0, since a plain increment could revive a dying object. If
    // the count was read as 1 and another thread drops it to 0, the exchange fails, reloads 0 and
    // the loop ends.
    for (int count = life_->strong; count > 0;)
        if (life_->strong.compare_exchange_weak(count, count + 1)) return {life_->object, Strong::adopt};
    return {};
}

bool Watch::isAlive() const {
    // The answer may be outdated at once when other threads hold references; to use the object,
    // call lock().
    return life_ && life_->strong > 0;
}

bool Watch::watches(const Counted* object) const {
    return object && object->life_ == life_;
}

}  // namespace detail
