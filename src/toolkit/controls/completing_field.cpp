/*
 * Asks a source for an ending whenever the text changes during editing, draws it behind the typed
 * text, and types it in on return or when editing ends.
 */
#include "toolkit/controls/completing_field.h"

#include "toolkit/text/text_layout.h"

CompletingField::CompletingField(QRectF frame) : TextField(frame) {}

void CompletingField::pressReturn() {
    // Keeps the field alive should a handler let go of it during the calls below.
    const Ref<CompletingField> alive = this;
    takeEnding();
    TextField::pressReturn();
}

QRectF CompletingField::textRect() const {
    const QRectF whole = TextField::textRect();
    // The ending gets room at the right, but at most half, so the typed text keeps the other half.
    return whole.adjusted(0, 0, -std::min(textSize(ending_, font()).width(), whole.width() / 2), 0);
}

void CompletingField::draw(QPainter& painter) {
    TextField::draw(painter);
    if (ending_.isEmpty()) return;
    const QRectF typed = TextLayout(RichText(text()), font(), {}).rectIn(textRect(), shownAlignment());
    QRectF rest = TextField::textRect();
    // If 60 of 200 points go to the ending, typed text of 90 puts it at 90, and text of 300 at
    // 140.
    rest.setLeft(std::min(typed.right(), textRect().right()));
    TextLayout(RichText(ending_), font(), {.size = {rest.width(), 0}, .lines = 1})
        .draw(painter, rest, Alignment::Left, placeholderColor());
}

void CompletingField::textDidChange() {
    ending_ = isEditing() && source_ && !secure() ? source_->completion(*this, text(), ignoresCase) : QString();
}

void CompletingField::takeEnding() {
    const QString taken = std::exchange(ending_, {});
    edit({int(text().size()), 0}, taken);
    // The edit may ask the source anew; a further ending must not stay on offer.
    ending_.clear();
    lookDidChange();
}
