#pragma once

#include <QString>

// The products for which the customer has set a price alert, remembered on the device. Main thread.
class ProductPriceWatcher {
public:
    static bool isProdSub(const QString& productId);
    // Both answer whether that changed anything.
    static bool subProdId(const QString& productId);
    static bool unsubProdId(const QString& productId);
    static void forgetAll();

private:
    static void saveProds();
};
