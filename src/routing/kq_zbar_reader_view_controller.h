#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/media/barcode_reader.h"

class Label;

// The shop's code scanner: the camera's picture with a frame to aim by. It closes at the first code and hands it on.
class KQZBarReaderViewController : public BarcodeReader {
public:
    void viewDidLoad() override;

    // The text above the frame.
    QString tipKey = "MENU.BARCODE";
    // Gets the code in place of the ScanHandler.
    Callback<void(const QString& code)> onCode;

private:
    void addViewfinder();
    void animation1(int step);
    Ref<Label> addStrip(double y, int fontSize, const QString& text);
    void tapCancelScan();
    void didRead(const QList<Barcodes::Symbol>& symbols);

    Ref<View> line_;
    Timer lineTimer_;
    bool isClosing_ = false;
};
