/*
 * Writes characters as HTML entities and reads them back, with the names from libxml2's table.
 * Both ways of escaping share one loop and differ only in the code point from which everything is
 * escaped. Unescaping replaces all entities in a single pass, so its own output is not read again:
 * "&amp;lt;" becomes "&lt;".
 */
#include "platform/text/html.h"

#include <libxml/HTMLparser.h>

#include "platform/text/charset.h"
#include "platform/text/replace_matches.h"

namespace {

QString entityOf(char32_t character) {
    const htmlEntityDesc* entity = htmlEntityValueLookup(character);
    // A character without a name gets its decimal number: U+4E2D becomes "&#20013;".
    return '&' + (entity ? QString(entity->name) : '#' + QString::number(character)) + ';';
}

QString escapeUpFrom(const QString& text, char32_t firstEscaped) {
    QString result;
    // Goes by whole code points, so that a character beyond 16 bits gives one entity and not two
    // halves.
    for (const char32_t character : text.toUcs4()) {
        if (character >= firstEscaped || std::u32string_view(U"&<>\"'").find(character) != std::u32string_view::npos)
            result += entityOf(character);
        else
            result += QStringView(QChar::fromUcs4(character));
    }
    return result;
}

// The numbers of the groups in the pattern of unescape().
enum EntityPart { Name = 1, Decimal, Hexadecimal };

// 0 when there is none.
char32_t characterOf(const QRegularExpressionMatch& entity) {
    if (entity.hasCaptured(Decimal)) return entity.capturedView(Decimal).toUInt();
    if (entity.hasCaptured(Hexadecimal)) return entity.capturedView(Hexadecimal).toUInt(nullptr, 16);
    const htmlEntityDesc* named = htmlEntityLookup(BAD_CAST entity.captured(Name).toLatin1().constData());
    return named ? named->value : 0;
}

}  // namespace

QString Html::escape(const QString& text) {
    // No character reaches this limit, which leaves only the five in the list.
    return escapeUpFrom(text, QChar::LastValidCodePoint + 1);
}

QString Html::escapeAll(const QString& text) {
    return escapeUpFrom(text, 0x80);
}

QString Html::unescape(const QString& text) {
    // Some writers give a character beyond 16 bits as two numbered halves, which join again here.
    static const QRegularExpression pattern("&(?:([A-Za-z][A-Za-z0-9]{1,8})|#([0-9]{1,8})|#[xX]([0-9A-Fa-f]{1,8}));");
    if (!text.contains(u'&')) return text;
    const QString result = replaceMatches(text, pattern, [](const QRegularExpressionMatch& entity) {
        const char32_t character = characterOf(entity);
        if (character == 0 || character > QChar::LastValidCodePoint) return entity.captured();
        return QStringView(QChar::fromUcs4(character)).toString();
    });
    // "&#55357;&#56832;" has by now become D83D DE00, a valid pair that stays. A half left alone
    // becomes U+FFFD.
    return withoutLoneHalves(result);
}
