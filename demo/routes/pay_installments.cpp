/*
 * Takes a card payment in instalments on a page outside the shop's own calls. The start stores the
 * bill under a fresh token, the page's data call lists the plans and hands out an access token,
 * and the payment must bring both tokens back to settle the bill. All three share the
 * OpenCheckouts state: loading the page leaves a checkout there, while trying to pay takes it out.
 */
#include "demo/records/language.h"
#include "demo/records/ledger.h"
#include "demo/records/money.h"
#include "demo/routes.h"

namespace {

// Limits both the plans that pageData lists and the count that pay accepts, so the two stay in
// step.
constexpr int mostInstallments = 6;
constexpr auto declinedCard = "4000000000000002";
constexpr auto expired = "Esta sessão de pagamento expirou.";

// By token. Each serves one try.
struct OpenCheckouts {
    struct Checkout {
        DemoBill bill;
        QString accessToken;
    };

    std::map<QString, Checkout> byToken;
};

DemoReply start(DemoCall& request) {
    DemoBill bill = DemoBill::of(request);
    if (!bill.obstacle.isEmpty()) return refusal(bill.obstacle);
    if (bill.order.currency != u"BRL") return refusal(translated("Instalments are paid in Brazilian reais.", request));
    // Must come before the bill is copied into the map, because pageData shows the number of that
    // copy.
    bill.reserveNumber(request);
    const QString token = freshToken("installment");
    request.state<OpenCheckouts>().byToken[token] = {bill, freshToken("access")};
    return success(
        {{"post_url", request.address("installments", "/index.php?com=index&t=appInstallment")}, {"token", token}});
}

// The demo shop takes no interest.
DemoReply pageData(DemoCall& request) {
    const auto& open = request.state<OpenCheckouts>().byToken;
    const auto found = open.find(request.param("token"));
    if (found == open.end()) return refusal(expired);
    const auto& [bill, accessToken] = found->second;

    Json options = Json::list();
    // Only the share is divided, the total stays whole: for a shown total of 120, the plan of 3
    // has a division of 40.
    for (int count = 1; count <= mostInstallments; ++count)
        options.append({{"nper", QString::number(count)},
                        {"division", DemoCurrency::find(bill.order.currency)->format(bill.order.shownTotal() / count)},
                        {"total", bill.amount()}});
    const Json order = {{"orders_id_str", bill.number}, {"format_order_amount", bill.amount()}};
    return success().set(
        "data",
        {{"installment", options}, {"order_data", order}, {"access_token", accessToken}, {"token", found->first}});
}

DemoReply pay(DemoCall& request) {
    // The checkout leaves the map before anything is checked, so a wrong access token, a bad count
    // or a declined card uses it up too. Another try with the same token is answered as expired,
    // and the customer has to start again.
    const auto checkout = request.state<OpenCheckouts>().byToken.extract(request.param("token"));
    // An unknown token gives an empty node, which must be ruled out before mapped() is called.
    if (!checkout || checkout.mapped().accessToken != request.param("access_token")) return refusal(expired);
    const int count = request.intParam("installment");
    if (count < 1 || count > mostInstallments) return refusal("Número de parcelas inválido.");
    for (const char* field : {"card_number", "expiration_year", "expiration_month", "security_code", "cpf"})
        if (request.param(field).isEmpty()) return refusal("Dados do cartão incompletos.");
    if (request.param("card_number") == declinedCard) return refusal("Cartão recusado.");
    DemoBill& bill = checkout.mapped().bill;
    bill.order.instalments = count;
    return bill.settle(request, "ocean_installment");
}

DemoReply help(DemoCall&) {
    return DemoReply::page(
        "<title>Como pagar</title><h1>Como pagar</h1><p>Escolha o número de parcelas, informe os "
        "dados do cartão e o seu CPF, e toque em Pagar.</p>");
}

const ComRoutes routes("shopcart", {{"checkoutInstallment", start}, {"getHowToPay", help}});
const ComRoutes processorRoutes("index", {{"appInstallment", pageData}, {"appInstallmentCheckout", pay}});

}  // namespace
