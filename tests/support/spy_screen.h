/*
 * Keeps a record of a screen's appearance callbacks in the order they arrive, so that a test can
 * compare the whole sequence as one string.
 */
#pragma once

#include "ui/base/kelb_view_controller.h"

// A base screen that writes down its appearances.
class SpyScreen : public KelbViewController {
public:
    void viewWillAppear(bool animated) override {
        KelbViewController::viewWillAppear(animated);
        steps_.append("willAppear");
    }
    void viewDidAppear(bool animated) override {
        KelbViewController::viewDidAppear(animated);
        steps_.append("didAppear");
    }
    void viewWillDisappear(bool) override { steps_.append("willDisappear"); }
    void viewDidDisappear(bool) override { steps_.append("didDisappear"); }

    // Since the last call.
    QString steps() { return std::exchange(steps_, {}).join(' '); }

private:
    // Showing a screen and then leaving it gives "willAppear didAppear willDisappear
    // didDisappear".
    QStringList steps_;
};
