/*
 * Implements layout passes, hairlines, arrows, buttons, shadows and dashed borders as static
 * helpers that hold no state of their own. The layout passes read the present frames of the
 * children, so the children must have their sizes first. Arrows, shadows and dashed borders only
 * choose numbers for one private helper each, and the buttons all come from createWidthBtn().
 */
#include "ui/widgets/ui_util.h"

#include "app/util/ex_util.h"
#include "platform/store/resources.h"
#include "toolkit/text/form.h"
#include "toolkit/view/layer.h"
#include "toolkit/window/window.h"
#include "ui/style/decoration.h"

namespace {

Ref<View> tagged(const Ref<View>& line) {
    line->setTag(ViewTag::hairline);
    return line;
}

// Covers a strip of the given width at the right edge. The frame comes from the view's size at the
// call, so size the view first: a view 320.5 wide and a strip of 30 give x = 290.
Ref<Label> addArrowAtRight(View& view, double width, QChar glyph, QColor color = Decoration::arrowGray) {
    const QRectF frame(std::trunc(view.width()) - width, 0, width, std::trunc(view.height()));
    return Decoration::addArrow(view, frame, glyph, color);
}

void addShadowBelow(View& view, double distance, double opacity) {
    // The shadow falls outside the view's bounds, where clipping would cut it off.
    view.setClips(false);
    view.setCornerRadius(0);
    view.setShadow({.offset = {0, distance}, .radius = distance, .opacity = opacity});
}

// The dashes lie on the view's edge, half inside and half outside.
void addDashes(View& view, QColor color, double lineWidth, double radius) {
    const double half = lineWidth / 2;
    const auto outline = view.addLayer(make<Layer>(QRectF({}, view.size()).adjusted(-half, -half, half, half)));
    outline->setCornerRadius(radius + half);
    outline->setDashedOutline(color, lineWidth, {5, 5});
}

}  // namespace

// The order matters: the height is read from the last child, which has its final place only after
// the stacking.
void UIUtil::resetChildViewsHeight(const Ref<View>& view) {
    resetViewsHeight(view->subviews());
    resetViewHeight(view);
}

// Stacks the views from 0 downwards in list order, without gaps and whatever their earlier y:
// heights of 20, 30 and 10 give y = 0, 20 and 50.
void UIUtil::resetViewsHeight(const QList<Ref<View>>& views) {
    double bottom = 0;
    for (const auto& view : views) {
        view->setY(bottom);
        bottom = view->bottom();
    }
}

// Looks at the last child only, so one that was added earlier but reaches lower does not count.
void UIUtil::resetViewHeight(const Ref<View>& view) {
    view->setHeight(view->lastSubviewBottom());
}

void UIUtil::resetViewHeightAddMorePad(const Ref<View>& view, int pad) {
    view->setHeight(view->lastSubviewBottom() + pad);
}

void UIUtil::resetViewHeightWithBottomLine(const Ref<View>& view) {
    view->setHeight(view->lastSubviewBottom() + Decoration::hairline());
}

void UIUtil::resetViewHeightCompareToHeight(const Ref<View>& view, int minimum) {
    view->setHeight(std::max<double>(view->lastSubviewBottom(), minimum));
}

Ref<View> UIUtil::addLine(const Ref<View>& view) {
    // Takes the height at the call, so the view needs its final height before.
    return addLine(view, view->height());
}

Ref<View> UIUtil::addLine(const Ref<View>& view, double y, int leftPad, int rightPad) {
    const auto line = view->addLine(y, leftPad);
    // The left edge stays where leftPad put it; only the right end moves in.
    line->setWidth(line->width() - rightPad);
    return tagged(line);
}

Ref<View> UIUtil::addLineLeftPad(const Ref<View>& view, int leftPad) {
    return addLine(view, view->height(), leftPad);
}

Ref<View> UIUtil::addLineInner(const Ref<View>& view) {
    return tagged(view->addLineDown());
}

Ref<View> UIUtil::addLineScreenWidth(const Ref<View>& view, int y) {
    return tagged(view->addLineScreenWidth(y));
}

Ref<View> UIUtil::addVLine(const Ref<View>& view, QPointF from, int height) {
    return view->addVerticalLine(from.x(), from.y(), height);
}

void UIUtil::addArrow(const Ref<View>& view) {
    addArrow(view, Decoration::arrowGray);
}

void UIUtil::addArrow(const Ref<View>& view, QColor color) {
    addArrowAtRight(*view, 30, Glyph::angleRight, color);
}

Ref<Label> UIUtil::addArrow10(const Ref<View>& view) {
    return addArrowAtRight(*view, 20, Glyph::angleRight);
}

Ref<Label> UIUtil::addArrowDown(const Ref<View>& view) {
    return addArrowAtRight(*view, 30, Glyph::angleDown);
}

Ref<Label> UIUtil::addArrowDown20(const Ref<View>& view) {
    return addArrowAtRight(*view, 20, Glyph::angleDown);
}

Ref<Label> UIUtil::addArrowDown20Center(const Ref<View>& view) {
    // A strip of 40 with the glyph in its middle puts the arrow's centre 20 from the right edge.
    const auto arrow = addArrowAtRight(*view, 40, Glyph::angleDown);
    arrow->setAlignment(Alignment::Center);
    return arrow;
}

Ref<Label> UIUtil::createFullWidthBtn(const QString& text, int y) {
    return createWidthBtn(text, y, Decoration::screenWidth() - 20);
}

Ref<Label> UIUtil::createFullWidthBtnGreen(const QString& text, int y) {
    const auto button = createFullWidthBtn(text, y);
    // Replaces the orange that createWidthBtn() has set, so it has to come after it.
    button->setBackground({0x3b, 0xc6, 0xa5});
    return button;
}

Ref<Label> UIUtil::createWidthBtn(const QString& text, int y, int width) {
    // Centred on the screen: at a screen width of 375, a full-width button is 355 wide and starts
    // at x = 10.
    const auto button = make<Label>(QRect((Decoration::screenWidth() - width) / 2, y, width, 40));
    button->setCss({15, "white", appOrange, "center", 2, "interaction"});
    button->setText(text);
    Form::setButton(*button);
    return button;
}

void UIUtil::addDownShadow(const Ref<View>& view) {
    addShadowBelow(*view, 5, EXUtil::isRetina() ? 0.5 : 1);
}

void UIUtil::addDownShadowTiny(const Ref<View>& view) {
    addShadowBelow(*view, 2, 0.3);
}

void UIUtil::addDashedBorderWithColor(QColor color, const Ref<View>& view) {
    addDashes(*view, color, 3, 1);
}

void UIUtil::addDashedBorderWithColor(QColor color, const Ref<View>& view, int lineWidth) {
    addDashes(*view, color, lineWidth, 4);
}

Image UIUtil::retinaImage(const QString& name) {
    const Image image = Image::named(name);
    // An image that was not found and a vector drawing are returned as they are. A bitmap's pixels
    // are wrapped again at scale 2, so 60 pixels measure 30 points.
    return !image || Resources::image(name).isSvg() ? image : Image(image.pixels(), 2, image.orientation());
}

Ref<Window> UIUtil::getTopWindow() {
    return Window::top();
}
