#pragma once

#include "ui/base/kelb_flows_view_controller.h"

class HtmlLabel;
class TextInput;

// The form for a question to the shop, which may be about one order, above the other ways to reach it.
class ContactUsViewController : public KelbFlowsViewController {
public:
    explicit ContactUsViewController(const Json& order = {});

    void viewDidLoad() override;
    bool isHalfWritten() const override;

    // What a message says about the device.
    static QString getEquipmentCarrier();

private:
    void drawPrompt();
    void showPrompt(const QString& html);
    void drawForm();
    void drawThanks();
    void submitMessage();
    void continueShop();

    const Json order_;
    Ref<HtmlLabel> prompt_;
    Ref<TextInput> topic_, message_, mail_;
};
