#pragma once

#include <QColor>
#include <QRectF>
#include <QStringList>
#include <iosfwd>

class Json;

// How a failed expectation shows these values. The build includes this in every test source: one that lacked it
// could decide the printing for the whole program.
void PrintTo(const QString& text, std::ostream* out);
void PrintTo(const QStringList& texts, std::ostream* out);
void PrintTo(const QByteArray& bytes, std::ostream* out);
void PrintTo(const Json& json, std::ostream* out);
void PrintTo(const QRectF& rect, std::ostream* out);
void PrintTo(const QPointF& point, std::ostream* out);
void PrintTo(const QSizeF& size, std::ostream* out);
void PrintTo(const QColor& color, std::ostream* out);
