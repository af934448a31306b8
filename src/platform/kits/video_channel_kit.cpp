/*
 * Signs a customer in to the video service and runs uploads under that authorisation. The keychain
 * entry links the two: signInScreen() writes it, mayUpload() checks it and signOut() removes it.
 * Each upload carries one flag, isOver_, which completion and cancelling both set, so that
 * whichever comes first silences the other.
 */
#include "platform/kits/video_channel_kit.h"

#include <QFileInfo>
#include <QMimeDatabase>

#include "platform/core/journal.h"
#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"
#include "platform/queues/main_queue.h"
#include "platform/store/keychain.h"

namespace {

constexpr auto keychainAccount = "OAuth";

QString keychainItem() {
    return Kit::setting("videoChannel.keychainItem");
}

}  // namespace

Ref<Counted> VideoChannelKit::signInScreen(const KitCompletion& completion) {
    const Json given = {{"clientId", Kit::setting("videoChannel.clientId")},
                        {"clientSecret", Secret(Kit::setting("videoChannel.clientSecret"))},
                        {"scope", Kit::setting("videoChannel.scope")}};
    const auto keepAuthorization = [completion](const KitAnswer& answer) {
        // Kept before the completion runs, so that mayUpload() already sees it there.
        if (answer.isDone()) Keychain::set(keychainItem(), keychainAccount, answer.value.toText());
        completion(answer);
    };
    return make<StandIn>("videoChannel.signIn", given, keepAuthorization)->screen();
}

bool VideoChannelKit::mayUpload() {
    // A missing entry and an empty one both count as signed out.
    return !Keychain::get(keychainItem(), keychainAccount).value_or("").isEmpty();
}

void VideoChannelKit::signOut() {
    Kit::note("videoChannel.signOut");
    Keychain::remove(keychainItem(), keychainAccount);
}

void VideoChannelKit::Upload::cancel() {
    if (!std::exchange(isOver_, true)) Kit::note("videoChannel.cancelUpload");
}

Ref<VideoChannelKit::Upload> VideoChannelKit::upload(const QString& file, const Json& details,
                                                     const Progress& onProgress, const KitCompletion& completion) {
    const auto call = "videoChannel.upload";
    const QFileInfo film(file);
    Kit::note(call, {{"file", film.fileName()}, {"type", typeOfFile(file, "video/mp4")}, {"details", details}});

    const auto upload = make<Upload>();
    const qint64 size = film.size();
    const auto finish = [=](const KitAnswer& answer) {
        // After cancel() this stops a late answer from reaching the caller.
        if (std::exchange(upload->isOver_, true)) return;
        // The last progress comes just before the completion: a film of 500 bytes reports 500 of
        // 500.
        if (answer.isDone()) onProgress(size, size);
        completion(answer);
    };
    const auto refuse = [&](const QString& error) {
        // Posted, so that the caller has the upload in hand before it fails and can still cancel
        // it. The job copies what it needs, since refuse() refers to locals of upload().
        MainQueue::post([=] { finish(KitAnswer::failed(error)); });
        return upload;
    };
    if (!mayUpload()) return refuse("Nobody is signed in.");
    if (!film.isFile() || !film.isReadable()) return refuse("The film cannot be read.");

    MainQueue::post([=] {
        // The caller may have cancelled before this job runs.
        if (!upload->isOver_) onProgress(0, size);
    });
    Kit::answerLater(call, finish);
    return upload;
}

QString VideoChannelKit::typeOfFile(const QString& file, const QString& fallback) {
    // Goes by the file name alone, without reading the content. An unknown extension gives Qt's
    // default type, for which the fallback stands in.
    const QMimeType type = QMimeDatabase().mimeTypeForFile(file, QMimeDatabase::MatchExtension);
    return type.isDefault() ? fallback : type.name();
}
