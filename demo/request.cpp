/*
 * Turns a raw HTTP request into parameters and files, and gives a route its way to the shop's and
 * the visitor's state. DemoRequest::read() puts the query and then a form of either kind into the
 * same params, from which the getters read. DemoCall adds the session: its id comes from the
 * cookie, or is made when a route first asks for session state.
 */
#include "demo/request.h"

#include <QUuid>

namespace {

// The plus signs go first, while a real plus is still encoded: "a%2Bb+c" becomes "a%2Bb c" and
// then "a+b c".
QString formDecoded(QByteArray text) {
    return QUrl::fromPercentEncoding(text.replace('+', ' '));
}

void readPairs(const QByteArray& pairs, Json& params) {
    for (const QByteArray& pair : pairs.split('&')) {
        if (pair.isEmpty()) continue;
        // Without "=" the whole pair is the name and the value is empty, so has() still finds it.
        const qsizetype mark = pair.contains('=') ? pair.indexOf('=') : pair.size();
        params.set(formDecoded(pair.left(mark)), formDecoded(pair.mid(mark + 1)));
    }
}

QString captured(const QString& pattern, const QString& text) {
    return QRegularExpression(pattern).match(text).captured(1);
}

void readPart(const QByteArray& part, DemoRequest& request) {
    const qsizetype gap = part.indexOf("\r\n\r\n");
    if (gap < 0) return;
    const QString head = QString::fromUtf8(part.left(gap));
    const QString name = captured("; name=\"([^\"]*)\"", head);
    const QByteArray content = part.mid(gap + 4);
    if (head.contains("; filename="))
        request.files.append(
            {name, captured("; filename=\"([^\"]*)\"", head), captured("Content-Type: ([^\r]*)", head), content});
    else
        request.params.set(name, QString::fromUtf8(content));
}

void readMultipart(const QString& boundary, DemoRequest& request) {
    // The line break belongs to the mark, so it does not end up in the content of a part. The body
    // gets one in front because its first mark may have none. The loop starts behind that first
    // mark, and the closing one ends the last part.
    const QByteArray mark = "\r\n--" + boundary.toUtf8();
    const QByteArray body = "\r\n" + request.body;
    for (qsizetype from = mark.size(), to; (to = body.indexOf(mark, from)) >= 0; from = to + mark.size())
        readPart(body.mid(from, to - from), request);
}

}  // namespace

DemoRequest DemoRequest::read(const QString& method, const QUrl& url, const HttpHeaders& headers,
                              const QByteArray& body) {
    DemoRequest request{method, url, headers, body, Json::dict()};
    // The address is read before the form, so a form value replaces one of the same name.
    readPairs(url.query(QUrl::FullyEncoded).toUtf8(), request.params);
    const QString type = request.header("Content-Type");
    if (type.startsWith("application/x-www-form-urlencoded")) readPairs(body, request.params);
    if (type.startsWith("multipart/form-data")) readMultipart(captured("boundary=\"?([^\";]+)", type), request);
    return request;
}

int DemoRequest::intParam(const QString& name, int fallback) const {
    return param(name).isEmpty() ? fallback : int(params[name].toInt());
}

QStringList DemoRequest::listParam(const QString& name) const {
    QStringList values;
    for (const auto& [key, value] : params.entries())
        if (key.startsWith(name + '[')) values.append(value.toText());
    return values;
}

DemoRequest::File DemoRequest::file(const QString& name) const {
    // Of equal names the first file counts. A missing one gives an empty File, which tests as
    // false.
    const auto found = std::ranges::find(files, name, &File::name);
    return found == files.end() ? File() : *found;
}

QString DemoRequest::cookie(const QString& name) const {
    // Trimmed because browsers put a space after each ";". The value is all that follows the first
    // "=", so "a=b=c" gives "b=c".
    for (const QString& pair : header("Cookie").split(';'))
        if (pair.section('=', 0, 0).trimmed() == name) return pair.section('=', 1);
    return {};
}

QString DemoRequest::language() const {
    return cookie("_kqLang");
}

QString DemoRequest::currency() const {
    return cookie("currency");
}

void DemoCall::endSession() {
    shop_.sessions.erase(sessionId());
}

QString DemoCall::address(const QString& hostSetting, const QString& path) const {
    return shop_.address(hostSetting, path);
}

QString DemoCall::sessionId() const {
    return newSessionId_.isEmpty() ? cookie(sessionCookie) : newSessionId_;
}

DemoState& DemoCall::sessionState() {
    // Made before the lookup and kept in the call, so that later uses in this request reach the
    // same state and route() can send the cookie.
    if (sessionId().isEmpty()) newSessionId_ = QUuid::createUuid().toString(QUuid::Id128);
    return shop_.sessions[sessionId()];
}
