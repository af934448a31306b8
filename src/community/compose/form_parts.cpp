#include "community/compose/form_parts.h"

#include "toolkit/text/text_view.h"
#include "ui/style/decoration.h"

Ref<TextView> FormParts::addTextBox(View& page, double y, double height, const QString& placeholder) {
    const auto box = page.addSubview(make<View>(QRectF(10, y, page.width() - 20, height)));
    box->border(Decoration::hairline(), Decoration::hairlineColor, 4);
    box->setClips(true);
    const auto field = box->addSubview(make<TextView>(box->bounds().adjusted(5, 0, -5, 0)));
    field->setFont(Font(14));
    field->capitals = Capitals::None;
    field->setPlaceholder(placeholder);
    field->rtlToParent();
    return field;
}

Ref<View> FormParts::addMediaTile(View& page, QPointF place, const QString& caption) {
    const auto tile = page.addIcon("mediaAdd.png", QRectF(place, QSizeF(65, 65)));
    tile->setIdentifier("MediaAdd");
    if (!caption.isEmpty()) page.addLabel(QRectF(90, 20, page.width() - 100, 20), "14,#bbbec5,left", caption);
    return tile;
}
