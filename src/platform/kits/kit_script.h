#pragma once

#include "platform/kits/kit_answer.h"

// What the outside services answer in this run of the app. A call is named "facebook.logIn". Any thread.
class KitScript {
public:
    // Each is used once, in order.
    static void answer(const QString& call, const Json& value);
    static void cancel(const QString& call);
    static void fail(const QString& call, const QString& error);

    // Used whenever none of the above is left.
    static void always(const QString& call, const Json& value);
    static void always(const QString& call, const KitAnswer& answer);

    // The next such call waits, and takes its answer only when it is released.
    static void hold(const QString& call);
    static void release(const QString& call);

private:
    friend class Kit;

    static std::optional<KitAnswer> take(const QString& call);
    static bool covers(const QString& call);
    static void runUnlessHeld(const QString& call, const Callback<>& job);
};
