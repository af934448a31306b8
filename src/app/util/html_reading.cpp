/*
 * Small steps over HTML: one moves a scanner past an attribute's value, the others return a
 * changed text.
 */
#include "app/util/html_reading.h"

#include "platform/text/text_scanner.h"

void skipAttributeValue(TextScanner& scanner) {
    const QString quotes = scanner.readRun(u"\"'");
    // One quote opens a value that ends at the same kind of quote. Two at once are an empty value,
    // already passed.
    if (quotes.size() == 1) scanner.skipPast(quotes);
    if (!quotes.isEmpty()) return;

    const QString& text = scanner.text();
    const auto endsValue = [](QChar character) { return character == u' ' || character == u'>'; };
    scanner.setPosition(std::find_if(text.begin() + scanner.position(), text.end(), endsValue) - text.begin());
}

QString withPlainQuotes(QString text) {
    // The longest form goes first; otherwise its last backslash would go alone and leave two
    // behind.
    return text.replace(R"(\\\')", "'").replace(R"(\')", "'").replace(R"(\")", "\"");
}

QString withSingleLineBreaks(QString text) {
    static const QRegularExpression run("\n{2,}");
    // CR goes first, so that "\r\n\r\n" becomes a run of line feeds.
    return text.remove(u'\r').remove(u'\t').replace(run, "\n");
}

QString withoutLooseAngles(QString text) {
    static const QRegularExpression loose("<(?![A-Za-z/!?])");
    return text.replace(loose, "&lt;");
}

QString withReplaced(QString text, std::initializer_list<const char*> pieces, const QString& replacement) {
    for (const char* piece : pieces) text.replace(QLatin1StringView(piece), replacement);
    return text;
}
