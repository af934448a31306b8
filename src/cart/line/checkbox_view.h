#pragma once

#include "toolkit/view/view.h"

// The round tick in the middle of a larger area that takes the tap. It starts off.
class CheckboxView : public View {
public:
    explicit CheckboxView(QRectF frame);

    bool isOn() const { return selected_; }
    void setOn(bool on);
    // What a tap does.
    void setOnThenFireCallback();
    void resetToPreviouse() { setOn(!selected_); }
    // A disabled box ignores taps but looks the same.
    void setDisabled(bool disabled) { isDisabled_ = disabled; }

    Callback<void(bool on)> onChange;

protected:
    void layoutSubviews() override;

private:
    Ref<View> circle_;
    Ref<Label> mark_;
    bool selected_ = false;
    bool isDisabled_ = false;
};
