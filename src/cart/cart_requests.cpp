/*
 * Sends changes of the cart to the shop and hands the resulting cart to the views as
 * notifications. Each change raises a counter and takes a number when sent; its end lowers the
 * counter, and the number shows whether replies came out of order. A reply that was overtaken, a
 * refusal or a lost answer leads to a fresh load of the cart. Actions given to whenSettled wait
 * until the counter is down.
 */
#include "cart/cart_requests.h"

#include "app/core/app_session.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "cart/cart_json.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/core/visit.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "user/kq_user.h"

namespace {

constexpr auto selectPath = "/index.php?com=shopcart&t=changeSelected";
constexpr auto quantityPath = "/index.php?com=shopcart&t=updateCartQty";
constexpr auto removePath = "/index.php?com=shopcart&t=removeCartItem";

struct Traffic {
    // Run in the order they were added, once nothing is under way.
    QList<Callback<>> waiting;
    // Changes are numbered as they are sent.
    int lastSent = 0;
    // The highest number whose reply has gone out through postCart; a lower one arriving later was
    // overtaken.
    int newestPosted = 0;
    // Counts changes that ended, whatever the outcome. The loads of askAgain are not included.
    int answered = 0;
};
PerApp<Traffic> traffic;

std::atomic<int>& counter() {
    return IContext::getCtx()->session->cartAtomicCounter;
}

// An action leaves the list before it runs, so it may itself call whenSettled. The counter is read
// again each time, so a change sent by one action holds back those behind it.
void runWaiting() {
    while (counter() <= 0 && !traffic->waiting.isEmpty()) traffic->waiting.takeFirst()();
}

// Declared ahead because postCart and askAgain call each other.
void postCart(const Json& reply, int number, const Callback<>& done);

// The shop is asked what holds. Without an answer the cart stays in doubt until a load of it succeeds.
void askAgain(const Callback<>& done) {
    // The load counts as under way too, so waiting actions do not run on a cart in doubt.
    ++counter();
    // The number is taken here, before the request leaves, so a change sent later ranks as newer
    // than this load.
    const auto take = [done, number = ++traffic->lastSent](const Json& reply) {
        --counter();
        if (CartJson{reply.result()}.rows().count() > 0) {
            postCart(reply, number, done);
        } else {
            // An empty one may be a guest's: the open cart loads it anew, and finds out whose it is.
            done();
            Notifications::post(Notify::cartProdsDirty, Json());
        }
        runWaiting();
    };
    KQCloud::get(CartRequests::loadPath, {Visit::now(), take});
}

// If changes 1 and 2 are sent and reply 2 comes first, it is posted. Reply 1 is then below 2 and
// is not posted; a load numbered 3 takes its place, and done waits for that.
void postCart(const Json& reply, int number, const Callback<>& done) {
    // Of two replies that overtook each other, neither is sure to hold both changes.
    if (number < traffic->newestPosted) return askAgain(done);
    traffic->newestPosted = number;
    Notifications::post(Notify::cartProdsState, reply);
    done();
}

// Posts the refusal itself as a cart state, outside the numbering, so newestPosted does not move.
void refuseSelection(const Json& reply) {
    AlertUtils::alert(reply.errorTips().isEmpty() ? reply.errorMsg() : reply.errorTips());
    Notifications::post(Notify::cartProdsState, reply);
}

void refuseSelectingAll(const Json& reply) {
    CrashHandler::log(reply.serialize());
    refuseSelection(reply);
}

// Call this once for each change, right as it is sent: it raises the counter and takes the number
// immediately, and only the handlers it returns lower the counter again. The refuse function tells
// the customer; done is passed along each of the three outcomes.
ChangeEnds taking(void (*refuse)(const Json&), const Callback<>& done) {
    ++counter();
    const auto takeCart = [done, number = ++traffic->lastSent](const Json& reply) {
        postCart(reply, number, done);
        // Has an effect only when the counter is down. If postCart has asked again, the counter is
        // up once more, and that load runs the waiting actions.
        runWaiting();
    };
    // The line that she has changed may be there no longer.
    const auto lookAgain = [refuse, done](const Json& refusal) {
        refuse(refusal);
        done();
        // Without a connection nothing has changed, and she has just been told.
        if (!isUnanswered(refusal)) askAgain({});
    };
    // The change may or may not have been made, so done waits for the load that settles it.
    const auto askForCart = [done] {
        tellAnswerLost();
        askAgain(done);
    };
    const auto count = [] {
        --counter();
        ++traffic->answered;
    };
    const Ref<Visit> owner = Visit::now();
    return {.done = {owner, takeCart},
            .refused = {owner, lookAgain},
            .unknown = {owner, askForCart},
            .always = {owner, count}};
}

}  // namespace

