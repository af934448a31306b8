/*
 * Fetches a file over HTTP and stores it under the name its address ends in. The reply comes on
 * the main thread, the global queue does the writing, and the outcome returns to the main thread.
 */
#include "platform/net/files.h"

#include <QDir>

#include "platform/net/web_address.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/store/whole_file.h"

// The name is cut off before it is decoded, so "..%2Fx" is seen whole.
QString Files::nameOf(const QString& url) {
    const QString name =
        QUrl::fromPercentEncoding(urlAsWritten(url).path(QUrl::FullyEncoded).section('/', -1).toUtf8());
    // Decoded, "..%2Fx" is "../x" and is refused for its slash, which would lead out of the
    // folder.
    const bool isPlain =
        name != "." && name != ".." && !name.contains('/') && !name.contains('\\') && !name.contains(QChar::Null);
    return isPlain ? name : QString();
}

HttpCall Files::download(const QString& url, const QString& folder, Callback<void(const QString&)> done,
                         Callback<void(const QString&)> failed) {
    const QString name = nameOf(url);
    if (name.isEmpty()) {
        MainQueue::post([failed] { failed("The address names no file"); });
        return {};
    }
    return Http::send(HttpRequest::get(url), [=, path = QDir(folder).filePath(name)](const HttpReply& reply) {
        if (!reply.isSuccess()) return failed(reply.problem());
        // The call has finished by now, so cancelling it no longer stops the write.
        GlobalQueue::post([=] {
            const bool isWritten = QDir().mkpath(folder) && WholeFile::write(path, reply.body);
            MainQueue::post([=] { isWritten ? done(path) : failed("The file could not be written"); });
        });
    });
}
