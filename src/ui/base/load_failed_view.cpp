/*
 * Stacks a picture, a message and a button, and makes itself higher when they do not fit. The
 * first constructor picks the words, leaves the drawing to the second and then adds a reload after
 * login.
 */
#include "ui/base/load_failed_view.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"
#include "ui/widgets/ui_util.h"
#include "user/session_renewal.h"

namespace {

// The reply's own words appear only for an error that was answered; anything else gets the general
// text.
QString messageFor(const Json& failure) {
    const bool isRefused = failure.isError() && !isUnanswered(failure);
    return isRefused ? failure.errorMsg() : KQLanguage::get("MSG.DATA.LOADFAIL");
}

}  // namespace

LoadFailedView::LoadFailedView(QRectF frame, const Callback<>& reload, const Json& failure)
    : LoadFailedView(frame, messageFor(failure), KQLanguage::get("RELOAD"), reload) {
    // It may have been refused to a guest, also when she does not know that she is one.
    Notifications::observe(Notify::userLogined, this, [reload] { reload(); });
    if (!isUnanswered(failure)) SessionRenewal::check();
}

LoadFailedView::LoadFailedView(QRectF frame, const QString& message, const QString& button, const Callback<>& action)
    : View(frame) {
    setBackground(Qt::white);
    const auto words = addSubview(make<Label>(QRectF(20, 0, width() - 40, 0)));
    words->css("16,#quiet,center,line0", "%@", message);
    words->setHeight(std::max(60, words->autoHeight() + 20));

    const double content = 70 + words->height() + 10 + 40;
    // With a message 60 high the content is 180: a frame of 300 puts it at 60, one of 600 at 100
    // instead of 210, and one of 100 at 0 while the view grows to 180.
    const double top = std::clamp((height() - content) / 2, 0.0, 100.0);
    setHeight(std::max(height(), top + content));
    addSubview(make<View>(QRectF((width() - 70) / 2, top, 70, 70)))->setContents(Image::named("fail"));
    words->setY(top + 70);

    const auto box = addSubview(make<Label>(QRectF((width() - 200) / 2, words->bottom() + 10, 200, 40)));
    box->css("16,black,#f3f3f3,4,center", "%@", button);
    box->onTap(this, [action](Recognizer& tap) {
        UIUtil::aniClickDown(tap.view());
        action();
    });
}
