#pragma once

#include "toolkit/text/label.h"
#include "toolkit/text/text_range.h"

class TextEditor;

enum class ReturnKey { Default, Done, Search, Next };
enum class KeyboardKind { Default, Number, Decimal, Email, Phone };
enum class Capitals { None, Words, Sentences, All };

// What TextField and TextView share. It draws itself; only while it is edited does a Qt editor stand in its place.
class TextInput : public View {
public:
    using Event = Callback<void(TextInput&)>;

    ~TextInput() override;

    QString text() const { return text_; }
    // Asks nobody and tells nobody. The caret goes to the end.
    void setText(const QString& text);
    QString placeholder() const { return placeholder_; }
    void setPlaceholder(const QString& placeholder);
    QColor placeholderColor() const { return placeholderColor_; }
    Font font() const { return font_; }
    void setFont(const Font& font);
    QColor color() const { return color_; }
    void setColor(QColor color);
    Alignment alignment() const { return alignment_; }
    void setAlignment(Alignment alignment);
    // Left or right in place of natural.
    Alignment shownAlignment() const;
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);

    // Hints for a screen keyboard; a real one types anything.
    ReturnKey returnKey = ReturnKey::Default;
    KeyboardKind keyboardKind = KeyboardKind::Default;
    Capitals capitals = Capitals::Sentences;
    // Stands in place of the keyboard.
    Ref<View> inputView() const { return inputView_; }
    void setInputView(const Ref<View>& view);

    // One field at a time: the old one's onEnd, then the new one's onBegin.
    void focus();
    void blur();
    bool isEditing() const;
    // The one that is being edited, or nothing.
    static Ref<TextInput> current();
    // What an input method is still composing becomes text.
    void takeComposed();
    TextRange selection() const;
    void setSelection(TextRange range);

    // The customer's edits, as a key makes them: they pass shouldChange and fire onChange.
    void type(const QString& text);
    void deleteBackward();
    virtual void paste(const QString& text);
    virtual void pressReturn() = 0;

    // Before each edit of the customer; no: nothing happens.
    Callback<bool(TextRange range, const QString& text)> shouldChange;
    Event onChange, onBegin, onEnd, onReturn;

    // The part of the bounds in which the text stands.
    virtual QRectF textRect() const = 0;
    QString shownText() const override;
    bool takesTap(QPointF point) const override { return enabled_; }
    void touchesBegan(const Touch& touch) override;
    void touchesMoved(const Touch& touch) override;
    void touchesEnded(const Touch& touch) override;
    void touchesCancelled(const Touch& touch) override;

protected:
    explicit TextInput(QRectF frame);

    void draw(QPainter& painter) override;
    void layoutSubviews() override;
    void didMoveToWindow() override;

    virtual Ref<TextEditor> makeEditor() = 0;
    virtual void drawText(QPainter& painter, const QString& text, QColor color) = 0;
    // The text as the customer may see it.
    virtual QString readableText() const { return text_; }
    // After every change, by the customer or from code, before onChange.
    virtual void textDidChange() {}
    // While the field still counts as edited.
    virtual void willEndEditing() {}

    // One edit of the customer. Answers whether it was allowed.
    bool edit(TextRange range, const QString& text);
    // To be called after a change of anything that the editor shows too.
    void lookDidChange();

private:
    friend class TextEditor;

    void show(const QString& text, TextRange selection);
    void finishEditing();

    QString text_;
    QString placeholder_;
    Font font_;
    QColor color_ = Qt::black;
    QColor placeholderColor_ = QColor(0xb4, 0xb4, 0xba);
    Alignment alignment_ = Alignment::Natural;
    bool enabled_ = true;
    Ref<View> inputView_;
    Ref<TextEditor> editor_;
};
