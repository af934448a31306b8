#include "demo/records/provider_payments.h"

#include "demo/records/language.h"
#include "demo/records/titled_page.h"
#include "platform/text/html.h"

namespace {

struct OpenPayments {
    std::map<QString, DemoProviderPayment> byToken;
};

constexpr auto choices = R"(<p>No money moves here.</p><h2 id="amount">%1</h2><p id="shipTo">%6</p>
<form method="post" action="%2" target="%3"><input type="hidden" name="token" value="%4">
<button id="pay" name="choice" value="pay">Pay</button>%5
<button id="fail" name="choice" value="fail" class="quiet">Let it fail</button>
<button id="cancel" name="choice" value="cancel" class="quiet">Cancel</button></form>)";

}  // namespace

QString DemoProviderPayment::open(DemoCall& request, const DemoBill& bill, const QString& payCode) {
    const QString token = freshToken("EC");
    request.state<OpenPayments>().byToken[token] = {bill, payCode};
    return token;
}

DemoProviderPayment* DemoProviderPayment::find(DemoCall& request) {
    auto& open = request.state<OpenPayments>().byToken;
    const auto found = open.find(request.param("token"));
    return found == open.end() ? nullptr : &found->second;
}

std::optional<DemoProviderPayment> DemoProviderPayment::spend(DemoCall& request) {
    const auto taken = request.state<OpenPayments>().byToken.extract(request.param("token"));
    return taken ? std::optional(taken.mapped()) : std::nullopt;
}

DemoReply DemoProviderPayment::page(const DemoCall& request, const QString& provider, const QString& action,
                                    bool inSecondWindow, const QString& moreButtons) const {
    // Without an address it goes to the provider's.
    QStringList shipTo;
    for (const char* part : {"entry_firstname", "entry_lastname", "entry_street_address", "entry_city"})
        if (const QString text = bill.order.address.safeString(part); !text.isEmpty()) shipTo.append(text);
    return titledPage(provider, QString(choices).arg(bill.amount(), action, inSecondWindow ? "_blank" : "_self",
                                                     Html::escape(request.param("token")), moreButtons,
                                                     Html::escape(shipTo.join(u' '))));
}

void DemoProviderPayment::takeChoice(const DemoCall& request) {
    const QString choice = request.param("choice");
    answer = choice == u"pay" ? Answer::Approved : choice == u"fail" ? Answer::Declined : Answer::None;
}

DemoReply expiredPaymentPage(const DemoRequest& request) {
    return titledPage(translated("Expired", request),
                      "<p dir=\"auto\">" + translated("This payment is no longer open.", request) + "</p>");
}
