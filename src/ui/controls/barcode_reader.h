#pragma once

#include "platform/device/barcodes.h"
#include "ui/view/view_controller.h"

// A screen filled by the camera's picture that tells the codes it sees. It stays open until it is closed.
class BarcodeReader : public ViewController {
public:
    void switchOff(Barcodes::Kind kind);

    Callback<void(const QList<Barcodes::Symbol>&)> onRead;
};
