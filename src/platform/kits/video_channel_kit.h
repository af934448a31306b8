#pragma once

#include "platform/kits/kit_answer.h"

// Uploads films to the customer's own channel at the video service.
class VideoChannelKit {
public:
    using Progress = Callback<void(qint64 sent, qint64 total)>;

    class Upload : public Counted {
    public:
        // Nothing more is sent, and neither progress nor completion follows. An upload that is over stays as it is.
        void cancel();

    private:
        friend class VideoChannelKit;

        bool isOver_ = false;
    };

    // The screen to push; the caller pops it. The answer is the authorisation, which the keychain keeps.
    static Ref<Counted> signInScreen(const KitCompletion& completion);
    static bool mayUpload();
    static void signOut();

    // Answers the film's id.
    static Ref<Upload> upload(const QString& file, const Json& details, const Progress& onProgress,
                              const KitCompletion& completion);
    static QString typeOfFile(const QString& file, const QString& fallback);
};
