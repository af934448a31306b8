/*
 * Gives past dates and readable times, all reckoned from the platform's Clock.
 */
#include "app/util/date_utils.h"

#include "platform/queues/clock.h"
#include "platform/store/user_defaults.h"
#include "platform/text/format.h"
#include "platform/text/relative_time.h"

namespace {

// The app makes its own language the preferred one, and it spells Japanese "jp".
QString preferredLanguage() {
    // The first entry is the preferred one. "jp" has to become "ja", the standard code for
    // Japanese.
    const QString language = UserDefaults::get("AppleLanguages").at(0).toText();
    return language.startsWith("jp") ? "ja" : language;
}

}  // namespace

QDateTime DateUtils::getLastWeek() {
    return Clock::date().addDays(-7);
}

QDateTime DateUtils::getLastMonth() {
    return Clock::date().addDays(-31);
}

QString DateUtils::getKindlyTime(int secondsSince1970) {
    if (secondsSince1970 < 1) return "";
    const QDateTime now = Clock::date();
    // The moment is rebuilt as a distance from now: a time three days back adds -259200 seconds.
    return relativeTime(now.addSecs(qint64(double(secondsSince1970) - Clock::now())), now, preferredLanguage());
}

QString DateUtils::currentTimeLong() {
    return format("%lf", Clock::now());
}
