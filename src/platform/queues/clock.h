#pragma once

#include <QDateTime>

// The one source of time. In tests it stands still and is moved by hand.
class Clock {
public:
    // Seconds since 1970.
    static double now();
    // In the device's time zone.
    static QDateTime date();
    static double monotonic();

    // Until one is set, and after an invalid one, the desktop's.
    static QTimeZone timeZone();
    static void setTimeZone(const QTimeZone& zone);

    // Workers only: a pause between two jobs. Answers false, at once, when the app closes.
    static bool sleep(double seconds);
};
