/*
 * Creates text fields in grid rows, in boxes of their own or in slots of a form. Every field comes
 * from addField(), which adds it to its parent and gives it the common font, placeholder and left
 * alignment; the public functions differ in frame, icon, alignment and underline. Frames are
 * computed in whole numbers from the size of the row or the screen at the call, so a row needs its
 * size before its field.
 */
#include "toolkit/controls/floating_field.h"
#include "ui/style/decoration.h"
#include "ui/widgets/entry_field.h"
#include "ui/widgets/fix_ui_text_field.h"
#include "ui/widgets/mail_completion_manager.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr QColor gridGray{0xcd, 0xce, 0xd2};
constexpr QColor fieldBoxGray{0xcb, 0xcf, 0xd2};
constexpr int slotHeight = 45;

template <class Field>
Ref<Field> addField(View& parent, QRect frame, const QString& holder) {
    const auto field = parent.addSubview(make<Field>(QRectF(frame)));
    setUpEntryField(*field, Font(14), holder);
    // The default for all kinds of field. Callers that want another alignment have to set it after
    // addField().
    field->setAlignment(Alignment::Left);
    return field;
}

Ref<View> addBox(View& parent, QRect frame, QColor borderColor) {
    const auto box = parent.addSubview(make<View>(QRectF(frame)));
    box->border(Decoration::hairline(), borderColor, 4);
    return box;
}

// An icon row begins with a square as high as the row; the field takes the rest.
QRectF iconFrame(const View& row, int side) {
    // A row 44 high and an icon of 30 give a margin of 7. It serves as x too, which centres the
    // icon in its square.
    const int margin = (int(row.height()) - side) / 2;
    return QRect(margin, margin, side, side);
}

QRect besideIcon(const View& row) {
    // In a row of 300 by 44, the field starts at x = 44 and is 256 wide.
    const int height = int(row.height());
    return {height, 0, int(row.width()) - height, height};
}

template <class Field>
Ref<Field> addIconAndField(View& row, const QString& imageName, const QString& holder) {
    row.addIcon(imageName, iconFrame(row, 30));
    return addField<Field>(row, besideIcon(row), holder);
}

Ref<FloatingField> addToSlot(View& form, int x, int y, int width, const QString& holder) {
    // The slot's top 2 stay free: y = 100 gives a field from 102 to 145, where the slot ends.
    return addField<FloatingField>(form, {x, y + 2, width, slotHeight - 2}, holder);
}

Ref<FloatingField> underlined(const Ref<FloatingField>& field) {
    // The line goes into the field's parent, at the field's lower edge, so the field must have
    // been added and placed by now.
    UIUtil::addLine(field->superview(), field->bottom());
    return field;
}

}  // namespace

QList<Ref<View>> UIUtil::drawGridRows(int margin, int rowCount, int rowHeight, const Ref<View>& view, int y) {
    const int width = int(view->width() - 2 * margin);
    // Three rows of 44 at y = 20 give a box from 30 to 162. Whatever the caller puts below must
    // allow for the extra 10.
    const auto box = addBox(*view, {margin, y + 10, width, rowCount * rowHeight}, Decoration::hairlineColor);
    QList<Ref<View>> rows;
    for (int index = 0; index < rowCount; ++index) {
        // The first row needs no separator, as the box's border is above it. The others get theirs
        // before the row itself is added, so it lies beneath the row, and an opaque row background
        // would cover it.
        const int top = index * rowHeight;
        if (index > 0)
            box->addSubview(make<View>(QRectF(0, top, width, Decoration::hairline())))->setBackground(gridGray);
        rows.append(box->addSubview(make<View>(QRectF(0, top, width, rowHeight))));
    }
    // Ordered from top to bottom. The rows are children of the box, not of `view`.
    return rows;
}

Ref<FixUITextField> UIUtil::insertTextFieldToRow(const QString& imageName, const QString& holder,
                                                 const Ref<View>& row) {
    return addIconAndField<FixUITextField>(*row, imageName, holder);
}

