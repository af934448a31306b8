/*
 * Wraps a Button whose selected state is the only record of whether the box is ticked. A press
 * reaches checkboxSelected(), which flips that state and reports it through onChange.
 */
#include "ui/widgets/check_box.h"

#include <QPainter>

#include "platform/device/device.h"
#include "toolkit/view/button.h"

namespace {

Image darkened(const Image& image, QRectF bounds) {
    return Image::draw(bounds.size(), Device::current().drawingScale(), [&](QPainter& painter) {
        image.paint(painter, bounds);
        // SourceAtop paints only where the picture has pixels, so its transparent parts stay
        // clear.
        painter.setCompositionMode(QPainter::CompositionMode_SourceAtop);
        painter.fillRect(bounds, QColor(0, 0, 0, 64));
    });
}

}  // namespace

Ref<CheckBox> CheckBox::withFrameGreen(QRectF frame) {
    return make<CheckBox>(frame, "icn_checkedGreen.png");
}

CheckBox::CheckBox(QRectF frame, const QString& checkedImage) : View(frame) {
    button_ = addSubview(make<Button>(bounds()));
    button_->setBackgroundImage(Image::named("icn_unchecked.png"));
    button_->setBackgroundImage(Image::named(checkedImage), Button::Look::Selected);
    button_->setBackgroundImage(darkened(Image::named(checkedImage), bounds()), Button::Look::Highlighted);
    // Bound to the press, not the release, so the box flips at once.
    button_->onDown = {this, &CheckBox::checkboxSelected};
}

bool CheckBox::isOn() const {
    return button_->selected();
}

void CheckBox::setOn(bool on) {
    button_->setSelected(on);
}

void CheckBox::setOnAndFireCallback(bool on) {
    // Keeps the box alive to the end of the call, even if onChange drops the last other reference.
    // The state is set first, so a handler that asks isOn() gets the new value.
    const Ref<CheckBox> alive = this;
    setOn(on);
    onChange(on);
}

void CheckBox::checkboxSelected() {
    setOnAndFireCallback(!isOn());
}
