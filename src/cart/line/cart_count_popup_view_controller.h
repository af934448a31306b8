#pragma once

#include "ui/base/kelb_view_controller.h"

// The small sheet in which a quantity is typed.
class CartCountPopupViewController : public KelbViewController {
public:
    static QSizeF getCalSize() { return {200, 120}; }

    // `onTyped` gets the text as it is, after OK has closed the sheet.
    CartCountPopupViewController(int defaultCount, const Callback<void(const QString&)>& onTyped)
        : defaultCount_(defaultCount), onTyped_(onTyped) {}

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

    void tapOK();
    bool isTapedOK() const { return isTapedOK_; }

private:
    const int defaultCount_;
    const Callback<void(const QString&)> onTyped_;
    Ref<TextField> field_;
    bool isTapedOK_ = false;
};
