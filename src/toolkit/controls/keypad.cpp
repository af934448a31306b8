/*
 * Builds a grid of keys, three columns by four rows, that act on the field being edited. The keys
 * share one path: `addKey` looks up the current field at the tap and passes it to the key's
 * action. Frames come from `cell` at each layout, so the keys follow the size of the pad.
 */
#include "toolkit/controls/keypad.h"

#include <QPainter>

#include "platform/device/device.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/text/text_input.h"
#include "toolkit/view/button.h"

namespace {

constexpr double gap = 6;

Image deleteSign() {
    return Image::draw({26, 20}, Device::current().drawingScale(), [](QPainter& painter) {
        painter.setPen(QPen(ControlLook::ink, 1.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.drawPolygon(QPolygonF({{1, 10}, {8, 2}, {24, 2}, {24, 18}, {8, 18}}));
        painter.drawLine(QPointF(12, 7), QPointF(18, 13));
        painter.drawLine(QPointF(12, 13), QPointF(18, 7));
    });
}

}  // namespace

Keypad::Keypad(Keys keys) : View({0, 0, Device::current().screenSize().width(), 216}) {
    // Added in ascending order, because the layout uses the digit as its index in `digits_`.
    for (int digit = 0; digit <= 9; ++digit) digits_.append(addCharacterKey(QString::number(digit)));
    if (keys == Keys::WithDecimalPoint) point_ = addCharacterKey(".");

    function_ = addKey("KeypadFunction", {this, [this](TextInput& input) {
                                              // The handler is read at the press, so it may be set
                                              // after the pad was made.
                                              onFunction(input);
                                              input.blur();
                                          }});
    function_->setTitleColor(ControlLook::accent);
    function_->setFont(Font::bold(17));
    function_->setInsets({2, 0, 2, 0});

    delete_ = addKey("KeypadDelete", [](TextInput& input) { input.deleteBackward(); });
    delete_->setImage(deleteSign());
}

void Keypad::setFunctionTitle(const QString& title) {
    function_->setTitle(title);
    setNeedsLayout();
}

void Keypad::layoutSubviews() {
    // Digit 5 lands in row 1, column 1, counted from 0.
    for (int digit = 1; digit <= 9; ++digit) digits_[digit]->setFrame(cell((digit - 1) / 3, (digit - 1) % 3));
    digits_[0]->setFrame(cell(3, 1));
    function_->setFrame(cell(3, 0));
    delete_->setFrame(cell(3, 2));
    if (point_) {
        const double half = (delete_->width() - gap) / 2;
        // The point shares the cell of the delete key: of 120, each gets 57 with a gap of 6
        // between. The point comes first, as it needs the delete key's full frame.
        point_->setFrame(delete_->frame().adjusted(0, 0, -half - gap, 0));
        delete_->setFrame(delete_->frame().adjusted(half + gap, 0, 0, 0));
    }
    // After the frames, since the title has to fit the final width of its key.
    ControlLook::fitTitle(*function_, 17, 8);
}

Ref<Button> Keypad::addKey(const QString& identifier, Callback<void(TextInput&)> press) {
    const Ref<Button> key = addSubview(make<Button>());
    key->setIdentifier(identifier);
    key->setCornerRadius(8);
    key->setClips(true);
    key->setBackgroundImage(Image::filled(QColor(0xcf, 0xd2, 0xd9)), Button::Look::Highlighted);
    key->onTap([press] {
        // Without a field being edited, a tap does nothing.
        if (const Ref<TextInput> input = TextInput::current()) press(*input);
    });
    return key;
}

Ref<Button> Keypad::addCharacterKey(const QString& character) {
    const Ref<Button> key = addKey("Keypad" + character, [character](TextInput& input) { input.type(character); });
    key->setBackground(Qt::white);
    key->setTitle(character);
    key->setTitleColor(ControlLook::ink);
    key->setFont(Font(24));
    return key;
}

QRectF Keypad::cell(int row, int column) const {
    // A width of 360 gives steps of 118 and keys 112 wide at 6, 124 and 242, which leaves a gap of
    // 6 at the right as well.
    const QSizeF step((width() - gap) / 3, (height() - gap) / 4);
    return {gap + column * step.width(), gap + row * step.height(), step.width() - gap, step.height() - gap};
}
