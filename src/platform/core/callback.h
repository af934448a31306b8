#pragma once

#include "platform/core/ref.h"

namespace detail {

struct Closure {
    virtual ~Closure();

    std::atomic<int> holders{1};
    Watch owner;
};

class CallbackBase {
public:
    CallbackBase() = default;
    CallbackBase(const CallbackBase& other);
    CallbackBase& operator=(const CallbackBase& other);
    ~CallbackBase();

    // Set, and its owner, when it has one, still lives.
    explicit operator bool() const;
    bool isOwnedBy(const Counted* owner) const;

protected:
    CallbackBase(Closure* closure, const Counted* owner);

    // Keeps the closure and its owner alive during one call. `closure` is null when there is nothing to call.
    struct Call {
        explicit Call(const CallbackBase& callback);
        Call(const Call&) = delete;
        ~Call();

        Closure* closure = nullptr;
        Strong owner;
    };

private:
    Closure* closure_ = nullptr;
};

template <class F, class... Arguments>
concept Takes = requires(F f, Arguments... arguments) { f(arguments...); };

}  // namespace detail

template <class Signature = void()>
class Callback;

// A function to call later: `{this, [this] { … }}`, `{this, &Screen::member}` or, without an owner, a lambda alone.
// The function takes all the arguments or none. Calling an empty callback, or one whose owner has gone, does nothing
// and answers the empty value.
template <class Result, class... Arguments>
class Callback<Result(Arguments...)> : public detail::CallbackBase {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class F>
        requires(!__is_same(F, Callback) && (detail::Takes<F, Arguments...> || detail::Takes<F>))
    Callback(F function) : CallbackBase(new Function<F>(static_cast<F&&>(function)), nullptr) {}

    template <class F>
        requires(detail::Takes<F, Arguments...> || detail::Takes<F>)
    Callback(const Counted* owner, F function) : CallbackBase(new Function<F>(static_cast<F&&>(function)), owner) {}

    template <class Owner, class Member>
        requires(__is_member_function_pointer(Member))
    Callback(Owner* owner, Member member)
        : Callback(static_cast<const Counted*>(owner), [owner, member](Arguments... arguments) {
              if constexpr (requires { (owner->*member)(arguments...); })
                  return (owner->*member)(arguments...);
              else
                  return (owner->*member)();
          }) {}

    template <class Owner, class F>
    Callback(const Ref<Owner>& owner, F function) : Callback(owner.get(), static_cast<F&&>(function)) {}

    Result operator()(Arguments... arguments) const {
        const Call call(*this);
        if (!call.closure) return Result();
        return static_cast<Callable*>(call.closure)->invoke(arguments...);
    }

private:
    struct Callable : detail::Closure {
        virtual Result invoke(Arguments... arguments) = 0;
    };

    template <class F>
    struct Function final : Callable {
        explicit Function(F&& f) : function(static_cast<F&&>(f)) {}
        Result invoke(Arguments... arguments) override {
            if constexpr (detail::Takes<F, Arguments...>)
                return static_cast<Result>(function(arguments...));
            else
                return static_cast<Result>(function());
        }

        F function;
    };
};
