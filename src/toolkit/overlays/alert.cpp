/*
 * Gathers texts, a picture, a field and actions, and turns the actions into buttons only when
 * shown. What stands above the buttons sits in a scroll view, so a long message scrolls while the
 * buttons stay in reach. Layout starts in arrangeCard(), which measures the body and then places
 * the buttons below it. Buttons and the field's return key both end in finish(), which closes the
 * card before the handler runs. Showing and leaving both decide anew which open alert is visible.
 */
#include "toolkit/overlays/alert.h"

#include "platform/core/ratio.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/text_field.h"
#include "toolkit/view/button.h"
#include "toolkit/window/window.h"

namespace {

constexpr double usualWidth = 300;
constexpr double padding = 20;
constexpr double buttonHeight = 44;
constexpr double buttonGap = 8;
// Stays free above the buttons when a long message scrolls.
constexpr double bodyGap = 14;

bool isCancel(const PopupAction& action) {
    return action.style == ActionStyle::Cancel;
}

// Cards of different heights would look out from behind one another, and each would dim the screen further.
void showOnlyTheNewest() {
    // Windows are walked in stack order, and the last open alert found counts as the newest. A
    // closing alert no longer counts as open and is left alone, so its animation can end.
    QList<Ref<Alert>> alerts;
    for (const Ref<Window>& window : Window::stack())
        for (const Ref<View>& view : window->subviews())
            if (const auto alert = view.as<Alert>(); alert && alert->isOpen()) alerts.append(alert);
    for (const Ref<Alert>& alert : std::as_const(alerts)) alert->setHidden(alert != alerts.last());
}

}  // namespace

Ref<Alert> Alert::show(const QString& title, const QString& message, const QString& cancelTitle,
                       const QStringList& otherTitles, Callback<void(int)> onChoice) {
    const auto alert = make<Alert>(title, message);
    if (!cancelTitle.isEmpty()) alert->addCancel(cancelTitle, [onChoice] { onChoice(0); });
    for (int index = 1; index <= otherTitles.size(); ++index)
        alert->addAction(otherTitles[index - 1], [onChoice, index] { onChoice(index); });
    alert->show();
    return alert;
}

Alert::Alert(const QString& title, const QString& message) : Popup(Entrance::Grow), tint_(ControlLook::accent) {
    setIdentifier("Alert");
    body_ = card()->addSubview(make<ScrollView>());
    title_ = body_->addSubview(ControlLook::label(title, Font::bold(17), ControlLook::ink));
    // Without a title the message takes its place: larger and in full ink.
    message_ = body_->addSubview(title.isEmpty() ? ControlLook::label(message, Font(16), ControlLook::ink)
                                                 : ControlLook::label(message, Font(14), ControlLook::quietInk));
}

void Alert::addAction(const QString& title, Callback<> action, ActionStyle style) {
    actions_.append({title, action, style});
}

Ref<TextField> Alert::addField(const QString& text) {
    if (!field_) field_ = body_->addSubview(make<TextField>());
    field_->setIdentifier("AlertField");
    field_->setBorderStyle(TextField::BorderStyle::Rounded);
    field_->setFont(Font(15));
    field_->setText(text);
    field_->onReturn = {this, &Alert::takeFirstAction};
    return field_;
}

void Alert::setContent(const Ref<View>& view) {
    if (content_) content_->removeFromSuperview();
    content_ = body_->addSubview(view);
    // Kept apart from the frame, which arrangeBody() may shrink; scaled from the frame, the view
    // could not grow back in a wider room.
    if (view) contentSize_ = view->size();
}

void Alert::setPicture(const Image& picture, QSizeF size) {
    setContent(picture ? make<ImageView>(QRectF({}, size), picture, ContentMode::Fit) : nullptr);
}

void Alert::show() {
    if (!buttons_.isEmpty()) return;
    if (rounding_) card()->setCornerRadius(*rounding_);
    // Buttons must exist before open(), which lays out the card at once. The newest is chosen
    // after it, since only then does this alert count as open. The focus comes last, because
    // open() blurs the current text input.
    addButtons();
    open();
    showOnlyTheNewest();
    if (field_) field_->focus();
}

