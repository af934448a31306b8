#pragma once

#include <QString>

// Tells the deep-link service of a purchase, under a name that holds its size class: "purchase_50".
void reportPurchaseAction(double usd, const QString& orderIds);
