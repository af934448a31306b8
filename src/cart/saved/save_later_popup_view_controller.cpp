/*
 * Builds the sheet with the saved products: a Done button, a notice and a heading, and below them
 * the list. The title is drawn first, since its measured height decides both where the list starts
 * and how tall the sheet is. When the list reports a moved row, the sheet shrinks by it, or closes
 * once no row is left.
 */
#include "cart/saved/save_later_popup_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "cart/saved/saved_product_list.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/overlays/way_back.h"

void SaveLaterPopupViewController::viewDidLoad() {
    view()->setBackground(Qt::white);
    view()->setWidth(ctx->envs->screenWidth);
    drawWarnTitle();
    const QRectF frame(0, titleHeight_, view()->width(), countHeight(products_.count()) - titleHeight_);
    list_ = view()->addSubview(make<SavedProductList>(frame, 0, *this, products_));
    list_->onMoved = {this, &SaveLaterPopupViewController::didMoveProduct};
}

void SaveLaterPopupViewController::drawWarnTitle() {
    const auto done = view()->addSubview(make<WayBack>());
    const auto word =
        done->addLabel({0, 0, 0, 30}, "16,#accent,fitWidth20,4,{#accent:1},center", KQLanguage::get("DONE"));
    done->setFrame({view()->width() - 10 - word->width(), 15, word->width(), word->height()});
    done->onTap(this, &SaveLaterPopupViewController::tapDone);

    const auto notice = view()->addSubview(make<HtmlLabel>(QRectF(10, 10, done->x() - 20, 0)));
    notice->setHtml(KQLanguage::get("CART.SAVE.LATER.TIPS"));
    notice->setCss("14,#soft,line0,lh1.2,fit");
    view()->rtlChilds();

    // The heading takes 30, and 15 more if the notice ends above the bottom of Done: a notice
    // ending at 60 with Done ending at 45 gives 90, one ending at 30 gives 75.
    titleHeight_ = notice->bottom() + 30 + (notice->bottom() < done->bottom() ? 15 : 0);
    view()->addLineWithCenterText(titleHeight_ - 30, KQLanguage::get("MY.SAVE.FOR.LATER"), "14,#ink,fitWidth20,center",
                                  30);
    // The heading was added later and would lie over the button where the two overlap.
    view()->bringToFront(done);
}

int SaveLaterPopupViewController::dialogHeight() {
    // Asking for the view makes it load, and only viewDidLoad sets list_ and titleHeight_.
    view();
    return countHeight(list_->productCount());
}

int SaveLaterPopupViewController::countHeight(int productCount) const {
    // With a row width of 120, a title of 90 and 3 products this is 130 * 3 + 90 = 480, cut to the
    // screen if that is less.
    return std::min(int((ctx->envs->prodRowWidth + 10) * productCount + titleHeight_), ctx->envs->screenHeightNoNavBar);
}

void SaveLaterPopupViewController::didMoveProduct() {
    isMovedToCart_ = true;
    resetWinHeight();
    if (list_->productCount() == 0) tapDone();
}

// The list shrinks along, or the end of a tall row could not be scrolled into sight.
void SaveLaterPopupViewController::resetWinHeight() {
    const Ref<FormSheet> sheet = FormSheet::of(this);
    const int height = dialogHeight();
    // While the rows still fill more than the screen, the height stays at its limit and nothing
    // needs to move.
    if (!sheet || sheet->size().height() == height) return;
    animate(0.3, [&] {
        // The top goes down by what the height loses, so the bottom edge stays put: inset 100 and
        // height 600 become 230 and 470, both ending at 700.
        sheet->setTopInset(sheet->topInset().value_or(0) + sheet->size().height() - height);
        sheet->setSize(QSizeF(ctx->envs->screenWidth, height));
        list_->setHeight(height - titleHeight_);
    });
}

void SaveLaterPopupViewController::tapDone() {
    FormSheet::closeSheetOf(this);
}
