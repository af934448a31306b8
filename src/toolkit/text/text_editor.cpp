#include "toolkit/text/text_editor.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>
#include <QProxyStyle>
#include <QScopedValueRollback>
#include <QTextBlock>
#include <QTextEdit>

#include "platform/core/per_app.h"
#include "platform/device/pasteboard.h"
#include "platform/queues/clock.h"
#include "toolkit/text/compose_keys.h"
#include "toolkit/text/form.h"
#include "toolkit/text/text_input.h"
#include "toolkit/text/text_layout.h"

namespace {

const QColor selectionColor(0xb8, 0xd8, 0xff);

struct Replacement {
    TextRange range;
    QString text;
};

// Among equal characters only the selection before and the caret after tell where the change was made.
Replacement difference(const QString& before, TextRange selected, const QString& after, int caret) {
    const qsizetype shorter = std::min(before.size(), after.size());
    qsizetype tail = 0;
    while (tail < std::min(shorter, after.size() - caret) && before.rbegin()[tail] == after.rbegin()[tail]) ++tail;
    qsizetype head = 0;
    while (head < std::min<qsizetype>(shorter - tail, selected.start) && before[head] == after[head]) ++head;
    return {{int(head), int(before.size() - tail - head)}, after.mid(head, after.size() - tail - head)};
}

// What was still being composed at a tap, and is text by now. Many input methods hand it over as well: at once, or a
// moment later, to whichever field is edited by then.
class TakenText {
public:
    void set(const QString& text) {
        text_ = text;
        end_ = Clock::monotonic() + mostSecondsOnTheWay;
    }

    // Yes once at most, and never for what was composed anew: she may write the same again.
    bool isHandedOverAgainBy(const QInputMethodEvent& event) {
        if (!event.preeditString().isEmpty() || Clock::monotonic() > end_) text_.clear();
        if (text_.isEmpty() || event.commitString() != text_) return false;
        text_.clear();
        return true;
    }

private:
    static constexpr double mostSecondsOnTheWay = 5;

    QString text_;
    double end_ = 0;
};

PerApp<TakenText> taken;

Qt::Alignment qtAlignment(Alignment alignment) {
    if (alignment == Alignment::Center) return Qt::AlignHCenter;
    return Qt::AlignAbsolute | (alignment == Alignment::Right ? Qt::AlignRight : Qt::AlignLeft);
}

Qt::InputMethodHints hintsFor(const TextInput& input) {
    switch (input.keyboardKind) {
        case KeyboardKind::Number: return Qt::ImhDigitsOnly;
        case KeyboardKind::Decimal: return Qt::ImhFormattedNumbersOnly;
        case KeyboardKind::Email: return Qt::ImhEmailCharactersOnly | Qt::ImhNoAutoUppercase;
        case KeyboardKind::Phone: return Qt::ImhDialableCharactersOnly;
        case KeyboardKind::Default: break;
    }
    if (input.capitals == Capitals::All) return Qt::ImhPreferUppercase;
    return input.capitals == Capitals::None ? Qt::ImhNoAutoUppercase : Qt::ImhNone;
}

class BulletStyle : public QProxyStyle {
public:
    explicit BulletStyle(QWidget& editor) { setParent(&editor); }

    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* data) const override {
        return hint == SH_LineEdit_PasswordCharacter ? TextEditor::bullet.unicode()
                                                     : QProxyStyle::styleHint(hint, option, widget, data);
    }
};

class LineEditor : public TextEditor {
public:
    LineEditor(TextInput& input, Callback<bool()> isSecure) : TextEditor(input), isSecure_(isSecure) {
        host(new QLineEdit);
        editor().setStyle(new BulletStyle(editor()));
        editor().setFrame(false);
        editor().setMaxLength(std::numeric_limits<int>::max());
        QObject::connect(&editor(), &QLineEdit::textChanged, Callback<>(this, &LineEditor::keepTextInPlace));
        // Not textEdited, which is silent when undo empties a hidden text.
        QObject::connect(&editor(), &QLineEdit::textChanged, Callback<>(this, &LineEditor::offerChange));
    }

