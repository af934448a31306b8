/*
 * Shows a banner over the key window that says who invited the customer. It is added transparent,
 * slides in from above after 3 seconds, stays for 6 and then fades out and removes itself. Each
 * stage starts the next, and the timers and animations are bound to the banner.
 */
#include "app/start/invitation_banner.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "platform/queues/main_queue.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "toolkit/window/window.h"

void InvitationBanner::show(const QString& name, const QString& avatarUrl) {
    // The link can be answered before the app has a window.
    MainQueue::post([=] {
        const Ref<Window> window = Window::key();
        // With no key window by then, the invitation is dropped and not tried again.
        if (!window) return;
        const auto banner = window->addSubview(make<InvitationBanner>(name, avatarUrl));
        MainQueue::after(3, banner.get(), &InvitationBanner::slideIn);
    });
}

InvitationBanner::InvitationBanner(const QString& name, const QString& avatarUrl)
    : View({20, 40, IContext::getCtx()->envs->screenWidth - 40.0, 60}) {
    setIdentifier("Invitation");
    setBackground(QColor::fromRgbF(0, 0, 0, 0.8f));
    setZPosition(99999999);
    setCornerRadius(6);
    // Invisible until slideIn, since the banner already lies at its final place.
    setAlpha(0);

    const auto avatar = addSubview(make<ImageView>(QRectF(10, 10, 40, 40)));
    // Half the width, 20 of 40, makes the square picture a circle; the clipping below cuts the
    // image to it.
    avatar->setCornerRadius(avatar->width() / 2);
    avatar->setClips(true);
    avatar->setBorder(2, QColor(0xaa, 0xaa, 0xaa));
    avatar->setImageWithURL(TextUtil::fixUrlEncode(avatarUrl), SpinnerStyle::Gray);

    const auto text = addSubview(make<Label>(QRectF(60, 0, width() - 60, height())));
    text->css("b16,#eeeeee", "%@ invited you to join us!", name);
    text->setLines(2);
    // The sentence is English in every language.
    text->setAlignment(Alignment::Left);
}

// Remembers the final frame before moving the banner out of sight above the window, then animates
// back to it.
void InvitationBanner::slideIn() {
    const QRectF place = frame();
    setY(-100);
    const auto arrive = [this, place] {
        setFrame(place);
        setAlpha(1);
    };
    animate(1, arrive, {this, [this] { MainQueue::after(6, this, &InvitationBanner::fadeOut); }});
}

void InvitationBanner::fadeOut() {
    // Removal waits for the end of the fade, or the banner would vanish at once.
    animate(0.5, [this] { setAlpha(0); }, {this, &View::removeFromSuperview});
}
