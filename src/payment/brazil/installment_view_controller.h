#pragma once

#include "ui/base/kelb_view_controller.h"

// One way to split a payment. The amounts are formatted.
struct InstallmentOption {
    // One payment, where the shop names no number.
    int count() const { return json.safeString("nper").isEmpty() ? 1 : json.intValueForKey("nper"); }
    QString division() const { return json.safeString("division"); }
    QString total() const { return json.safeString("total").isEmpty() ? division() : json.safeString("total"); }
    // "3 de R$41,20"
    QString text() const { return json.safeString("nper") + " de " + division(); }

    Json json;
};

// The sheet in which the customer picks the number of instalments.
class InstallmentViewController : public KelbViewController {
public:
    InstallmentViewController(const Json& source, int defaultCheck) : source_(source), defaultCheck_(defaultCheck) {}

    void viewDidLoad() override;
    void drawTopNaviBar() override {}
    // 0 without options.
    double dialogHeight() const;

    // Before the sheet closes.
    Callback<void(int index)> onChoose;

private:
    void drawHeader();
    void drawRow(View& list, int index);
    void choseItem(int index);
    void close();

    const Json source_;
    const int defaultCheck_;
};
