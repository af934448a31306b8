#include "analytics/secrets.h"

#include <QRegularExpression>

#include "platform/text/replace_matches.h"

namespace {

constexpr auto secretNames =
    "encrypt|token|c|access_token|payment_method_nonce|deviceData|PayerID|card_number|security_code|expiration_year|"
    "expiration_month|cpf|cpf_number";

// With the names in the place of "NAMES".
QRegularExpression patternOf(QString text) {
    return QRegularExpression(text.replace("NAMES", secretNames), QRegularExpression::CaseInsensitiveOption);
}

// "c" is the code of a password link. The one other use that the shop makes of that name is "c=api".
bool isHarmless(const QString& name, const QString& value) {
    return name.toLower() == u"c" && value == u"api";
}

bool isSecret(const QString& name, const QString& value) {
    static const QRegularExpression names = patternOf("^(?:NAMES)$");
    return name.contains(names) && !isHarmless(name, value);
}

QString dropValues(const QString& text, const QRegularExpression& parameter) {
    return replaceMatches(text, parameter, [](const QRegularExpressionMatch& match) {
        return isHarmless(match.captured(2), match.captured(3)) ? match.captured() : match.captured(1);
    });
}

}  // namespace

QString withoutSecrets(const QString& text) {
    // In a link "code" and "tm" confirm an address; in a record "code" is only the outcome.
    static const QRegularExpression plain = patternOf(R"(((?:^|[?&#;])(NAMES|code|tm)=)([^&#\s"\\]*+))");
    // Of a link that is itself the value of a parameter.
    static const QRegularExpression encoded =
        patternOf(R"((%(?:25)*+(?:3F|26)(NAMES|code|tm)%(?:25)*+3D)((?:(?!%(?:25)*+26)[^&#\s"\\])*+))");
    static const QRegularExpression field = patternOf(R"re(("(NAMES)"\s*+:\s*+"?+)((?<=")(?:[^"\\]|\\.)*+|\d++))re");
    return dropValues(dropValues(dropValues(text, plain), encoded), field);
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

QString replyWithoutSecrets(const QString& path, const QString& body) {
    static const QRegularExpression tokenCall(
        R"(\bt=(getBraintreeToken|braintreeToken|setExpressCheckout|buyProduct)\b)");
    static const QRegularExpression result(R"re("result"\s*+:\s*+"\K(?:[^"\\]|\\.)*+)re");
    return withoutSecrets(path.contains(tokenCall) ? QString(body).remove(result) : body);
}
