// A customer buys one product at its VIP price and another at a tier price, and every screen on the way agrees.

#include <gmock/gmock.h>

#include "catalog/list/category_prods_view_controller.h"
#include "tests/product/page/page_test.h"
#include "user/currency_change.h"

namespace {

struct Amounts {
    const char *currency, *vipPlain, *vip, *plain, *tier, *total;
};

class ListToCheckout : public PageTest, public testing::WithParamInterface<Amounts> {
protected:
    void SetUp() override {
        shop.withState<DemoCatalog>([](DemoCatalog& catalog) {
            catalog.find("1027")->listPrice = 20;
            catalog.find("1027")->discount = 10;
        });
        shop.withState<DemoCustomers>([](DemoCustomers& all) { all.find(DemoCustomer::demoEmail)->cart.clear(); });
        startAsCustomer();
        changeCurrency(*app.top<KelbViewController>(), GetParam().currency, [] {});
        clock.advance(5);
    }

    void tap(const Target& what) {
        app.tap(what);
        clock.advance(3);
    }

    void openFromItsList(const QString& productId) {
        DemoProduct product;
        shop.withState<DemoCatalog>([&](DemoCatalog& catalog) { product = *catalog.find(productId); });
        app.open<CategoryProdsViewController>(product.categoryId);
        clock.advance(1);
        tap(product.name["en"].toText());
    }
};

TEST_P(ListToCheckout, EveryAmountAgrees) {
    const Amounts expected = GetParam();
    openFromItsList("1015");
    EXPECT_EQ(shown("ProdPrice"), expected.vip);
    EXPECT_EQ(shown("ProdSourcePrice"), expected.vipPlain);
    tap("DetailAddToCart");
    EXPECT_EQ(shown("SelectorPrice"), expected.vip);
    tap("SelectorButton");
    EXPECT_EQ(shown("DetailCartNumber"), "1");

    openFromItsList("1027");
    EXPECT_EQ(shown("ProdPrice"), expected.plain);
    tap("DetailAddToCart");
    for (int more = 0; more < 2; ++more) tap("StepperPlus");
    tap("SelectorButton");
    EXPECT_EQ(shown("DetailCartNumber"), "4");

    tap("DetailGoCart");
    EXPECT_TRUE(app.sees(expected.vip));
    EXPECT_TRUE(app.sees(expected.tier));
    EXPECT_THAT(shown("CartTotal").toStdString(), testing::EndsWith(expected.total));
    tap("CartCheckout");
    EXPECT_THAT(shown("PlaceOrderTotal").toStdString(), testing::EndsWith(expected.total));
}

INSTANTIATE_TEST_SUITE_P(In, ListToCheckout,
                         testing::Values(Amounts{"USD", "US$45.56", "US$38.73", "US$18.00", "US$17.10", "US$90.03"},
                                         Amounts{"EUR", "€41.92", "€35.63", "€16.56", "€15.73", "€82.82"}),
                         [](const auto& info) { return info.param.currency; });

}  // namespace
