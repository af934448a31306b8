/*
 * Builds the cart page's fixed blocks: the two forms of the empty cart, the country selector and
 * the closing seal. Each method returns a finished view as wide as the screen, which the caller
 * places. Taps and choices go back through the callbacks passed in, so nothing here holds state.
 */
#include "cart/older/cart_notes.h"

#include "account/address/country_select_view.h"
#include "app/core/kq_language.h"
#include "checkout/page/place_order_segment_view.h"
#include "checkout/segments/place_order_safe_tips.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

namespace {

// A height of 0 is for blocks that are fitted to their content once it has been added.
Ref<View> makeFlow(double height = 0) {
    return make<View>(QRectF(0, 0, Decoration::screenWidth(), height));
}

void addEmptyNote(View& flow, double y, const Style& style) {
    flow.addLabel({0, y, flow.width(), 20}, style, KQLanguage::get("LABEL.SHOPCART.EMPTY"));
}

void addContinue(View& flow, double y, const Style& style, const Callback<>& onContinue) {
    // The button is centred: on a flow 320 wide it starts at 70 and ends at 250.
    const auto button =
        flow.addLabel({(flow.width() - 180) / 2, y, 180, 40}, style, KQLanguage::get("LABEL.SHOPCART.CONTINUE"));
    // The handler holds a plain pointer, since a Ref to the button in its own handler would keep
    // the button alive for good.
    button->onTap([button = button.get(), onContinue] {
        UIUtil::aniClickDown(button);
        onContinue();
    });
}

}  // namespace

Ref<View> CartNotes::drawNoItems(double height, const Callback<>& onContinue) {
    const auto flow = makeFlow(height);
    addEmptyNote(*flow, 100, "16,#7b7f82,center");
    addContinue(*flow, 200, "15,white,#fc6700,4,center", onContinue);
    return flow;
}

Ref<View> CartNotes::drawNoItemsButHasSaveLater(const Callback<>& onContinue) {
    const auto flow = makeFlow();
    addEmptyNote(*flow, 10, "14,#7b7f82,center");
    addContinue(*flow, 40, "14,white,#3bc6a5,4,center", onContinue);
    // The height is fitted only now, when both label and button are in place to be measured.
    flow->resizeHightToFitSubviews(20);
    return flow;
}

Ref<View> CartNotes::drawShippingTo(const QString& countryId, const Callback<void(const QString&)>& onChange) {
    const auto flow = makeFlow();
    flow->addLabel({10, 10, flow->width() - 20, 20}, "b13,black",
                   KQLanguage::getColon("LABEL.SHOPCART.COUNTRYTO") + " (debug mode only)");
    const auto selector = flow->addSubview(make<CountrySelectView>(countryId));
    selector->setY(30);
    selector->onCountryChange = onChange;
    flow->resizeHightToFitSubviews();
    return flow;
}

Ref<View> CartNotes::drawNorton() {
    // The height is fixed, not fitted, because the backdrop added further down reaches to 380 and
    // would otherwise lengthen the page by that much.
    const auto flow = makeFlow(90);
    flow->setCss("#page");
    flow->addLineUp();
    flow->addIcon("ic_mcafee_secure", {10, 20, 112, 40})->onTap([] { PlaceOrderSafeTips::tapMcafeeSec(); });
    // The text starts right of the icon and leaves 16 free at the far side: on a flow 360 wide it
    // is 211 wide and ends at 344.
    addHtmlLabel(*flow, {133, 10, flow->width() - 149, 60}, "14,#soft,line0,lh1.2", KQLanguage::get("BRAINTREE.VAULT"))
        ->setLinkCss(14, {0xf5, 0x54, 0x85});
    // What shows when the page is pulled past its end.
    flow->addSubview(make<View>(QRectF(0, 80, flow->width(), 300)))->setCss("#page");
    // This comes last, when all the children it has to deal with have been added.
    flow->rtlChilds();
    return flow;
}