void CartRequests::select(const QString& cartId, bool selected, const Callback<>& done) {
    KQCloud::changeByGet(selectPath, {{"cart_ids[0]", cartId}, {"selected", selected ? "1" : "0"}},
                         taking(refuseSelection, done));
}

void CartRequests::selectAll(const QStringList& cartIds, bool selected, const Callback<>& done) {
    KQCloud::change(selectPath, {{"cart_ids", cartIds}, {"selected", selected ? "1" : "0"}},
                    taking(refuseSelectingAll, done));
}

// Sends the quantity as given. The row's limit is not consulted here, so it has to be applied
// before the call.
void CartRequests::updateQty(const CartRow& row, int quantity, const Callback<>& done) {
    const Json params{{"warehouse", row.kq_cart_item_warehouse()},
                      {"quantity", QString::number(quantity)},
                      {"cart_id", row.kq_cart_id()}};
    KQCloud::changeByGet(quantityPath, params, taking(tellRefusal, done));
}

void CartRequests::remove(const QString& cartId, const Callback<>& done) {
    KQCloud::change(removePath, {{"cart_ids[]", cartId}}, taking(tellRefusal, done));
}

void CartRequests::removeAll(const QStringList& cartIds, const Callback<>& done) {
    KQCloud::change(removePath, {{"cart_ids", cartIds}}, taking(tellRefusal, done));
}

// Infers from a fresh cart whether an addition took place. With 3 pieces before, a cart that holds
// the product and counts 4 means Made, and one that still counts 3 means Unknown; without the
// product it is NotMade.
void CartRequests::lookForAddition(const QString& productId, const Callback<void(Addition)>& tell) {
    Notifications::post(Notify::cartProdsDirty, Json());
    KQCloud::get(loadPath,
                 [=, asking = weak(Visit::now()), before = IContext::getCtx()->user->shopcartNum](const Json& reply) {
                     // When the visit that asked is over, the reply is not used, not even for the
                     // count.
                     if (!reply.isOK() || !asking) return tell(Addition::Unknown);
                     const CartJson cart{reply.result()};
                     const int count = cart.kq_cart_total_num();
                     announceCount(count);
                     if (!cart.hasProduct(productId)) return tell(Addition::NotMade);
                     // With as many pieces as before, it most likely lay there already.
                     tell(count != before ? Addition::Made : Addition::Unknown);
                 });
}

void CartRequests::postEdited(const Json& reply) {
    // Numbered on arrival, so this reply ranks as the newest and is posted at once. Changes still
    // under way with lower numbers are then treated as overtaken.
    const int number = ++traffic->lastSent;
    reply["result"].isDict() ? postCart(reply, number, {}) : Notifications::post(Notify::cartProdsDirty, Json());
}

// Grows when a request is numbered and when a change ends, so two equal readings, with no forget()
// between, mean that neither has happened.
int CartRequests::changesSeen() {
    return traffic->lastSent + traffic->answered;
}

// Runs the action at once if nothing is under way, though behind those already waiting.
void CartRequests::whenSettled(const Callback<>& action) {
    traffic->waiting.append(action);
    runWaiting();
}

// Drops the waiting actions without running them and starts the numbering anew. The counter lives
// in the session and needs its own reset.
void CartRequests::forget() {
    *traffic = {};
    counter() = 0;
}

void CartRequests::announceCount(int count) {
    // Stored before the notice goes out, so that listeners read the new count.
    IContext::getCtx()->user->shopcartNum = count;
    Notifications::post(Notify::cartNumChanged);
}

void CartRequests::askForCount() {
    const auto take = [before = IContext::getCtx()->user->shopcartNum](const Json& reply) {
        // What has been announced meanwhile is newer.
        if (reply.isOK() && IContext::getCtx()->user->shopcartNum == before)
            announceCount(CartJson{reply.result()}.kq_cart_total_num());
    };
    KQCloud::get(loadPath, {Visit::now(), take});
}
