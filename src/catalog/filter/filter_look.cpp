/*
 * Supplies the shared parts of the filter screens: bar buttons, a table, heading strips, flags,
 * price fields and swatch colours. Views are added to the parent passed in and returned for
 * further set-up. Table and headings both take their width from width(), so they line up.
 */
#include "catalog/filter/filter_look.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/kelb_color.h"
#include "platform/core/per_app.h"
#include "platform/store/resources.h"
#include "toolkit/controls/keypad.h"
#include "toolkit/lists/table_view.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_field.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/widgets/ui_util.h"

namespace {

struct Swatches {
    const Json byName = Resources::json("colors");
};
PerApp<Swatches> swatches;

}  // namespace

double FilterLook::width() {
    // Dividing by 5.0 keeps the fraction: a screen 414 wide gives 331.2.
    return IContext::getCtx()->envs->screenWidth * 4 / 5.0;
}

BarButton FilterLook::textButton(const QString& text, const Callback<>& action) {
    return {.text = text, .action = action, .tint = QColor(0x1f, 0x81, 0xfa)};
}

BarButton FilterLook::backButton(const Callback<>& action) {
    const Image arrow = Image::named("ico_back");
    return {.image = RTLHelper::isRTL() ? arrow.mirrored() : arrow, .action = action};
}

Ref<TableView> FilterLook::addTable(View& parent, double rowHeight) {
    parent.setBackground(Qt::white);
    // The width must be set before the table is made, because the table takes the parent's bounds
    // as its frame.
    parent.setWidth(width());
    const auto table = parent.addSubview(make<TableView>(parent.bounds()));
    table->setAutoresizing(FlexibleHeight);
    table->setRowHeight(rowHeight);
    table->setSeparator({});
    table->setDeceleration(ScrollView::Deceleration::Fast);
    return table;
}

Ref<View> FilterLook::addHeading(View& parent, double y, const QString& text) {
    const auto strip = parent.addSubview(make<View>(QRectF(0, y, width(), 40)));
    strip->setCss("#F5F6F8");
    const auto label = strip->addSubview(make<Label>(QRectF(10, 10, width() - 20, 20)));
    label->setText(text);
    label->setCss("13,#9E9E9E");
    strip->rtlChilds();
    return strip;
}

Ref<View> FilterLook::addFlag(View& row, double x, const QString& imageName) {
    // In a row 45 high the box starts at y = 11 and leaves 11 below it.
    const QRectF box(x, (row.height() - 23) / 2, 35, 23);
    return row.addSubview(make<ImageView>(box, Image::named(imageName), ContentMode::Center));
}

Ref<TextField> FilterLook::addPriceField(View& row, QPointF origin, const QString& identifier,
                                         const Callback<>& onDone) {
    const auto keypad = make<Keypad>();
    keypad->setFunctionTitle(KQLanguage::get("DONE"));
    // The callback is captured by value, because the reference passed in may not outlive this
    // call. The field's own return runs the same callback, so either key ends the entry.
    keypad->onFunction = [onDone] { onDone(); };

    const auto field = row.addSubview(make<TextField>(QRectF(origin, QSizeF(80, 25))));
    field->setIdentifier(identifier);
    field->setBorderStyle(TextField::BorderStyle::Rounded);
    field->setFont(Font(14));
    field->setColor(UIUtil::appOrange);
    field->setAlignment(Alignment::Center);
    field->capitals = Capitals::None;
    field->keyboardKind = KeyboardKind::Number;
    field->setInputView(keypad);
    field->onReturn = [onDone] { onDone(); };
    return field;
}

QColor FilterLook::swatchColor(const QString& name) {
    // The name is lowered first, so "Red" and "red" find the same entry. The keys of the colour
    // table therefore have to be in lower case.
    return KelbColor::fromHex(swatches->byName.safeString(name.toLower()));
}
