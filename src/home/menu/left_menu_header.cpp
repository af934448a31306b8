/*
 * Draws one of three states into the same few views: the customer, the guest, or a login that is
 * running. Each state begins with clear(), which takes away the badge, the spinner and the credits
 * of the one before. The customer's data is read from the shared user at that moment, so a change
 * shows with the next call. Contents are placed by the width that the open drawer shows, since the
 * view itself may be wider.
 */
#include "home/menu/left_menu_header.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/pictures/image_view.h"
#include "user/kq_user.h"

namespace {

// A reference to the shared user: drawName() and drawAvatar() write through it.
KQUser& user() {
    return *IContext::getCtx()->user;
}

// The part of the pane that the open drawer shows.
int shownWidth() {
    return IContext::getCtx()->envs->leftMenuWidth;
}

Image blankPortrait() {
    return Image::named("ico_notSignIn_portrait");
}

}  // namespace

LeftMenuHeader::LeftMenuHeader(double width) : View({0, 0, width, 0}) {
    setIdentifier("MenuHeader");
    avatar_ = addSubview(make<ImageView>(QRectF(0, 10, 62, 62), blankPortrait()));
    avatar_->setIdentifier("MenuAvatar");
    avatar_->border(2, {0xdd, 0xdd, 0xdd}, avatar_->width() / 2);
    avatar_->setCenterX(shownWidth() / 2);

    name_ = addSubview(make<Label>(QRectF(10, avatar_->bottom(), shownWidth() - 20, 40)));
    name_->setCss("16,black,center");
    name_->setLines(2);

    credits_ = addSubview(make<HtmlLabel>(QRectF(0, name_->bottom(), shownWidth(), 20)));
    credits_->setCss("12,black,center");
    // The portrait ends at 72, the name at 112 and the credits at 132, so a height of 137 leaves 5
    // below them.
    setHeight(avatar_->bottom() + 65);
}

void LeftMenuHeader::showCustomer() {
    clear();
    drawName();
    drawAvatar();
    if (user().isVipUser) drawVipBadge();
    drawUserCreditInfos();
}

void LeftMenuHeader::showGuest() {
    clear();
    setAvatar(blankPortrait());
    name_->setText(KQLanguage::get("SIGN.OR.JOIN"));
    name_->setColor({0x99, 0x99, 0x99});
    name_->setY(avatar_->bottom() + 15);
}

void LeftMenuHeader::showLoginRunning() {
    clear();
    name_->setText({});
    loginSpinner_ = addSubview(make<Spinner>(SpinnerStyle::Gray));
    loginSpinner_->setIdentifier("MenuLoginSpinner");
    loginSpinner_->setCenter(avatar_->center() - QPointF(0, 3));
    loginSpinner_->start();
}

// Also called alone when the points change, hence its own check for a login. It replaces the whole
// line, so repeated calls do not add up.
void LeftMenuHeader::drawUserCreditInfos() {
    if (!user().isLogined) return;
    const auto amount = [](const QString& title, int count) {
        return format("<font color='#7c8185'>%@:</font> <font color='#ff5800'>%i</font>", title, count);
    };
    credits_->setHtml(amount(KQLanguage::get("LABEL.ACCOUNT.COUPONS"), user().userCoupons) + "   " +
                      amount(KQLanguage::get("LABEL.ACCOUNT.POINTS"), user().userPoints));
}

// A portrait that is still on its way would replace this one.
void LeftMenuHeader::setAvatar(const Image& picture) {
    avatar_->cancelLoad();
    avatar_->removeActivityIndicator();
    avatar_->setImage(picture);
}

// Each field is emptied as its view is removed, so a second call finds nothing to remove.
void LeftMenuHeader::clear() {
    if (vipBadge_) std::exchange(vipBadge_, nullptr)->removeFromSuperview();
    if (loginSpinner_) std::exchange(loginSpinner_, nullptr)->removeFromSuperview();
    credits_->setHtml({});
}

// A missing nickname is taken from the mail address, up to the '@', and stays in the shared user.
// The position is set again because showGuest() moves the name 15 lower.
void LeftMenuHeader::drawName() {
    if (user().nickname.isEmpty() && user().usermail.contains('@'))
        user().nickname = user().usermail.section('@', 0, 0);
    if (!user().nickname.isEmpty()) name_->setText(user().nickname);
    name_->setColor(Qt::black);
    name_->setY(avatar_->bottom());
}

void LeftMenuHeader::drawAvatar() {
    QString& address = user().avatar;
    if (address.isEmpty()) return setAvatar(blankPortrait());
    if (!address.startsWith("http")) address.prepend("http://");
    avatar_->setImageWithURL(TextUtil::fixUrlEncode(address), blankPortrait(), SpinnerStyle::Gray);
}

// The text comes before the style, whose fitWidth8 needs it to find the width. With 260 shown, the
// portrait ends at 161 and the badge starts at 171, so it may be 84 wide and keeps 5 free at the
// edge.
void LeftMenuHeader::drawVipBadge() {
    vipBadge_ = addSubview(make<Label>(QRectF(avatar_->right() + 10, 12, 0, 14)));
    vipBadge_->setText(user().levelName);
    vipBadge_->setCss("9,white,#fd9909,2,center,fitWidth8,{#f18e04:1}");
    vipBadge_->setWidth(std::min(vipBadge_->width(), shownWidth() - vipBadge_->x() - 5));
}
