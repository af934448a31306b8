#include "account/address/address_modify_view_controller.h"

#include "platform/core/pending.h"

AddressModifyViewController::AddressModifyViewController(const Json& address, ResponseField field)
    : address_(address), responseField_(field) {}

void AddressModifyViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    if (responseField_ != ResponseField::None) PENDING("AddressModifyViewController::responseField");
    PENDING("AddressModifyViewController::viewDidLoad");
}
