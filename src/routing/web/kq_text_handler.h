#pragma once

#include <QString>

class RichText;

// Texts of customers and of the shop that arrive as HTML, made fit for a label.
class KQTextHandler {
public:
    // Entities decoded, layout tags and pictures removed, one line break at most. Links, bold and headings stay.
    static QString unescapeHtml(const QString& html);
    // "[em_3]" becomes the picture "3.gif". Main thread.
    static RichText parseEmojiText(const QString& text, int fontSize);
};
