/*
 * Changes the customer's currency, normally by asking the shop first. `changeCurrency` numbers and
 * counts the request, and the shop's yes leads to `adopt`, which updates the current and the
 * stored currency and drops what belonged to the former one. `changeCurrencyLocally` goes straight
 * to `adopt`. `Changes` links overlapping requests, so that `isChangingCurrency` holds until the
 * last of them is answered.
 */
#include "user/currency/currency_change.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "app/store/cache_handler.h"
#include "app/util/ex_util.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_view_controller.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

namespace {

struct Changes {
    int asked = 0;
    int unanswered = 0;
    // The highest request number adopted so far. If request 2 is agreed to before request 1, this
    // is 2, and the late yes to 1 adopts nothing.
    int newestAdopted = 0;
};
PerApp<Changes> changes;

void adopt(const KelbCurrency& currency) {
    IContext* const ctx = IContext::getCtx();
    CurrencyHandler::setCurrency(currency);
    // `Currencies` looks this name up when it is made, so the choice survives a restart.
    EXUtil::setKey(UserKey::currency, currency.name);
    // The card service issues its token for one currency.
    ctx->user->brainTreeClientToken = "";
    ctx->user->brainTreeChangeCurrency = Json::dict();
    ctx->cacheHandler->dropTextsAndPrices();
}

// A code missing from the list serves as its own symbol: "XYZ" becomes the name "XYZ" with the
// symbol "XYZ".
KelbCurrency listed(const QString& code) {
    const QList<KelbCurrency> all = CurrencyHandler::allCurrencys();
    const auto found = std::ranges::find(all, code, &KelbCurrency::name);
    return found == all.end() ? KelbCurrency{code, code} : *found;
}

}  // namespace

// The request holds the screen: once the shop has changed its currency the app must follow, also when the customer has
// left meanwhile.
void changeCurrency(KelbViewController& screen, const KelbCurrency& currency, const Callback<void(bool)>& done) {
    const Ref<KelbViewController> asking = &screen;
    ++changes->unanswered;
    const auto endWaiting = [hud = screen.showHUDContainer()] {
        --changes->unanswered;
        hud->hide();
    };
    // The number is drawn here, before the request goes out, so numbers follow the order of asking
    // and not that of the answers.
    const auto follow = [currency, done, number = ++changes->asked] {
        // A late yes does not undo what the customer has chosen since.
        if (number > changes->newestAdopted) {
            changes->newestAdopted = number;
            adopt(currency);
            Notifications::post(Notify::reloadIndex);
        }
        done(true);
    };
    const auto keep = [asking, done](const Json& refusal) {
        if (!asking->isGone()) tellRefusal(refusal);
        done(false);
    };
    const auto doubt = [asking, done] {
        if (!asking->isGone()) tellAnswerLost();
        done(false);
    };
    KQCloud::changeByGet("/index.php?com=ajax&t=setCurrency", {{"toCurrency", currency.name}},
                         {.done = follow, .refused = keep, .unknown = doubt, .always = endWaiting});
}

void changeCurrency(KelbViewController& screen, const QString& code, const Callback<void(bool)>& done) {
    changeCurrency(screen, listed(code), done);
}

bool isChangingCurrency() {
    return changes->unanswered > 0;
}

void changeCurrencyLocally(const QString& code) {
    adopt(listed(code));
}
