/*
 * Follows the keyboard and the edited field: a change measures how much of the view is covered,
 * reserves that space at the bottom and scrolls the field into it. When nothing is covered any
 * more, the space goes.
 */
#include "toolkit/controls/keyboard_scroll_view.h"

#include "toolkit/text/keyboard.h"
#include "toolkit/text/text_input.h"
#include "toolkit/touch/touch.h"

namespace {
constexpr double roomAroundField = 20;
}

KeyboardScrollView::KeyboardScrollView(QRectF frame) : ScrollView(frame) {
    Keyboard::onFieldChange().add(this, &KeyboardScrollView::makeRoom);
}

void KeyboardScrollView::fitContent() {
    QSizeF size(0, 0);
    for (const auto& child : subviews()) size = size.expandedTo({child->right(), child->bottom()});
    // A form never scrolls sideways.
    setContentSize({std::min(size.width(), width()), size.height()});
}

Ref<View> KeyboardScrollView::editedField() {
    const auto field = TextInput::current();
    return field && field->isInside(this) ? field : nullptr;
}

void KeyboardScrollView::makeRoom() {
    const bool isCovered = Keyboard::isShowing() && editedField();
    // With the bottom at 700 and the keyboard's top at 450, 250 are covered and 270 get reserved.
    const double covered = isCovered ? bounds().bottom() - fromScreen(Keyboard::frame().topLeft(), this).y() : 0;
    if (covered <= 0) {
        reserve(this, {});
        // Only after room was made, so that other changes of field leave the scroll position
        // alone.
        if (std::exchange(hasMadeRoom_, false)) returnToEdges(true);
        return;
    }
    // A content size that was set before is kept.
    if (contentSize().height() <= 0) fitContent();
    reserve(this, {0, 0, 0, covered + roomAroundField});
    hasMadeRoom_ = true;
    showField();
}

void KeyboardScrollView::showField() {
    const auto field = editedField();
    if (!field) return;
    const QRectF frame = field->convert(field->bounds(), this);
    animate(Keyboard::slideSeconds, [&] { scrollRectToVisible(frame.adjusted(0, -roomAroundField, 0, 0), false); });
}
