/*
 * Adds to the deal strip a discount tag and the number of pieces left, and folds the strip away
 * when there are no products.
 */
#include "home/home_flashdeal_view.h"

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "toolkit/controls/html_label.h"
#include "ui/widgets/discount_tag_view.h"

HomeFlashdealView::HomeFlashdealView(const Json& products)
    : HomeDealStrip({"Flashdeal", "LABEL.HOME.FLASHDEAL", "NewFlashDealViewController"}, products) {}

// hideAll leaves the former cells in place but invisible. With the next products the alpha is
// restored here and the height by the base class.
void HomeFlashdealView::updateProds(const Json& products, bool animated) {
    if (!TextUtil::isArrayNoNULL(products)) return hideAll();
    setAlpha(1);
    HomeDealStrip::updateProds(products, animated);
}

void HomeFlashdealView::hideAll() {
    setHeight(0);
    setAlpha(0);
}

Ref<Label> HomeFlashdealView::drawDetails(View& cell, const Json& product) {
    // A discount below 1 gets no tag.
    if (const int discount = product.intValueForKey("discount"); discount >= 1)
        cell.addSubview(make<DiscountTagView>(QRectF(cell.width() - 30, 0, 30, 32), 12))->setDiscount(discount);

    const auto left = cell.addSubview(make<HtmlLabel>());
    left->setWidth(cell.width() - 2 * margin);
    left->setCss("14,#a4abae");
    // The number is escaped because it goes into markup. Its own colour sets it off from the paler
    // words after it.
    left->setHtml(format("<font color='#333333'>%@</font> %@", product.safeString("products_left").toHtmlEscaped(),
                         KQLanguage::get("PCS.LEFT")));
    return left;
}
