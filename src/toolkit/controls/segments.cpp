#include "toolkit/controls/segments.h"

#include "toolkit/controls/control_look.h"
#include "toolkit/motion/animation.h"
#include "toolkit/view/button.h"
#include "toolkit/view/reading_direction.h"

Segments::Segments(const QStringList& texts, QRectF frame) : View(frame) {
    setBackground(QColor(0xea, 0xea, 0xef));
    setCornerRadius(9);
    thumb_ = addSubview(make<View>());
    thumb_->setBackground(Qt::white);
    thumb_->setCornerRadius(7);
    thumb_->setShadow({.offset = {0, 1}, .radius = 2, .opacity = 0.12});
    for (const QString& text : texts) {
        const Callback<> tap(this, [this, index = count()] { didTap(index); });
        buttons_.append(addSubview(ControlLook::button(text, Font::bold(13), ControlLook::quietInk, tap)));
        buttons_.last()->setInsets({6, 0, 6, 0});
    }
    setTint(ControlLook::ink);
}

void Segments::setSelectedIndex(int index) {
    selected_ = index >= 0 && index < count() ? index : -1;
    setNeedsLayout();
}

void Segments::setTint(QColor tint) {
    for (const Ref<Button>& button : std::as_const(buttons_)) button->setTitleColor(tint, Button::Look::Selected);
}

void Segments::layoutSubviews() {
    thumb_->setHidden(selected_ < 0);
    for (int index = 0; index < count(); ++index) {
        const Ref<Button> button = buttons_[index];
        button->setFrame(inReadingDirection({index * width() / count(), 0, width() / count(), height()}, *this));
        button->setSelected(index == selected_);
        if (index == selected_) thumb_->setFrame(button->frame().adjusted(2, 2, -2, -2));
    }
    ControlLook::fitTitles(buttons_, 13, 9);
}

void Segments::didTap(int index) {
    if (index == selected_) return;
    const double seconds = selected_ < 0 ? 0 : ControlLook::changeSeconds;
    setSelectedIndex(index);
    animate(seconds, [this] { layoutIfNeeded(); });
    onChange(index);
}
