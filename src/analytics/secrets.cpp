#include "analytics/secrets.h"

#include <QRegularExpression>

#include "platform/core/replace_matches.h"

namespace {

// "c" is the code of a password link. The one other use that the shop makes of that name is "c=api".
bool isSecret(const QString& name, const QString& value) {
    const QString lower = name.toLower();
    return lower == u"encrypt" || lower == u"token" || (lower == u"c" && value != u"api");
}

QString dropValues(const QString& text, const QRegularExpression& parameter) {
    return replaceMatches(text, parameter, [](const QRegularExpressionMatch& match) {
        return isSecret(match.captured(2), match.captured(3)) ? match.captured(1) : match.captured();
    });
}

}  // namespace

QString withoutSecrets(const QString& text) {
    static const QRegularExpression plain(R"(((?:^|[?&#;])(encrypt|token|c)=)([^&#\s"\\]*+))",
                                          QRegularExpression::CaseInsensitiveOption);
    // Of a link that is itself the value of a parameter.
    static const QRegularExpression encoded(
        R"((%(?:25)*+(?:3F|26)(encrypt|token|c)%(?:25)*+3D)((?:(?!%(?:25)*+26)[^&#\s"\\])*+))",
        QRegularExpression::CaseInsensitiveOption);
    return dropValues(dropValues(text, plain), encoded);
}

Json withoutSecrets(const Json& record) {
    if (record.isText()) return withoutSecrets(record.toText());

    Json clean = record;
    for (int index = 0; record.isList() && index < record.count(); ++index)
        clean.setAt(index, withoutSecrets(record.at(index)));
    for (const auto& [name, value] : record.entries())
        clean.set(name, isSecret(name, value.toText()) ? Json("") : withoutSecrets(value));
    return clean;
}
