#pragma once

#include <QImage>

#include "platform/device/barcodes.h"
#include "toolkit/screens/view_controller.h"

class Camera;
class CameraView;

// The camera's picture on the whole screen, searched for codes while it is shown. It has no controls: the caller adds
// its own to view(), and closes it.
class BarcodeReader : public ViewController {
public:
    BarcodeReader();

    void switchOff(Barcodes::Kind kind) { switchedOff_.append(kind); }
    // Once for as long as the same codes stay in sight.
    Callback<void(const QList<Barcodes::Symbol>&)> onRead;

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    bool hidesStatusBar() const override { return true; }

private:
    void takeFrame(const QImage& frame);
    void readNewestFrame();
    void tell(const QList<Barcodes::Symbol>& symbols);

    Ref<Camera> camera_;
    Ref<CameraView> preview_;
    QList<Barcodes::Kind> switchedOff_;
    // Frames come faster than they are read; only the newest waits.
    QImage unread_;
    bool isReading_ = false;
    QStringList told_;
    double lastSeen_ = 0;
};
