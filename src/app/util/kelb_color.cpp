#include "app/util/kelb_color.h"

namespace {

// -1 for what is no hexadecimal digit.
int valueOf(QChar digit) {
    return int(QStringView(u"0123456789abcdef").indexOf(digit.toLower()));
}

}  // namespace

// Every cell of a list reads its colours here, so this gets along without a pattern and without copies.
QColor KelbColor::fromHex(const QString& text) {
    QStringView digits = QStringView(text).trimmed();
    digits = digits.mid(digits.startsWith(u'#') ? 1 : digits.startsWith(u"0x", Qt::CaseInsensitive) ? 2 : 0);
    const qsizetype count = digits.size();
    if (count != 3 && count != 4 && count != 6 && count != 8) return {};

    // A single digit counts twice.
    const qsizetype width = count <= 4 ? 1 : 2;
    int channels[] = {0, 0, 0, 255};
    for (qsizetype channel = 0; channel < count / width; ++channel) {
        const int high = valueOf(digits[channel * width]), low = valueOf(digits[(channel + 1) * width - 1]);
        if (high < 0 || low < 0) return {};
        channels[channel] = high * 16 + low;
    }
    return QColor(channels[0], channels[1], channels[2], channels[3]);
}

QColor KelbColor::colorByName(const QString& name) {
    static const QHash<QString, QColor> colors = {
        {"black", QColor(0, 0, 0)},      {"blue", QColor(0, 0, 255)},     {"red", QColor(255, 0, 0)},
        {"yellow", QColor(255, 255, 0)}, {"green", QColor(0, 255, 0)},    {"white", QColor(255, 255, 255)},
        {"orange", QColor(255, 128, 0)}, {"purple", QColor(128, 0, 128)}, {"gray", QColor(128, 128, 128)}};
    return colors.value(name, Qt::transparent);
}
