#pragma once

#include <QDateTime>

class DateUtils {
public:
    static QDateTime getLastWeek();
    // 31 days ago, whatever the month.
    static QDateTime getLastMonth();
    // "3 days ago", in the app's language; "" for a time below 1.
    static QString getKindlyTime(int secondsSince1970);
    // Seconds since 1970 with six decimals.
    static QString currentTimeLong();
};
