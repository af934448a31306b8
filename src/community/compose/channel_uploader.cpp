/*
 * Takes a film from the recorder or the picker, uploads it to the video service and hands the new
 * id to onUploaded. Without the right to upload, both ways lead to openAuthYoutube instead. They
 * meet in prepareUploadVideo, which starts the upload; didUpload then waits for processing or goes
 * to didFail. uploadFileTicket_ marks an upload as under way until finishUpload, the wait
 * included, and film_ and uploadProgressHUD_ belong to that same upload.
 */
#include "community/compose/channel_uploader.h"

#include <QFileInfo>

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/format_utils.h"
#include "community/compose/pbj_view_controller.h"
#include "platform/core/journal.h"
#include "platform/core/notifications.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/media/image_picker.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"

namespace {

// Until the video service has a still picture of a new film.
constexpr double processingSeconds = 15;

Ref<NavigationController> stack() {
    return IContext::getCtx()->rootNavController;
}

void onNotifyYoutubeAutoCreateChannelDone() {
    AlertUtils::ok(KQLanguage::get("MSG.POSTVIDEO.AUTODONE"));
}

}  // namespace

ChannelUploader::ChannelUploader(KelbViewController& screen, const QString& title) : screen_(&screen), title_(title) {
    // The recorder hands over its film by notification, the picker by its own callback.
    Notifications::observe(Notify::videoRecordDone, this, &ChannelUploader::prepareUploadVideo);
    Notifications::observe(Notify::youtubeCreateChannelDone, this, &onNotifyYoutubeAutoCreateChannelDone);
}

ChannelUploader::~ChannelUploader() = default;

void ChannelUploader::recordVideo() {
    VideoChannelKit::mayUpload() ? stack()->push(make<PBJViewController>()) : openAuthYoutube();
}

void ChannelUploader::pickVideo() {
    if (!VideoChannelKit::mayUpload()) return openAuthYoutube();
    const auto picker = ImagePicker::film();
    picker->onPick = {
        this, [this](const QList<ImagePicker::Item>& films) {
            const Ref<TemporaryFile> film = films.first().file;
            IContext::debugLog(format("Picked film %@, %@", film->path,
                                      FormatUtils::transformedValueNoSpace(double(QFileInfo(film->path).size()))));
            prepareUploadVideo(film);
        }};
    screen_->present(picker);
}

void ChannelUploader::openAuthYoutube() {
    const auto finish = [this](const KitAnswer& answer) {
        // The sign-in screen goes first, whatever the answer. An answer that is neither failed nor
        // done has no further effect.
        stack()->popTo(screen_.ref());
        if (answer.isFailed()) log("The sign-in at the video service failed: " + answer.error);
        if (answer.isDone()) onSignedIn();
    };
    const auto signIn = VideoChannelKit::signInScreen({this, finish}).as<ViewController>();
    Alert::show(KQLanguage::get("LABEL.POSTVIDEO.TIPS"), KQLanguage::get("MSG.POSTVIDEO.TIPS"), KQLanguage::get("OK"));
    stack()->push(signIn);
}

void ChannelUploader::prepareUploadVideo(const Ref<TemporaryFile>& film) {
    // One upload at a time, and none for a screen that has gone.
    if (uploadFileTicket_ || !screen_ || screen_->isGone()) return;
    uploadProgressHUD_ = screen_->showSending();
    uploadProgressHUD_->setText(KQLanguage::get("MSG.POSTVIDEO.CONNECTING"));

    Json snippet = Json::dict();
    if (!title_.isEmpty()) snippet.set("title", title_);
    snippet.set("tags", Json::list({"kelbrin"}));
    const Json video{{"part", "snippet,status"}, {"snippet", snippet}, {"status", Json{{"embeddable", true}}}};

    // The upload gets only the path, so the film is held here until the service has answered.
    film_ = film;
    uploadFileTicket_ = VideoChannelKit::upload(film->path, video, {this, &ChannelUploader::uploadProgressPercentage},
                                                {this, &ChannelUploader::didUpload});
}

void ChannelUploader::uploadProgressPercentage(qint64 sent, qint64 total) {
    // With all bytes sent the service still has to answer, so the text changes from the amounts to
    // processing.
    uploadProgressHUD_->setText(sent >= total ? KQLanguage::get("PROCESSING")
                                              : format("%@/%@", FormatUtils::transformedValueNoSpace(double(sent)),
                                                       FormatUtils::transformedValueNoSpace(double(total))));
}

void ChannelUploader::didUpload(const KitAnswer& answer) {
    film_ = nullptr;
    if (!answer.isDone()) return didFail(answer.error);
    // During the wait the ticket stays set and the HUD up, so another film is refused and abandon
    // can still stop it. The id is copied, as the answer may be gone by then.
    processing_ = MainQueue::after(processingSeconds, this, [this, videoId = answer.value.toText()] {
        finishUpload();
        AlertUtils::ok(KQLanguage::get("MSG.POSTVIDEO.UPLOADDONE"));
        onUploaded(videoId);
    });
}

void ChannelUploader::didFail(const QString& error) {
    // Clears the state before any message or page is shown, so that a new try can start.
    finishUpload();
    // That is how the service says that the account has no channel yet.
    if (!error.contains(u"Unauthorized"))
        return void(AlertUtils::error(format("%@:%@", KQLanguage::get("LABEL.POSTVIDEO.UPFAIL"), error)));
    AlertUtils::alert(KQLanguage::get("MSG.POSTVIDEO.NEEDCHANNEL"));
    const QString page =
        "https://" + Settings::text("hosts.videoMobile") + "/create_channel?chromeless=1&next=/channel_creation_done";
    stack()->push(make<WebViewController>(page, "Youtube"));
}

// Works both while sending and during the wait; stopping processing_ keeps onUploaded from being
// called. A second call returns at the ticket.
void ChannelUploader::abandon() {
    if (!uploadFileTicket_) return;
    uploadFileTicket_->cancel();
    processing_.stop();
    film_ = nullptr;
    finishUpload();
}

void ChannelUploader::finishUpload() {
    uploadFileTicket_ = nullptr;
    // The HUD is not checked for null, so this may run only while an upload is under way.
    std::exchange(uploadProgressHUD_, nullptr)->hide();
}
