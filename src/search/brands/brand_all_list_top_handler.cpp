/*
 * Turns a screen's title and a small arrow beside it into the handle of a menu. The handler is
 * built once, while drawIt swaps the menu for that of the latest reply. A picked row goes through
 * popupRowSelector, which renames the title and hands the category's id to selectOrderStatusID.
 */
#include "search/brands/brand_all_list_top_handler.h"

#include "app/core/kq_language.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/style/decoration.h"

BrandAllListTopHandler::BrandAllListTopHandler(KelbViewController& screen)
    : page_(screen.view()), navTitle_(screen.topNavBar()->titleLabel()) {
    navTitle_->onTap(this, &BrandAllListTopHandler::showOrderStatus);
    downIcon_ = Decoration::addGlyph(*screen.topNavBar()->navigationBar(), {0, 0, 14, 40}, QChar(0xf0dd), 14,
                                     {0x75, 0x75, 0x75});
    downIcon_->setIdentifier("Brand.titleArrow");
    downIcon_->setAlignment(Alignment::Center);
    downIcon_->setHidden(true);
    downIcon_->onTap(this, &BrandAllListTopHandler::showOrderStatus);
}

void BrandAllListTopHandler::drawIt(const Json& categories, const QString& cateId) {
    if (menu_) menu_->removeFromSuperview();
    menu_ = PopupRowSelector::withMenus(categories, KelbNaviBar::barHeight);
    downIcon_->setHidden(!menu_);
    if (!menu_) return;

    int marked = -1;
    // Stops at the first match. With none, marked stays -1 and the title falls back to the general
    // one.
    for (int index = 0; index < categories.count() && marked < 0; ++index)
        if (categories.at(index).safeString("categories_id") == cateId) marked = index;
    menu_->setDelegate(this);
    menu_->setDefaultSelected(marked);
    page_->addSubview(menu_);
    reloadNavTitle(marked < 0 ? KQLanguage::get("LABEL.BRAND.ALL") : getMenuName(*menu_, categories.at(marked)));
}

void BrandAllListTopHandler::setDefaultNavTitle() {
    if (menu_) menu_->setDefaultSelected(0);
    reloadNavTitle({});
}

void BrandAllListTopHandler::showOrderStatus() {
    if (menu_) menu_->showHide();
}

void BrandAllListTopHandler::reloadNavTitle(const QString& title) {
    navTitle_->setText(title);
    // Measured after the text is set. A title that ends at 120 in a label 200 wide puts the arrow
    // at 186; one that would end at 260 counts as 200, which gives 266. Mirroring follows, as x is
    // reckoned from the left.
    downIcon_->setX(std::min(navTitle_->getFontMaxRightPosX(), navTitle_->width()) + 66);
    downIcon_->rtlToParent();
}

QString BrandAllListTopHandler::getMenuName(PopupRowSelector&, const Json& item) {
    return item.safeString("categories_name");
}

void BrandAllListTopHandler::popupRowSelector(PopupRowSelector& selector, const Json& item, int) {
    // The title changes at once, without waiting for the category's brands.
    reloadNavTitle(getMenuName(selector, item));
    selectOrderStatusID(item["categories_id"].toInt());
}
