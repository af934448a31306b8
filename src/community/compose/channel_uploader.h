#pragma once

#include "platform/core/callback.h"

class KelbViewController;
class ProgressOverlay;
struct KitAnswer;

// Brings a film from the camera or the album to the customer's own channel at the video service, after the sign-in.
// Only the app's temporary copy of a film is ever deleted.
class ChannelUploader : public Counted {
public:
    // Overlay, pickers and pages open from `screen`. Each film gets that title.
    ChannelUploader(KelbViewController& screen, const QString& title);
    ~ChannelUploader() override;

    // Without a sign-in these two ask for it instead.
    void recordVideo();
    void pickVideo();
    // Nothing more is shown or told of an upload under way.
    void abandon();

    Callback<> onSignedIn;
    Callback<void(const QString& videoId)> onUploaded;

private:
    void openAuthYoutube();
    void prepareUploadVideo(const QString& videoPath);
    void showProgress(qint64 sent, qint64 total);
    void didUpload(const KitAnswer& answer);
    void didFail(const QString& error);

    const Weak<KelbViewController> screen_;
    const QString title_;
    // Owns the callbacks of the upload under way.
    Ref<Counted> uploadFileTicket_;
    Ref<ProgressOverlay> uploadProgressHUD_;
};
