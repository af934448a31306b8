#pragma once

#include "toolkit/view/view.h"

class Button;

// A check box drawn with two pictures. It flips as the finger comes down.
class CheckBox : public View {
public:
    static Ref<CheckBox> withFrameGreen(QRectF frame);

    explicit CheckBox(QRectF frame, const QString& checkedImage = "icn_checked.png");

    bool isOn() const;
    // Tells nobody.
    void setOn(bool on);
    // Tells also when nothing changes.
    void setOnAndFireCallback(bool on);

    Callback<void(bool on)> onChange;

private:
    void checkboxSelected();

    Ref<Button> button_;
};
