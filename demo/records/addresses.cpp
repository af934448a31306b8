/*
 * Keeps the addresses of customers and guests and picks the one an order goes to. addressesOf() is
 * the way in: it finds the customer's book, or the session's for a guest, and fills a customer's
 * book on first use. A book hands out its own ids and remembers two of them, the default and the
 * choice for the cart. Either may be empty or name a removed address, so they are looked up afresh
 * each time, falling back from cart to default to the first address.
 */
#include "demo/records/addresses.h"

#include "demo/records/customers.h"
#include "demo/records/files.h"

namespace {

// A std::map leaves its entries in place when others are added, so the references that
// addressesOf() gives out stay valid.
struct CustomerBooks {
    std::map<QString, DemoAddressBook> byCustomerId;
};

// A guest may have left out the telephone that the book has.
bool isSame(const DemoAddress& typed, DemoAddress own) {
    own.id = typed.id;
    if (typed.telephone.isEmpty()) own.telephone.clear();
    return own == typed;
}

}  // namespace

Json demoCountry(const QString& countryId) {
    // Read once and kept. An unknown id ends in an empty entry.
    static const Json countries = shippedJson("Zones.txt");
    for (const Json& country : countries)
        if (country["a"].toText() == countryId) return country;
    return {};
}

QString DemoAddress::countryCode() const {
    return demoCountry(countryId)["c"].toText();
}

QString DemoAddress::countryName() const {
    return demoCountry(countryId)["b"].toText();
}

Json DemoAddress::record() const {
    return {{"address_book_id", id},
            {"entry_firstname", firstName},
            {"entry_lastname", lastName},
            {"entry_street_address", street},
            {"entry_street_address2", street2},
            {"entry_street", directions},
            {"entry_city", city},
            {"entry_postcode", postcode},
            {"entry_state", zoneName},
            {"entry_zone_id", zoneId},
            {"entry_country_id", countryId},
            {"countries_name", countryName()},
            {"countries_iso_code_2", countryCode()},
            {"nation_code", demoCountry(countryId)["d"]},
            {"address_telephone", telephone}};
}

DemoAddressBook DemoAddressBook::ofDemoCustomer() {
    DemoAddressBook book;
    // The order matters: the ids count up from 501, and the constants such as inGermany rely on
    // it. With no default chosen, the first is also the default.
    book.save({"", "Mia", "Walker", "48 Maple Avenue", "Apt 7", "", "Phoenix", "85004", "840", "1976", "Arizona",
               "6025550147"});
    book.save(
        {"", "Mia", "Walker", "Lindenstraße 12", "", "", "Berlin", "10969", "276", "1251", "Berlin", "03023125042"});
    book.save({"", "Mia", "Walker", "Rua das Flores 210", "Casa 2", "", "Salvador", "40020-000", "76", "1053", "Bahia",
               "71955501234"});
    book.save({"", "Mia", "Walker", "Pearl Tower, flat 903", "", "Corniche Street, behind the park", "Sharjah", "00000",
               "784", "1965", "Ash Shāriqah", "501234567"});
    return book;
}

// The pointer leads into the list and holds only until the book next changes.
const DemoAddress* DemoAddressBook::find(const QString& id) const {
    const auto found = std::ranges::find(addresses_, id, &DemoAddress::id);
    return found == addresses_.end() ? nullptr : &*found;
}

const DemoAddress* DemoAddressBook::defaultAddress() const {
    if (const DemoAddress* chosen = find(defaultId_)) return chosen;
    return addresses_.isEmpty() ? nullptr : &addresses_.first();
}

const DemoAddress* DemoAddressBook::shipTo() const {
    const DemoAddress* chosen = find(cartId_);
    return chosen ? chosen : defaultAddress();
}

QString DemoAddressBook::save(DemoAddress address) {
    if (address.id.isEmpty()) {
        address.id = QString::number(++lastId_);
        addresses_.append(address);
        return address.id;
    }
    const auto former = std::ranges::find(addresses_, address.id, &DemoAddress::id);
    // An unknown id changes nothing, so an edit cannot bring back a removed address.
    if (former == addresses_.end()) return {};
    *former = address;
    return address.id;
}

bool DemoAddressBook::chooseForCart(const QString& id) {
    if (!find(id)) return false;
    cartId_ = id;
    return true;
}

bool DemoAddressBook::makeDefault(const QString& id) {
    // Choosing for the cart also checks the id, so an unknown one leaves both choices as they
    // were.
    if (!chooseForCart(id)) return false;
    defaultId_ = id;
    return true;
}

bool DemoAddressBook::remove(const QString& id) {
    // defaultId_ and cartId_ may go on naming the removed address. That does no harm, as find()
    // then misses and lastId_ only counts up, so no later address gets the same id.
    return addresses_.removeIf([&](const DemoAddress& address) { return address.id == id; }) > 0;
}

void DemoAddressBook::takeOver(DemoAddressBook& guests, bool hasOrder) {
    for (const DemoAddress& typed : guests.addresses_) {
        const auto known = std::ranges::find_if(addresses_, [&](const DemoAddress& own) { return isSame(typed, own); });
        DemoAddress added = typed;
        // Guests' ids count from 501 as well and could name another address here, so save() has to
        // give a new one.
        added.id.clear();
        const QString id = known == addresses_.end() ? save(added) : known->id;
        // Compares places in the guest's list, not contents, so of two equal addresses only the
        // one in use counts.
        if (hasOrder && &typed == guests.shipTo()) chooseForCart(id);
    }
    guests = {};
}

DemoAddressBook& addressesOf(DemoCall& request) {
    const DemoCustomer* customer = customerOf(request);
    DemoAddressBook& ofSession = request.session<DemoAddressBook>();
    if (!customer) return ofSession;
    const auto [entry, isNew] = request.state<CustomerBooks>().byCustomerId.try_emplace(customer->id);
    // Runs only when the customer has no book yet. Other accounts than the demo customer's get a
    // copy of the session's book, and later changes to the one do not reach the other.
    if (isNew)
        entry->second = customer->email == DemoCustomer::demoEmail ? DemoAddressBook::ofDemoCustomer() : ofSession;
    return entry->second;
}
