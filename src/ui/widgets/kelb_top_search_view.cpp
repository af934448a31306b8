/*
 * Builds a search bar and a dimming mask inside a screen's view and switches them between closed
 * and open. Editing the field leads to showSearchBar(); the mask, the cancel label and a finished
 * search lead to hide(). Both go through setOpen(), which needs the views to exist, and isOpen_
 * keeps either change from running twice. The screen is held weakly, so each use checks that it is
 * still there.
 */
#include "ui/widgets/kelb_top_search_view.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/text_field.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double barHeight = 50;
constexpr double margin = 10;
constexpr double boxHeight = 29;
constexpr double iconRoom = 30;
constexpr double cancelWidth = 80;

}  // namespace

KelbTopSearchView::KelbTopSearchView(KelbViewController* controller) : controller_(controller) {}

KelbTopSearchView::~KelbTopSearchView() {
    IContext::debugLog("KelbTopSearchView dealloc");
}

void KelbTopSearchView::drawIt() {
    // Asking for the screen's view may load it, and the screen may draw this bar meanwhile.
    const Ref<View> page = controller_ ? controller_->view() : nullptr;
    // mask_ doubles as the sign that the views are built, so a second call does nothing.
    if (!page || mask_) return;

    // Comes first because the bar takes its width from mask_, and because setting mask_ blocks a
    // repeated build.
    drawMask(*page);
    const auto bar = page->addSubview(make<View>(QRectF(0, KelbNaviBar::barHeight, mask_->width(), barHeight)));
    bar->setCss("#f8f8f8");
    // Above the mask's own position, so the bar stays in front even after showSearchBar() brings
    // the mask forward.
    bar->setZPosition(99999999);
    drawBox(*bar);
    drawCancel(*bar);
    UIUtil::addLine(bar);
}

void KelbTopSearchView::drawMask(View& page) {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    const double top = KelbNaviBar::barHeight + barHeight;
    mask_ = page.addSubview(make<View>(QRectF(0, top, envs.screenWidth, envs.screenHeight - top)));
    mask_->setIdentifier("TopSearchMask");
    mask_->setBackground(QColor::fromRgbF(0, 0, 0, 0.3f));
    mask_->setZPosition(9999999);
    mask_->setAlpha(0);
    mask_->onTap(this, &KelbTopSearchView::hide);
}

void KelbTopSearchView::drawBox(View& bar) {
    box_ = bar.addSubview(make<View>(QRectF(margin, margin, bar.width() - 2 * margin, boxHeight)));
    box_->setCss("#ffffff,4,{#eeeeee:1}");
    icon_ = box_->addIcon("ic_small_search", {4, 7, 15, 15});

    field_ = box_->addSubview(make<TextField>(QRectF(iconRoom, 0, box_->width() - iconRoom, boxHeight)));
    field_->setIdentifier("TopSearchField");
    field_->setFont(Font(14));
    field_->setAlignment(Alignment::Left);
    field_->setClearButton(TextField::ClearButton::WhileEditing);
    // Read only here: a text set after the build doesn't reach the field.
    field_->setPlaceholder(TextUtil::isEmpty(placeHolderText_) ? KQLanguage::get("SEARCH") : placeHolderText_);
    field_->capitals = Capitals::None;
    field_->returnKey = ReturnKey::Search;
    field_->onBegin = {this, &KelbTopSearchView::showSearchBar};
    field_->onReturn = {this, &KelbTopSearchView::search};
    box_->rtlChilds();
}

void KelbTopSearchView::drawCancel(View& bar) {
    cancel_ = bar.addSubview(make<Label>(QRectF(bar.width() - cancelWidth, margin, cancelWidth, boxHeight)));
    cancel_->setCss("16,#007aff,center");
    cancel_->setText(KQLanguage::get("CANCEL"));
    // A long translation shrinks to fit 70 of the label's 80.
    cancel_->autoFontSizeFix(cancelWidth - margin, 16);
    cancel_->setAlpha(0);
    cancel_->rtlToParent();
    cancel_->onTap(this, &KelbTopSearchView::hide);
}

void KelbTopSearchView::showSearchBar() {
    // Builds the views if need be, so this may be the first call. Without a screen there is still
    // no mask, and it stops.
    drawIt();
    if (!mask_) return;
    // Focusing the field can lead back here through onBegin; the flag is set by then, so the bar
    // doesn't open again.
    if (!isOpen_) setOpen(true);
    field_->focus();
    if (const auto page = mask_->superview()) page->bringToFront(mask_);
}

void KelbTopSearchView::hide() {
    if (!isOpen_) return;
    // Clears isOpen_ before editing ends, so a hide() called from there returns at once.
    setOpen(false);
    if (controller_) controller_->endEditing();
}

void KelbTopSearchView::clearSearchKey() {
    // The text goes even when the bar is already closed, where hide() does nothing.
    if (field_) field_->setText({});
    hide();
}

void KelbTopSearchView::setOpen(bool isOpen) {
    isOpen_ = isOpen;
    // Opening makes room for the cancel label: on a mask 375 wide the box shrinks from 355 to 285.
    const double besideBox = isOpen ? cancelWidth : margin;
    const double boxWidth = mask_->width() - margin - besideBox;
    animate(isOpen ? 0.3 : 0.5, [&] {
        // From right to left the cancel label is on the left, so the box starts after it, at 80
        // instead of 10.
        box_->setFrame({box_->isRTL() ? besideBox : margin, margin, boxWidth, boxHeight});
        field_->setWidth(boxWidth - iconRoom);
        // Here the icon sits at the box's right end and has to follow as the width changes.
        if (box_->isRTL()) icon_->setX(boxWidth - 20);
    });
    mask_->setAlpha(isOpen ? 1 : 0);
    cancel_->setAlpha(isOpen ? 1 : 0);
}

void KelbTopSearchView::search() {
    field_->blur();
    // An empty text is handed over too. The field keeps its text after the search, since hide()
    // doesn't clear it.
    if (controller_) controller_->onSearchKey(field_->text());
    hide();
}
