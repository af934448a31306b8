#pragma once

#include <mutex>

// A value that workers read while the main thread writes it.
template <class T>
class Shared {
public:
    Shared() = default;
    Shared(T value) : value_(std::move(value)) {}

    T get() const {
        const std::lock_guard lock(mutex_);
        return value_;
    }
    operator T() const { return get(); }

    Shared& operator=(T value) {
        const std::lock_guard lock(mutex_);
        std::swap(value_, value);
        return *this;
    }

    // Reads and writes in one step. The function must not reach this value again.
    template <class F>
    auto change(F function) {
        const std::lock_guard lock(mutex_);
        return function(value_);
    }

private:
    mutable std::mutex mutex_;
    T value_{};
};