    TextRange selection() const override {
        if (!editor().hasSelectedText()) return {editor().cursorPosition(), 0};
        return {editor().selectionStart(), editor().selectionLength()};
    }

    void setFrame(QRectF frame) override {
        TextEditor::setFrame(frame);
        keepTextInPlace();
    }

private:
    QLineEdit& editor() const { return *static_cast<QLineEdit*>(widget()); }
    QString text() const override { return editor().text(); }
    void setText(const QString& text) override { editor().setText(text); }

    void insert(const QString& text) override {
        editor().insert(text);
        beginUndoStep();
    }

    int positionAt(QPoint point) const override {
        // Only when it paints does Qt find out where a text begins that does not stand on the left, and it scrolls to
        // the caret. The customer has tapped on a text that shows its beginning.
        editor().home(false);
        QImage unseen(1, 1, QImage::Format_ARGB32_Premultiplied);
        editor().render(&unseen, {}, unseen.rect());
        return editor().cursorPositionAt(point);
    }

    void setSelection(TextRange range) override {
        beginUndoStep();
        editor().setCursorPosition(range.start);
        if (range.length > 0) editor().setSelection(range.start, range.length);
    }

    void setLook(const TextInput& input, Qt::Alignment alignment) override {
        const auto echoMode = isSecure_() ? QLineEdit::Password : QLineEdit::Normal;
        if (echoMode != editor().echoMode()) {
            editor().setEchoMode(echoMode);
            // Qt keeps some input methods away from hidden texts, and does not ask again by itself.
            QGuiApplication::inputMethod()->update(Qt::ImEnabled);
        }
        if (!isSecure_()) editor().setInputMethodHints(hintsFor(input));
        editor().setAlignment(alignment | Qt::AlignVCenter);
        keepTextInPlace();
    }

    // Qt begins one where the caret moves.
    void beginUndoStep() {
        const int caret = editor().cursorPosition();
        editor().home(false);
        editor().setCursorPosition(caret);
    }

    // The text would jump when editing begins: Qt keeps two points free on either side, has a baseline of its own, and
    // lifts a script whose font is taller than the first one, as the Arabic is, by half the difference.
    void keepTextInPlace() {
        const QFontMetrics metrics = editor().fontMetrics();
        const int taller = std::max(0, metrics.boundingRect(editor().text()).height() - metrics.height());
        const double belowMiddle = TextLayout::baselineFactor - TextLayout::lineFactor / 2;
        const double ourBaseline = height() / 2 + belowMiddle * editor().font().pixelSize();
        const int lineTop = (editor().height() - metrics.height() + 1) / 2;
        const int shift = qRound(ourBaseline - lineTop - QFontMetricsF(metrics).ascent());
        editor().setTextMargins(-2, shift, -2, -shift - taller);
    }

    Callback<bool()> isSecure_;
};

class LinesEditor : public TextEditor {
public:
    explicit LinesEditor(TextInput& input) : TextEditor(input) {
        host(new QTextEdit);
        editor().setAcceptRichText(false);
        editor().setFrameShape(QFrame::NoFrame);
        editor().setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        editor().setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        editor().document()->setDocumentMargin(0);
        editor().document()->setUseDesignMetrics(true);
        QObject::connect(&editor(), &QTextEdit::textChanged, Callback<>(this, &LinesEditor::offerChange));
    }

    TextRange selection() const override {
        const QTextCursor cursor = editor().textCursor();
        return {cursor.selectionStart(), cursor.selectionEnd() - cursor.selectionStart()};
    }

private:
    QTextEdit& editor() const { return *static_cast<QTextEdit*>(widget()); }
    QString text() const override { return editor().document()->toRawText().replace(QChar::ParagraphSeparator, '\n'); }
    int positionAt(QPoint point) const override { return editor().cursorForPosition(point).position(); }

    void setText(const QString& text) override {
        editor().setPlainText(text);
        formatLines();
    }

    void insert(const QString& text) override {
        QTextCursor cursor = editor().textCursor();
        // So that it is undone by itself, without the letters typed before it.
        cursor.beginEditBlock();
        cursor.insertText(text);
        cursor.endEditBlock();
        editor().setTextCursor(cursor);
    }

