#pragma once

#include <QString>
#include <QStringList>
#include <atomic>
#include <cstddef>
#include <type_traits>
#include <typeinfo>
#include <utility>

class Counted;

namespace detail {

// The counts of one object. They outlive it for as long as a weak reference asks.
struct Life {
    std::atomic<int> strong{1};
    std::atomic<int> weak{1};
    Counted* object = nullptr;
};

// Holds an object of any class. Ref<T> adds only the type, so that it costs the compiler next to nothing.
class Strong {
public:
    enum Adopt { adopt };

    Strong() = default;
    explicit Strong(const Counted* object);
    Strong(const Counted* object, Adopt) : object_(const_cast<Counted*>(object)) {}
    Strong(const Strong& other) : Strong(other.object_) {}
    Strong(Strong&& other) noexcept : object_(other.object_) { other.object_ = nullptr; }
    Strong& operator=(const Strong& other);
    Strong& operator=(Strong&& other) noexcept;
    ~Strong();

    Counted* counted() const { return object_; }
    explicit operator bool() const { return object_ != nullptr; }

private:
    Counted* object_ = nullptr;
};

class Watch {
public:
    Watch() = default;
    explicit Watch(const Counted* object);
    Watch(const Watch& other);
    Watch& operator=(const Watch& other);
    ~Watch();

    Strong lock() const;
    bool isAlive() const;
    bool isSet() const { return life_ != nullptr; }
    bool watches(const Counted* object) const;

private:
    Life* life_ = nullptr;
};

// `pointerType` is the type of a pointer to the class, which exists for a forward declaration too.
[[noreturn]] void callOnNothing(const std::type_info& pointerType);

}  // namespace detail

// The base of every shared object. Made by make<T>(), held by Ref<T>, watched by Weak<T>.
class Counted {
public:
    Counted(const Counted&) = delete;
    Counted& operator=(const Counted&) = delete;
    virtual ~Counted();

    // Runs on the finished object, right after its constructor.
    virtual void init() {}

    virtual QString className() const;

    // One class name for each object that is alive, for tests that look for leaks.
    static QStringList living();

protected:
    Counted();

    // Yes: when another thread drops the last reference, the main thread destroys the object in a later turn.
    virtual bool diesOnMainThread() const { return false; }

private:
    friend class detail::Strong;
    friend class detail::Watch;

    detail::Life* life_;
};

template <class T>
class Ref : public detail::Strong {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : Strong(object) {}
    Ref(T* object, Adopt) : Strong(object, adopt) {}
    template <class U>
        requires(__is_convertible_to(U*, T*))
    Ref(const Ref<U>& other) : Strong(other) {}

    T* get() const { return static_cast<T*>(counted()); }
    T* operator->() const {
        if (!counted()) detail::callOnNothing(typeid(T*));
        return get();
    }
    T& operator*() const { return *operator->(); }

    // The same object as another class, or nothing when it is none.
    template <class U>
    Ref<U> as() const {
        return dynamic_cast<U*>(counted());
    }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return counted() == other.counted();
    }
    bool operator==(const Counted* other) const { return counted() == other; }
};

template <class T, class... Arguments>
Ref<T> make(Arguments&&... arguments) {
    Ref<T> object(new T(static_cast<Arguments&&>(arguments)...), detail::Strong::adopt);
    object.counted()->init();
    return object;
}

// Does not keep its object alive. T is a counted class, or an interface that a counted class implements.
template <class T>
class Weak {
public:
    struct Held {
        detail::Strong hold;
        T* pointer;

        explicit operator bool() const { return bool(hold); }
        T* operator->() const {
            if (!hold) detail::callOnNothing(typeid(T*));
            return pointer;
        }
    };

    Weak() = default;
    Weak(std::nullptr_t) {}
    template <class U>
        requires(__is_convertible_to(U*, T*))
    Weak(U* object) : watch_(dynamic_cast<const Counted*>(object)), pointer_(object) {}
    template <class U>
        requires(__is_convertible_to(U*, T*))
    Weak(const Ref<U>& object) : Weak(object.get()) {}

    explicit operator bool() const { return watch_.isAlive(); }
    Held operator->() const { return hold(); }
    Held hold() const { return {watch_.lock(), pointer_}; }
    Ref<T> ref() const {
        const detail::Strong held = watch_.lock();
        return held ? pointer_ : nullptr;
    }

    bool operator==(const Counted* object) const { return object ? watch_.watches(object) : !watch_.isAlive(); }

private:
    detail::Watch watch_;
    T* pointer_ = nullptr;
};

template <class T>
Weak<T> weak(T* object) {
    return object;
}

template <class T>
Weak<T> weak(const Ref<T>& object) {
    return object;
}
