#include "checkout/page/place_order_delegate.h"

#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/kq_ui_handler.h"

Callback<void(const Json&)> orderChange(const Weak<PlaceOrderDelegate>& page,
                                        const Callback<void(const Json&)>& onReply) {
    if (page) page->markBackgroundCalling();
    return [page, onReply](const Json& reply) {
        if (page) page->unmarkBackgroundCalling();
        onReply(reply);
        if (!page) return;
        if (reply.isOK()) return page->onPlaceOrderJsonUpdate(reply.result());
        if (isUnanswered(reply)) page->doubtRecord();
    };
}

Ref<ProgressOverlay> showPageHUD(const Weak<PlaceOrderDelegate>& page) {
    return KQUIHandler::showHUD(page ? page->getContainerView() : nullptr);
}
