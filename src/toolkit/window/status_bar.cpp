/*
 * Keeps the bar's visibility in a flag of the current device, and has the screen react only when
 * that flag really changes.
 */
#include "toolkit/window/status_bar.h"

#include "platform/device/device.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/window/phone_screen.h"
#include "toolkit/window/window.h"

bool StatusBar::isHidden() {
    return Device::current().statusBarHidden;
}

void StatusBar::setHidden(bool hidden) {
    // std::exchange hands back the old value, so setting the same state twice notifies once.
    if (std::exchange(Device::current().statusBarHidden, hidden) != hidden) PhoneScreen::deviceChanged();
}

void StatusBar::update() {
    Ref<ViewController> root;
    // The windows come lowest first, so the highest one that qualifies wins. If none does, the
    // flag stays as it was.
    for (const Ref<Window>& window : Window::all())
        if (const Ref<ViewController> own = window->root(); own && (own->fillsScreen() || own->presented())) root = own;
    if (root) setHidden(root->frontScreen()->hidesStatusBar());
}
