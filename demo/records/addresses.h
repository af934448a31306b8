#pragma once

#include "demo/request.h"

struct DemoAddress {
    // "US", and "United States"; "" for a country that the shop does not know.
    QString countryCode() const;
    QString countryName() const;
    // As the app reads it: "address_book_id", "entry_firstname" and so on.
    Json record() const;
    bool operator==(const DemoAddress&) const = default;

    QString id;
    QString firstName;
    QString lastName;
    QString street;
    QString street2;
    // The directions that a courier in the Middle East needs.
    QString directions;
    QString city;
    QString postcode;
    QString countryId;
    QString zoneId;
    QString zoneName;
    QString telephone;
};

class DemoAddressBook {
public:
    // The demo customer's. The first is her default.
    static DemoAddressBook ofDemoCustomer();
    static constexpr auto inUnitedStates = "501";
    static constexpr auto inGermany = "502";
    static constexpr auto inBrazil = "503";
    static constexpr auto inEmirates = "504";

    const QList<DemoAddress>& all() const { return addresses_; }
    // These answer nothing when there is none.
    const DemoAddress* find(const QString& id) const;
    const DemoAddress* defaultAddress() const;
    // Where the order goes: the address chosen for the cart, else the default.
    const DemoAddress* shipTo() const;

    // Adds an address without an id, else replaces the one with its id. Answers the id; "" for an unknown one.
    QString save(DemoAddress address);
    // These answer no for an unknown id. A new default is also where the order goes.
    bool chooseForCart(const QString& id);
    // The next order goes to the default again.
    void endOrder() { cartId_.clear(); }
    bool makeDefault(const QString& id);
    bool remove(const QString& id);
    // At a login. What the guest has ordered still goes where she has sent it.
    void takeOver(DemoAddressBook& guests, bool hasOrder);

private:
    QList<DemoAddress> addresses_;
    QString defaultId_;
    QString cartId_;
    int lastId_ = 500;
};

// The customer's book, or that of the guest's session, with which a new account begins.
DemoAddressBook& addressesOf(DemoCall& request);

// The entry of the app's country list with this id: "b" is its name, "c" its code, "z" its zones.
Json demoCountry(const QString& countryId);
