/*
 * Finds addresses in running text with one pattern of three alternatives: with a scheme, mail, and
 * bare host. Each match is trimmed of the sentence's punctuation and then given the scheme that it
 * lacks. Two further tests judge a text as an address by itself.
 */
#include "platform/text/links.h"

#include <QRegularExpression>

namespace {

// The numbers of the groups in linkPattern(), of which one takes part in a match.
enum LinkKind { WithScheme = 1, Mail, BareHost };

// A link begins only at the start of a word, which keeps the search linear.
const QRegularExpression& linkPattern() {
    // Leaves out CJK punctuation and full-width forms, so that a link in Chinese text ends at "。"
    // without a blank.
    static const QString rest = R"([^\s<>"\x{3000}-\x{303F}\x{FF00}-\x{FFEF}])";
    static const QRegularExpression pattern(
        "(https?://" + rest + "++)" + R"(|(?<![\w.%+-])([\w.%+-]++@[a-z0-9-]++\.[a-z0-9.-]++))" +
            R"(|(?<![\w.@-])((?:www\.[a-z0-9][a-z0-9.-]*+|[a-z0-9][a-z0-9.-]*\.(?:com|net|org)\b[a-z.]*+)(?:[/?#:])" +
            rest + "*+)?)",
        QRegularExpression::CaseInsensitiveOption);
    return pattern;
}

// A full stop or a closing bracket after a link belongs to the sentence.
QStringView withoutPunctuation(QStringView link) {
    qsizetype surplusBrackets = link.count(u')') - link.count(u'(');
    while (QStringView(u".,;:!?'،؟").contains(link.back()) || (link.back() == u')' && surplusBrackets-- > 0))
        link.chop(1);
    return link;
}

}  // namespace

QList<TextLink> findLinks(const QString& text) {
    QList<TextLink> links;
    for (const QRegularExpressionMatch& match : linkPattern().globalMatch(text)) {
        const QString written = withoutPunctuation(match.capturedView()).toString();
        const char* scheme = match.hasCaptured(Mail) ? "mailto:" : match.hasCaptured(BareHost) ? "http://" : "";
        links.append({match.capturedStart(), written.size(), scheme + written});
    }
    return links;
}

bool hasWebScheme(const QString& text) {
    return text.startsWith(u"http://", Qt::CaseInsensitive) || text.startsWith(u"https://", Qt::CaseInsensitive);
}

bool isWebAddress(const QString& text) {
    static const QRegularExpression pattern(R"(\Ahttps?://[\w|\-]*(?:[.|/]_*+(?:[^\W_]\w*+|-[-_]*+)?)+\z)",
                                            QRegularExpression::UseUnicodePropertiesOption);
    return pattern.match(text).hasMatch();
}
