/*
 * Draws and lays out a one-line input with an optional border, a view at its start, a clear button
 * and bullets for a secure text. textRect() is the room these leave: the base puts the editor
 * there and drawText() draws there, so the text keeps its place when editing begins. The setters
 * end in lookDidChange(), which brings editor, layout and drawing up to date.
 */
#include "toolkit/text/text_field.h"

#include <QPainter>

#include "toolkit/text/form.h"
#include "toolkit/text/text_editor.h"
#include "toolkit/text/text_layout.h"
#include "toolkit/touch/touch.h"
#include "toolkit/view/reading_direction.h"

namespace {

constexpr double borderInset = 7;
// The strip that takes the finger, as high as the field; the disc drawn in its middle is only 15
// across.
constexpr double clearButtonWidth = 28;

void drawRoundedBorder(QPainter& painter, QRectF bounds, QColor fill) {
    // The outline is moved in by half its pen's width, so that it is not cut off at the bounds:
    // 100 wide, it runs from 0.5 to 99.5.
    painter.setPen(QPen(QColor(0xd8, 0xd8, 0xdd), 1));
    painter.setBrush(fill.isValid() ? fill : Qt::white);
    painter.drawRoundedRect(bounds.adjusted(0.5, 0.5, -0.5, -0.5), 6, 6);
}

void drawClearButton(QPainter& painter, QPointF middle) {
    constexpr double arm = 2.6;
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(0xc4, 0xc4, 0xca));
    painter.drawEllipse(middle, 7.5, 7.5);
    painter.setPen(QPen(Qt::white, 1.4, Qt::SolidLine, Qt::RoundCap));
    painter.drawLine(middle + QPointF(-arm, -arm), middle + QPointF(arm, arm));
    painter.drawLine(middle + QPointF(-arm, arm), middle + QPointF(arm, -arm));
}

}  // namespace

TextField::TextField(QRectF frame) : TextInput(frame) {}

void TextField::setBorderStyle(BorderStyle style) {
    borderStyle_ = style;
    lookDidChange();
}

void TextField::setLeftView(const Ref<View>& view) {
    if (leftView_) leftView_->removeFromSuperview();
    leftView_ = addSubview(view);
    lookDidChange();
}

void TextField::setClearButton(ClearButton mode) {
    clearButton_ = mode;
    lookDidChange();
}

void TextField::setSecure(bool secure) {
    secure_ = secure;
    lookDidChange();
}

void TextField::paste(const QString& text) {
    // A run of breaks counts as one, and those at the ends vanish: "\na\r\n\nb" becomes "a b".
    static const QRegularExpression lineBreaks(R"(\R+)");
    TextInput::paste(text.split(lineBreaks, Qt::SkipEmptyParts).join(' '));
}

void TextField::pressReturn() {
    // The handler may drop the last other reference to the field.
    const Ref<TextField> alive = this;
    onReturn ? onReturn(*this) : Form::goOn(*this);
}

// The wider of border inset and left view counts, not their sum. Rounded, 200 wide, with a left
// view of 30 and the button showing: the text starts at 30 and is 142 wide.
QRectF TextField::textRect() const {
    const double inset = borderStyle_ == BorderStyle::Rounded ? borderInset : 0;
    const double start = std::max(inset, leftView_ ? leftView_->width() : 0);
    const double end = std::max(inset, clearButtonRect().width());
    return inReadingDirection({start, 0, std::max(0.0, width() - start - end), height()}, *this);
}

QRectF TextField::clearButtonRect() const {
    // The button comes and goes with editing and with the first character, and textRect() changes
    // with it.
    if (clearButton_ == ClearButton::Never || !isEditing() || text().isEmpty()) return {};
    return inReadingDirection({width() - clearButtonWidth, 0, clearButtonWidth, height()}, *this);
}

// What is still being composed becomes text under the finger, and with it the button may appear there.
void TextField::touchesBegan(const Touch& touch) {
    isClearing_ = clearButtonRect().contains(touch.location(this));
    TextInput::touchesBegan(touch);
}

void TextField::touchesEnded(const Touch& touch) {
    // The touch must begin and end on the button. Clearing is an edit of the customer, so
    // shouldChange can refuse it.
    if (isClearing_ && clearButtonRect().contains(touch.location(this)))
        edit({0, int(text().size())}, {});
    else
        TextInput::touchesEnded(touch);
}

void TextField::draw(QPainter& painter) {
    painter.setRenderHint(QPainter::Antialiasing);
    // The border fills the whole field and has to come before button and text.
    if (borderStyle_ == BorderStyle::Rounded) drawRoundedBorder(painter, bounds(), background());
    if (const QRectF button = clearButtonRect(); !button.isEmpty()) drawClearButton(painter, button.center());
    TextInput::draw(painter);
}

void TextField::layoutSubviews() {
    if (leftView_)
        leftView_->setFrame(inReadingDirection({{0, (height() - leftView_->height()) / 2}, leftView_->size()}, *this));
    TextInput::layoutSubviews();
}

Ref<TextEditor> TextField::makeEditor() {
    // The editor gets a way to ask for secure(), not its present value, since that can change
    // during editing.
    return TextEditor::forOneLine(*this, {this, &TextField::secure});
}

void TextField::drawText(QPainter& painter, const QString& text, QColor color) {
    const QRectF rect = textRect();
    if (rect.isEmpty()) return;
    TextLayout(RichText(text), font(), {.size = {rect.width(), 0}, .lines = 1})
        .draw(painter, rect, shownAlignment(), color);
}

QString TextField::readableText() const {
    // One bullet for each UTF-16 unit, so that the length stays that of text().
    return secure_ ? QString(text().size(), TextEditor::bullet) : text();
}
