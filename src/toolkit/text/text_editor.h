#pragma once

#include "toolkit/text/label.h"
#include "toolkit/text/text_range.h"
#include "toolkit/view/host_view.h"

class QKeyEvent;
class TextInput;

// The Qt editor that stands in a field while it is edited, so that input methods, selection and the clipboard work as
// everywhere. The text belongs to the field: what the editor has changed is offered to it, and undone when refused.
class TextEditor : public HostView {
public:
    // Stands for each character of a secure text.
    static constexpr QChar bullet{0x2022};

    static Ref<TextEditor> forOneLine(TextInput& input, Callback<bool()> isSecure);
    static Ref<TextEditor> forLines(TextInput& input);

    virtual TextRange selection() const = 0;
    void show(const QString& text, TextRange selection);
    // As an edit that the customer can undo, unlike what is shown.
    void replace(TextRange range, const QString& text);
    // Takes font, colours, alignment and keyboard hints from the field.
    void followLook();
    // The caret goes to a point of the bounds.
    void placeCaret(QPointF point);
    // An input method shows something that is not part of the text yet.
    bool isComposing() const { return !composed_.isEmpty(); }
    // It becomes part of the text.
    void takeComposed();

protected:
    explicit TextEditor(TextInput& input);

    void draw(QPainter& painter) override;
    void host(QWidget* editor);
    void offerChange();

    virtual QString text() const = 0;
    virtual void setText(const QString& text) = 0;
    virtual void insert(const QString& text) = 0;
    virtual void setSelection(TextRange range) = 0;
    virtual void setLook(const TextInput& input, Qt::Alignment alignment) = 0;
    virtual int positionAt(QPoint point) const = 0;

    Weak<TextInput> input_;

private:
    class KeyFilter;

    // Nothing once editing has ended.
    Ref<TextInput> editedInput() const;
    bool takesKey(const QKeyEvent& key);
    bool composes(const QKeyEvent& key);
    void setComposed(const QString& text);

    bool isShowing_ = false;
    TextRange selectionBeforeKey_;
    QString composed_;
    // The keys behind it, in a hidden text.
    QList<quint32> composedKeys_;
};
