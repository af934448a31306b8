#pragma once

#include "toolkit/media/photo_browser.h"

class TextField;

// A field for the parcel's bar code, with a scanner and a picture that shows where the code is. It is not switched
// on: only developers' runs build it, and then with no height.
class DeliveryBarCodeRow : public View, public PhotoBrowserDelegate {
public:
    static constexpr double fullHeight = 80;

    DeliveryBarCodeRow(double width, const QString& deliveryOrderId);
    ~DeliveryBarCodeRow() override;

    QString code() const;
    // Opens an address, looks for an SKU, or fills the field.
    void takeScannedCode(const QString& code);

    // The part of a reader's picture around its viewfinder, with room for an unsteady hand, in fractions of the whole.
    static QRectF getScanCrop(QRectF finder, QRectF readerBounds);
    // Darkens a part of the reader's picture.
    static void addViewWithFrame(QRectF frame, ViewController& reader);

private:
    void setCode(const QString& code);
    void fitFont();
    void showBarScanner();
    void openLink(const QString& target);
    void showBarCodeTips();

    int photoCount(PhotoBrowser&) override { return 1; }
    Photo photoAt(PhotoBrowser&, int) override { return {.image = Image::named("barcodeTips")}; }

    Ref<TextField> field_;
};
