/*
 * Formats numbers, durations and moments, and makes identifiers. Rounding is done by printing a
 * number and, where a number is wanted, reading it back. Dates depend on the app's clock and time
 * zone, and on the device's first language.
 */
#include <QLocale>
#include <QTimeZone>
#include <QUuid>

#include "app/util/text_util.h"
#include "platform/core/random.h"
#include "platform/device/device.h"
#include "platform/queues/clock.h"
#include "platform/text/format.h"
#include "platform/text/relative_time.h"

QString TextUtil::formatFloat(float number) {
    // Rounding comes before the ending is tested, so 2.96 becomes "3.0" and then "3".
    const QString text = format("%.1f", number);
    return text.endsWith(u".0") ? text.chopped(2) : text;
}

float TextUtil::getFloatTwo(float number) {
    return format("%.02f", number).toFloat();
}

QString TextUtil::formatPerOrderCountdownTime2(qint64 seconds) {
    // A negative part is left out altogether. 90061 seconds give " 01d: 01h: 01m: 01s".
    const auto part = [](const char* form, qint64 count) { return count < 0 ? QString() : format(form, count); };
    return part(" %02ldd: ", seconds / 86400) + part("%02ldh: ", seconds % 86400 / 3600) +
           part("%02ldm: ", seconds % 3600 / 60) + part("%02lds", seconds % 60);
}

QString TextUtil::formatTime(qint64 secondsSince1970, const QString& pattern) {
    const QDateTime moment = QDateTime::fromSecsSinceEpoch(secondsSince1970, Clock::timeZone());
    // Qt writes the year in small letters; replacing pairs covers "YYYY" as well.
    return QLocale(Device::current().languages.value(0)).toString(moment, QString(pattern).replace("YY", "yy"));
}

float TextUtil::compareDate(const QDateTime& date) {
    QString digits;
    for (const int count : calendarSpan(date, Clock::date())) digits += QString::number(count);
    return Json(digits).toFloat();
}

QString TextUtil::getCurrentTime() {
    return Clock::date().date().toString(Qt::ISODate);
}

QString TextUtil::generateRandomStr() {
    constexpr int half = 1 << 16;
    // The halves fill the range of int without overflow, from -32768 * 65536 up to 32767 * 65536 +
    // 65535.
    const int random = (Random::below(half) - half / 2) * half + Random::below(half);
    return format("%d%d", random, std::ceil(Clock::monotonic()));
}

QString TextUtil::uuidString() {
    return QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
}
