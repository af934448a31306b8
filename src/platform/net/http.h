#pragma once

#include <QList>

#include "platform/core/callback.h"
#include "platform/json/json.h"

// Header lines in order. Names are compared without regard to case.
class HttpHeaders {
public:
    using Line = std::pair<QByteArray, QByteArray>;

    // "" when it is missing.
    QString value(const QByteArray& name) const;
    void set(const QByteArray& name, const QString& value);
    void remove(const QByteArray& name);

    QList<Line> lines;
};

struct HttpRequest {
    struct Field {
        QString name;
        QString text;
        bool isFile = false;
        QString fileName;
        QString type;
        QByteArray bytes;
    };

    // Pictures travel on connections of their own, so that a call never waits behind them. Loads change nothing at the
    // server: they may take a connection that has rested, and go out a second time when nothing comes of that.
    enum class Lane { Calls, Loads, Pictures };

    static HttpRequest get(const QString& url) { return {.url = url}; }
    static HttpRequest post(const QString& url) { return {.url = url, .method = "POST"}; }

    HttpRequest& setHeader(const QByteArray& name, const QString& value);
    HttpRequest& addField(const QString& name, const QString& text);
    // Makes the body multipart.
    HttpRequest& addFile(const QString& name, const QString& fileName, const QString& type, const QByteArray& bytes);
    HttpRequest& follow(bool redirects);

    QString url;
    QByteArray method = "GET";
    HttpHeaders headers;
    QList<Field> fields;
    QByteArray fieldCharset = "UTF-8";
    // For whoever reads the reply as text. Empty: as the reply declares.
    QByteArray replyCharset;
    // Sent as it is, when there are no fields.
    QByteArray body;
    double timeLimit = 120;
    bool followsRedirects = true;
    // Without them it neither brings any along nor takes any.
    bool usesCookies = true;
    // By GET, too, it changes something at the server. The cookies of its answer then replace any that have come since.
    bool isChange = false;
    Lane lane = Lane::Calls;
    // The network thread then parses the body before the call ends, which spares the main thread.
    bool expectsJson = false;

    // Both on the main thread. The upload from 0 to 1; the download in bytes, `expected` being -1 when not known.
    Callback<void(double)> onProgress;
    Callback<void(qint64 received, qint64 expected)> onDownload;
    // Takes the body of a success piece by piece, on the network thread; the reply has none then. Answering no ends the
    // call as a failure.
    Callback<bool(const QByteArray& piece)> takeBody;
};

// What came of a request. Every HTTP status is a reply; a failure is the lack of a whole one.
struct HttpReply {
    // No connection: it has not come about, so nothing of the request has gone out.
    enum class Failure { None = 0, NoConnection = 1, TimeLimit = 2, Cancelled = 4, Other = 6 };

    static HttpReply ofFailure(Failure failure, const QString& reason);

    bool failed() const { return failure != Failure::None; }
    bool isSuccess() const { return status >= 200 && status < 300; }
    // Of a failure or any other status than a success, in words; else "".
    QString problem() const;

    // 0 for a failure.
    int status = 0;
    HttpHeaders headers;
    QByteArray body;
    // Of a request that expects it. Absent for a body that is none.
    Json json;
    // After redirects; of a failure, the address that was tried last.
    QString url;
    Failure failure = Failure::None;
    // Of a failure. Begins with "Error Domain".
    QString errorText;
};

class HttpTransfer;

// The handle of a request. Dropping it changes nothing. Any thread.
class HttpCall {
public:
    HttpCall() = default;
    explicit HttpCall(const Ref<HttpTransfer>& transfer) : transfer_(transfer) {}

    // During the transfer it silences the completion, and answers yes. An answer already queued is still delivered.
    bool cancel();
    // Answered, failed or cancelled.
    bool isFinished() const;
    // The address reached so far: the final one once the call has finished.
    QString url() const;

private:
    Ref<HttpTransfer> transfer_;
};

// Sends each request exactly once, but for loads and pictures, with the cookies of the store. Any thread.
class Http {
public:
    using Completion = Callback<void(const HttpReply&)>;

    static HttpCall send(const HttpRequest& request, Completion completion);
    // Waits on the calling thread, without running an event loop.
    static HttpReply sendNow(const HttpRequest& request);
};
