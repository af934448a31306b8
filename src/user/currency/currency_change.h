#pragma once

#include "app/net/kelb_currency.h"
#include "platform/core/callback.h"

class KelbViewController;

// Asks the shop for another currency, under the screen's HUD. Once the shop agrees the currency is current and stored,
// the card token and every kept price are dropped, and "notify.reload.index" is posted; a failure shows its error
// unless the screen has gone. Then `done` runs, gone or not. It is the caller who posts "notify.currency.change", if
// anybody does.
void changeCurrency(KelbViewController& screen, const KelbCurrency& currency, const Callback<void(bool changed)>& done);
// With the symbol that the list of currencies has for the code.
void changeCurrency(KelbViewController& screen, const QString& code, const Callback<void(bool changed)>& done);
// From the question until the shop's answer. Meanwhile nothing can be paid.
bool isChangingCurrency();
// Without asking the shop, and without a notification.
void changeCurrencyLocally(const QString& code);
