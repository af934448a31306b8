/*
 * Turns the device if the root screen agrees, and takes the root and the screens presented above
 * it through the steps of a rotation, before, inside and after one animation.
 */
#include "toolkit/screens/rotation.h"

#include "platform/device/device.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/window/phone_screen.h"
#include "toolkit/window/window.h"

namespace {

constexpr double turnSeconds = 0.3;

}  // namespace

bool turnDevice(bool toLandscape) {
    if (Device::current().isLandscape() == toLandscape) return true;
    const Ref<Window> window = Window::app();
    const Ref<ViewController> root = window ? window->root() : nullptr;
    // Turning back to portrait needs just mayRotate().
    if (!root || !root->mayRotate() || (toLandscape && root->orientations() == ViewController::PortraitOnly))
        return false;

    QList<Ref<ViewController>> screens;
    // Listed once, so that the same screens get all three steps even if one is dismissed
    // meanwhile.
    for (Ref<ViewController> screen = root; screen; screen = screen->presented()) screens.append(screen);
    for (const auto& screen : screens) screen->willRotate(toLandscape, turnSeconds);
    const auto takeNewSizes = [&] {
        Device::current().orientation = toLandscape ? Device::Orientation::Landscape : Device::Orientation::Portrait;
        PhoneScreen::deviceChanged();
        // Laying out here makes the new sizes part of the animation.
        window->layoutIfNeeded();
        for (const auto& screen : screens) screen->willAnimateRotation(toLandscape, turnSeconds);
    };
    animate(turnSeconds, takeNewSizes, [screens] {
        for (const auto& screen : screens) screen->didRotate();
    });
    return true;
}
