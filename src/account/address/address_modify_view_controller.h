#pragma once

#include "ui/base/kelb_view_controller.h"

// The form for a new address, or for a change to one.
class AddressModifyViewController : public KelbViewController {
public:
    // The input that is edited when the form appears.
    enum class ResponseField { None, Street, Telephone };

    explicit AddressModifyViewController(const Json& address = {}, ResponseField field = ResponseField::None);

    void viewDidLoad() override;

    // The address is the cart's: the checkout hears of it, and a guest may save it.
    void setIsShopCart(bool isShopCart) { isShopCart_ = isShopCart; }
    // No address list lies under the form. Otherwise saving closes that too.
    void setIsEmptyAdd(bool isEmptyAdd) { isEmptyAdd_ = isEmptyAdd; }

private:
    const Json address_;
    ResponseField responseField_;
    bool isShopCart_ = false;
    bool isEmptyAdd_ = false;
};
