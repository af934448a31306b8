/*
 * Puts the card payment calls through Kit, which notes them and finds their answers, and shows the
 * card form through a StandIn. client() gives out a CardKit, which has no state of its own. The
 * form reports to its delegate; device data and nonces come as a text, at once or through a
 * completion.
 */
#include "platform/kits/card_kit.h"

#include "platform/core/journal.h"
#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"

namespace {

constexpr auto deviceDataCall = "card.deviceData";

Json fraudScreening() {
    return {{"fraudMerchantId", Kit::setting("card.fraudMerchantId")}};
}

KitCompletion withText(const Callback<void(const QString&)>& completion) {
    // The kind of the answer is not passed on: the completion also runs after a failure or a
    // cancel, with whatever text the value gives.
    return [completion](const KitAnswer& answer) { completion(answer.value.toText()); };
}

}  // namespace

void CardKit::setReturnScheme(const QString& scheme) {
    Kit::note("card.setReturnScheme", {{"scheme", scheme}});
}

bool CardKit::openAddress(const QString& address, const QString& sourceApp) {
    return Kit::offerAddress("card.openAddress", address, sourceApp).value.toBool();
}

Ref<CardKit> CardKit::client(const QString& token) {
    // The refusal is asked first, so that the call is noted even when the token is empty.
    if (Kit::isRefused("card.client", {{"token", Secret(token)}}) || token.isEmpty()) return nullptr;
    return make<CardKit>();
}

Ref<Counted> CardKit::form(const Form& form, const Weak<CardFormDelegate>& delegate) {
    const Json given = {{"title", form.title},
                        {"summaryTitle", form.summaryTitle},
                        {"summaryText", form.summaryText},
                        {"amount", form.amount}};
    const auto standIn = make<StandIn>("card.form", given, [delegate](const KitAnswer& answer) {
        // The form can outlive its delegate; its answer is then dropped.
        if (!delegate) return;
        if (answer.isDone()) return delegate->cardFormSucceeded(answer.value.toText());
        // A failure ends here as well, since the delegate has no call for errors.
        delegate->cardFormCancelled();
    });
    standIn->leftButtonTitle = form.leftButtonTitle;
    standIn->onLeftButton = form.onLeftButton;
    return standIn->screen();
}

QString CardKit::deviceData() {
    return Kit::askNow(deviceDataCall, fraudScreening()).value.toText();
}

void CardKit::collectDeviceData(const Callback<void(const QString&)>& completion) {
    Kit::ask(deviceDataCall, fraudScreening(), withText(completion));
}

void CardKit::nonceOfDevicePayment(const Json& payment, const Callback<void(const QString&)>& completion) {
    Kit::ask("card.nonceOfDevicePayment", {{"token", Secret(payment["token"].toText())}}, withText(completion));
}
