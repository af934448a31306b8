#pragma once

#include "platform/core/listeners.h"
#include "toolkit/view/view.h"

class Button;
class TextField;

// A number between a minus and a plus. The customer's changes stay within the limits; those from code need not.
class Stepper : public View {
public:
    explicit Stepper(QRectF frame = {0, 0, 130, 34});

    double value() const { return value_; }
    void setValue(double value);
    // New limits leave the value.
    double minimum() const { return minimum_; }
    void setMinimum(double minimum);
    double maximum() const { return maximum_; }
    void setMaximum(double maximum);
    void setStep(double step) { step_ = step; }
    // Yes: a whole number can be typed. It counts from the first digit on.
    void setEditable(bool editable);
    Ref<TextField> field() const { return field_; }

    // Every change of the value, also from code.
    Listeners<double> onValue;

protected:
    void layoutSubviews() override;

private:
    double limited(double value) const;
    void change(double value);
    void takeTyped();
    void showValue();
    void enableButtons();

    Ref<Button> minus_, plus_;
    Ref<TextField> field_;
    double value_ = 0, minimum_ = 0, maximum_ = 100, step_ = 1;
};
