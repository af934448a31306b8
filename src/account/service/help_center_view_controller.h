#pragma once

#include "ui/base/kelb_view_controller.h"

// The menu of the help pages that ship with the app, and the way to the contact form.
class HelpCenterViewController : public KelbViewController {
public:
    void viewDidLoad() override;

private:
    void addGrayRow(const QString& title);
    Ref<Label> createJumpMenu(const QString& title, const Action& action);
    void viewInLocalHtml(const QString& name);
    void doContactUs();

    Ref<ScrollView> scrollView_;
    double lastY_ = 0;
};
