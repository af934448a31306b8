#pragma once

#include "platform/kits/kit_answer.h"

// Asks the customer to rate the app. The prompt answers "rate", "later" or "never".
class RatingKit {
public:
    struct Limits {
        double daysUntilPrompt = 0;
        int usesUntilPrompt = 20;
        double daysUntilReminder = 15;
    };

    // Without limits the kit never prompts of its own accord.
    static void configure(const Limits& limits);
    // Prompts when the limits are reached, or with a later use where it may not now.
    static void countUse(bool mayPrompt = true);
    static int useCount();

    // How the app asks, in the customer's language.
    using Prompt = Callback<void(const KitCompletion& answer)>;
    static void setPrompt(const Prompt& prompt);

    static void promptNow();
    static void openRatingsPage();
    static bool wasAnyVersionRated();
};
