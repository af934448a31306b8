/*
 * Brings the device's status bar flag in line with what the front screen wants.
 */
#include "toolkit/view/status_bar.h"

#include "platform/device/device.h"
#include "toolkit/view/phone_screen.h"
#include "toolkit/view/view_controller.h"
#include "toolkit/view/window.h"

bool StatusBar::isHidden() {
    return Device::current().statusBarHidden;
}

void StatusBar::setHidden(bool hidden) {
    // The flag is stored before the change is announced, and setting the same value again
    // announces nothing.
    if (std::exchange(Device::current().statusBarHidden, hidden) != hidden) PhoneScreen::deviceChanged();
}

void StatusBar::update() {
    Ref<ViewController> root;
    // The last window that qualifies wins; when none does, the flag stays as it was.
    for (const Ref<Window>& window : Window::all())
        if (const Ref<ViewController> own = window->root(); own && (own->fillsScreen() || own->presented())) root = own;
    if (root) setHidden(root->frontScreen()->hidesStatusBar());
}
