#pragma once

#include <QString>

class QImage;

// The text that the customer can paste anywhere.
class Pasteboard {
public:
    static QString text();
    static void setText(const QString& text);
    // Whoever pastes takes the one that suits them. Either may be empty.
    static void setTextAndPicture(const QString& text, const QImage& picture);
};
