/*
 * Walks from the category page into a product list and back, twice over, so that a page which
 * survives only its first return would fail.
 */
#include "catalog/tree/category_view_controller.h"
#include "tests/catalog/prod_list_test.h"

namespace {

using CategoryScreen = ProdListTest;

TEST_F(CategoryScreen, AChoiceOpensItsListAndTheSelectorIsStillThereAfterwards) {
    app.open<CategoryViewController>();
    clock.advance(1);
    app.keepPicture("category-screen");
    app.tap("Home & Garden");
    for (int visit = 0; visit < 2; ++visit) {
        app.tap("Kettles");
        app.waitForScreens();
        // The next line dereferences screen(), so a missing list must end the test here.
        ASSERT_TRUE(screen());
        EXPECT_EQ(screen()->currentQueryCateId(), "4221");

        app.tap("TopBackBtn");
        app.waitForScreens();
        clock.advance(1);
        EXPECT_TRUE(app.top<CategoryViewController>());
    }
}

}  // namespace
