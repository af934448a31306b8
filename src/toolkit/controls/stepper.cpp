#include "toolkit/controls/stepper.h"

#include "platform/json/json.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/text/text_field.h"
#include "toolkit/view/button.h"
#include "toolkit/view/reading_direction.h"

namespace {

bool isDigits(const QString& text) {
    return std::ranges::all_of(text, [](QChar character) { return character.isDigit(); });
}

// In the digits of any script.
double numberOf(const QString& text) {
    double number = 0;
    for (const QChar digit : text) {
        if (!digit.isDigit()) break;
        number = number * 10 + digit.digitValue();
    }
    return number;
}

}  // namespace

Stepper::Stepper(QRectF frame) : View(frame) {
    setBackground(ControlLook::fill);
    setCornerRadius(9);
    const QPolygonF across{{7, 12}, {17, 12}}, down{{12, 7}, {12, 17}};
    minus_ = addSubview(ControlLook::signButton("StepperMinus", ControlLook::sign({across}),
                                                {this, [this] { setValue(limited(value_ - step_)); }}));
    plus_ = addSubview(ControlLook::signButton("StepperPlus", ControlLook::sign({across, down}),
                                               {this, [this] { setValue(limited(value_ + step_)); }}));

    field_ = addSubview(make<TextField>());
    field_->setIdentifier("StepperField");
    field_->setFont(Font::bold(15));
    field_->setColor(ControlLook::ink);
    field_->setAlignment(Alignment::Center);
    field_->setCornerRadius(6);
    field_->keyboardKind = KeyboardKind::Number;
    field_->shouldChange = [](TextRange, const QString& text) { return isDigits(text); };
    field_->onChange = {this, &Stepper::takeTyped};
    field_->onEnd = {this, &Stepper::showValue};
    field_->onReturn = [](TextInput& field) { field.blur(); };
    setEditable(false);
    showValue();
    enableButtons();
}

void Stepper::setValue(double value) {
    field_->setText(Json(value).toText());
    change(value);
}

void Stepper::setMinimum(double minimum) {
    minimum_ = minimum;
    enableButtons();
}

void Stepper::setMaximum(double maximum) {
    maximum_ = maximum;
    enableButtons();
}

void Stepper::setEditable(bool editable) {
    if (!editable) field_->blur();
    field_->setUserInteraction(editable);
    field_->setBackground(editable ? QColor(Qt::white) : QColor());
}

void Stepper::layoutSubviews() {
    const double side = std::min(std::max(height(), 36.0), width() / 3);
    minus_->setFrame(inReadingDirection({0, 0, side, height()}, *this));
    plus_->setFrame(inReadingDirection({width() - side, 0, side, height()}, *this));
    field_->setFrame(bounds().adjusted(side, 3, -side, -3));
}

double Stepper::limited(double value) const {
    return std::min(std::max(value, minimum_), maximum_);
}

void Stepper::change(double value) {
    if (std::exchange(value_, value) == value) return;
    const Ref<Stepper> self = this;
    enableButtons();
    onValue(value);
}

// A number below the minimum stays in the field: it may be the beginning of a larger one.
void Stepper::takeTyped() {
    const double typed = numberOf(field_->text());
    typed > maximum_ ? setValue(maximum_) : change(limited(typed));
}

void Stepper::showValue() {
    setValue(value_);
}

void Stepper::enableButtons() {
    minus_->setEnabled(value_ > minimum_);
    plus_->setEnabled(value_ < maximum_);
}
