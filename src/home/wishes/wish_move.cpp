/*
 * Moves a batch of wishes into another group in three steps: moveWishes fetches the groups,
 * offerGroups lets the customer pick one, and moveTo sends the change. The lists are not altered
 * here; they are told by notice to ask the shop again.
 */
#include "home/wishes/wish_move.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "home/wishes/wish_group_selector.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/notifications.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kq_ui_handler.h"

namespace {

// The first notice refreshes the screen of a single group, the second sends the drawer's list back
// to all groups.
void showBothLists() {
    Notifications::post(Notify::wishGroupChange);
    Notifications::post(Notify::wishGroupReload);
}

void moveTo(const QString& groupId, const WishBatch& batch) {
    const auto didMove = [](const Json& reply) {
        AlertUtils::ok(reply.msg());
        showBothLists();
    };
    // Without an answer the move may or may not have been made, so the lists are asked again just
    // as after a success.
    const auto lookAgain = [] {
        tellAnswerLost();
        showBothLists();
    };
    KQCloud::change(
        Assumed::path("wishMove"),
        WishHandler::deviceParams().set("products_id", batch.batchProdIds).set("group_id", groupId),
        {.done = didMove, .refused = tellRefusal, .unknown = lookAgain, .always = [hud = KQUIHandler::showHUD()] {
             hud->hide();
         }});
}

void offerGroups(const Json& groups, const Ref<WishBatch>& batch) {
    const auto sheet = make<ActionSheet>(KQLanguage::get("LABEL.WISHLIST.MOVE.TO"));
    bool hasOther = false;
    for (const Json& group : groups) {
        const QString id = WishGroupSelector::idOf(group);
        // An entry without an id is no target, nor is the group the products come from. Out of
        // groups 3 and 5, a batch from 3 is offered 5 alone.
        if (id.isEmpty() || id == batch->fromGroupId) continue;
        hasOther = true;
        // Holding the batch by Ref keeps it alive until the customer has chosen.
        sheet->addAction(WishGroupSelector::nameOf(group), [id, batch] { moveTo(id, *batch); });
    }
    if (!hasOther) return void(AlertUtils::info(KQLanguage::get("MSG.WISHLIST.NO.OTHER"), 3));
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show();
}

}  // namespace

void moveWishes(const Ref<WishBatch>& batch) {
    lookUp(WishGroupSelector::groupsPath, WishHandler::deviceParams(),
           [batch](const Json& reply) { reply.isOK() ? offerGroups(reply.rows(), batch) : tellRefusal(reply); });
}
