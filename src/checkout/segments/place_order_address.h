#pragma once

#include "checkout/page/place_order_segment_view.h"

class TextField;

// Where the order goes, with inputs for a phone and a CPF number when the shop asks for them. What the customer has
// typed outlasts new records and the page.
class PlaceOrderAddress : public PlaceOrderSegmentView {
public:
    void drawIt() override;

    bool isHasValidateAddr() const { return record().address().isDict(); }
    // Whether a courier could collect cash there. If not, the form opens on what is missing.
    bool isLegalAddressMiddleEast() const;
    // Whether the address lies in the ship-to country and no input is empty. If not, the customer is told.
    bool isValidate();

    // Also once its input has gone again.
    QString getPhoneNo() const;
    QString getCpfNo() const;

    // The form for the cart's first address.
    static void openEmptyForm() { openForm({}); }
    static void openForm(const Json& address);
    // That of the address, else the customer's own, else the one last paid with.
    static QString knownPhone(const Json& address);

private:
    struct Input {
        bool isShown() const { return row->alpha() > 0; }

        Ref<View> row;
        Ref<TextField> field;
        // Of what she has typed in place of what the shop knows.
        QString key;
    };

    void drawInput(Input& input, const QString& icon, const QString& placeholder, const QString& identifier);
    void drawColorBand();
    void onNewPlaceOrderJson() override;
    void drawDefaultAddress();
    void drawNoAddress();
    void drawPhoneAndCpf();
    bool isFilledIn(const Input& input, const QString& messageKey);

    void tapShippingAddress();
    void goSelectShippingAddress();
    void selectAddress(const QString& addressId);
    void changeToCountryId(const QString& countryId);

    Ref<View> contents_;
    Ref<View> block_;
    Input cpf_, phone_;
    // The last address that a record had.
    Json defAddr_;
};
