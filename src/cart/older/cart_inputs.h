#pragma once

#include "cart/older/cart_group.h"
#include "toolkit/text/text_field.h"
#include "toolkit/text/text_view.h"

// The fields of the one-page cart. They outlast its blocks, which only lend them a place, so nothing typed is lost.
class CartInputs : public Counted {
public:
    CartInputs();

    // Before a redraw and after it. A field that was being edited goes on, if it has a place again.
    void takeOut();
    void resumeEditing();
    // Gives the phone and the CPF what the shop knows, unless the customer has typed their own. Another address brings
    // its own phone all the same.
    void prefill(const CartGroup& group);
    // Phone and memo stay for the next visit to a cart.
    void saveToSession() const;

    // "" while the field has no place.
    QString phone() const;
    // Those of "phone_info", "cpf_number" and "payComments" that are asked for and not empty.
    Json payInfo() const;

    const Ref<TextField> txtPhoneNum, txtCPF, txtCouponNum;
    const Ref<TextView> txtCartMemo;
    // By the shop. She may pay without it.
    QString refusedCoupon;

private:
    QList<Ref<TextInput>> all() const { return {txtPhoneNum, txtCPF, txtCouponNum, txtCartMemo}; }

    Json defAddr_;
    bool isPhoneTyped_ = false;
    bool isCpfTyped_ = false;
    Ref<TextInput> edited_;
    TextRange selection_;
};
