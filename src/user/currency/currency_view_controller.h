#pragma once

#include "app/net/kelb_currency.h"
#include "ui/base/kelb_view_controller.h"

// The shop's currencies as a grid of boxes; a tap changes to one and returns to the home screen.
class CurrencyViewController : public KelbViewController {
public:
    // A picker that announces the change and goes back just one screen.
    static Ref<CurrencyViewController> initWithShopcart();

    void viewDidLoad() override;

private:
    void drawIt(const Json& rows);
    void drawHeader();
    Ref<View> makeBox(const KelbCurrency& currency, int index);
    void checkBox(const Ref<View>& box);
    void tapCurrencyBox(Recognizer& tap);
    void changeDone();

    bool isFromShopcart_ = false;
    Ref<View> lastCheckedBox_;
};
