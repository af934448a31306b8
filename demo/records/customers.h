#pragma once

#include <list>

#include "demo/records/orders.h"
#include "demo/records/wishes.h"

struct DemoCustomer {
    static constexpr auto demoEmail = "mia@shop.example";
    static constexpr auto demoPassword = "sunny-day-42";

    QString id;
    QString email;
    QString password;
    QString nickname;
    QString phone;
    // Empty until one was uploaded.
    QString photoAddress;
    int points = 0;
    int coupons = 0;
    int vipLevel = 0;
    DemoCart cart;
    DemoWishes wishes;
    DemoOrders orders;
};

// All accounts, as `request.state<DemoCustomers>()`. The demo customer is there from the start.
class DemoCustomers {
public:
    DemoCustomers();

    // Whatever her address is by now.
    DemoCustomer& demoCustomer() { return customers_.front(); }
    // In any letter case.
    DemoCustomer* find(const QString& email);
    // Nothing when the address is taken.
    DemoCustomer* signUp(const QString& email, const QString& password);

private:
    std::list<DemoCustomer> customers_;
};

// Who is logged in with the session of this request; nothing for a guest.
DemoCustomer* customerOf(DemoCall& request);
// The refusal of what only a customer gets. The app knows it by its code: she may have been logged in until now.
Json loginFirst(const DemoCall& request);
// 0 for a guest.
int vipLevelOf(DemoCall& request);
// What the guest had in the cart comes along, and the addresses that she has given.
void logIn(DemoCall& request, DemoCustomer& customer);
void logOut(DemoCall& request);

// The customer's cart, or that of the guest's session.
DemoCart& cartOf(DemoCall& request);
// A guest's wishes are kept by the parameter "device_id", and join the account's once both are known.
DemoWishes& wishesOf(DemoCall& request);

// "isLogin" and "shopcart_num"; for a customer also "userid", "email", "nickname", "useravatar", "points" and the rest
// of the profile.
Json visitorProfile(DemoCall& request);
