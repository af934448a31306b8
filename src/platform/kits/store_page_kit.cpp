#include "platform/kits/store_page_kit.h"

#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"

void StorePageKit::load(const QString& itemId, const Callback<void(const Ref<Counted>&)>& onLoaded,
                        const Callback<>& onClosed) {
    const Json item = {{"itemId", itemId}};
    Kit::ask("storePage.load", item, [=](const KitAnswer& answer) {
        if (!answer.isDone()) return onLoaded(nullptr);
        onLoaded(make<StandIn>("storePage.present", item, [onClosed] { onClosed(); })->screen());
    });
}
