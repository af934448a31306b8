/*
 * Draws the tip of a cart row and tells the height it needs. The height can be asked before a view
 * exists, so measuring and drawing share the text width, the type size and the padding.
 */
#include "cart/line/cart_addition_info_view.h"

#include "app/util/text_util.h"
#include "cart/cart_json.h"
#include "ui/style/decoration.h"

namespace {

constexpr auto tipKey = "addition_tips";
constexpr double padding = 5;

double textWidth() {
    return Decoration::screenWidth() - 50;
}

}  // namespace

double CartAdditionInfoView::heightFor(const CartRow& row) {
    if (!row.json.has(tipKey)) return 0;
    return textSize(row.json[tipKey].toText(), Font(14), {textWidth(), 1000}).height() + 2 * padding;
}

CartAdditionInfoView::CartAdditionInfoView() : View(QRectF(0, 0, Decoration::screenWidth(), 0)) {
    setUserInteraction(false);
}

void CartAdditionInfoView::updateCellModel(const CartRow& row) {
    const QString tip = TextUtil::isEmpty(row.json[tipKey]) ? QString() : row.json[tipKey].toText();
    // The same tip needs no new label. The view starts with no message and no height, so a first
    // row without a tip can end here too.
    if (std::exchange(showingMsg_, tip) == tip) return;
    removeAllSubviews();
    if (tip.isEmpty()) return setHeight(0);

    const auto label = addLabel({40, padding, textWidth(), 0}, "14,#5abf41,line0,fitHeight", tip);
    label->rtlToParent();
    setHeight(label->bottom() + padding);
}
