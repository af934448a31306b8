/*
 * Reports a purchase under a name chosen by its dollar amount.
 */
#include "analytics/purchase_action.h"

#include "platform/kits/deep_link_kit.h"
#include "platform/queues/clock.h"
#include "platform/text/format.h"

namespace {

// A limit belongs to its own class: 50 gives "_50", 50.01 gives "_100" and 100.5 gives "_101".
QString sizeClass(double usd) {
    for (const int limit : {1, 10, 50, 100})
        if (usd <= limit) return format("_%i", limit);
    return "_101";
}

}  // namespace

void reportPurchaseAction(double usd, const QString& orderIds) {
    DeepLinkKit::actionDone("purchase" + sizeClass(usd),
                            {{"totalCart", usd}, {"orderId", orderIds}, {"time", qint64(Clock::now())}});
}
