/*
 * Adds small decorations to a view as subviews: hairlines, bands, arrows, icons, labels and
 * buttons. Lines and bands are plain coloured views made by addPatch(), and the added view is
 * handed back so that the caller can recolour or move it. Many frames are worked out from the
 * parent's size at the time of the call, so the parent needs its size first. Texts and buttons in
 * a row take their place from the last subview, so the order of adding is the order in the row.
 */
#include "app/util/kelb_color.h"
#include "ui/labels/a_label.h"
#include "ui/style/decoration.h"
#include "ui/style/style_words.h"

namespace {

// Between texts and buttons that stand in a row.
constexpr double gap = 10;

Ref<View> addPatch(View& parent, QRectF frame, QColor color = Decoration::hairlineColor) {
    const auto patch = make<View>(frame);
    patch->setBackground(color);
    return parent.addSubview(patch);
}

// Takes the width of the screen and not of the parent.
Ref<View> addAcrossScreen(View& parent, double y, double height, QColor color) {
    return addPatch(parent, QRectF(0, y, Decoration::screenWidth(), height), color);
}

Ref<View> lastChildOf(const View& view) {
    const auto children = view.subviews();
    // With no children the index is -1, for which value() gives a null reference.
    return children.value(children.size() - 1);
}

Ref<Label> styledLabel(QRectF frame, const QString& text, const Style& style) {
    const auto label = make<Label>(frame);
    label->setText(text);
    // The style comes after the text, because options such as "fit" measure it.
    label->setCss(style);
    return label;
}

}  // namespace

Ref<View> View::addLine(double y, double left) {
    // Runs from the indent to the right edge: 15 in a view 320 wide leaves a line of 305.
    return addPatch(*this, {left, y, width() - left, Decoration::hairline()});
}

Ref<View> View::addLine(double x, double y, double width, double height, const QString& hexColor) {
    return addPatch(*this, {x, y, width, height}, StyleWords::hexColor(hexColor));
}

Ref<View> View::addLineUp() {
    return addLine(0);
}

Ref<View> View::addLineDown() {
    // One hairline up from the edge, so that the line lies inside the view and is not clipped
    // away.
    return addLine(height() - Decoration::hairline());
}

Ref<View> View::addLineUpDown() {
    addLineUp();
    // The caller gets the lower line; the upper one is not handed out.
    return addLineDown();
}

Ref<View> View::addLineScreenWidth(double y) {
    return addAcrossScreen(*this, y, Decoration::hairline(), Decoration::hairlineColor);
}

Ref<View> View::addVLine(double x) {
    return addVLine(x, Decoration::hairlineColor);
}

Ref<View> View::addVLine(double x, QColor color) {
    return addPatch(*this, {x, 0, Decoration::hairline(), height()}, color);
}

Ref<View> View::addVerticalLine(double x) {
    return addVLine(x);
}

Ref<View> View::addVerticalLine(double x, double y, double height) {
    return addPatch(*this, {x, y, Decoration::hairline(), height});
}

void View::addBottomShadowTwoLine() {
    // The first line lies two hairlines above the edge and the second one above it, so they touch
    // without overlapping.
    addLine(height() - 2 * Decoration::hairline())->setBackground({0xd9, 0xd9, 0xd9});
    addLineDown()->setBackground({0xe9, 0xe9, 0xe9});
}

void View::addLineToBottomPinned() {
    const auto line = addLineDown();
    line->setTag(ViewTag::pinnedHairline);
    // Keeps the line above siblings that are added later.
    line->setZPosition(999);
    // The frame from addLineDown() fits just the present height; the constraints keep the line at
    // the bottom when the view grows.
    line->pinToSuperviewBottom(0, 0, 0, Decoration::hairline());
}

Ref<View> View::addEmptyBand(double y, double height) {
    return addAcrossScreen(*this, y, height, Qt::transparent);
}

Ref<View> View::addGrayBand(double y) {
    const auto band = addGrayBandNoLine(y);
    // The lines are children of the band and lie within its 15 points.
    band->addLineUpDown();
    return band;
}

