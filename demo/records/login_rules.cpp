/*
 * Checks the form of mail addresses and new passwords, and words the objections in the request's
 * language.
 */
#include "demo/records/login_rules.h"

#include "demo/records/files.h"
#include "demo/records/language.h"

QString loginMessage(const DemoRequest& request, const char* name) {
    return inLanguage(demoJson("login_messages.json")[name], request);
}

bool isMailAddress(const QString& text) {
    static const QRegularExpression shape(R"(^[^@\s]+@[^@\s.]+\.[^@\s]+$)");
    return shape.match(text).hasMatch();
}

QString flawOfPassword(const DemoRequest& request, const QString& field, const QString& repetitionField) {
    constexpr int shortestPassword = 6;
    // Length is tested first, so a short password is reported as short even if the repetition
    // differs.
    if (request.param(field).size() < shortestPassword) return loginMessage(request, "shortPassword");
    if (request.param(field) != request.param(repetitionField)) return loginMessage(request, "passwordsDiffer");
    return {};
}
