#pragma once

#include "toolkit/text/label.h"

class CompletingField;
class FixUITextField;
class FloatingField;

// What screens build their views with: layout passes, lines, arrows, the standard button, the fields of forms and
// short animations.
class UIUtil {
public:
    // Layout. Hidden views count like visible ones, and "last" is the child that was added last.
    static void resetChildViewsHeight(const Ref<View>& view);
    static void resetViewsHeight(const QList<Ref<View>>& views);
    static void resetViewHeight(const Ref<View>& view);
    static void resetViewHeightAddMorePad(const Ref<View>& view, int pad);
    static void resetViewHeightWithBottomLine(const Ref<View>& view);
    static void resetViewHeightCompareToHeight(const Ref<View>& view, int minimum);
    static double getBottomY(const Ref<View>& view) { return view->bottom(); }
    static double getChildsMaxBottomY(const Ref<View>& view) { return view->lastSubviewBottom(); }
    static double getRightX(const Ref<View>& view) { return view->right(); }
    static void updatePosY(const Ref<View>& view, int y) { view->setY(y); }

    // Hairlines. Without a `y` they lie just below the view; the inner one just inside it.
    static Ref<View> addLine(const Ref<View>& view);
    static Ref<View> addLine(const Ref<View>& view, double y, int leftPad = 0, int rightPad = 0);
    static Ref<View> addLineLeftPad(const Ref<View>& view, int leftPad);
    static Ref<View> addLineInner(const Ref<View>& view);
    static Ref<View> addLineScreenWidth(const Ref<View>& view, int y);
    static Ref<View> addVLine(const Ref<View>& view, QPointF from, int height);

    // Arrows at the view's right edge.
    static void addArrow(const Ref<View>& view);
    static void addArrow(const Ref<View>& view, QColor color);
    static Ref<Label> addArrow10(const Ref<View>& view);
    static Ref<Label> addArrowDown(const Ref<View>& view);
    static Ref<Label> addArrowDown20(const Ref<View>& view);
    static Ref<Label> addArrowDown20Center(const Ref<View>& view);

    // The standard button, which Return in the last field above it taps. The caller adds it and gives it its tap.
    static Ref<Label> createFullWidthBtn(const QString& text, int y);
    static Ref<Label> createFullWidthBtnGreen(const QString& text, int y);
    static Ref<Label> createWidthBtn(const QString& text, int y, int width);

    // Forms: ui_util_forms.cpp. Each factory adds its field to the view and answers it; `holder` is the placeholder.
    // A rounded box, 10 below `y`, and the rows into which it is split.
    static QList<Ref<View>> drawGridRows(int margin, int rowCount, int rowHeight, const Ref<View>& view, int y);
    // Filling a row, behind a picture, behind a glyph of the icon font, or alone.
    static Ref<FixUITextField> insertTextFieldToRow(const QString& imageName, const QString& holder,
                                                    const Ref<View>& row);
    static Ref<CompletingField> insertMailTextFieldToRow(const QString& imageName, const QString& holder,
                                                         const Ref<View>& row);
    static Ref<FixUITextField> insertTextFieldToRow(int glyph, int iconSize, const QString& holder,
                                                    const Ref<View>& row);
    static Ref<FixUITextField> insertTextFieldToRow(const QString& holder, const Ref<View>& row);
    static Ref<FloatingField> insertFloatTextFieldToRow(const QString& holder, const Ref<View>& row);
    // In a box of its own, which is the field's parent.
    static Ref<FixUITextField> insertTextFieldToRow(const QString& holder, const Ref<View>& view, int y);
    static Ref<FloatingField> insertFloatTextFieldToRow(const QString& holder, const Ref<View>& view, int y);
    // In a slot 45 high that begins at `y`. Only the first mirrors itself.
    static Ref<FloatingField> insertFloatTextFieldFullWidth(const QString& holder, const Ref<View>& view, int y);
    static Ref<FloatingField> insertFloatTextFieldFullWidthNoLine(const QString& holder, const Ref<View>& view, int y);
    static Ref<FloatingField> insertFloatTextFieldHalfLeftWidth(const QString& holder, const Ref<View>& view, int y);
    static Ref<FloatingField> insertFloatTextFieldHalfLeftNoLineWidth(const QString& holder, const Ref<View>& view,
                                                                      int y);
    static Ref<FloatingField> insertFloatTextFieldHalfRightWidth(const QString& holder, const Ref<View>& view, int y);
    static Ref<FloatingField> insertFloatTextFieldHalfRightNoLineWidth(const QString& holder, const Ref<View>& view,
                                                                       int y);

    // Shadows and borders.
    static void addDownShadow(const Ref<View>& view);
    static void addDownShadowTiny(const Ref<View>& view);
    static void addDashedBorderWithColor(QColor color, const Ref<View>& view);
    static void addDashedBorderWithColor(QColor color, const Ref<View>& view, int lineWidth);

    // A bitmap of the app with two pixels to the point. A drawing has its size in points already.
    static Image retinaImage(const QString& name);
    static Ref<Window> getTopWindow();

    // Flashes and presses: ui_util_animations.cpp. A flashed background ends clear, whatever it was before.
    static void aniBg(const Ref<View>& view);
    static void aniBgColor(const Ref<View>& view, QColor color = QColor(0xf4, 0xfa, 0xfa));
    // For what stands on a dark bar: a white veil that fades.
    static void aniBgOnDark(const Ref<View>& view);
    static void aniTextColor(const Ref<Label>& label, QColor color);
    static void hightLight(const Ref<Label>& label);
    static void hightLightOrangle(const Ref<Label>& label);
    static void aniClick(const Ref<View>& view);
    static void aniClickDown(const Ref<View>& view);
    static void aniVDown(const Ref<View>& view);
    static void aniVUp(const Ref<View>& view);
    static void flip(const Ref<View>& view);
    static void flip2(const Ref<View>& view);
    static void flipH(const Ref<View>& view);

    static constexpr QColor appOrange{0xfc, 0x67, 0x00};
};
