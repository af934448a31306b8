/*
 * Shows a browser page sideways by changing the orientation held by the shared Device while the
 * screen is visible. viewWillAppear notes in hasTurnedDevice_ whether it made the turn, and
 * viewWillDisappear undoes it on that condition.
 */
#include "routing/web/landscape_web_view_controller.h"

#include "platform/device/device.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"
#include "toolkit/window/phone_screen.h"

namespace {

void turnAtOnce(Device::Orientation orientation) {
    Device::current().orientation = orientation;
    Animation::without([] { PhoneScreen::deviceChanged(); });
}

}  // namespace

Ref<LandscapeWebViewController> LandscapeWebViewController::withLocalHtml(const QString& name, const QString& topTitle,
                                                                          const QString& anchor) {
    const auto screen = make<LandscapeWebViewController>(QString(), topTitle, anchor);
    // Has to happen before viewDidLoad, which loads the first page; the link itself is passed as
    // null.
    screen->setLocalHtml(name);
    return screen;
}

void LandscapeWebViewController::viewDidLoad() {
    BrowserScreen::viewDidLoad();
    addWebView(view()->bounds());
    loadFirstPage();

    const auto close = view()->addLabel({10, 10, 30, 30}, "16,#quiet,#faint,center,{#aaaaaa:1},15", QChar(0xf00d));
    close->setFont(Font::icon(16));
    close->setAlpha(0.7);
    close->setIdentifier("LandscapeClose");
    close->onTap(this, &LandscapeWebViewController::tapLandscapeClose);
}

void LandscapeWebViewController::viewWillAppear(bool animated) {
    BrowserScreen::viewWillAppear(animated);
    // Asked before the turn, because afterwards the device would report landscape in either case.
    hasTurnedDevice_ = !Device::current().isLandscape();
    if (hasTurnedDevice_) turnAtOnce(Device::Orientation::Landscape);
}

void LandscapeWebViewController::viewDidAppear(bool animated) {
    BrowserScreen::viewDidAppear(animated);
    if (isBackFromLogin()) showsAnswer() ? reloadForCustomer() : loadURL(link());
}

void LandscapeWebViewController::viewWillDisappear(bool animated) {
    BrowserScreen::viewWillDisappear(animated);
    // Clearing the flag keeps a second call from turning again. A device that was already sideways
    // is left as it is.
    if (std::exchange(hasTurnedDevice_, false)) turnAtOnce(Device::Orientation::Portrait);
}

void LandscapeWebViewController::tapLandscapeClose() {
    dismiss();
}
