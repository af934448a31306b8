#include "ui/base/load_failed_view.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"
#include "ui/widgets/ui_util.h"

LoadFailedView::LoadFailedView(QRectF frame, const Callback<>& reload, const Json& failure) : View(frame) {
    setBackground(Qt::white);
    const double top = std::clamp((height() - 180) / 2, 0.0, 100.0);
    addSubview(make<View>(QRectF((width() - 70) / 2, top, 70, 70)))->setContents(Image::named("fail"));

    const auto message = addSubview(make<Label>(QRectF(20, top + 70, width() - 40, 60)));
    const bool isRefused = failure.isError() && !isUnanswered(failure);
    message->css("16,#cdced2,center", "%@", isRefused ? failure.errorMsg() : KQLanguage::get("MSG.DATA.LOADFAIL"));
    message->setLines(3);

    // It may have been refused to a guest.
    Notifications::observe(Notify::userLogined, this, [reload] { reload(); });

    const auto button = addSubview(make<Label>(QRectF((width() - 200) / 2, top + 140, 200, 40)));
    button->css("16,black,#f3f3f3,4,center", "%@", KQLanguage::get("RELOAD"));
    button->onTap(this, [reload](Recognizer& tap) {
        UIUtil::aniClickDown(tap.view());
        reload();
    });
}
