#pragma once

#include "platform/json/json.h"
#include "platform/net/http.h"

// The envelope of a success. What stands beside the result is added with set(): `success(rows).set("count", 60)`.
Json success(const Json& result = "");
// The envelope of a refusal, whose text the app shows to the customer.
Json refusal(const QString& text, const QString& code = "02");

// What the demo shop answers. A route may simply return an envelope.
struct DemoReply {
    DemoReply(const Json& json);
    DemoReply(const QByteArray& type, const QByteArray& body, int status = 200);

    static DemoReply page(const QString& html);
    static DemoReply text(const QString& text, int status = 200);
    static DemoReply redirect(const QString& address, int status = 302);
    static DemoReply notFound();

    // `attributes` as in the header: "Domain=shop.example; Max-Age=3600".
    DemoReply& setCookie(const QString& name, const QString& value, const QString& attributes = {});

    // Status line, headers and body.
    QByteArray toHttp() const;

    int status = 200;
    HttpHeaders headers;
    QByteArray body;
};