    void setSelection(TextRange range) override {
        QTextCursor cursor = editor().textCursor();
        cursor.setPosition(range.start);
        cursor.setPosition(range.end(), QTextCursor::KeepAnchor);
        editor().setTextCursor(cursor);
    }

    void setLook(const TextInput& input, Qt::Alignment alignment) override {
        editor().setInputMethodHints(hintsFor(input) | Qt::ImhMultiLine);
        lineFormat_.setAlignment(alignment);
        lineFormat_.setLineHeight(input.font().size() * TextLayout::lineFactor, QTextBlockFormat::FixedHeight);
        formatLines();
    }

    void formatLines() {
        if (editor().document()->firstBlock().blockFormat() == lineFormat_) return;
        QTextCursor all(editor().document());
        all.select(QTextCursor::Document);
        all.setBlockFormat(lineFormat_);
        editor().document()->clearUndoRedoStacks();
    }

    QTextBlockFormat lineFormat_;
};

}  // namespace

class TextEditor::KeyFilter : public QObject {
public:
    KeyFilter(TextEditor& editor, QWidget& widget) : QObject(&widget), editor_(&editor) {}

    bool eventFilter(QObject*, QEvent* event) override {
        // While the field was not seen, Qt has passed the keys on to another widget, such as a web page.
        if (event->type() == QEvent::Show && editor_ && editor_->editedInput()) editor_->widget()->setFocus();
        const Ref<TextEditor> editor = editor_.ref();
        if (!editor) return false;
        if (event->type() == QEvent::InputMethod) {
            const auto& input = *static_cast<QInputMethodEvent*>(event);
            if (taken->isHandedOverAgainBy(input)) return true;
            editor->setComposed(input.preeditString());
        }
        if (event->type() != QEvent::KeyPress && event->type() != QEvent::InputMethod) return false;
        if (event->type() == QEvent::KeyPress && editor->composes(*static_cast<QKeyEvent*>(event))) return true;
        editor->selectionBeforeKey_ = editor->selection();
        return event->type() == QEvent::KeyPress && editor->takesKey(*static_cast<QKeyEvent*>(event));
    }

private:
    Weak<TextEditor> editor_;
};

Ref<TextEditor> TextEditor::forOneLine(TextInput& input, Callback<bool()> isSecure) {
    return make<LineEditor>(input, isSecure);
}

Ref<TextEditor> TextEditor::forLines(TextInput& input) {
    return make<LinesEditor>(input);
}

TextEditor::TextEditor(TextInput& input) : HostView(input.textRect()), input_(&input) {}

void TextEditor::host(QWidget* editor) {
    editor->installEventFilter(new KeyFilter(*this, *editor));
    // Its menu would paste without asking the field.
    editor->setContextMenuPolicy(Qt::NoContextMenu);
    setWidget(editor);
}

void TextEditor::show(const QString& newText, TextRange newSelection) {
    const QScopedValueRollback showing(isShowing_, true);
    if (text() != newText) {
        setText(newText);
        setComposed({});
    }
    const int length = int(text().size());
    newSelection.start = std::clamp(newSelection.start, 0, length);
    newSelection.length = std::clamp(newSelection.length, 0, length - newSelection.start);
    if (selection() != newSelection) setSelection(newSelection);
    widgetDidChange();
}

void TextEditor::replace(TextRange range, const QString& newText) {
    // What she has typed here stands here already.
    if (text() != input_->text()) return;
    const QScopedValueRollback showing(isShowing_, true);
    setSelection(range);
    insert(newText);
}

void TextEditor::followLook() {
    const Ref<TextInput> input = input_.ref();
    QPalette palette = widget()->palette();
    palette.setColor(QPalette::Base, Qt::transparent);
    palette.setColor(QPalette::Text, input->color());
    palette.setColor(QPalette::Highlight, selectionColor);
    palette.setColor(QPalette::HighlightedText, Qt::black);
    widget()->setPalette(palette);
    widget()->setFont(input->font().toQFont());

    const QScopedValueRollback showing(isShowing_, true);
    setLook(*input, qtAlignment(input->shownAlignment()));
    widgetDidChange();
}

