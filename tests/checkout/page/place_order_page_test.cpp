#include "tests/checkout/checkout_test.h"

using PlaceOrderPage = CheckoutTest;

TEST_F(PlaceOrderPage, AGuestOrdersWhatIsInTheCart) {
    checkOutAsGuest();
    EXPECT_EQ(page->record().productsNum(), 2);
}

TEST_F(PlaceOrderPage, ACustomerOrdersToHerAddress) {
    checkOutAsCustomer(DemoAddressBook::inGermany, "EUR");
    EXPECT_EQ(page->record().countryCode(), "DE");
    EXPECT_TRUE(page->record().cartAmount().startsWith("€"));
}
