#pragma once

#include "app/net/kq_cloud.h"

// What follows a request that changes something at the shop. It ends in one of three ways, and none can be forgotten:
// a caller that leaves one out does not compile.
//
//     change(path, fields, {.done = {this, &Parcels::didHide},
//                           .refused = tellRefusal,
//                           .unknown = [this] { tellAnswerLost(); list_->refresh(); }});
struct ChangeEnds {
    template <class Signature>
    class Needed : public Callback<Signature> {
    public:
        using Callback<Signature>::Callback;
        Needed() = delete;
        Needed(const Callback<Signature>& callback) : Callback<Signature>(callback) {}
    };

    // The shop's own yes.
    Needed<void(const Json& reply)> done;
    // Its own no, in its own words; or the change never went out, since there is no connection.
    Needed<void(const Json& refusal)> refused;
    // Its answer was lost, so it may have made the change. Whatever shows it has to be loaded anew: otherwise the next
    // tap makes the change twice, or is told something false.
    Needed<void()> unknown;
    // Before any of them, to take away the signs of waiting.
    Callback<> always;
    // It moves money, so the answer counts also when her visit is over: any other then ends as refused, without a word.
    // And whatever names no code may be a yes.
    bool isCharge = false;
    // What she would never want twice, such as the exchange of one offer. She may leave the screen that waits for it
    // and come back: until the first is answered, the next one is refused, and not sent.
    QString onceFor;

    KQCloud::Finish finish() const;
};

// Runs the job once the shop has answered what was on its way to her cart, order, addresses, currency and login, and
// each charge: what is sent later may arrive earlier. Only for a login, a logout, a payment and the app's end. It can
// take two minutes, so she must be able to leave the wait. Both on the main thread.
void afterChanges(const Callback<>& job);
// The change is on its way for as long as this is held. Nothing for one that nobody has to wait for.
Ref<Counted> beginChange(const QString& path, bool isCharge = false);
// Nothing while one is held that has the same name and belongs to the same customer.
Ref<Counted> beginOnce(const QString& name);
// Grows with each of them. An answer from before the last one may tell of a former order.
int changeCount();

// The failure is no refusal in the shop's own words.
bool isUnanswered(const Json& failure);
// Nor was there no connection to begin with: the shop may have made the change all the same.
bool isInDoubt(const Json& failure);
