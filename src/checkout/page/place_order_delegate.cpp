#include "checkout/page/place_order_delegate.h"

#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/kq_ui_handler.h"

ChangeEnds OrderChange::of(const Weak<PlaceOrderDelegate>& page) const {
    if (page) page->markBackgroundCalling();
    const auto takeRecord = [page, changed = changed](const Json& reply) {
        changed();
        if (page) page->onPlaceOrderJsonUpdate(reply.result());
    };
    const auto askForRecord = [page, changed = changed] {
        tellAnswerLost();
        changed();
        if (page) page->reloadPlaceOrderWithHUD();
    };
    const auto endWaiting = [page, always = always] {
        if (page) page->unmarkBackgroundCalling();
        always();
    };
    return {.done = takeRecord, .refused = refused, .unknown = askForRecord, .always = endWaiting};
}

Ref<ProgressOverlay> showPageHUD(const Weak<PlaceOrderDelegate>& page) {
    return KQUIHandler::showHUD(page ? page->getContainerView() : nullptr);
}
