#include "user/coupon_handler.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/text/format.h"
#include "toolkit/overlays/toast.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"

namespace {

constexpr auto giveCouponPath = "/index.php?com=customer&t=giveCoupon&type=1";
// In the keychain, so that a reinstall earns no second coupon.
constexpr auto givenMark = "FirstAppCoupon";

}  // namespace

void CouponHandler::giveCouponFirstUse() {
    if (EXUtil::isHasKeyChain(givenMark) && IContext::debugLevel() <= 0) return;
    const auto welcome = [](const Json& reply) {
        const QString name = reply["coupon_name"].toText();
        if (TextUtil::isEmpty(name)) return;
        EXUtil::setKeyChainMark(givenMark);
        // After a sign-up the shop's welcome is still there.
        Toast::whenGone([name] { AlertUtils::alert(format(KQLanguage::get("COUPON.NEW.SIGNUP"), name)); });
    };
    // Otherwise the next login asks again.
    KQCloud::changeByGet(giveCouponPath, {{"device_id", IContext::getCtx()->user->deviceId}},
                         {.done = welcome, .refused = [] {}, .unknown = [] {}});
}
