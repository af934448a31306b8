#include "demo/records/push_choices.h"

#include "demo/records/customers.h"

namespace {

struct PushChoices {
    std::map<QString, Json> byCustomerId;
};

}  // namespace

Json& pushChoicesOf(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    const Json all = {{"order", 1}, {"shopcart", 1}, {"promotion", 1}};
    return request.state<PushChoices>().byCustomerId.try_emplace(customer ? customer->id : "", all).first->second;
}
