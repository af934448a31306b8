#include "app/util/kelb_color.h"

QColor KelbColor::fromHex(const QString& text) {
    static const QRegularExpression form(R"(\A\s*(?:#|0x)?([0-9a-f]{3,4}|[0-9a-f]{6}|[0-9a-f]{8})\s*\z)",
                                         QRegularExpression::CaseInsensitiveOption);
    const QString digits = form.match(text).captured(1);
    if (digits.isEmpty()) return {};

    const int width = digits.size() <= 4 ? 1 : 2;
    const auto channel = [&](int place) {
        const QStringView part = QStringView(digits).mid(place * width, width);
        return part.isEmpty() ? 255 : part.toInt(nullptr, 16) * (width == 1 ? 0x11 : 1);
    };
    return QColor(channel(0), channel(1), channel(2), channel(3));
}

QColor KelbColor::colorByName(const QString& name) {
    static const QHash<QString, QColor> colors = {
        {"black", QColor(0, 0, 0)},      {"blue", QColor(0, 0, 255)},     {"red", QColor(255, 0, 0)},
        {"yellow", QColor(255, 255, 0)}, {"green", QColor(0, 255, 0)},    {"white", QColor(255, 255, 255)},
        {"orange", QColor(255, 128, 0)}, {"purple", QColor(128, 0, 128)}, {"gray", QColor(128, 128, 128)}};
    return colors.value(name, Qt::transparent);
}
