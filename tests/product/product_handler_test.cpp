#include "product/product_handler.h"

#include "tests/support/printers.h"

TEST(ProductLists, ANewPageLosesProductsThatAreListedAlreadyOrTwice) {
    const Json listed = Json::parse(R"([{"products_id": 1}])");
    const Json page =
        Json::parse(R"([{"products_id": "3"}, {"products_id": "1"}, {"products_id": 2}, {"products_id": 3}])");
    EXPECT_EQ(ProductHandler::filterSameProds(listed, page),
              Json::parse(R"([{"products_id": "3"}, {"products_id": 2}])"));
}
