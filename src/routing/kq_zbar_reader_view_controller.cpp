/*
 * Reads a barcode with the camera, behind a viewfinder with a moving line, a hint and a strip to
 * cancel. viewDidLoad() sets up the reader and the views, and a timer moves the line. The two ways
 * out, tapCancelScan() and didRead(), both stop the timer and share isClosing_, so the screen is
 * dismissed only once. A code goes to onCode if that is set, and otherwise to ScanHandler.
 */
#include "routing/kq_zbar_reader_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/core/journal.h"
#include "platform/device/device.h"
#include "routing/links/scan_handler.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"

void KQZBarReaderViewController::viewDidLoad() {
    BarcodeReader::viewDidLoad();
    switchOff(Barcodes::Kind::Interleaved2Of5);
    onRead = {this, &KQZBarReaderViewController::didRead};

    addViewfinder();
    addStrip(20, 14, KQLanguage::get(tipKey))->setLines(2);
    addStrip(IContext::getCtx()->envs->screenHeight - 60, 12, KQLanguage::get("CANCEL"))
        ->onTap(this, &KQZBarReaderViewController::tapCancelScan);
}

void KQZBarReaderViewController::addViewfinder() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    // Sizes the finder and the line, and is also the line's step: on a pad the line is 440 wide
    // and 4 high, and moves by 2 at a time.
    const int scale = Device::current().isPad() ? 2 : 1;
    const auto finder = view()->addSubview(make<ImageView>(Image::named("pick_bg.png")));
    finder->setSize(finder->size() * scale);
    finder->setCenter({envs.screenWidth / 2.0, envs.screenHeight / 2.0});

    const QRectF lineFrame(30 * scale, 10, 220 * scale, 2 * scale);
    line_ = finder->addSubview(make<ImageView>(lineFrame, Image::named("line.png")));
    line_->setIdentifier("ScanLine");
    // At 100 calls a second the line moves by about 100 a second, or 200 on a pad.
    lineTimer_ = MainQueue::every(0.01, this, [this, scale] { animation1(scale); });
}

// The line runs down the frame and begins again at the top.
void KQZBarReaderViewController::animation1(int step) {
    // The remainder brings the line back: in a frame 300 high it is taken of 297, so a step of 1
    // from 296 leads to 0.
    line_->setY(std::fmod(line_->y() + step, line_->superview()->height() - 3));
}

Ref<Label> KQZBarReaderViewController::addStrip(double y, int fontSize, const QString& text) {
    const auto strip = view()->addSubview(make<Label>(QRectF(20, y, IContext::getCtx()->envs->screenWidth - 40, 40)));
    strip->setBackground(QColor::fromRgbF(0, 0, 0, 0.3f));
    strip->setFont(Font(fontSize));
    strip->setColor(Qt::white);
    strip->setAlignment(Alignment::Center);
    strip->setText(text);
    return strip;
}

void KQZBarReaderViewController::tapCancelScan() {
    lineTimer_.stop();
    // exchange() marks the screen as closing and tells whether it was so already, so a second tap
    // does nothing.
    if (!std::exchange(isClosing_, true)) dismiss(true);
}

void KQZBarReaderViewController::didRead(const QList<Barcodes::Symbol>& symbols) {
    lineTimer_.stop();
    if (symbols.isEmpty()) return log("can not scan validate bar code");
    // The camera goes on seeing the code while the screen slides away.
    if (std::exchange(isClosing_, true)) return;
    // Only the first symbol counts. The text and the callback are captured as copies, because they
    // are used after the dismissal, when the symbols and this screen may be gone.
    dismiss(true, [code = symbols.first().text, onCode = onCode] {
        if (onCode) return onCode(code);
        KQAnalytics::logEvent("Use Scanner Toolkit");
        ScanHandler::handleResult(code);
    });
}
