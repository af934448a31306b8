#pragma once

#include "platform/json/json.h"

QString formatList(const QString& text, std::initializer_list<Json> arguments);

// Fills the marks of a text (%@, %i, %.2f …). Safe for texts from the text table and from the shop.
template <class... Arguments>
QString format(const QString& text, const Arguments&... arguments) {
    return formatList(text, {Json(arguments)...});
}

// The marks of a text that take an argument, in order.
QStringList formatMarks(const QString& text);
