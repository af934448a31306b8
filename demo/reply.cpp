/*
 * Builds the shop's answers and writes them out as HTTP. The envelopes success() and refusal() are
 * plain Json, which the first constructor turns into a reply. That constructor, page() and text()
 * all end in the constructor that takes a type and bytes, so the Content-Type is set in one place.
 * toHttp() comes last, when status, headers and body are settled.
 */
#include "demo/reply.h"

Json success(const Json& result) {
    return {{"code", "00"}, {"result", result}};
}

Json refusal(const QString& text, const QString& code) {
    return {{"code", code}, {"result", text}};
}

DemoReply::DemoReply(const Json& json) : DemoReply("application/json; charset=utf-8", json.serialize()) {}

DemoReply::DemoReply(const QByteArray& type, const QByteArray& body, int status) : status(status), body(body) {
    headers.set("Content-Type", type);
}

DemoReply DemoReply::page(const QString& html) {
    return {"text/html; charset=utf-8", html.toUtf8()};
}

DemoReply DemoReply::text(const QString& text, int status) {
    return {"text/plain; charset=utf-8", text.toUtf8(), status};
}

DemoReply DemoReply::redirect(const QString& address, int status) {
    DemoReply reply = text("", status);
    reply.headers.set("Location", address);
    return reply;
}

DemoReply DemoReply::notFound() {
    return text("Not found", 404);
}

DemoReply& DemoReply::setCookie(const QString& name, const QString& value, const QString& attributes) {
    QString line = name + '=' + value + "; Path=/";
    if (!attributes.isEmpty()) line += "; " + attributes;
    // Appended, not set, because a reply can carry several cookies, each on its own line.
    headers.lines.append({"Set-Cookie", line.toUtf8()});
    return *this;
}

QByteArray DemoReply::toHttp() const {
    QByteArray http = "HTTP/1.1 " + QByteArray::number(status) + (status < 400 ? " OK\r\n" : " Error\r\n");
    // The pair is a copy, so the headers stay as they are. Line breaks are taken out because one
    // inside a value would end the header early.
    for (auto [name, value] : headers.lines) http += name + ": " + value.replace('\r', "").replace('\n', "") + "\r\n";
    if (headers.value("Cache-Control").isEmpty()) http += "Cache-Control: no-store\r\n";
    return http + "Content-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" + body;
}
