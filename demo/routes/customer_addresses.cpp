/*
 * Answers the calls on the address book: list, save, set the default and delete, with a further
 * call for the cart that stores a guest's address. Both ways of saving build the address with
 * addressIn() and check it with faultOf() before they touch the book. The book comes from
 * addressesOf(), and a login is asked for only when an address is saved outside the cart.
 */
#include "demo/records/addresses.h"
#include "demo/records/checkout.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// Used wherever the book reports that it does not know an id: an empty id from its save(), or
// false from makeDefault() and remove().
Json noSuchAddress(const DemoRequest& request) {
    return refusal(translated("This address is not in your address book.", request));
}

// The values are assigned by position, so their order must follow the fields of DemoAddress.
DemoAddress addressIn(const DemoRequest& request) {
    DemoAddress address = {request.param("address_book_id"),
                           request.param("first_name"),
                           request.param("last_name"),
                           request.param("address"),
                           request.param("address2"),
                           request.param("entry_street"),
                           request.param("city"),
                           request.param("postcode"),
                           request.param("country_id"),
                           request.param("zone_id"),
                           request.param("zone_name"),
                           request.param("telephone")};
    // A single full name is split at the first space, and only if neither name part was sent: "Ann
    // Mary Lee" gives "Ann" and "Mary Lee". One word leaves the last name empty, which faultOf()
    // then refuses.
    if (address.firstName.isEmpty() && address.lastName.isEmpty()) {
        address.firstName = request.param("full_name").section(' ', 0, 0);
        address.lastName = request.param("full_name").section(' ', 1);
    }
    return address;
}

// "" when a parcel would arrive.
QString faultOf(const DemoAddress& address) {
    // The first fault found is the one reported, so the order of the checks is the order in which
    // a customer is asked to mend them.
    if (address.firstName.isEmpty() || address.lastName.isEmpty()) return "Please enter your first and last name.";
    if (address.countryCode().isEmpty()) return "Please choose a country.";
    // A state is asked for only where the record of the country lists some under "z". The country
    // is checked first, since this lookup depends on it.
    if (address.zoneName.isEmpty() && demoCountry(address.countryId)["z"].count() > 0)
        return "Please choose a state or province.";
    if (address.city.isEmpty()) return "Please enter the city.";
    if (address.street.isEmpty()) return "Please enter the street address.";
    return address.postcode.isEmpty() ? "Please enter the postcode." : "";
}

DemoReply list(DemoCall& request) {
    const DemoAddressBook& book = addressesOf(request);
    Json rows = Json::list();
    // The default is recognised by its place in memory, not by its content, so the loop has to run
    // over the book's own entries and not over copies.
    for (const DemoAddress& address : book.all())
        rows.append(address.record().set("is_default", &address == book.defaultAddress() ? "1" : "0"));
    return success(rows);
}

// Serves the address book and the checkout. The cart may save without a login, and gets the new
// state of the order back instead of the id.
DemoReply save(DemoCall& request) {
    const bool isForCart = request.intParam("is_shopcart") == 1;
    if (!isForCart && !customerOf(request)) return loginFirst(request);
    const DemoAddress address = addressIn(request);
    if (const QString fault = faultOf(address); !fault.isEmpty()) return refusal(translated(fault, request));

    DemoAddressBook& book = addressesOf(request);
    const QString id = book.save(address);
    // Must come before the id is used, as an empty one means that nothing was saved.
    if (id.isEmpty()) return noSuchAddress(request);
    if (request.intParam("default") == 1) book.makeDefault(id);
    if (!isForCart) return success(id);
    // Chosen before the order record is built, so that the record reflects this address.
    book.chooseForCart(id);
    return success(placeOrderRecord(request));
}

// The app sends the address that it keeps for a guest with every visit to the cart, so it replaces the last one.
DemoReply saveGuestAddress(DemoCall& request) {
    DemoAddress address = addressIn(request);
    if (const QString fault = faultOf(address); !fault.isEmpty()) return refusal(translated(fault, request));
    DemoAddressBook& book = addressesOf(request);
    // A guest's address takes over the id of the former one, so saving overwrites it instead of
    // adding another. For a customer with a login the id from the request stands.
    if (const DemoAddress* former = book.shipTo(); former && !customerOf(request)) address.id = former->id;
    // The default is set with the id that save() returns, since a new address has none before.
    book.makeDefault(book.save(address));
    return success();
}

DemoReply makeDefault(DemoCall& request) {
    return addressesOf(request).makeDefault(request.param("addr_id")) ? success() : noSuchAddress(request);
}

DemoReply remove(DemoCall& request) {
    return addressesOf(request).remove(request.param("addr_id")) ? success() : noSuchAddress(request);
}

const ComRoutes routes("customer", {{"getAddressList", list},
                                    {"saveCustomerAddress", save},
                                    {"setDefaultAddressBook", makeDefault},
                                    {"deleteAddressBook", remove}});
// A table of its own, because this call comes in under "shopcart" and not "customer".
const ComRoutes cartRoutes("shopcart", {{"saveAddress", saveGuestAddress}});

}  // namespace
