#pragma once

#include "platform/text/text_scanner.h"

// Turns a fragment of HTML into text in one pass, keeping some elements in a reduced form. An element that is to be
// kept and is never closed ends the text. Screens use it through TextUtil::skipHTMLTag and its variants.
class TagStripper {
public:
    enum class Links { Strip, AsWritten, Absolute };
    enum class Images { Strip, AsWritten, Absolute };
    enum class Quotes { Strip, Frame, Remove };

    struct Rules {
        Links links = Links::Strip;
        Images images = Images::Strip;
        Quotes quotes = Quotes::Strip;
        bool keepsStrong = false;
        QString baseUrl;
    };

    // Not trimmed.
    static QString strip(const QString& html, const Rules& rules);

private:
    TagStripper(const QString& html, const Rules& rules, int quoteDepth);

    QString run();
    // These answer whether the text goes on.
    bool readTag();
    bool readElement(const QString& name);
    bool keepLink(const QString& name);
    bool keepStrong(const QString& name);
    bool keepImage();
    bool readQuote(const QString& name);

    void skipAttributes();
    std::optional<QString> readUntil(const QString& mark);
    std::optional<QString> readQuoteContent(const QString& name);
    QString framed(const QString& quote) const;

    const Rules& rules_;
    const int quoteDepth_;
    TextScanner scanner_;
    const qsizetype lastBlank_ = scanner_.text().lastIndexOf(u' ');
    QString text_ = "";
};
