/*
 * Builds one menu row from its entry, in one of two kinds. With a menuKey, the picture and its
 * highlighted form are named by the key and the title comes from the language texts; without one,
 * the picture is loaded from an address, the title is the entry's own, and a red dot may mark it
 * as new. The dot depends on a single stored mark, which markLinkSeen() writes and drawLinkRow()
 * compares.
 */
#include "home/menu/left_menu_row.h"

#include "app/core/i_context.h"
#include "app/util/ex_util.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "home/menu/menu_key.h"
#include "ui/labels/kelb_label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "user/kq_user.h"

namespace {

constexpr auto seenLinkKey = "leftSidebar";
constexpr auto lineColor = "#dee3e5";
constexpr QRectF iconFrame(20, 8, 30, 30);
constexpr QRectF titleFrame(60, 11, 200, 24);
// Leaves the dot its place in the part of the row that the open drawer shows.
constexpr double widestLinkTitle = 180;

}  // namespace

LeftMenuRow::LeftMenuRow(const Json& entry, double y, double width) : View({0, y, width, rowHeight}), entry_(entry) {
    setIdentifier(menuKey());
    drawLines();
    icon_ = addSubview(make<ImageView>(iconFrame));
    // Either branch makes title_, which the mirroring below needs; frames are given left to right
    // until then.
    menuKey().isEmpty() ? drawLinkRow() : drawKeyRow();
    icon_->rtlToParent();
    title_->rtlToParent();
}

void LeftMenuRow::drawLines() {
    const QString key = menuKey();
    if (key == MenuKey::orders) addLine(0, 0, width(), Decoration::hairline(), lineColor);
    if (key == MenuKey::orders || key == MenuKey::blog)
        addLine(0, rowHeight - 2, width(), 2, lineColor);
    else
        addLine(0, rowHeight, width(), Decoration::hairline(), lineColor);
}

void LeftMenuRow::drawKeyRow() {
    const auto title = addSubview(make<KelbLabel>(titleFrame));
    title->setCss("14,black,left");
    title->setLangableText(entry_.safeString("langKey"));
    title_ = title;
    // Sets the plain picture and colour, so icon_ and title_ must exist by now.
    setActive(false);
}

void LeftMenuRow::drawLinkRow() {
    icon_->setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(entry_.safeString("img")),
                           ImageView::Completion(this, &LeftMenuRow::placeLinkIcon), SpinnerStyle::Gray);
    title_ = addSubview(make<Label>(titleFrame));
    title_->css("14,black,left", "%@", entry_.safeString("text"));
    title_->fitWidth();
    title_->setWidth(std::min(title_->width(), widestLinkTitle));
    if (KelbString::isEq(seenMark(), EXUtil::getVal(seenLinkKey))) return;

    const Ref<Label> dot = title_->addSpotColor(Qt::red);
    dot->setOrigin(dot->origin() + QPointF(5, -5));
    dot->rtlToParent();
}

// A picture of up to 46 on its longer side keeps its size; one of 92 by 46 shrinks to 30 by 15.
// The centre is set afterwards, as the new size would shift it.
void LeftMenuRow::placeLinkIcon(const ImageView::Loaded& loaded) {
    if (loaded.image.isEmpty()) return;
    const QSizeF size = loaded.image.size();
    const bool fits = std::max(size.width(), size.height()) <= rowHeight;
    icon_->setSize(fits ? size : size.scaled(iconFrame.size(), Qt::KeepAspectRatio));
    icon_->setCenter({isRTL() ? width() - 27 : 38, rowHeight / 2.0});
}

// A link row keeps its loaded picture. Its dot goes with the first highlight and does not return
// when the highlight ends.
void LeftMenuRow::setActive(bool active) {
    title_->setColor(active ? ShopLook::accent : QColor(Qt::black));
    if (!menuKey().isEmpty()) icon_->setImage(Image::named(active ? menuKey() + "_on" : menuKey()));
    if (active) title_->removeChildByTag(ViewTag::spot);
}

void LeftMenuRow::markLinkSeen() const {
    if (!entry_.safeString("deeplink").isEmpty()) EXUtil::setKey(seenLinkKey, seenMark());
}

// With the account in the mark, a link seen by one customer is still new to the next.
QString LeftMenuRow::seenMark() const {
    return format("%@-%@", IContext::getCtx()->user->usermail, entry_.safeString("deeplink"));
}
