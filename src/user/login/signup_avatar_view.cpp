/*
 * Turns an e-mail address into a round portrait by way of two requests. fetchUserPhoto asks the
 * avatar host for the JSON profile filed under the MD5 digest of the lower-cased address, and
 * showProfile loads the thumbnail that the profile names, which fadeIn then brings up. mail_ keeps
 * the address last asked for, so a late reply for an earlier one is dropped.
 */
#include "user/login/signup_avatar_view.h"

#include "app/net/kq_cloud.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "toolkit/motion/animation.h"

SignupAvatarView::SignupAvatarView(QRectF frame) : ImageView(frame) {
    setIdentifier("SignupAvatar");
    setCornerRadius(width() / 2);
    setClips(true);
}

void SignupAvatarView::fetchUserPhoto(const QString& mail) {
    // She may have typed her password there by mistake.
    const QString address = TextUtil::isValidEmail(mail) ? mail.toLower() : QString();
    // A repeated call for the same address asks again only if the last request has ended and
    // nothing is drawn.
    if (address == mail_ && (isFetching_ || !drawnImage().isEmpty())) return;
    cancelLoad();
    removeActivityIndicator();
    setImage({});
    mail_ = address;
    isFetching_ = !address.isEmpty();
    if (!isFetching_) return;

    const QString url = format("https://%@/%@.json", Settings::text("hosts.avatars"), EXUtil::md5HexDigest(address));
    KQCloud::get(url, KQCloud::Finish(this, [this, address](const Json& profile) {
                     if (address == mail_) showProfile(profile);
                 }));
}

void SignupAvatarView::showProfile(const Json& profile) {
    isFetching_ = false;
    const QString thumbnail = profile.safeArray("entry").at(0).safeString("thumbnailUrl");
    if (thumbnail.isEmpty()) return;
    setImageWithURL(TextUtil::fixUrlEncode(thumbnail), Completion(this, &SignupAvatarView::fadeIn), SpinnerStyle::Gray);
}

void SignupAvatarView::fadeIn() {
    setAlpha(0);
    animate(0.5, [this] { setAlpha(1); });
}
