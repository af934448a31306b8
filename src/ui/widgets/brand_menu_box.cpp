/*
 * Joins a titled box to a drop-down menu. A tap calls willToggle and then shows or hides the menu;
 * the menu reports back through the delegate methods, which rename the box, pass the choice to
 * onChoose and change the background while the menu is open.
 */
#include "ui/widgets/brand_menu_box.h"

#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

BrandMenuBox::BrandMenuBox(QRectF frame, const QString& title) : View(frame) {
    name_ = addLabel({10, 0, width() - 30, height()}, "13,#3D464A,center", title);
    icon_ = Decoration::addGlyph(*this, {width() - 20, 0, 10, 35}, QChar(0xf0dd), 14, name_->color());
    rtlChilds();
    onTap(this, [this] {
        // Runs before the menu moves, and also when the box has no menu.
        willToggle();
        if (menu_) menu_->showHide();
    });
}

void BrandMenuBox::addMenu(View& page, const Json& items, int marked) {
    menu_ = PopupRowSelector::withMenus(items, Ref<View>(this));
    if (!menu_) return;
    menu_->setDelegate(this);
    menu_->setDefaultSelected(marked);
    page.addSubview(menu_);
}

void BrandMenuBox::hideMenu() {
    if (menu_ && menu_->isShowing()) menu_->hide();
}

QString BrandMenuBox::getMenuName(PopupRowSelector&, const Json& item) {
    // Category entries carry their name under a key of their own; other items use "name".
    return item.safeString(item.has("categories_name") ? "categories_name" : "name");
}

void BrandMenuBox::popupRowSelector(PopupRowSelector& selector, const Json& item, int index) {
    name_->setText(getMenuName(selector, item));
    onChoose(item, index);
}

void BrandMenuBox::popEventShowSelector(PopupRowSelector&) {
    setCss("#FAFAFB");
    UIUtil::aniVDown(icon_);
}

void BrandMenuBox::popEventHideSelector(PopupRowSelector&) {
    setBackground(Qt::white);
}
