#pragma once

#include "app/net/kq_cloud.h"

struct CartRow;

// The requests that change the cart. None ends with a screen. Each tells the customer of a refusal or a lost answer,
// posts the new cart as `Notify::cartProdsState`, and calls `done`, whatever the reply was: after a refusal before the
// cart has come. The session's `cartAtomicCounter` counts those under way. Main thread.
class CartRequests {
public:
    static constexpr auto loadPath = "/index.php?com=shopcart&t=getCartProduct";
    // Answers the place-order record of the selected lines.
    static constexpr auto checkoutPath = "/index.php?com=shopcart&t=getCartResult";

    static void select(const QString& cartId, bool selected, const Callback<>& done);
    static void selectAll(const QStringList& cartIds, bool selected, const Callback<>& done);
    static void updateQty(const CartRow& row, int quantity, const Callback<>& done);
    static void remove(const QString& cartId, const Callback<>& done);
    static void removeAll(const QStringList& cartIds, const Callback<>& done);
    // For a product that was to come into the cart, when the shop's answer is lost: the cart tells whether it is there
    // all the same. What shows the cart or its total asks again, and the badges follow.
    enum class Addition { Made, NotMade, Unknown };
    static void lookForAddition(const QString& productId, const Callback<void(Addition)>& tell);
    // The reply to a change that the option selector has sent. Where that holds no cart, the shop is asked for it.
    static void postEdited(const Json& reply);

    // Grows when a change is sent and when it is answered. What was asked of the shop before may be out of date.
    static int changesSeen();
    // At once, or when the last change has been answered and its cart posted.
    static void whenSettled(const Callback<>& action);
    // After a logout: what is still on its way concerns nobody any more.
    static void forget();

    // Sets the number on the cart's badges.
    static void announceCount(int count);
    // The shop knows it, when an order has taken all or a part of the cart.
    static void askForCount();
};
