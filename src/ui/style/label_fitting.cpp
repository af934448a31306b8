/*
 * Fits labels to their text, or the text to its label, by measuring the text in a box of limited
 * width. Some methods set the width or the frame, others lower the font size until one line is
 * enough, and others let the text wrap and set the height. Those that measure with textSize()
 * leave a label with blank text as it is; those built on sizeThatFits() make no such check. The
 * results differ too: some are the label's new width, others the bare width of the text.
 */
#include "app/util/text_util.h"
#include "toolkit/controls/html_label.h"
#include "ui/popups/pop_menu_handler.h"

namespace {

// Must be well above the height of one line, since wrapped text is recognised by its height.
constexpr double boxHeight = 300;

bool isBlank(const Label& label) {
    return TextUtil::isEmpty(label.text());
}

double textWidth(const Label& label, double boxWidth) {
    return textSize(label.text(), label.font(), {boxWidth, boxHeight}).width();
}

void floatAtParentRight(Label& label, int margin, int extraWidth) {
    const Ref<View> parent = label.superview();
    // The width comes first, because the right edge is placed by it. Text of 80.6 with 10 extra
    // gives 90; in a parent 320 wide with a margin of 10 the label then runs from 220 to 310.
    label.setWidth(std::trunc(extraWidth + textWidth(label, 300)));
    label.setRight(std::trunc(parent ? parent->width() : 0) - margin);
}

// Gives the label the largest size, from that of `start` down to `smallest`, at which its text stands on one line.
// Answers the width that was measured last.
double shrinkToOneLine(Label& label, Font start, double width, int smallest) {
    if (isBlank(label)) return 0;
    const auto measure = [&](int size) { return textSize(label.text(), start.withSize(size), {width, boxHeight}); };
    int size = int(start.size());
    QSizeF measured = measure(size);
    // Less than one and a half times the font size counts as one line. At size 16 the limit is 24,
    // which a line of about 19 keeps and two lines of about 38 exceed.
    while (measured.height() > 1.5 * size) {
        measured = measure(--size);
        // With a smallest size of 9, text that still wraps at 9 is measured once more at 8, and
        // the font is then set to 9.
        if (size < smallest) {
            size = smallest;
            break;
        }
    }
    label.setFont(start.withSize(size));
    return measured.width();
}

}  // namespace

int Label::autoMaxWidth(int maxWidth) {
    return autoMaxWidth(maxWidth, 0);
}

// The limit holds for the text and not for the label: with a limit of 150 and a pad of 10 the
// label can become 170 wide. A blank label keeps its width, but the answer still includes the
// pads.
int Label::autoMaxWidth(int maxWidth, int pad) {
    if (isBlank(*this)) return int(width()) + 2 * pad;
    setWidth(textWidth(*this, maxWidth) + 2 * pad);
    return int(width());
}

int Label::autoLayoutRightMaxWidth(int maxWidth, int pad) {
    if (isBlank(*this)) return int(width());
    const double measured = textWidth(*this, maxWidth);
    const double newWidth = std::trunc(pad + measured);
    // The right edge stays where it is. A label 50 wide at x 200 that needs 80 moves to x 170 and
    // still ends at 250.
    setFrame({x() - (newWidth - std::trunc(width())), y(), newWidth, height()});
    return int(measured);
}

void Label::floatAtParentRightWithMargin(int margin, int pad) {
    if (isBlank(*this)) return;
    floatAtParentRight(*this, margin, pad);
    setAlignment(Alignment::Right);
}

// Counts the pad for both sides and leaves the alignment alone.
void Label::floatAtParentRightWithMarginNew(int margin, int pad) {
    if (!isBlank(*this)) floatAtParentRight(*this, margin, 2 * pad);
}

// Takes the text as one centred line: 80 of text in a label 200 wide ends at 140 and, in
// getFontMaxLeftPosX(), begins at 60.
double Label::getFontMaxRightPosX() const {
    return isBlank(*this) ? width() : (width() + textWidth(*this, 1000)) / 2;
}

double Label::getFontMaxLeftPosX() const {
    return isBlank(*this) ? width() : (width() - textWidth(*this, 1000)) / 2;
}

int Label::currentTextWidth() const {
    return isBlank(*this) ? 0 : int(textSize(text(), font(), {9999, 200}).width());
}

int Label::autoHeight(int maxHeight) {
    if (!isBlank(*this)) {
        // The width is cut to a whole number before measuring, so that the text is measured at the
        // width the label will really have.
        const double wholeWidth = std::trunc(width());
        setSize({wholeWidth, textSize(text(), font(), {wholeWidth, double(maxHeight)}).height()});
    }
    return int(height());
}

void Label::fitHtmlHeight() {
    if (dynamic_cast<HtmlLabel*>(this)) fitSizeHeight();
}

void Label::fitWidth(double extra) {
    setWidth(sizeThatFits(size()).width() + 2 * extra);
}

void Label::fitSizeHeight() {
    setHeight(sizeThatFits(size()).height());
}

void Label::autoFontSize() {
    // Starts from the plain font of the same size, so a bold label does not stay bold;
    // autoBoldFontSize() is the one for those.
    shrinkToOneLine(*this, Font(font().size()), width(), 7);
}

int Label::autoFontSize(int width, int pad) {
    if (isBlank(*this)) return 0;
    const double measured = shrinkToOneLine(*this, Font(font().size()), width, 9);
    setWidth(std::trunc(pad + measured + 2));
    return int(measured);
}

void Label::autoBoldFontSize() {
    shrinkToOneLine(*this, Font::bold(font().size()), width(), 9);
}

// Starts from the given size and not from the label's own, so a label that was shrunk for a long
// text can grow again for a short one.
void Label::autoFontSizeFix(int width, int fromSize) {
    shrinkToOneLine(*this, Font(fromSize), width, 9);
}

void Label::attachLongTapCopyEvt() {
    onTapLong(1, [](Recognizer& press) { PopMenuHandler::popLongTapLabelMenu(press); });
}
