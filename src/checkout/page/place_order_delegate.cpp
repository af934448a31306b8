#include "checkout/page/place_order_delegate.h"

#include "app/core/notify.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/kq_ui_handler.h"

ChangeEnds OrderChange::of(const Weak<PlaceOrderDelegate>& page) const {
    if (page) page->markBackgroundCalling();
    // She may be back in the cart, which has loaded the order as it was.
    const auto didChange = [page, changed = changed] {
        changed();
        if (!page || !page->isSeen()) Notifications::post(Notify::cartProdsDirty, Json());
    };
    const auto takeRecord = [page, didChange](const Json& reply) {
        didChange();
        if (page) page->onPlaceOrderJsonUpdate(reply.result());
    };
    const auto askForRecord = [page, didChange] {
        tellAnswerLost();
        didChange();
        if (page) page->reloadPlaceOrderWithHUD();
    };
    const auto endWaiting = [page, always = always] {
        if (page) page->unmarkBackgroundCalling();
        always();
    };
    const auto tell = [page, refused = refused](const Json& refusal) {
        page ? refused(refusal) : tellRefusal(refusal);
    };
    return {.done = takeRecord, .refused = tell, .unknown = askForRecord, .always = endWaiting};
}

Ref<ProgressOverlay> showPageHUD(const Weak<PlaceOrderDelegate>& page) {
    return KQUIHandler::showHUD(page ? page->getContainerView() : nullptr);
}
