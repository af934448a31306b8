#pragma once

#include "platform/net/http.h"
#include "platform/queues/busy.h"
#include "platform/queues/main_queue.h"

// The state of one request between its caller and the network thread. It ends once, whoever comes first: the reply,
// a cancel, the time limit or the close of the app. Only for the classes of this folder and the test shop. Any thread.
class HttpTransfer : public Counted {
public:
    enum class Caller { GoesOn, Waits };

    // `deliver` is called on the thread that ends the transfer, and must not reach any transfer.
    HttpTransfer(const HttpRequest& request, Caller caller, Http::Completion deliver);
    void init() override;

    // These answer no when it has ended already.
    bool beginHop(const QString& url);
    bool finish(HttpReply reply);
    bool giveUp(HttpReply::Failure why);

    // Queues a note of progress for the main thread. None comes after the completion or a cancel.
    void report(Callback<> progress);

    bool isFinished() const;
    QString url() const;

    static void giveUpAll();

    // The test shop keeps back its answer to this address, or no longer: meanwhile the transfer counts as idle.
    static void setHeld(const QUrl& url, bool held);
    static bool blocksMainThread(const QUrl& url);

private:
    static void markOneHeld(const QUrl& url, bool held);
    bool isAt(const QUrl& url) const;
    void handOnHold();

    const double timeLimit_;
    const bool blocksMainThread_;
    Http::Completion deliver_;
    QString url_;
    Timer timeLimitTimer_;
    Busy busy_;
    bool isHeld_ = false;
    bool isFinished_ = false;
    std::atomic<bool> isCancelled_ = false;
};
