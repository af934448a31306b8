/*
 * Keeps a guest's cart lines in a database table and pushes them to the shop when its own cart is
 * empty. A product and its choices form the cart id, by which an added item finds its earlier
 * line. The home screen's count decides the direction: a count other than zero is taken over,
 * while zero sends the table's lines. The count in the push's reply goes the same way as the home
 * screen's, through takeCount.
 */
#include "cart/local/local_cart_handler.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "app/store/cache_handler.h"
#include "platform/core/saturated.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "user/kq_user.h"

namespace {

// New lines are written with this state, and clearing and syncing select by it.
constexpr int inCart = 1;

Database& database() {
    return IContext::getCtx()->cacheHandler->mainDBQueue;
}

// The product 123 with the choices "12-34|56-78" is "123{12}34{56}78". What is no such pair is left out.
QString localCartId(const Json& item) {
    QString id = item.safeString("pid");
    for (const QString& choice : item.safeString("opt_value").split(u'|'))
        if (const QStringList pair = choice.split(u'-'); pair.size() == 2) id += u'{' + pair[0] + u'}' + pair[1];
    return id;
}

Json lineParams(const QString& cartId, const QString& sku, int quantity, const QString& warehouse) {
    return {{"cart_id", cartId}, {"opt_value", sku}, {"qty", quantity}, {"warehouse", warehouse}};
}

void insertLine(Sql& sql, const Json& params) {
    // The quantity is stored twice, in its own column and inside params. Adding reads the column
    // but syncing sends params, so a change must write both.
    sql.exec("insert into shopcart (cartId, qty, params, addTime, updateTime, state) values (?,?,?,?,?,?)",
             params["cart_id"], params["qty"], params, Clock::date(), Clock::date(), inCart);
}

void takeCount(int count) {
    IContext::getCtx()->user->shopcartNum = count;
    // A count of zero is stored without a notification. Otherwise the post goes through the main
    // queue, after the user's count has been set.
    if (count > 0) MainQueue::post([] { Notifications::post(Notify::cartNumChanged); });
}

}  // namespace

void LocalCartHandler::clearLocalShopcartIfNeeded() {
    database().run([](Sql& sql) { sql.exec("delete from shopcart where state=?", inCart); });
}

void LocalCartHandler::addProdToLocalCart(const Json& item) {
    const QString cartId = localCartId(item);
    database().run([&](Sql& sql) {
        // For a new product there is no first row, and the absent value that results leads to the
        // insert below.
        const Json known = sql.rows("select * from shopcart where cartId=?", cartId).at(0);
        // Two in the table and three more give five; the sum is saturated, so huge quantities do
        // not wrap around.
        const int quantity = saturatedSum(known.intValueForKey("qty"), item.intValueForKey("qty"));
        const Json params = lineParams(cartId, item.safeString("sku"), quantity, item.safeString("warehouse"));
        if (known.isAbsent()) return insertLine(sql, params);
        // addTime and state keep their values when an existing line grows.
        sql.exec("update shopcart set qty=?, params=?, updateTime=? where cartId=?", quantity, params, Clock::date(),
                 cartId);
    });
}

void LocalCartHandler::fullyUpdateLocalCart(const Json& groups) {
    // One transaction covers all groups. insertLine does not look for an equal line, so rows left
    // in the table would stand beside the new ones.
    database().transaction([&](Sql& sql) {
        for (const Json& group : groups)
            for (const Json& product : group["products"])
                insertLine(sql, lineParams(product.safeString("cart_id"), product.kq_productSku(),
                                           product.intValueForKey("quantity"), product.safeString("warehouse")));
    });
}

void LocalCartHandler::syncLocalCartsToRemoate() {
    // Filled by reference inside run() and read right after it, so run() must have finished by the
    // time it returns.
    Json lines = Json::list();
    database().run([&](Sql& sql) {
        for (const Json& row : sql.rows("select * from shopcart where state=?", inCart))
            if (Json line = Json::parse(row["params"].toText()); line.isDict())
                lines.append(line.set("_id", row["id"]));
    });
    if (lines.count() == 0) return;
    const auto takeReply = [](const Json& reply) {
        // A reply without a numeric count leaves the user's count alone.
        if (const Json count = reply.result()["cart_products_num"]; count.isNumber()) takeCount(int(count.toInt()));
    };
    // Without a yes the lines stay here, and the next start sends them if the shop's cart is still empty.
    KQCloud::change("/index.php?com=shopcart&t=pushShopcart", {{"shopcart_info", QString(lines.serialize())}},
                    {.done = takeReply, .refused = [] {}, .unknown = [] {}});
}

void LocalCartHandler::syncUnloginUserCartNumFromIndexData(const Json& indexData) {
    const int count = indexData.intValueForKey("shopcart_num");
    // A shop count of 3 is stored and announced. With 0 the table is sent, and the user's count
    // stays as it was until the reply brings one.
    count == 0 ? syncLocalCartsToRemoate() : takeCount(count);
}
