#pragma once

#include "platform/json/json.h"

class DemoCall;
struct DemoCoupon;
struct DemoCustomer;

// What the account centre knows of a customer beside the profile.
struct DemoMembership {
    struct Booking {
        // In English; "%1" stands for the subject.
        QString title;
        QString date;
        int amount = 0;
        QString subject;
        // Of the coupon that the points were exchanged for.
        QString couponCode;
    };

    // The newest first.
    QList<Booking> points, credits;
    QString countryId = "840";
    bool hasGift = true;
};

DemoMembership& membershipOf(DemoCall& request, const DemoCustomer& customer);
// The profile's "level_info".
Json levelInfo(DemoCall& request, const DemoCustomer& customer);

// Changes the balance, with a line of today in the history.
void bookPoints(DemoCall& request, DemoCustomer& customer, DemoMembership::Booking booking);
void giveCoupon(DemoCall& request, DemoCustomer& customer, const DemoCoupon& coupon);