Ref<CompletingField> UIUtil::insertMailTextFieldToRow(const QString& imageName, const QString& holder,
                                                      const Ref<View>& row) {
    const auto field = addIconAndField<CompletingField>(*row, imageName, holder);
    field->setSource(MailCompletionManager::sharedManager());
    field->completionType = MailCompletionManager::emailType;
    return field;
}

Ref<FixUITextField> UIUtil::insertTextFieldToRow(int glyph, int iconSize, const QString& holder, const Ref<View>& row) {
    // The icon size is also the side of its frame, so a larger glyph only thins the margins and
    // the field stays where it is.
    Decoration::addGlyph(*row, iconFrame(*row, iconSize), iconGlyph(glyph), iconSize, gridGray);
    const auto field = addField<FixUITextField>(*row, besideIcon(*row), holder);
    field->setAlignment(Alignment::Natural);
    return field;
}

Ref<FixUITextField> UIUtil::insertTextFieldToRow(const QString& holder, const Ref<View>& row) {
    return addField<FixUITextField>(*row, {10, 0, int(row->width()) - 20, int(row->height())}, holder);
}

Ref<FloatingField> UIUtil::insertFloatTextFieldToRow(const QString& holder, const Ref<View>& row) {
    // Starts 5 lower and is 5 shorter, so the lower edge still meets that of the row.
    const auto field = addField<FloatingField>(*row, {10, 5, int(row->width()) - 20, int(row->height()) - 5}, holder);
    field->setAlignment(Alignment::Natural);
    return field;
}

Ref<FixUITextField> UIUtil::insertTextFieldToRow(const QString& holder, const Ref<View>& view, int y) {
    // The new box serves as the row: on a screen 375 wide, the box is 355 wide and the field
    // inside it 335.
    return insertTextFieldToRow(holder, addBox(*view, {10, y, Decoration::screenWidth() - 20, 35}, fieldBoxGray));
}

Ref<FloatingField> UIUtil::insertFloatTextFieldToRow(const QString& holder, const Ref<View>& view, int y) {
    const auto field =
        insertFloatTextFieldToRow(holder, addBox(*view, {10, y, Decoration::screenWidth() - 20, 45}, fieldBoxGray));
    // Overrides the natural alignment that the row overload has just set.
    field->setAlignment(Alignment::Left);
    return field;
}

Ref<FloatingField> UIUtil::insertFloatTextFieldFullWidth(const QString& holder, const Ref<View>& view, int y) {
    const auto field = underlined(insertFloatTextFieldFullWidthNoLine(holder, view, y));
    // Has to follow the creation, which gives the field its parent.
    field->rtlToParent();
    return field;
}

Ref<FloatingField> UIUtil::insertFloatTextFieldFullWidthNoLine(const QString& holder, const Ref<View>& view, int y) {
    return addToSlot(*view, 15, y, Decoration::screenWidth() - 20, holder);
}

Ref<FloatingField> UIUtil::insertFloatTextFieldHalfLeftWidth(const QString& holder, const Ref<View>& view, int y) {
    return underlined(insertFloatTextFieldHalfLeftNoLineWidth(holder, view, y));
}

Ref<FloatingField> UIUtil::insertFloatTextFieldHalfLeftNoLineWidth(const QString& holder, const Ref<View>& view,
                                                                   int y) {
    return addToSlot(*view, 15, y, Decoration::screenWidth() / 2 - 15, holder);
}

Ref<FloatingField> UIUtil::insertFloatTextFieldHalfRightWidth(const QString& holder, const Ref<View>& view, int y) {
    return underlined(insertFloatTextFieldHalfRightNoLineWidth(holder, view, y));
}

Ref<FloatingField> UIUtil::insertFloatTextFieldHalfRightNoLineWidth(const QString& holder, const Ref<View>& view,
                                                                    int y) {
    // On a screen 400 wide, this field runs from 215 to 400, and the left one from 15 to 200.
    return addToSlot(*view, Decoration::screenWidth() / 2 + 15, y, Decoration::screenWidth() / 2 - 15, holder);
}
