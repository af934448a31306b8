#pragma once

#include <functional>

#include "platform/core/ref.h"
#include "routing/links/link.h"

class ViewController;

// What a row of the route tables does with a link.
struct LinkAction {
    enum class Outcome { Handled, Refused, HandedOver };

    // These handle every link. A screen is given by its class, as for makeScreen(); `mailEvent` is logged when it is
    // the first that a newsletter opens.
    static LinkAction screen(const QString& className, const QString& mailEvent = {});
    static LinkAction behindLogin(const QString& className);
    static LinkAction always(const std::function<void(const Link&)>& work);
    LinkAction forCustomers() const { return {run, true}; }

    std::function<Outcome(const Link&)> run;
    // A start for such a link waits for the automatic login.
    bool needsCustomer = false;
};

// The steps that both tables share.
class LinkSteps {
public:
    static void push(const Ref<ViewController>& screen, const QString& mailEvent = {});
    // Nothing for what is no web address, such as a local file. From outside only those of ShopPages.
    static void openWebPage(const Link& link, const QString& title = {});
    static void openWhatsHot();
    static void openOrder(const QString& orderId);
    // Only from the shop itself: the VIP centre shows these words as the shop's own.
    static void takeVipLevel(const Link& link);
    // The product page reports the campaign that led to it.
    static void keepCampaign(const QString& productId, const Json& query);
    // Ids go on into the addresses of requests, to which they must not add anything.
    static QString safeId(const QString& id);
    // Closes what would hide the screen of a link from outside: the drawer, the search, sheets and menus that a tap
    // beside them closes, and screens that only show something. The chat and the translation shrink. A login or a
    // payment that is presented stays.
    static void uncoverStack();
};
