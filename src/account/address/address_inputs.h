#pragma once

#include "account/address/address_record.h"
#include "app/net/address.h"
#include "toolkit/view/view.h"

class CheckBox;
class CountrySelectView;
class TextField;

// The inputs of the address form, one below the other. The street directions come and go with the country.
class AddressInputs : public View {
public:
    // `asksForStreet`: the directions show in every country.
    AddressInputs(const AddressRecord& address, bool asksForStreet);

    // What Position::place() answers. Inputs of which it knows nothing keep their text.
    void fillPlace(const Json& place);
    void focusStreet();
    void focusTelephone();

    // As the shop takes them.
    Json fields() const;
    bool isFilledWith(const AddressRecord& address) const;
    // As it is kept for a guest.
    Address localAddress() const;

    Callback<> onHeightChange;

private:
    Ref<View> addRow();
    Ref<TextField> addField(const QString& identifier, const QString& hintKey, const QString& text);
    void drawNames();
    void drawCountry();
    void drawDefaultBox();
    void followCountry();
    bool showsStreet() const;
    QString zoneName() const;

    const AddressRecord address_;
    const bool asksForStreet_;
    Ref<TextField> firstName_, lastName_, line1_, line2_, street_, city_, postcode_, telephone_;
    Ref<CountrySelectView> country_;
    Ref<CheckBox> isDefault_;
};
