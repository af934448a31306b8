#pragma once

#include "toolkit/media/image_picker.h"

class Button;
class Camera;
class CameraView;

// The image picker's camera: the customer takes a photo, looks at it, and uses it or takes another.
class PhotoCamera : public ImagePicker {
public:
    explicit PhotoCamera(bool edits);

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    bool hidesStatusBar() const override { return true; }

private:
    void addButtons(View& bar);
    void takeFrame(const QImage& frame);
    void setTaken(bool taken);
    void usePhoto();

    bool edits_;
    bool isTaken_ = false;
    Ref<Camera> camera_;
    Ref<CameraView> preview_;
    Ref<Button> cancel_, shutter_, retake_, use_;
};
