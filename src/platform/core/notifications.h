#pragma once

#include "platform/core/callback.h"
#include "platform/core/payload.h"

// The name of a notification and what it carries: nothing, a Json, a text, an Image, a Ref, or a class derived
// from Payload. `name + id` is the same notification for one page or component alone.
template <class Carried = void, class Text = const char*>
struct Notification {
    Notification<Carried, QString> operator+(const QString& id) const { return {name + id}; }

    Text name;
};

namespace detail {

template <class Carried, class Packed>
Carried unpacked(const Packed& payload) {
    if constexpr (__is_same(Carried, Json))
        return payload.json();
    else if constexpr (__is_same(Carried, QString))
        return payload.json().toText();
    else if constexpr (__is_same(Carried, Image))
        return payload.image();
    else if constexpr (requires(Carried held) { held.counted(); })
        return payload.template object<std::remove_pointer_t<decltype(Carried().get())>>();
    else
        return Carried(payload);
}

}  // namespace detail

// Named news for whoever listens. Delivered on the posting thread, in order of registration, before post() returns.
class Notifications {
public:
    using Observer = Callback<void(const Payload&)>;

    template <class Text>
    static void post(const Notification<void, Text>& notification) {
        post(notification.name);
    }
    template <class Carried, class Text>
    static void post(const Notification<Carried, Text>& notification, const std::type_identity_t<Carried>& carried) {
        post(notification.name, Payload(carried));
    }

    // The function takes what the notification carries, or nothing.
    template <class Carried, class Text, class Owner, class F>
    static void observe(const Notification<Carried, Text>& notification, Owner* owner, F function) {
        if constexpr (__is_same(Carried, void)) {
            observe(notification.name, owner, Callback<>(owner, function));
        } else {
            const Callback<void(const Carried&)> typed(owner, function);
            observe(notification.name, owner,
                    [typed](const Payload& payload) { typed(detail::unpacked<Carried>(payload)); });
        }
    }
    // Without an owner it lasts until the app closes.
    template <class Carried, class Text, class F>
    static void observe(const Notification<Carried, Text>& notification, F function) {
        observe(notification, static_cast<const Counted*>(nullptr), function);
    }

    template <class Carried, class Text>
    static void remove(const Counted* owner, const Notification<Carried, Text>& notification) {
        remove(owner, notification.name);
    }

    // By bare name, for the news of the platform itself.
    static void post(const QString& name, const Payload& payload = {});

    template <class Owner, class F>
    static void observe(const QString& name, Owner* owner, F function) {
        observe(name, Observer(owner, static_cast<F&&>(function)));
    }
    static void observe(const QString& name, Observer observer);

    static void remove(const Counted* owner, const QString& name);
    static void remove(const Counted* owner);

    // While one of these lives, the posts of its thread are kept back instead of delivered.
    class Delay {
    public:
        struct Post {
            QString name;
            Payload payload;
        };

        explicit Delay(QList<Post>& keptIn);
        Delay(const Delay&) = delete;
        ~Delay();

    private:
        QList<Post>* outer_;
    };
};
