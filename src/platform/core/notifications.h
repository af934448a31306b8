#pragma once

#include "platform/core/callback.h"
#include "platform/core/payload.h"

// Named news for whoever listens. Delivered on the posting thread, in order of registration, before post() returns.
class Notifications {
public:
    using Observer = Callback<void(const Payload&)>;

    static void post(const QString& name, const Payload& payload = {});

    template <class Owner, class F>
    static void observe(const QString& name, Owner* owner, F function) {
        observe(name, Observer(owner, static_cast<F&&>(function)));
    }
    // Without an owner it lasts until the app closes.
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
