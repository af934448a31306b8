#pragma once

#include "platform/core/callback.h"
#include "platform/kits/video_channel_kit.h"
#include "platform/queues/main_queue.h"

class KelbViewController;
class ProgressOverlay;
class TemporaryFile;

// Brings a film from the camera or the album to the customer's own channel at the video service, after the sign-in.
class ChannelUploader : public Counted {
public:
    // Overlay, pickers and pages open from `screen`. Each film gets that title.
    ChannelUploader(KelbViewController& screen, const QString& title);
    ~ChannelUploader() override;

    // Without a sign-in these two ask for it instead.
    void recordVideo();
    void pickVideo();
    bool isUploading() const { return bool(uploadFileTicket_); }
    // Ends the upload under way, of which nothing more is shown or told.
    void abandon();

    Callback<> onSignedIn;
    Callback<void(const QString& videoId)> onUploaded;

private:
    void openAuthYoutube();
    void prepareUploadVideo(const Ref<TemporaryFile>& film);
    void uploadProgressPercentage(qint64 sent, qint64 total);
    void didUpload(const KitAnswer& answer);
    void didFail(const QString& error);
    void finishUpload();

    const Weak<KelbViewController> screen_;
    const QString title_;
    // Until it has been sent, or could not be.
    Ref<TemporaryFile> film_;
    // Kept while the service processes the film.
    Ref<VideoChannelKit::Upload> uploadFileTicket_;
    Timer processing_;
    Ref<ProgressOverlay> uploadProgressHUD_;
};
