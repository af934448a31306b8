/*
 * Translates a shipping contact between the shop's address record and the payment sheet. prefilled
 * and withTypedPhone turn the record's first address into the sheet's keys and add the customer's
 * email and phone; fields turns the contact that comes back into what the shop expects. Both
 * directions share the keys set in contactOf and its street as one text with line breaks, so a
 * change on one side needs the same on the other.
 */
#include "payment/card/device_pay_contact.h"

#include "account/address/address_record.h"
#include "app/core/i_context.h"
#include "platform/device/device.h"
#include "user/kq_user.h"

namespace {

Json contactOf(const AddressRecord& address) {
    QString street = address.streetAddress();
    // "1 Main St" and "Apt 2" become two lines of one text, which fields splits again.
    if (const QString second = address.streetAddress2(); !second.isEmpty()) street += u'\n' + second;
    return {{"givenName", address.firstName()},
            {"familyName", address.lastName()},
            {"street", street},
            {"city", address.city()},
            {"state", address.state()},
            {"postalCode", address.postcode()},
            {"country", address.countryName()},
            {"countryCode", address.json.safeString("countries_iso_code_2")}};
}

Json withEmailAndPhone(Json contact, const QString& email, const QString& phone) {
    contact.set("email", email);
    // Without a phone the key is left out rather than set to an empty text.
    return phone.isEmpty() ? contact : contact.set("phone", phone);
}

QString countryCodeOf(const Json& contact) {
    const Json byName = {{"United States", "US"}, {"United Kingdom", "GB"}, {"Canada", "CA"},   {"France", "FR"},
                         {"Singapore", "SG"},     {"Switzerland", "CH"},    {"Hong Kong", "HK"}};
    const QString code = contact.safeString("countryCode");
    // The contact's own code wins. Only without one is the name looked up, so "France" gives "FR".
    return code.isEmpty() ? byName.safeString(contact.safeString("country")) : code;
}

}  // namespace

Json DevicePayContact::prefilled(const Json& record, const QString& typedPhone) {
    // From system 10.0 on, the typed phone is not used: without an address the contact stays
    // empty, and email and stored phone join the address only for a customer who is logged in.
    if (!Device::current().isSystemAtLeast("10.0")) return withTypedPhone(record, typedPhone);
    const KQUser& user = *IContext::getCtx()->user;
    const Json address = record["default_shipping_address"].at(0);
    const Json contact = address.isDict() ? contactOf({address}) : Json();
    return address.isDict() && user.isLogined ? withEmailAndPhone(contact, user.usermail, user.userPhone) : contact;
}

Json DevicePayContact::withTypedPhone(const Json& record, const QString& typedPhone) {
    const KQUser& user = *IContext::getCtx()->user;
    const Json address = record["default_shipping_address"].at(0);
    // Email and phone are filled in even when the record has no address.
    return withEmailAndPhone(address.isDict() ? contactOf({address}) : Json(), user.ownMail(),
                             typedPhone.isEmpty() ? user.userPhone : typedPhone);
}

Json DevicePayContact::fields(const Json& contact) {
    const auto text = [&](const char* key) { return contact.safeString(key); };
    // Splitting an empty text still gives one empty item, so first() has something to return.
    const QStringList street = text("street").split(u'\n');
    Json fields = {{"EMAIL", text("email")},
                   {"FIRSTNAME", text("givenName")},
                   {"LASTNAME", text("familyName")},
                   {"PHONENUMBER", text("phone")},
                   {"COUNTRYCODE", countryCodeOf(contact)},
                   {"SHIPTONAME", text("givenName") + u' ' + text("familyName")},
                   {"SHIPTOSTREET", street.first()},
                   {"SHIPTOCITY", text("city")},
                   {"SHIPTOSTATE", text("state")},
                   {"SHIPTOZIP", text("postalCode")},
                   {"SHIPTOCOUNTRYCODE", countryCodeOf(contact)},
                   {"SHIPTOCOUNTRYNAME", text("country")},
                   {"phone_info", text("phone")}};
    return street.size() > 1 ? fields.set("SHIPTOSTREET2", street[1]) : fields;
}
