#pragma once

#include "ui/base/kelb_view_controller.h"

class AddressInputs;
class KeyboardScrollView;
struct Position;

// The form for a new address, or for a change to one.
class AddressModifyViewController : public KelbViewController {
public:
    // The input that is edited when the form appears.
    enum class ResponseField { None, Street, Telephone };

    // In the file store.
    static constexpr auto localAddressKey = "LocalAddress";

    explicit AddressModifyViewController(const Json& address = {}, ResponseField field = ResponseField::None);
    ~AddressModifyViewController() override;

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    bool isHalfWritten() const override;

    // The address is the cart's: the checkout hears of it, and a guest may save it.
    void setIsShopCart(bool isShopCart) { isShopCart_ = isShopCart; }
    // Saving closes the form alone. Otherwise it closes the address list under it too.
    void setIsEmptyAdd(bool isEmptyAdd) { isEmptyAdd_ = isEmptyAdd; }
    // `place` as Position::place() answers it.
    void fillGPSPlace(const Json& place, const Position& location);

    // Before the form closes.
    Callback<> onSaved;

private:
    void drawLoginLink();
    void arrange();
    void tapLocate();
    void tapSave();
    void save();
    void didSave(const Json& reply);
    void didLoseAnswer();
    // Leaves when the book has it.
    void lookForIt();
    void keepForGuest();
    void leave();

    const Json address_;
    // In her address book; "" for a new address.
    QString id_;
    ResponseField responseField_;
    bool isShopCart_ = false;
    bool isEmptyAdd_ = false;
    // Whether the shop has the new address already.
    bool isInDoubt_ = false;
    Ref<KeyboardScrollView> scroller_;
    Ref<AddressInputs> inputs_;
    // The fields as the form has opened.
    Json untouched_;
    Ref<Label> saveButton_;
    // For a guest.
    Ref<Label> loginLink_;
};
