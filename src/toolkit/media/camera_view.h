#pragma once

#include "toolkit/pictures/image_view.h"

// What the camera sees, filling the view; or the words that there is none.
class CameraView : public ImageView {
public:
    explicit CameraView(QRectF frame = {});

    void showFrame(const QImage& frame);
    void setAvailable(bool available);

private:
    Ref<Label> notice_;
};
