/*
 * Counts the time between two moments in calendar units and puts the largest one into words.
 * relativeTime() takes the span from calendarSpan(), picks the first count that is not zero and
 * turns its sign, so that the past is negative. English is worded here, other languages by ICU.
 */
#include "platform/text/relative_time.h"

#include <unicode/reldatefmt.h>

#include <QLocale>
#include <QTimeZone>

namespace {

struct Unit {
    const char* english;
    URelativeDateTimeUnit icu;
};

// In the order of the counts in a span, since relativeTime() uses one index for both.
constexpr Unit units[] = {{"year", UDAT_REL_UNIT_YEAR},     {"month", UDAT_REL_UNIT_MONTH},
                          {"day", UDAT_REL_UNIT_DAY},       {"hour", UDAT_REL_UNIT_HOUR},
                          {"minute", UDAT_REL_UNIT_MINUTE}, {"second", UDAT_REL_UNIT_SECOND}};

// Needs from <= to, both in one time zone. Each larger unit is counted by the calendar and taken
// back by one if it overshoots. From 31 January to 1 March of a common year, two months would
// reach 31 March, so it is one month, to 28 February, and one day.
std::array<int, 6> forwardSpan(const QDateTime& from, const QDateTime& to) {
    int months = (to.date().year() - from.date().year()) * 12 + to.date().month() - from.date().month();
    if (from.addMonths(months) > to) --months;
    const QDateTime afterMonths = from.addMonths(months);
    int days = afterMonths.daysTo(to);
    // daysTo() compares dates only: from the 10th at 22:00 to the 12th at 06:00 it says 2, but one
    // day and 8 hours have passed.
    if (afterMonths.addDays(days) > to) --days;
    const int seconds = afterMonths.addDays(days).secsTo(to);
    return {months / 12, months % 12, days, seconds / 3600, seconds / 60 % 60, seconds % 60};
}

// The shop's English differs from ICU's "now" and "in 2 hours".
QString inEnglish(int count, const Unit& unit) {
    if (count == 0) return "just now";
    return QString("%1 %2%3 %4")
        .arg(QString::number(std::abs(count)), unit.english, std::abs(count) == 1 ? "" : "s",
             count < 0 ? "ago" : "from now");
}

QString inLanguage(int count, const Unit& unit, const QLocale& locale) {
    UErrorCode error = U_ZERO_ERROR;
    // The digits of prices and dates, in Arabic too.
    const icu::Locale withShopsDigits(qPrintable(locale.name() + "@numbers=latn"));
    const icu::RelativeDateTimeFormatter formatter(withShopsDigits, error);
    icu::UnicodeString words;
    if (count == 0)
        formatter.format(UDAT_DIRECTION_PLAIN, UDAT_ABSOLUTE_NOW, words, error);
    else
        formatter.formatNumeric(count, unit.icu, words, error);
    return U_SUCCESS(error) ? QString::fromUtf16(words.getBuffer(), words.length()) : inEnglish(count, unit);
}

}  // namespace

std::array<int, 6> calendarSpan(const QDateTime& from, const QDateTime& to) {
    if (!from.isValid() || !to.isValid()) return {};
    const QDateTime start = from.toTimeZone(to.timeZone());
    if (start <= to) return forwardSpan(start, to);
    // Counted forwards and then negated, so that both directions give the same numbers.
    std::array<int, 6> span = forwardSpan(to, start);
    for (int& count : span) count = -count;
    return span;
}

QString relativeTime(const QDateTime& moment, const QDateTime& now, const QString& language) {
    const std::array<int, 6> span = calendarSpan(moment, now);
    // The search stops at the seconds even when they are zero too, so the index stays valid.
    size_t largest = 0;
    while (largest + 1 < span.size() && span[largest] == 0) ++largest;
    // A second or less either way is "just now". A moment three days back has a span of 3 and a
    // count of -3, hence "3 days ago".
    const int count = std::abs(now.secsTo(moment)) <= 1 ? 0 : -span[largest];

    const QLocale locale(language);
    // QLocale turns a language that it does not know into C, which therefore reads as English.
    const bool english = locale.language() == QLocale::English || locale.language() == QLocale::C;
    return english ? inEnglish(count, units[largest]) : inLanguage(count, units[largest], locale);
}
