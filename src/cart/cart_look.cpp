/*
 * Gives the cart's views one way to log events, load pictures and show that they are waiting.
 */
#include "cart/cart_look.h"

#include "analytics/kq_analytics.h"
#include "toolkit/pictures/image_view.h"

void CartLook::log(const char* label) {
    KQAnalytics::logEvent(page, label);
}

void CartLook::showPicture(ImageView& view, const QString& source, const Callback<>& onLoaded) {
    const ImageView::Completion completion = [onLoaded] { onLoaded(); };
    view.showReloadBtn(false);
    if (source.startsWith("http", Qt::CaseInsensitive))
        return view.setImageWithURL(source, completion, SpinnerStyle::Gray);
    // A spinner left from an earlier fetch would otherwise go on turning over a picture that needs
    // none.
    view.removeActivityIndicator();
    view.load(source, {}, completion);
}

void CartLook::showWaiting(View& view, bool waits) {
    if (!waits) return view.removeSpin();
    // Repeated calls add no second spinner, so one call with false is enough.
    if (!view.isHasRunningSpin()) view.addSpinWithMaskWhite();
}
