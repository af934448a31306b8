#pragma once

#include "toolkit/screens/view_controller.h"

// An empty screen that answers to any class name, for tests that only need something on the stack.
class BlankScreen : public ViewController {
public:
    explicit BlankScreen(const QString& className = "BlankScreen") : className_(className) {}

    QString className() const override { return className_; }
    void viewDidLoad() override { view()->setBackground(Qt::white); }

private:
    const QString className_;
};
