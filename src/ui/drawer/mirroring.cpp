/*
 * Mirrors laid-out views for right-to-left languages. A view's frame is reflected within its
 * parent, then its kind decides what else changes: alignment, insets or scrolling direction.
 * Reflection is not absorbed by repetition: a second call moves the frame back, so run it once
 * after each layout, when the parent's width is final.
 */
#include <QImage>
#include <numbers>

#include "toolkit/lists/list_view.h"
#include "toolkit/text/text_input.h"
#include "toolkit/view/button.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/style/decoration.h"

namespace {

const QString leadingKey = QStringLiteral("rtlLeading");

void mirrorLabel(Label& label) {
    // Centred text stays; any alignment other than Right becomes Right.
    if (label.alignment() != Alignment::Center)
        label.setAlignment(label.alignment() == Alignment::Right ? Alignment::Left : Alignment::Right);
    if (label.tag() == ViewTag::rightArrow) label.setText(Glyph::angleLeft);
}

void mirrorButton(Button& button) {
    const QMarginsF insets = button.insets();
    button.setInsets({insets.right(), insets.top(), insets.left(), insets.bottom()});
}

// Turned by half it scrolls from the right; its content is turned once more to stand upright.
void mirrorScrollView(ScrollView& scroller) {
    if (scroller.isPlainTable()) return;
    // The turn replaces the transform the view had. A lone subview of a scroller that is no
    // ListView counts as a holder, and its children are turned instead of it.
    scroller.rtlRotate180();
    QList<Ref<View>> content = scroller.subviews();
    if (dynamic_cast<ListView*>(&scroller))
        scroller.setItemTransform(scroller.transform());
    else if (content.size() == 1)
        content = content.first()->subviews();
    for (const auto& view : std::as_const(content)) view->rtlRotate180();
}

}  // namespace

bool View::isRTL() const {
    return RTLHelper::isRTL();
}

QRectF View::toRtlFrame(const Ref<View>& view) const {
    const auto parent = view->superview();
    // In a parent 320 wide, a view at x 10 with width 100 lands at 320 - 110 = 210. Without a
    // parent the width counts as 0.
    return {QPointF((parent ? parent->width() : 0) - view->right(), view->y()), view->size()};
}

void View::rtlToParent() {
    if (!isRTL()) return;
    // Such a view arranges itself; its frame and stored lead are not touched here.
    if (auto* arranged = dynamic_cast<RTLArrange*>(this)) return arranged->rtlContents();
    setFrame(toRtlFrame(this).translated(-rtlLeading(), 0));
    if (auto* label = dynamic_cast<Label*>(this)) return mirrorLabel(*label);
    if (auto* field = dynamic_cast<TextInput*>(this)) return field->setAlignment(Alignment::Right);
    if (auto* button = dynamic_cast<Button*>(this)) return mirrorButton(*button);
    if (auto* scroller = dynamic_cast<ScrollView*>(this)) return mirrorScrollView(*scroller);
}

void View::rtlToParentIfXLessThan(double x) {
    // Compares the place before mirroring; a view exactly at x stays.
    if (this->x() < x) rtlToParent();
}

void View::rtlToParentIfXMoreThan(double x) {
    if (this->x() > x) rtlToParent();
}

void View::rtlChilds() {
    if (!isRTL()) return;
    for (const auto& child : subviews()) child->rtlToParent();
}

void View::rtlChildsChilds() {
    if (!isRTL()) return;
    // A child with subviews keeps its own place and only its children are mirrored.
    for (const auto& child : subviews()) child->subviews().isEmpty() ? child->rtlToParent() : child->rtlChilds();
}

void View::rtlChildsThenSelfRtlToParent() {
    rtlChilds();
    rtlToParent();
}

void View::rtlViewShot() {
    if (isRTL()) setTransform(Transform::flipped());
}

void View::rtlRotate180() {
    setTransform(Transform::turned(std::numbers::pi));
}

void View::rtlHide(double height) {
    if (!isRTL()) return;
    setHeight(height);
    setHidden(true);
}

// Set it before rtlToParent, which moves the mirrored frame left by this much.
void View::rtlLeading(double shift) {
    setValue(leadingKey, shift);
}

double View::rtlLeading() const {
    return value(leadingKey).json().toFloat();
}

Image Image::rtl() const {
    // The pixels stay as they are; only the orientation changes, and the image's earlier one is
    // not carried over.
    return isEmpty() ? Image() : Image(pixels(), scale(), Orientation::UpMirrored);
}
