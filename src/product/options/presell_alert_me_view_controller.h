#pragma once

#include "toolkit/overlays/form_sheet.h"
#include "ui/base/kelb_view_controller.h"

// The form in which a customer asks to be told when an announced product goes on sale.
class PresellAlertMeViewController : public KelbViewController {
public:
    // In a sheet of that width in the middle of the screen.
    static void open(const Json& product, double width, FormSheet::Entrance entrance);

    explicit PresellAlertMeViewController(const Json& product);
    void viewDidLoad() override;

    double getTotalHeight();

private:
    void tapSubmit();

    QString prodId_, prodName_;
    Ref<TextField> usermail_;
    double totalHeight_ = 0;
};
