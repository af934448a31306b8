/*
 * Builds the header's scrolling strip and refills it. drawIt() makes the lasting frame, a scroller
 * beside a square style button. drawCateToken() and drawSearchBar() each clear the row, fill it
 * and call fitRow(), so that the scroller learns the new width. The node, mark and controls
 * pointers belong to the current row and are dropped when it is cleared.
 */
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "catalog/header/cate_header_view.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/core/main_queue.h"
#include "search/search_handler.h"
#include "toolkit/view/scroll_view.h"
#include "toolkit/view/text_field.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

namespace {

QChar styleGlyph(int listStyle) {
    return QChar(listStyle == 0 ? 0xf009 : 0xf0ca);
}

}  // namespace

void CateHeaderView::drawIt() {
    // A header 414 wide gives 369 to the strip and 45 to the button.
    horiScroller_ = addSubview(make<ScrollView>(QRectF(0, 0, width() - navHeight, navHeight)));
    UIUtil::addLine(this, 0);
    horiContainer_ = horiScroller_->addSubview(make<View>(QRectF(0, 0, 0, navHeight)));

    const auto button = addSubview(make<View>(QRectF(horiScroller_->right(), 0, navHeight, navHeight)));
    button->setIdentifier("CateHeaderListStyle");
    button->onTap(this, &CateHeaderView::tapListStyle);
    listStyleLabel_ =
        Decoration::addGlyph(*button, button->bounds(), styleGlyph(listStyle_), 16, QColor(0x66, 0x66, 0x66));
    listStyleLabel_->setAlignment(Alignment::Center);
    UIUtil::addLine(this, height());
}

void CateHeaderView::drawCateToken() {
    clearRow();
    if (!currentQueryCateId_.contains(u',')) {
        currentCateNode_ = CateHandler::getCate(currentQueryCateId_);
        if (!currentCateNode_) {
            // For an unknown id, a fresh node takes its name from the result, so the token still
            // has a text.
            currentCateNode_ = make<CateNode>();
            currentCateNode_->name = cateListJson_.safeString("cate_name");
        }
        drawNameToken(currentCateNode_->name);
    } else if (const auto smartCate = SmartCateHandler::getSmartCateByFullCateQueryId(currentQueryCateId_)) {
        // This node only lends its name; currentCateNode_ stays null for an id with a comma.
        const auto node = CateHandler::getCate(smartCate->cateId);
        drawNameToken(node ? node->name : QString());
    }
    fitRow();
}

void CateHeaderView::drawNameToken(const QString& name) {
    const auto token = horiContainer_->addSubview(make<View>(QRectF(0, 0, 0, navHeight)));
    token->onTap(this, &CateHeaderView::activeCateSelector);
    if (!name.isEmpty()) {
        const auto label = token->addSubview(make<Label>(QRectF(10, 0, 0, navHeight)));
        label->setCss("14,#000000");
        label->setText(name);
        label->autoFontSize(200, 0);
        // Placed once autoFontSize() has set the label's width, which starts at 0.
        cateDownMark_ =
            Decoration::addGlyph(*token, {label->right() + 5, 0, 14, navHeight}, QChar(0xf078), 7, Qt::black);
        cateDownMark_->setAlignment(Alignment::Left);
    }
    token->resizeWidthToFitSubviews();
    drawSortAndFilter();
}

void CateHeaderView::drawSearchBar() {
    // Taken before clearRow() and put back after fitRow(), so that a redraw does not lose the
    // scroll position.
    const QPointF keptPosition = horiScroller_->contentOffset();
    clearRow();
    drawSortAndFilter();
    const double controlsX = horiScroller_->width() - lbPriceRight_;
    // clearRow() has just nulled this pointer, so it is tested before the move.
    if (navFilterView_) navFilterView_->setX(controlsX);

    const auto search = horiContainer_->addSubview(make<View>(QRectF(0, 0, controlsX, navHeight)));
    search->setIdentifier("CateHeaderSearch");
    search->onTap(this, &CateHeaderView::tapSearchView);
    const auto box = search->addSubview(make<View>(search->bounds().adjusted(5, 5, -5, -5)));
    box->setCss("#ffffff,4");
    box->addSubview(make<View>(QRectF(4, 9, 22, 22)))->setContents(Image::named("search"));
    const auto field = box->addSubview(make<TextField>(QRectF(30, 0, box->width() - 30, 40)));
    field->setFont(Font(14));
    field->setPlaceholder(KQLanguage::get("SEARCH"));
    field->setText(TextUtil::urlDecode(lastKeyword_));
    field->setAlignment(Alignment::Left);
    // Display only; the tap is handled by the surrounding search view.
    field->setUserInteraction(false);

    fitRow();
    if (keptPosition.x() > 0) horiScroller_->setContentOffset(keptPosition);
}

void CateHeaderView::clearRow() {
    horiContainer_->removeAllSubviews();
    currentCateNode_ = nullptr;
    cateDownMark_ = nullptr;
    navFilterView_ = nullptr;
}

void CateHeaderView::fitRow() {
    // The order matters: the content size is copied from the fitted container.
    horiContainer_->resizeWidthToFitSubviews();
    horiScroller_->setContentSize(horiContainer_->size());
}

void CateHeaderView::aniNavCateTriangle(bool up) {
    if (cateDownMark_) up ? UIUtil::aniVUp(cateDownMark_) : UIUtil::aniVDown(cateDownMark_);
}

void CateHeaderView::tapListStyle() {
    // Has to be read before the panels are hidden, because it decides whether the owner is told at
    // once or after half a second.
    const bool wasCovered = isCateSelectorShowing() || isFilterSelectorShowing();
    hideCateSelector();
    if (isFilterSelectorShowing()) hideFilterSelector();

    listStyle_ = listStyle_ == 1 ? 0 : 1;
    // Written to both places, so that the value in envs and the stored key agree.
    IContext::getCtx()->envs->prodListStyle = listStyle_;
    EXUtil::setKey(AppEnvs::prodListStyleKey, QString::number(listStyle_));
    listStyleLabel_->setText(styleGlyph(listStyle_));

    if (!wasCovered) return onChangeListStyle(listStyle_);
    // The captured reference keeps the header alive until the timer fires, and the style is read
    // only then, so a second tap in between is respected.
    MainQueue::after(0.5, [self = Ref<CateHeaderView>(this)] { self->onChangeListStyle(self->listStyle_); });
}

void CateHeaderView::tapSearchView() {
    const auto overlay = IContext::getCtx()->searchHandler;
    // With no keyword, the overlay keeps whatever word it had.
    if (!lastKeyword_.isEmpty()) overlay->setLastKeyWord(TextUtil::urlDecode(lastKeyword_));
    overlay->showButSearchNotJump();
}
