#pragma once

#include "platform/core/callback.h"
#include "toolkit/pictures/image.h"

class NativeWindow;
class QWidget;

// The phone's screen: all windows and the status bar, in one Qt window or without any.
class PhoneScreen {
public:
    // Shows the Qt window unless it is there, and answers it. Its coordinates are the screen's points.
    static QWidget& open();
    // Null until open(). Hosting a widget opens it too.
    static QWidget* native();

    static QRectF bounds();
    // After a change of the status bar, or of the device's size, orientation or scale.
    static void deviceChanged();
    // A window came, went or changed its level.
    static void windowsChanged();

    // Lays out and paints in a later turn; every change to a view in a shown window asks for that.
    static void setNeedsUpdate();
    // The same at once. Without the Qt window nothing is painted.
    static void update();
    // Runs work during which nobody looks: views are laid out and widgets placed, but only the last frame is painted.
    static void skipFrames(const Callback<>& during);

    // The whole screen, painted afresh, hosted widgets included.
    static Image picture(double scale);
    // Paints what has changed since the last time, also without the Qt window, and answers the lowest canvas.
    static const QImage& paintChanges();

private:
    friend class HostView;

    static NativeWindow& nativeWindow();
};
