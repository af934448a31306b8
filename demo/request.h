#pragma once

#include <QUrl>

#include "demo/state.h"
#include "platform/json/json.h"
#include "platform/net/http.h"

// One request as the demo shop received it.
struct DemoRequest {
    struct File {
        explicit operator bool() const { return !name.isEmpty(); }

        QString name;
        QString fileName;
        QString type;
        QByteArray bytes;
    };

    static DemoRequest read(const QString& method, const QUrl& url, const HttpHeaders& headers, const QByteArray& body);

    QString host() const { return url.host(); }
    QString path() const { return url.path(); }

    // From the address or the form, decoded; "" when missing. Of equal names the last counts.
    QString param(const QString& name) const { return params[name].toText(); }
    int intParam(const QString& name, int fallback = 0) const;
    bool has(const QString& name) const { return params.has(name); }
    // The values of name[0], name[1] …
    QStringList listParam(const QString& name) const;
    File file(const QString& name) const;
    QString header(const QByteArray& name) const { return headers.value(name); }
    QString cookie(const QString& name) const;
    Json json() const { return Json::parse(body); }

    // What the app's cookies say; "" without them.
    QString language() const;
    QString currency() const;

    QString method;
    QUrl url;
    HttpHeaders headers;
    QByteArray body;
    Json params;
    QList<File> files;
};

// A request while a route answers it, with the way to all that the shop remembers.
class DemoCall : public DemoRequest {
public:
    DemoCall(const DemoRequest& request, DemoShop& shop) : DemoRequest(request), shop_(shop) {}

    // The shop's one T, made at first use.
    template <class T>
    T& state() {
        return shop_.state.get<T>();
    }
    // The T of this visitor, who is known by a cookie that the reply sets when there is none yet.
    template <class T>
    T& session() {
        return sessionState().get<T>();
    }
    void endSession();

    // "http://", the host that the settings name so, and the path.
    QString address(const QString& hostSetting, const QString& path) const;

    // Not empty when this call began a session.
    QString newSessionId() const { return newSessionId_; }

    static constexpr auto sessionCookie = "kq_sid";

private:
    QString sessionId() const;
    DemoState& sessionState();

    DemoShop& shop_;
    QString newSessionId_;
};
