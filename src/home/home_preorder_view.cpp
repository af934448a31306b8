/*
 * Gives the shared deal strip its pre-order title and target screen, and adds to a product's cell
 * a line with the number ordered, 21 points narrower than the cell.
 */
#include "home/home_preorder_view.h"

#include "app/core/kq_language.h"
#include "toolkit/text/label.h"

HomePreorderView::HomePreorderView(const Json& products)
    : HomeDealStrip({"Preorder", "PREORDER.TITLE", "PreorderViewController"}, products) {}

Ref<Label> HomePreorderView::drawDetails(View& cell, const Json& product) {
    const auto ordered = cell.addSubview(make<Label>());
    ordered->setWidth(cell.width() - 21);
    ordered->css("14,#a4abae", "%@ %@", product.safeString("preorder_num"), KQLanguage::get("PRE.ORDERS"));
    return ordered;
}
