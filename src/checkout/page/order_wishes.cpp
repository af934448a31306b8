#include "checkout/page/order_wishes.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "checkout/page/place_order_record.h"
#include "toolkit/overlays/alert.h"
#include "user/kq_user.h"

namespace {

QStringList unmetBy(const PlaceOrderRecord& order) {
    QStringList unmet;
    for (const auto& [key, names] : order.choices())
        if (const QString wish = OrderWishes::all().value(key); !wish.isEmpty() && !names.contains(wish))
            unmet.append(key);
    return unmet;
}

}  // namespace

QHash<QString, QString>& OrderWishes::all() {
    return IContext::getCtx()->session->orderWishes;
}

void OrderWishes::didChange(const QString& key) {
    all()[key] = QString();
}

void OrderWishes::take(const PlaceOrderRecord& order) {
    const bool isGuest = !IContext::getCtx()->user->isLogined;
    for (const auto& [key, names] : order.choices()) {
        // After a change of hers, or by another name for the same.
        const bool isWish = all().contains(key) && (all()[key].isEmpty() || names.contains(all()[key]));
        // A guest has typed the address, and with a login it loses its id.
        const bool isHers = isWish || (isGuest && key == PlaceOrderRecord::addressKey);
        const QString& name = isGuest ? names.last() : names.first();
        if (isHers && !name.isEmpty()) all()[key] = name;
    }
}

void OrderWishes::endFor(const PlaceOrderRecord& order) {
    for (const PlaceOrderRecord::Choice& choice : order.choices()) all().remove(choice.key);
}

bool OrderWishes::areMet(const PlaceOrderRecord& order) {
    return unmetBy(order).isEmpty();
}

void OrderWishes::tellChanged(const PlaceOrderRecord& order) {
    QStringList titles;
    for (const QString& key : unmetBy(order)) {
        all().remove(key);
        titles.append(KQLanguage::get(key.section(u' ', 0, 0)));
    }
    titles.removeDuplicates();
    Alert::show(titles.join(u'\n'), KQLanguage::get("ORDER.CHANGED"), KQLanguage::get("OK"));
}
