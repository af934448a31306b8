#pragma once

#include "platform/kits/kit_answer.h"

// The way from a kit to its service: a call is noted in the journal and answered by the script, else by the demo's
// stand-in, else as by a service that is not configured. Any thread; completions come later, on the main thread.
class Kit {
public:
    static void note(const QString& call, const Json& arguments = {});
    static KitAnswer askNow(const QString& call, const Json& arguments = {});
    static void ask(const QString& call, const Json& arguments, const KitCompletion& completion);
    // For a call that succeeds unless the script says otherwise.
    static bool isRefused(const QString& call, const Json& arguments = {});
    // Asks whether a service takes an address with which the app was opened.
    static KitAnswer offerAddress(const QString& call, const QString& address, const QString& sourceApp = {});
    // An address as the journal may have it: what follows the path can carry codes and tokens.
    static QString notable(const QString& address);

    // The answer of `ask` for a call that is already noted.
    static void answerLater(const QString& call, const KitCompletion& completion,
                            const KitAnswer& otherwise = notConfigured());
    static bool isScripted(const QString& call);
    static KitAnswer notConfigured();

    // A callback that reaches a delegate for as long as it lives.
    template <class Delegate, class Argument>
    static Callback<void(Argument)> toDelegate(const Weak<Delegate>& delegate, void (Delegate::*operation)(Argument)) {
        return [=](Argument argument) {
            if (const auto held = delegate.hold()) (held.pointer->*operation)(argument);
        };
    }

    // A key or account number, by its path below "kits" in the settings.
    static QString setting(const QString& path);
};
