#pragma once

#include "toolkit/text/text_field.h"

class CompletingField;

class CompletionSource {
public:
    virtual ~CompletionSource() = default;

    // What to show after the typed text, or "".
    virtual QString completion(CompletingField& field, const QString& typed, bool ignoreCase) { return {}; }
};

// A field that offers a grey ending after the typed text. Return or leaving the field takes it, as if it were typed.
class CompletingField : public TextField {
public:
    explicit CompletingField(QRectF frame = {});

    void setSource(const Weak<CompletionSource>& source) { source_ = source; }
    // What is offered now; "" while the field is not edited.
    QString ending() const { return ending_; }

    void pressReturn() override;
    QRectF textRect() const override;

    bool ignoresCase = true;
    // For a source that serves several kinds of field.
    int completionType = 0;

protected:
    void draw(QPainter& painter) override;
    void textDidChange() override;
    void willEndEditing() override { takeEnding(); }

private:
    void takeEnding();

    Weak<CompletionSource> source_;
    QString ending_;
};
