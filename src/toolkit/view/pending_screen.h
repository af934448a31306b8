#pragma once

#include "toolkit/view/view_controller.h"

class NavigationBar;

// Stands in for a screen that is not built yet: a titled page that can be left again.
class PendingScreen : public ViewController {
public:
    // A derived class needs no name: it has its own.
    explicit PendingScreen(const QString& className = {});

    QString className() const override;
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;

private:
    bool canBePopped() const;
    void goBack();

    QString className_;
    Ref<NavigationBar> bar_;
};