Ref<View> View::addGrayBandNoTopLine(double y) {
    const auto band = addGrayBandNoLine(y);
    band->addLineDown();
    return band;
}

Ref<View> View::addGrayBandNoLine(double y) {
    return addAcrossScreen(*this, y, 15, {0xf7, 0xf7, 0xf7});
}

Ref<Label> View::addArrow() {
    return Decoration::addArrow(*this, {width() - 30, 0, 30, height()}, Glyph::angleRight);
}

Ref<Label> View::addWhiteArrow() {
    return Decoration::addArrow(*this, {width() - 20, 0, 30, height()}, Glyph::angleRight, Qt::white);
}

Ref<Label> View::addArrow10() {
    return Decoration::addArrow(*this, {width() - 20, 0, 20, height()}, Glyph::angleRight);
}

Ref<Label> View::addArrowDown() {
    return Decoration::addArrow(*this, {width() - 30, 0, 30, height()}, Glyph::angleDown);
}

Ref<Label> View::addSpotColor(QColor color) {
    const auto spot = Decoration::addGlyph(*this, {width(), y() - 6, 10, 10}, Glyph::dot, 8, color);
    spot->setTag(ViewTag::spot);
    return spot;
}

Ref<Label> View::addSpot() {
    return addSpotColor(Qt::white);
}

Ref<View> View::addIcon(const QString& name, QRectF frame) {
    const auto icon = make<View>(frame);
    icon->setContents(Image::named(name));
    return addSubview(icon);
}

Ref<View> View::addIcon(const QString& name, double side, double cornerRadius) {
    const auto icon = addIcon(name, {0, 0, side, side});
    // Needs the parent, so it comes after the icon has been added.
    icon->alignCenter();
    // A radius of half the side makes a circle, for example 20 for a side of 40.
    icon->setCornerRadius(cornerRadius);
    icon->setClips(true);
    return icon;
}

Ref<Label> View::addLabel(QRectF frame, const Style& style, const QString& text) {
    return addSubview(styledLabel(frame, text, style));
}

Ref<Label> View::addText(const QString& text, double x, int fontSize) {
    return addSubview(make<ALabel>(text, x, 0, height(), fontSize));
}

Ref<Label> View::addTextTag(const QString& text, double height, const Style& style) {
    const auto before = lastChildOf(*this);
    // After a child that ends at 60 the text begins at 70, and in an empty view at 10. The label
    // starts with no width, so the style has to give it one, for instance with "fit".
    const double x = (before ? before->right() : 0) + gap;
    return addSubview(styledLabel({x, (this->height() - height) / 2, 0, height}, text, style));
}

void View::addLineWithCenterText(double y, const QString& text, const Style& style, double height) {
    const auto band = addAcrossScreen(*this, y, height, Qt::white);
    const auto label = band->addSubview(styledLabel({0, 0, 0, height}, text, style));
    // Centred after styling, because the label has no width until the style gives it one.
    label->setCenterX(band->width() / 2);
    // The line is made across the whole band and then cut off where the label begins. A label of
    // 100 in a band of 320 leaves lines from 0 to 110 and from 210 to 320. The limits here and
    // below keep both widths from turning negative when the label is wider than the band.
    band->addLine(label->centerY())->setWidth(std::max(label->x(), 0.0));
    band->addLine(label->centerY(), std::min(label->right(), band->width()));
}

Ref<Label> View::addRightButton(const QString& text, Action action, QColor color) {
    // Buttons are lined up from right to left: each ends 10 before the last child begins, and the
    // first ends 10 before the screen's edge. The child is looked up before the button is added,
    // or the button would find itself.
    const auto before = lastChildOf(*this);
    const auto button = styledLabel({0, 10, 50, height() - 20}, text, {12, color, "center", "interaction"});
    button->setBackground(Qt::transparent);
    button->border(1, color, 4);
    // The text may take up to 150, plus 10 on either side. The right edge is set afterwards, since
    // it depends on this width.
    button->autoMaxWidth(150, 10);
    button->setRight((before ? before->x() : Decoration::screenWidth()) - gap);
    if (action) button->onTap(action);
    return addSubview(button);
}
