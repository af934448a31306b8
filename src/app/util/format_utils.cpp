/*
 * Writes byte counts as short texts, in steps of 1024.
 */
#include "app/util/format_utils.h"

#include "platform/text/format.h"

QString FormatUtils::transformedValue(double bytes) {
    QStringList units = {"b", "K", "M", "G", "T"};
    // 1024 itself stays "1024 b", and "T" is never removed.
    for (; bytes > 1024 && units.size() > 1; bytes /= 1024) units.removeFirst();
    return format("%4.0f %@", bytes, units.first());
}

QString FormatUtils::transformedValueNoSpace(double bytes) {
    return format("%4.0fK", bytes / 1024);
}