void TextEditor::placeCaret(QPointF point) {
    setSelection({positionAt(point.toPoint()), 0});
}

void TextEditor::takeComposed() {
    if (!isComposing()) return;
    // Not left to the input method: one ignores the wish, another answers after the tap has been heard.
    // In place of a hidden text it shows bullets, which she has not typed; accents are composed here.
    const bool isOwn = !composedKeys_.isEmpty();
    const bool isMasked = widget()->inputMethodHints() & Qt::ImhHiddenText && !isOwn;
    const QString text = isMasked ? QString() : composed_;
    QInputMethodEvent event;
    event.setCommitString(text);
    // This is not yet the repetition.
    *taken = {};
    QCoreApplication::sendEvent(widget(), &event);
    if (!isOwn) taken->set(text);
    QGuiApplication::inputMethod()->reset();
}

void TextEditor::setComposed(const QString& text) {
    composed_ = text;
    composedKeys_.clear();
    if (const Ref<TextInput> input = editedInput()) input->setNeedsDisplay();
}

// Qt draws its caret by inverting what lies below it, which leaves it white in a picture without a ground.
void TextEditor::draw(QPainter& painter) {
    HostView::draw(painter);
    const Ref<TextInput> input = editedInput();
    if (!input || selection().length > 0) return;
    const QRectF around = widget()->inputMethodQuery(Qt::ImCursorRectangle).toRectF();
    const double x = std::max(0.0, std::min(std::floor(around.center().x()), width() - 1));
    painter.fillRect(QRectF(x, around.y(), 1, around.height()), input->color());
}

Ref<TextInput> TextEditor::editedInput() const {
    return input_ && input_->editor_ == this ? input_.ref() : nullptr;
}

void TextEditor::offerChange() {
    const Ref<TextInput> input = editedInput();
    if (isShowing_ || !input || text() == input->text()) return;
    const Replacement change = difference(input->text(), selectionBeforeKey_, text(), selection().end());
    input->edit(change.range, change.text);
    if (text() != input->text()) show(input->text(), selectionBeforeKey_);
}

bool TextEditor::takesKey(const QKeyEvent& key) {
    const Ref<TextInput> input = editedInput();
    if (!input) return true;
    const bool isPaste = key.matches(QKeySequence::Paste);
    // These would hide what is still being composed.
    if (isPaste || key.matches(QKeySequence::Undo) || key.matches(QKeySequence::Redo)) takeComposed();
    if (isPaste)
        input->paste(Pasteboard::text());
    else if (key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter)
        input->pressReturn();
    else if (key.key() == Qt::Key_Backtab || (key.key() == Qt::Key_Tab && key.modifiers() & Qt::ShiftModifier))
        Form::goToFormer(*input);
    else if (key.key() == Qt::Key_Tab)
        Form::goToNext(*input);
    else
        return false;
    return true;
}

// Where Qt keeps the input method away from a hidden text, the keys for accents come here as they are.
bool TextEditor::composes(const QKeyEvent& key) {
    const Ref<TextInput> input = editedInput();
    if (!input || !(widget()->inputMethodHints() & Qt::ImhHiddenText)) return false;
    // Whatever has a letter of its own begins nothing.
    if (composedKeys_.isEmpty() && !key.text().isEmpty()) return false;

    const bool isShortcut = key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
    const quint32 code = key.nativeVirtualKey();
    const QList<quint32> keys = composedKeys_ + QList{code};
    const auto letters = isShortcut ? std::nullopt : composeKeys(keys);
    if (letters && letters->isEmpty()) {
        // The accent stands for itself when the next key does not go with it.
        setComposed(composed_ + composeKeys({code, code}).value_or(""));
        composedKeys_ = keys;
        return true;
    }
    if (letters) {
        setComposed({});
        input->type(*letters);
        return true;
    }
    if (composedKeys_.isEmpty()) return false;
    const QString accent = composed_;
    setComposed({});
    if (key.key() == Qt::Key_Backspace) return true;
    input->type(accent);
    return composes(key);
}
