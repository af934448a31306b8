/*
 * Keeps the kinds of push that can be switched off in one table, and carries a choice to the
 * device's notes, the user object and the promotion topic.
 */
#include "routing/push/push_choice.h"

#include "app/core/i_context.h"
#include "app/util/ex_util.h"
#include "routing/push/push_handler.h"
#include "user/kq_user.h"

std::span<const PushChoice> PushChoice::all() {
    static constexpr PushChoice choices[] = {
        {"promotion", "LABEL.NOTIFY.PROMO", "isNoEDMAlert", &KQUser::isPushPromotion},
        {"shopcart", "LABEL.NOTIFY.CART", "isNoCartAlert", &KQUser::isPushShopCart},
        {"order", "LABEL.NOTIFY.ORDER", "isNoOrderAlert", &KQUser::isPushOrder}};
    return choices;
}

bool PushChoice::isNotedOn() const {
    // The key stores the refusal, so one never set reads as on.
    return EXUtil::getVal(optionKey) != u"1";
}

void PushChoice::note(bool isOn) const {
    EXUtil::setKey(optionKey, isOn ? "0" : "1");
}

void PushChoice::adopt(bool isOn) const {
    note(isOn);
    (*IContext::getCtx()->user).*switchOfUser = isOn;
    // Only promotions have a topic to follow.
    if (switchOfUser != &KQUser::isPushPromotion) return;
    isOn ? PushHandler::subscribeToPromoTopic() : PushHandler::unSubscribeToPromoTopic();
}
