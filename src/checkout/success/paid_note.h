#pragma once

#include "toolkit/view/view.h"

class Json;

// Says that the order is paid, in the shop's words if it has sent any, above a button to the order list.
class PaidNote : public View {
public:
    // Without `onLink` the links of the message cannot be tapped.
    PaidNote(const Json& payResult, const Callback<>& onOrderList,
             const Callback<void(const QString& target)>& onLink = {});

    // Logs in a guest for whom the payment made an account.
    static void takeCustomer(const Json& payResult);

private:
    void drawTitle();
    Ref<Label> drawMessage(const Json& payResult);
};
