/*
 * Two views over a product's description page that fade in and out as it scrolls: a button back to
 * the top and a bar with a wish button at the bottom. The shared base listens to the page's
 * offset, asks belongsInSight() of the derived class and fades to the answer.
 */
#include "product/description/description_bars.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "home/wishes/wish_button.h"
#include "toolkit/motion/animation.h"
#include "toolkit/web/web_view.h"
#include "ui/style/decoration.h"

namespace {

int screenHeight() {
    return IContext::getCtx()->envs->screenHeight;
}

}  // namespace

DescriptionBar::DescriptionBar(QRectF frame, const Ref<WebView>& page, double fadeSeconds)
    : View(frame), page_(page), fadeSeconds_(fadeSeconds) {
    // Unseen until the first followPage(). That cannot be called here, because belongsInSight()
    // belongs to a derived class that is not yet constructed.
    setAlpha(0);
    page->onOffset.add(this, [this] { followPage(); });
}

void DescriptionBar::followPage() {
    // Offsets that arrive during a fade are dropped; the look at its end makes up for them.
    if (isFading_ || !page_) return;
    const double wanted = belongsInSight(*page()) ? 1 : 0;
    if (alpha() == wanted) return;
    isFading_ = true;
    // The page may have scrolled back during the fade, so the question is asked again. The chain
    // ends when alpha matches the answer.
    const auto lookAgain = [this] {
        isFading_ = false;
        followPage();
    };
    animate(fadeSeconds_, [=, this] { setAlpha(wanted); }, {this, lookAgain});
}

// A square of 36 that stands 10 from the left and, with 46 = 36 + 10, 10 from the bottom.
DetailWebDescBackTopView::DetailWebDescBackTopView(const Ref<WebView>& page)
    : DescriptionBar(QRectF(10, screenHeight() - 46, 36, 36), page, 1) {
    setIdentifier("DescBackTop");
    setCss("#page");
    border(Decoration::hairline(), {0xcb, 0xcf, 0xd2}, 18);
    addLabel({7.5, 6, 20, 20}, "18,#ink,center", Glyph::angleUp)->setFont(Font::icon(18));
    onTap(this, &DetailWebDescBackTopView::tapDescBackTop);
}

void DetailWebDescBackTopView::tapDescBackTop() {
    if (page()) page()->scrollTo({0, 0});
}

bool DetailWebDescBackTopView::belongsInSight(const WebView& page) const {
    return page.contentOffset().y() > 100;
}

DetailDescBottomActionView::DetailDescBottomActionView(const Ref<WebView>& page, const Json& product)
    : DescriptionBar(QRectF(0, screenHeight() - bottomHeight, Decoration::screenWidth() - 5, bottomHeight), page, 0.3) {
    setIdentifier("DescBottomBar");
    // Without a product the bar has no button, though it follows the page all the same.
    if (product.isNothing()) return;
    addSubview(WishButton::afterProdDesc(QRectF(0, 0, Decoration::screenWidth(), bottomHeight), product))
        ->setCellProd(product);
}

void DetailDescBottomActionView::setDescViewHasFullLoaded() {
    isOuterWebPageFullLoaded_ = true;
    // The end of loading need not move the offset, so a page already at its end is looked at here.
    followPage();
}

bool DetailDescBottomActionView::belongsInSight(const WebView& page) const {
    const double y = page.contentOffset().y();
    // While pictures are still coming, the end of a short page is not its true end.
    if (!isOuterWebPageFullLoaded_ && y < 1000) return false;
    // With a content of 2000 and a page of 600 the bar shows from 2000 - 600 - 5 = 1395 on. When
    // the content is shorter than the page, that limit is negative, and y > 0 keeps the bar hidden
    // until the page is scrolled.
    return y > 0 && y >= page.contentSize().height() - page.height() - 5;
}
