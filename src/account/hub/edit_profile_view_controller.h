#pragma once

#include "ui/base/kelb_flows_view_controller.h"

class CountrySelectView;
class ImagePicker;
class TextField;

// The customer's portrait, nickname and country. A new portrait is uploaded at once, the rest with "Save".
class EditProfileViewController : public KelbFlowsViewController {
public:
    void viewDidLoad() override;
    bool isHalfWritten() const override;

private:
    void drawPortrait();
    void drawForm(const Json& profile);
    void tapPortrait();
    void pickPortrait(const Ref<ImagePicker>& picker);
    Json fields() const;
    void save();

    Ref<TextField> nickname_;
    Ref<CountrySelectView> country_;
    // The fields as the shop gave them.
    Json untouched_;
};
