/*
 * Holds the text and look of an editable field and swaps its own drawing for an editor while it is
 * edited. The field in `edited` is the one being edited; editor_ lives from focus() to
 * finishEditing(). Edits of the customer run through edit(), which asks shouldChange and fires
 * onChange, while setText() goes straight to show(). Handlers can end the editing or release the
 * field, so methods that call them hold a reference and look at the state again afterwards.
 */
#include "toolkit/text/text_input.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QTextBoundaryFinder>
#include <QWidget>

#include "platform/core/per_app.h"
#include "platform/queues/main_queue.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/text_editor.h"
#include "toolkit/touch/touch.h"
#include "toolkit/window/window.h"

namespace {

// Weak, so that being edited does not keep a field alive; current() is then nothing.
PerApp<Weak<TextInput>> edited;

// The caret of an empty field stands where its hint begins.
double roomForCaret(Alignment alignment) {
    // Otherwise the hint moves 2 away from the edge at which the caret stands. draw() passes
    // shownAlignment(), so natural has been resolved by now.
    if (alignment == Alignment::Center) return 0;
    return alignment == Alignment::Right ? -2 : 2;
}

}  // namespace

TextInput::TextInput(QRectF frame) : View(frame) {}

TextInput::~TextInput() {
    // An editor still here means that finishEditing() never ran. The update is posted, to run
    // after the destruction, and captures nothing of the field.
    if (editor_ && edited.exists()) MainQueue::post([] { Keyboard::update(); });
}

void TextInput::setText(const QString& text) {
    // The same text again leaves the caret where it is.
    if (text != text_) show(text, {int(text.size()), 0});
}

void TextInput::setPlaceholder(const QString& placeholder) {
    placeholder_ = placeholder;
    lookDidChange();
}

void TextInput::setFont(const Font& font) {
    font_ = font;
    lookDidChange();
}

void TextInput::setColor(QColor color) {
    color_ = color.isValid() ? color : Qt::black;
    lookDidChange();
}

void TextInput::setAlignment(Alignment alignment) {
    alignment_ = alignment;
    lookDidChange();
}

Alignment TextInput::shownAlignment() const {
    // Justified is treated as natural: the direction decides.
    if (alignment_ != Alignment::Natural && alignment_ != Alignment::Justified) return alignment_;
    return direction() == Direction::RightToLeft ? Alignment::Right : Alignment::Left;
}

void TextInput::setEnabled(bool enabled) {
    // Set before blur(), so that an onEnd handler cannot focus this field again.
    enabled_ = enabled;
    if (!enabled) blur();
}

void TextInput::setInputView(const Ref<View>& view) {
    inputView_ = view;
    if (isEditing()) Keyboard::update();
}

void TextInput::focus() {
    if (!enabled_ || isEditing()) return;
    const Ref<TextInput> alive = this;
    // Not blur(): the keyboard is updated once, at the end, instead of going away between two
    // fields.
    if (const Ref<TextInput> old = current()) old->finishEditing();
    // The old field's onEnd has chosen where the customer goes on.
    if (current()) return;

    *edited = this;
    // isEditing() already holds here, so textRect() leaves room for what shows only during
    // editing.
    editor_ = addSubview(makeEditor());
    lookDidChange();
    editor_->show(text_, {int(text_.size()), 0});
    editor_->widget()->setFocus();
    // Some input methods go on with the word at the caret, and would take the former field's for it. They get no hidden
    // text, but have to know first that it is one.
    QGuiApplication::inputMethod()->update(Qt::ImHints | Qt::ImQueryInput);
    onBegin(*this);
    Keyboard::update();
}

void TextInput::blur() {
    if (!isEditing()) return;
    finishEditing();
    Keyboard::update();
}

// The hook, the composed text with its onChange, and the loss of focus can each end the editing
// from within. The check after each step keeps onEnd from firing twice.
void TextInput::finishEditing() {
    const Ref<TextInput> alive = this;
    willEndEditing();
    if (!isEditing()) return;
    takeComposed();
    if (!isEditing()) return;
    editor_->widget()->clearFocus();
    if (!isEditing()) return;

    *edited = nullptr;
    // Both `edited` and editor_ are empty before the editor goes and onEnd fires, so the handler
    // finds a field at rest and can focus another.
    std::exchange(editor_, nullptr)->removeFromSuperview();
    lookDidChange();
    onEnd(*this);
}

bool TextInput::isEditing() const {
    return edited.exists() && *edited == this;
}

