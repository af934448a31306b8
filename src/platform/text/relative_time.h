#pragma once

#include <QDateTime>
#include <array>

// Whole years, months, days, hours, minutes and seconds from one moment to another, by the calendar of the second
// moment's time zone. None is positive when `to` is the earlier.
std::array<int, 6> calendarSpan(const QDateTime& from, const QDateTime& to);

// "3 days ago", "2 hours from now", "just now": the largest unit only, in a language such as "de" or "pt-BR".
QString relativeTime(const QDateTime& moment, const QDateTime& now, const QString& language);
