/*
 * Turns values into text for failed expectations, mostly by way of Qt's debug output.
 */
#include "tests/support/printers.h"

#include <QDebug>
#include <ostream>

#include "platform/json/json.h"

namespace {

// QDebug puts strings in quotes and escapes special characters, so blanks at the ends and line
// breaks show up in a failure.
template <class T>
void printAsQtDoes(const T& value, std::ostream* out) {
    *out << QDebug::toString(value).toStdString();
}

}  // namespace

void PrintTo(const QString& text, std::ostream* out) {
    printAsQtDoes(text, out);
}

void PrintTo(const QStringList& texts, std::ostream* out) {
    printAsQtDoes(texts, out);
}

void PrintTo(const QByteArray& bytes, std::ostream* out) {
    printAsQtDoes(bytes, out);
}

void PrintTo(const Json& json, std::ostream* out) {
    *out << (json.isAbsent() ? "absent" : json.serialize().toStdString());
}

void PrintTo(const QRectF& rect, std::ostream* out) {
    printAsQtDoes(rect, out);
}

void PrintTo(const QPointF& point, std::ostream* out) {
    printAsQtDoes(point, out);
}

void PrintTo(const QSizeF& size, std::ostream* out) {
    printAsQtDoes(size, out);
}

// Opaque red reads "#ff0000 alpha 255"; an invalid colour has no such values and is named instead.
void PrintTo(const QColor& color, std::ostream* out) {
    *out << (color.isValid() ? color.name().toStdString() + " alpha " + std::to_string(color.alpha()) : "no colour");
}
