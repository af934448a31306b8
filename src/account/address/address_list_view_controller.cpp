#include "account/address/address_list_view_controller.h"

#include "platform/core/pending.h"

void AddressListViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    PENDING("AddressListViewController::viewDidLoad");
}
