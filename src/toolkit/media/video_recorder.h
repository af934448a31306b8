#pragma once

#include "platform/device/video_capture.h"

class CameraView;
class View;

// The app's one film camera, with a view of what it sees.
class VideoRecorder : public VideoCapture {
public:
    static Ref<VideoRecorder> shared();

    VideoRecorder();
    ~VideoRecorder() override;

    // The caller gives it its place.
    Ref<View> preview() const;
    static void saveToAlbum(const QString& file, const Callback<void(bool saved)>& completion = {});

private:
    Ref<CameraView> preview_;
};
