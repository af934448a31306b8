#pragma once

#include <QSet>
#include <QString>

#include "platform/core/callback.h"

class Json;

// Which products the customer has wished, so that every heart knows at once. Main thread.
class WishHandler {
public:
    static QSet<QString> wishlistIds();
    static bool isProdInWish(const QString& productId);

    // In memory only: whoever changes the set saves it afterwards.
    static void addProdId(const QString& productId);
    static void removeProdId(const QString& productId);
    static void removeAllWishs();
    // Drops the copy while the shop's list is missing, since later starts would take the part for the whole.
    static void saveWishListToCache();
    // The shop has saved the product or taken it out: the set, its copy, the customer's count and all hearts follow.
    static void announceChange(const Json& product, bool saved);
    // The same for a list of ids that the shop has taken out at once.
    static void announceRemoved(const Json& productIds);

    // The saved copy; without one the set is empty until the shop, asked ten seconds later, has answered.
    static void initRemoateWishlistIds();
    // The same, whatever was saved: after a login.
    static void reloadFromShop();
    // At once, and the set stays until then: after a change of several wishes whose answer was lost.
    static void lookAgain();
    // After a change whose answer was lost: asks the shop whether it has been made.
    static void lookUp(const QString& productId, bool saved, const Callback<void(bool isMade)>& done);
    // Nothing of the customer's wishes stays, in memory, on disk or on its way.
    static void forgetOnLogout();
    // What each request about wishes carries: the shop keeps a guest's for the device.
    static Json deviceParams();
};