// One button at most is filled: the only one, or the only one that goes on.
void Alert::addButtons() {
    // Cancel actions go to the end and the rest keep their order; takeFirstAction() and
    // arrangeButtons() rely on that. OK with Cancel fills OK; Save, Delete and Cancel fill none; a
    // lone Cancel is filled with the tint.
    std::ranges::stable_partition(actions_, std::not_fn(isCancel));
    const bool hasOneWayOn = std::ranges::count_if(actions_, std::not_fn(isCancel)) == 1;
    for (const PopupAction& action : std::as_const(actions_)) {
        const QColor color = action.style == ActionStyle::Destructive ? ControlLook::bad : tint_;
        const bool isFilled = actions_.size() == 1 || (hasOneWayOn && !isCancel(action));
        const QColor quietTitle = isCancel(action) ? ControlLook::ink : color;
        const Ref<Button> button = ControlLook::filledButton(action.title, isFilled ? Qt::white : quietTitle,
                                                             isFilled ? color : ControlLook::fill,
                                                             {this, [this, action] { finish(action.run); }});
        if (rounding_) button->setCornerRadius(*rounding_);
        buttons_.append(card()->addSubview(button));
    }
}

void Alert::takeFirstAction() {
    // The return key takes neither a destructive nor a cancelling action; those need a tap.
    if (!actions_.isEmpty() && actions_.first().style == ActionStyle::Default) finish(actions_.first().run);
}

// An alert without buttons must not lock the app for good.
void Alert::didTapOutside() {
    if (closesOnTapOutside_ || buttons_.isEmpty()) close();
}

void Alert::willLeave() {
    // close() has already marked this alert as not open, so the one below appears while this one
    // fades.
    showOnlyTheNewest();
}

QRectF Alert::arrangeCard(QRectF room) {
    const double wanted = std::max(usualWidth, content_ ? contentSize_.width() + 2 * padding : 0);
    const double width = std::min(wanted, room.width());
    const double inner = width - 2 * padding;
    // The body ends 6 below its last item, so a gap of 14 completes the padding of 20 when there
    // are no buttons. One row of buttons takes 14 + 44 + 20 = 78, and the body gets at most the
    // rest of the room.
    const double below = buttons_.isEmpty() ? bodyGap : bodyGap + buttonsHeight(inner) + padding;

    body_->setContentSize({width, arrangeBody(inner)});
    body_->setFrame({0, 0, width, std::max(0.0, std::min(body_->contentSize().height(), room.height() - below))});
    arrangeButtons({padding, body_->bottom() + bodyGap, inner, buttonsHeight(inner)});
    QRectF frame(0, 0, width, body_->bottom() + below);
    frame.moveCenter(room.center());
    return frame;
}

double Alert::arrangeBody(double width) {
    double bottom = padding + 2;
    if (content_) {
        // Shrinks in proportion but never grows: 400 by 200 in a width of 300 becomes 300 by 150.
        const QSizeF size = contentSize_ * std::min(1.0, ratio(width, contentSize_.width(), 1));
        content_->setFrame({{padding + (width - size.width()) / 2, bottom}, size});
        bottom = content_->bottom() + 16;
    }
    bottom = ControlLook::stack(*title_, padding, bottom, width);
    bottom = ControlLook::stack(*message_, padding, bottom, width, title_->text().isEmpty() ? 0 : 8);
    if (!field_) return bottom + padding - bodyGap;
    field_->setFrame({padding, bottom + 16, width, 40});
    return field_->bottom() + padding - bodyGap;
}

bool Alert::buttonsShareRow(double width) const {
    // Both titles must fit into half a row, 126 each in the usual inner width of 260; otherwise
    // the buttons are stacked.
    return buttons_.size() == 2 && std::ranges::all_of(buttons_, [width](const Ref<Button>& button) {
               return textSize(button->title(), Font::bold(16)).grownBy(button->insets()).width() <=
                      (width - buttonGap) / 2;
           });
}

double Alert::buttonsHeight(double width) const {
    // Three buttons take 3 * 52 - 8 = 148, as no gap follows the last.
    return buttonsShareRow(width) ? buttonHeight : double(buttons_.size()) * (buttonHeight + buttonGap) - buttonGap;
}

// The way back comes last in a column, but first in a row.
void Alert::arrangeButtons(QRectF place) {
    const bool shareRow = buttonsShareRow(place.width());
    const double half = (place.width() - buttonGap) / 2;
    for (int index = 0; index < buttons_.size(); ++index) {
        QRectF frame(place.x(), place.y() + index * (buttonHeight + buttonGap), place.width(), buttonHeight);
        if (shareRow) {
            // A shared row has exactly two buttons, so a cancel button there has index 1. It
            // stands on the left where reading goes from left to right, otherwise on the right.
            const bool comesFirst = index == (isCancel(actions_.last()) ? 1 : 0);
            const bool standsLeft = comesFirst == (direction() == Direction::LeftToRight);
            frame = {standsLeft ? place.left() : place.right() - half, place.y(), half, buttonHeight};
        }
        buttons_[index]->setFrame(frame);
        ControlLook::fitTitle(*buttons_[index], 16);
    }
}
