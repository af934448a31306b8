/*
 * Lays out the top of the hub once and then refreshes it in place: showUser fills in texts and
 * portrait from the current user, and showGift fades the gift in or out.
 */
#include "account/hub/account_header.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "toolkit/text/label.h"
#include "ui/style/shrunk_to_fit.h"
#include "ui/widgets/avatar_view.h"
#include "user/kq_user.h"

AccountHeader::AccountHeader(double width) : View({0, 0, width, 104}) {
    setIdentifier("AccountHeader");
    setCss("#accent");
    name_ = addLabel({98, 28, width - 160, 26}, "b18,white");
    mail_ = addLabel({98, 55, width - 160, 20}, "13,white");
    gift_ = addSubview(make<View>(QRectF(width - 56, 30, 44, 44)));
    gift_->setIdentifier("AccountGift");
    gift_->setContents(Image::named("ic_account_gift"), ContentMode::Center);
    // Alpha doubles as the state: showGift reads 0 as "not offered so far".
    gift_->setAlpha(0);
    gift_->onTap(this, [this] { onTapGift(); });
    rtlChilds();
}

void AccountHeader::showUser() {
    const KQUser& user = *IContext::getCtx()->user;
    name_->setText(user.isLogined ? user.nickname : KQLanguage::get("MENU.LOGIN"));
    mail_->setText(user.ownMail());
    // Starts from the full size each time, or a short name would stay small after a long one.
    name_->setFont(shrunkToFit(Font::bold(18), name_->text(), name_->width()));
    mail_->setFont(shrunkToFit(Font(13), mail_->text(), mail_->width()));
    name_->setCenterY(user.isLogined ? 41 : height() / 2);

    const QString address = user.isLogined ? user.avatar : QString();
    // Redraws are frequent, so the portrait is rebuilt only for another address. The check of
    // avatar_ lets the first call through, where a guest's empty address equals the initial one.
    if (avatar_ && address == avatarAddress_) return;
    if (avatar_) avatar_->removeFromSuperview();
    avatarAddress_ = address;
    avatar_ = addSubview(make<AvatarView>(QRectF(20, 20, 64, 64), address, true));
    avatar_->border(2, Qt::white, 32);
    avatar_->rtlToParent();
}

void AccountHeader::showGift(bool isOffered) {
    const bool isNew = isOffered && gift_->alpha() == 0;
    gift_->setAlpha(isOffered ? 1 : 0);
    if (isNew) gift_->shakeXWithOffset(6, 0.8, 1, 8);
}
