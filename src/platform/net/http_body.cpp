/*
 * Turns form fields into the bytes of a request body, and serves such bytes to Qt as a device that
 * is read once, front to back. Fields with a file among them become multipart, others a
 * URL-encoded form.
 */
#include "platform/net/http_body.h"

#include <QUuid>

#include "platform/net/http.h"
#include "platform/text/charset.h"

namespace {

QByteArray urlEncodedForm(const HttpRequest& request) {
    QByteArrayList pairs;
    // Encoded in the form's charset first, then by percent: "a b&c" becomes "a%20b%26c", and "ü"
    // is "%C3%BC" in UTF-8.
    for (const HttpRequest::Field& field : request.fields)
        pairs.append(encodeText(field.name, request.fieldCharset).toPercentEncoding() + '=' +
                     encodeText(field.text, request.fieldCharset).toPercentEncoding());
    return pairs.join('&');
}

QByteArray quoted(QByteArray name) {
    // A quote would end the name early, and a line break the header line.
    return '"' + name.replace('"', "%22").replace('\r', "%0D").replace('\n', "%0A") + '"';
}

QByteArray multipartForm(const HttpRequest& request, const QByteArray& boundary) {
    QByteArray body;
    for (const HttpRequest::Field& field : request.fields) {
        body += "--" + boundary + "\r\nContent-Disposition: form-data; name=";
        body += quoted(encodeText(field.name, request.fieldCharset));
        if (field.isFile) {
            body += "; filename=" + quoted(encodeText(field.fileName, request.fieldCharset));
            // Simplifying turns line breaks into spaces, which keeps the type on its one line.
            body += "\r\nContent-Type: " + field.type.simplified().toUtf8();
        }
        body += "\r\n\r\n" + (field.isFile ? field.bytes : encodeText(field.text, request.fieldCharset)) + "\r\n";
    }
    return body + "--" + boundary + "--\r\n";
}

}  // namespace

void encodeFields(HttpRequest& request) {
    if (request.fields.isEmpty()) return;
    if (std::ranges::any_of(request.fields, &HttpRequest::Field::isFile)) {
        // Random, so that no field is likely to contain it.
        const QByteArray boundary = QUuid::createUuid().toByteArray(QUuid::Id128);
        request.body = multipartForm(request, boundary);
        request.setHeader("Content-Type", "multipart/form-data; boundary=" + boundary);
    } else {
        request.body = urlEncodedForm(request);
        request.setHeader("Content-Type", "application/x-www-form-urlencoded; charset=" + request.fieldCharset);
    }
    // The body now holds them; a second call would leave it alone.
    request.fields.clear();
    if (request.method == "GET") request.method = "POST";
}

OneWayBody::OneWayBody(const QByteArray& bytes) : bytes_(bytes) {
    open(ReadOnly | Unbuffered);
}

qint64 OneWayBody::readData(char* data, qint64 most) {
    // Tells the end, where 0 would mean that more may come.
    if (position_ == bytes_.size()) return -1;
    const qint64 count = std::min(most, bytes_.size() - position_);
    std::copy_n(bytes_.constData() + position_, count, data);
    position_ += count;
    return count;
}
