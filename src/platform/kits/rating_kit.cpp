/*
 * Counts the uses of the app and decides when to ask for a rating. The count, the time stamps and
 * the customer's decision live in UserDefaults, while the limits and the app's own prompt must be
 * set again for each app instance. Every prompt, due or called for, ends in follow(), which
 * records the answer that later checks read.
 */
#include "platform/kits/rating_kit.h"

#include "platform/core/per_app.h"
#include "platform/device/other_apps.h"
#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"
#include "platform/queues/clock.h"
#include "platform/store/user_defaults.h"

namespace {

constexpr auto usesKey = "rating.uses";
constexpr auto firstUseKey = "rating.firstUse";
constexpr auto postponedKey = "rating.postponed";
constexpr auto ratedKey = "rating.rated";
constexpr auto declinedKey = "rating.declined";
constexpr double secondsPerDay = 86400;

PerApp<std::optional<RatingKit::Limits>> limits;
PerApp<RatingKit::Prompt> prompt;

double daysSince(const char* key) {
    // Stamps are in seconds: one that is 864000 seconds old gives 10 days.
    return (Clock::now() - UserDefaults::get(key).toFloat()) / secondsPerDay;
}

bool isPromptDue(const RatingKit::Limits& limits) {
    // "rate" and "never" end the automatic prompts for good; promptNow() itself does not look at
    // them.
    if (RatingKit::wasAnyVersionRated() || UserDefaults::get(declinedKey).toBool()) return false;
    return RatingKit::useCount() >= limits.usesUntilPrompt && daysSince(firstUseKey) >= limits.daysUntilPrompt &&
           daysSince(postponedKey) >= limits.daysUntilReminder;
}

void follow(const KitAnswer& answer) {
    if (answer.value == "rate") {
        UserDefaults::set(ratedKey, true);
        RatingKit::openRatingsPage();
    } else if (answer.value == "never") {
        UserDefaults::set(declinedKey, true);
    } else if (!answer.isFailed()) {
        // Any other answer that did not fail counts as "later". A failure records nothing, so the
        // next use may prompt again.
        UserDefaults::set(postponedKey, Clock::now());
    }
}

}  // namespace

void RatingKit::configure(const Limits& given) {
    Kit::note("rating.configure", {{"daysUntilPrompt", given.daysUntilPrompt},
                                   {"usesUntilPrompt", given.usesUntilPrompt},
                                   {"daysUntilReminder", given.daysUntilReminder}});
    *limits = given;
}

void RatingKit::countUse(bool mayPrompt) {
    Kit::note("rating.countUse");
    // This must come before the count goes up, as a count of 0 is what marks the first use.
    if (useCount() == 0) UserDefaults::set(firstUseKey, Clock::now());
    UserDefaults::set(usesKey, useCount() + 1);
    // The new count already includes this use, so with usesUntilPrompt at 20 the 20th use can
    // prompt.
    if (mayPrompt && *limits && isPromptDue(**limits)) promptNow();
}

int RatingKit::useCount() {
    return int(UserDefaults::get(usesKey).toInt());
}

void RatingKit::setPrompt(const Prompt& given) {
    *prompt = given;
}

void RatingKit::promptNow() {
    constexpr auto call = "rating.promptNow";
    // The app's own prompt serves only while a person is to answer; otherwise Kit answers the
    // call.
    if (!*prompt || !StandIn::isWanted(call)) return Kit::ask(call, {}, &follow);
    Kit::note(call);
    (*prompt)(&follow);
}

void RatingKit::openRatingsPage() {
    Kit::note("rating.openRatingsPage");
    OtherApps::open(OtherApps::storePageAddress() + "?action=write-review");
}

bool RatingKit::wasAnyVersionRated() {
    return UserDefaults::get(ratedKey).toBool();
}
