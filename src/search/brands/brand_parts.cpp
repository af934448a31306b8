/*
 * Builds what the brand screens have in common, from the product list to the rule that a tap
 * serves the keyboard first. addProducts draws on two of the other helpers: one for how the list
 * bounces, one before a product opens.
 */
#include "search/brands/brand_parts.h"

#include "platform/device/device.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_input.h"
#include "ui/base/kelb_view_controller.h"

Ref<PagedProducts> BrandParts::addProducts(KelbViewController& screen, int listStyle, PagedRows::Request request) {
    const Ref<View> container = screen.containerView();
    const auto list = container->addSubview(make<PagedProducts>(container->bounds(), screen, listStyle, request));
    list->setIdentifier("Brand.products");
    // A further page is asked for by a pull past the end.
    request ? bounceOnlyAtEnd(*list) : list->setBounces(false);
    list->convertsPrices = true;
    list->showEmpty = [](bool) {};
    // The callback belongs to the list, so it captures a plain pointer; a Ref would keep the list
    // alive through itself.
    list->onSelect = {list, [list = list.get()](const Ref<Record>& row) {
                          if (!dismissesKeyboard()) list->openProduct(row);
                      }};
    return list;
}

Ref<View> BrandParts::addTitleRow(View& parent, double y, const Style& titleStyle, const QString& title,
                                  const Style& linkStyle, const QString& link) {
    const auto row = parent.addSubview(make<View>(QRectF(0, y, parent.width(), 50)));
    row->setBackground(Qt::white);
    row->addLineDown();
    row->addLabel({10, 5, row->width() - 130, 40}, titleStyle, title);
    if (!link.isEmpty()) {
        row->addLabel({row->width() - 120, 5, 90, 40}, linkStyle, link);
        row->addArrow10();
    }
    row->rtlChilds();
    return row;
}

int BrandParts::gridColumns() {
    return Device::current().isPad() ? 5 : 3;
}

void BrandParts::bounceOnlyAtEnd(ScrollView& list) {
    list.setBounces(false);
    // Bouncing comes on past an offset of 100 and goes off again at 100 or less, so it is off by
    // the time the top is reached.
    list.onOffset.add(&list, [&list](QPointF offset) { list.setBounces(offset.y() > 100); });
}

bool BrandParts::dismissesKeyboard() {
    const Ref<TextInput> field = TextInput::current();
    // A field can have the focus with no keyboard on the screen; the tap then counts as usual.
    if (!field || !Keyboard::isShowing()) return false;
    field->blur();
    return true;
}