Ref<TextInput> TextInput::current() {
    return edited.exists() ? edited->ref() : nullptr;
}

void TextInput::takeComposed() {
    // Held here because taking the text can end the editing, which empties editor_.
    if (const Ref<TextEditor> editor = editor_) editor->takeComposed();
}

TextRange TextInput::selection() const {
    // Without an editor the caret counts as being at the end, so type() appends.
    return editor_ ? editor_->selection() : TextRange{int(text_.size()), 0};
}

void TextInput::setSelection(TextRange range) {
    if (editor_) editor_->show(text_, range);
}

void TextInput::type(const QString& text) {
    edit(selection(), text);
}

void TextInput::deleteBackward() {
    TextRange range = selection();
    if (range.length == 0) {
        // Deletes a whole visible character: a letter with a combining accent goes at once. At the
        // start there is no boundary before, -1 becomes 0, and edit() turns the empty range down.
        QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, text_);
        characters.setPosition(range.start);
        const int start = int(std::max<qsizetype>(0, characters.toPreviousBoundary()));
        range = {start, range.start - start};
    }
    edit(range, {});
}

void TextInput::paste(const QString& text) {
    type(text);
}

// With "abcd", the range {1, 2} and "X", head is "aX", the text becomes "aXd" and the caret stands
// at 2.
bool TextInput::edit(TextRange range, const QString& text) {
    if (!enabled_ || (range.length == 0 && text.isEmpty())) return false;
    const Ref<TextInput> alive = this;
    if (shouldChange && !shouldChange(range, text)) return false;

    // Goes first, so that the editor can record a step to undo; show() then brings the same text.
    if (editor_) editor_->replace(range, text);
    const QString head = text_.left(range.start) + text;
    show(head + text_.mid(range.end()), {int(head.size()), 0});
    onChange(*this);
    return true;
}

void TextInput::show(const QString& text, TextRange selection) {
    // Set first, since the editor's followers and textDidChange() may read it.
    text_ = text;
    if (editor_) editor_->show(text_, selection);
    textDidChange();
    setNeedsLayout();
    setNeedsDisplay();
}

void TextInput::lookDidChange() {
    if (editor_) editor_->followLook();
    setNeedsLayout();
    setNeedsDisplay();
}

QString TextInput::shownText() const {
    return text_.isEmpty() ? placeholder_ : readableText();
}

// A field that is switched off leaves the finger to the row around it.
void TextInput::touchesBegan(const Touch& touch) {
    if (!enabled_) View::touchesBegan(touch);
}

void TextInput::touchesMoved(const Touch& touch) {
    if (!enabled_) View::touchesMoved(touch);
}

void TextInput::touchesCancelled(const Touch& touch) {
    if (!enabled_) View::touchesCancelled(touch);
}

void TextInput::touchesEnded(const Touch& touch) {
    if (!enabled_) return View::touchesEnded(touch);
    const QPointF point = touch.location(this);
    // A finger that has left the field before lifting does not begin editing.
    if (isEditing() || !pointInside(point)) return;
    const Ref<TextInput> alive = this;
    const QString textBefore = text_;
    focus();
    // The tap places the caret only if onBegin has neither replaced the text nor selected some of
    // it.
    if (editor_ && text_ == textBefore && selection().length == 0) editor_->placeCaret(point - editor_->origin());
}

void TextInput::draw(QPainter& painter) {
    if (!text_.isEmpty()) {
        // During editing the editor shows the text; drawing it here too would double it.
        if (!editor_) drawText(painter, readableText(), color_);
        return;
    }
    // Composed text is not in text_ yet, but would lie over the hint.
    if (editor_ && editor_->isComposing()) return;
    const double shift = editor_ ? roomForCaret(shownAlignment()) : 0;
    painter.translate(shift, 0);
    drawText(painter, placeholder_, placeholderColor_);
    painter.translate(-shift, 0);
}

void TextInput::layoutSubviews() {
    View::layoutSubviews();
    if (editor_) editor_->setFrame(textRect());
}

void TextInput::didMoveToWindow() {
    View::didMoveToWindow();
    // Out of a window nothing can be edited; blur() does nothing for a field at rest.
    if (!window()) blur();
}

void View::endEditing() {
    // Leaves a field alone that is edited elsewhere, outside this view.
    if (const Ref<TextInput> input = TextInput::current(); input && input->isInside(this)) input->blur();
}
