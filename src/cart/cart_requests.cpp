#include "cart/cart_requests.h"

#include "app/core/app_session.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "cart/cart_json.h"
#include "checkout/page/place_order_delegate.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"

namespace {

constexpr auto selectPath = "/index.php?com=shopcart&t=changeSelected";
constexpr auto quantityPath = "/index.php?com=shopcart&t=updateCartQty";
constexpr auto removePath = "/index.php?com=shopcart&t=removeCartItem";

struct Traffic {
    QList<Callback<>> waiting;
    // Changes are numbered as they are sent.
    int lastSent = 0;
    int newestPosted = 0;
    int answered = 0;
};
PerApp<Traffic> traffic;

std::atomic<int>& counter() {
    return IContext::getCtx()->session->cartAtomicCounter;
}

void runWaiting() {
    while (counter() <= 0 && !traffic->waiting.isEmpty()) traffic->waiting.takeFirst()();
}

void postCart(const Json& reply, int number, const Callback<>& done);

// The shop is asked what holds. A customer who has just been told of a failure is not told of a second.
void askAgain(const Callback<>& done, bool tellsOfFailure) {
    ++counter();
    KQCloud::get(CartRequests::loadPath, [done, tellsOfFailure, number = ++traffic->lastSent](const Json& reply) {
        --counter();
        if (reply.isOK()) {
            // An empty cart comes as a list.
            postCart(Json(reply).set("result", reply.result().toDict()), number, done);
        } else {
            if (tellsOfFailure) AlertUtils::error(reply.errorMsg());
            done();
        }
        runWaiting();
    });
}

void postCart(const Json& reply, int number, const Callback<>& done) {
    // Of two replies that overtook each other, neither is sure to hold both changes.
    if (number < traffic->newestPosted) return askAgain(done, true);
    traffic->newestPosted = number;
    Notifications::post(Notify::cartProdsState, reply);
    done();
}

void toastRefusal(const Json& reply) {
    AlertUtils::error(reply.errorMsg());
}

// A lost connection has no tips.
void refuseSelection(const Json& reply) {
    AlertUtils::alert(reply.errorTips().isEmpty() ? reply.errorMsg() : reply.errorTips());
    Notifications::post(Notify::cartProdsState, reply);
}

void refuseSelectingAll(const Json& reply) {
    CrashHandler::log(reply.serialize());
    refuseSelection(reply);
}

KQCloud::Finish taking(void (*refuse)(const Json&), const Callback<>& done) {
    ++counter();
    return [refuse, done, number = ++traffic->lastSent](const Json& reply) {
        --counter();
        ++traffic->answered;
        if (reply.isOK()) {
            postCart(reply, number, done);
        } else {
            refuse(reply);
            // The shop may have made the change, and only its answer was lost.
            isUnanswered(reply) ? askAgain(done, false) : done();
        }
        runWaiting();
    };
}

}  // namespace

void CartRequests::select(const QString& cartId, bool selected, const Callback<>& done) {
    KQCloud::get(selectPath, {{"cart_ids[0]", cartId}, {"selected", selected ? "1" : "0"}},
                 taking(refuseSelection, done));
}

void CartRequests::selectAll(const QStringList& cartIds, bool selected, const Callback<>& done) {
    KQCloud::post(selectPath, {{"cart_ids", cartIds}, {"selected", selected ? "1" : "0"}},
                  taking(refuseSelectingAll, done));
}

void CartRequests::updateQty(const CartRow& row, int quantity, const Callback<>& done) {
    const Json params{{"warehouse", row.kq_cart_item_warehouse()},
                      {"quantity", QString::number(quantity)},
                      {"cart_id", row.kq_cart_id()}};
    KQCloud::get(quantityPath, params, taking(toastRefusal, done));
}

void CartRequests::remove(const QString& cartId, const Callback<>& done) {
    KQCloud::post(removePath, {{"cart_ids[]", cartId}}, taking(toastRefusal, done));
}

void CartRequests::removeAll(const QStringList& cartIds, const Callback<>& done) {
    KQCloud::post(removePath, {{"cart_ids", cartIds}}, taking(toastRefusal, done));
}

void CartRequests::announceAdditionInDoubt() {
    Notifications::post(Notify::cartProdsDirty, Json());
    KQCloud::get(loadPath, [](const Json& reply) {
        if (reply.isOK()) announceCount(CartJson{reply.result()}.kq_cart_total_num());
    });
}

void CartRequests::postEdited(const Json& reply) {
    postCart(reply, ++traffic->lastSent, {});
}

int CartRequests::changesSeen() {
    return traffic->lastSent + traffic->answered;
}

void CartRequests::whenSettled(const Callback<>& action) {
    traffic->waiting.append(action);
    runWaiting();
}

void CartRequests::announceCount(int count) {
    IContext::getCtx()->user->shopcartNum = count;
    Notifications::post(Notify::cartNumChanged);
}
