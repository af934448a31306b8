/*
 * Lays out a row of equal slots over a screen's view and answers their taps. The constructor draws
 * everything once from the item codes; a tap on search or top is logged under the page's name
 * before it acts. The screen is held weakly, so the handlers that need it check first that it
 * still exists.
 */
#include "ui/base/list_stick_bar.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "product/page/stick_bottom_cart.h"
#include "search/search_handler.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double slotWidth = 50;
constexpr double slotHeight = 40;

}  // namespace

// The controller must not be null: drawIt() adds the bar to its view at once, through the weak
// reference set just before.
ListStickBar::ListStickBar(const Ref<KelbViewController>& controller, const QStringList& items,
                           const QString& analyPage)
    : controller_(controller), analyPage_(analyPage) {
    drawIt(items);
}

void ListStickBar::drawIt(const QStringList& items) {
    const double top = IContext::getCtx()->envs->screenHeight - slotHeight - 10;
    // Three items on a screen 800 high give a bar of 150 by 40 at 10, 750, with dividers at 50 and
    // 100 and none after the last slot.
    quickBar_ = controller_->view()->addSubview(make<View>(QRectF(10, top, slotWidth * items.size(), slotHeight)));
    quickBar_->setBackground(QColor::fromRgbF(0, 0, 0, 0.8f));
    quickBar_->setCornerRadius(4);
    quickBar_->setClips(true);

    for (int i = 0; i < items.size(); ++i) {
        const QRectF slot(slotWidth * i, 0, slotWidth, slotHeight);
        addItem(items[i], slot);
        if (i + 1 == items.size()) break;
        quickBar_->addSubview(make<View>(QRectF(slot.right(), 5, 1, 30)))
            ->setBackground(QColor::fromRgbF(1, 1, 1, 0.3f));
    }
    quickBar_->rtlChilds();
}

void ListStickBar::addItem(const QString& code, QRectF slot) {
    if (code == searchItem) {
        addIconSlot("StickBarSearch", slot, "sea", {15, 10, 20, 21})->onTap(this, &ListStickBar::tapQuickSearch);
    } else if (code == topItem) {
        addIconSlot("StickBarTop", slot, "top.png", {16, 11, 18, 19})->onTap(this, &ListStickBar::tapQuickTop);
    } else if (code == cartItem) {
        // The cart's slot gets the bar itself instead of a tap handler from here.
        quickBar_->addSubview(make<StickBottomCart>(slot))->setStickBar(this);
    }
}

Ref<View> ListStickBar::addIconSlot(const QString& identifier, QRectF slot, const QString& image, QRectF iconFrame) {
    const auto item = quickBar_->addSubview(make<View>(slot));
    item->setIdentifier(identifier);
    item->addIcon(image, iconFrame);
    return item;
}

// Only takes the view off the screen; quickBar_ still holds it.
void ListStickBar::clearSelf() {
    quickBar_->removeFromSuperview();
}

void ListStickBar::tapQuickTop(Recognizer& tap) {
    KQAnalytics::logEvent(analyPage_, "StickBar_Top");
    UIUtil::aniBgOnDark(tap.view());
    if (controller_) controller_->backToTop();
}

void ListStickBar::tapQuickSearch(Recognizer& tap) {
    KQAnalytics::logEvent(analyPage_, "StickBar_Search");
    UIUtil::aniBgOnDark(tap.view());
    IContext::getCtx()->searchHandler->show();
}

void ListStickBar::tapQuickFilter(Recognizer& tap) {
    isQuickFilterOpen_ = !isQuickFilterOpen_;
    UIUtil::aniBgOnDark(tap.view());
    showFilter();
}

// Does nothing once the screen is gone or while it has no such header.
void ListStickBar::showFilter() {
    if (controller_ && controller_->getCateHeaderView()) controller_->activeCateSelectorByListMode();
}
