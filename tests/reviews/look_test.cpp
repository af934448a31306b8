// The screens of reviews and questions in three languages: no caption is cut off.

#include "product/page/prod_detail_new_view_controller.h"
#include "reviews/board/prod_new_review_view_controller.h"
#include "reviews/prod_questions_view_controller.h"
#include "reviews/prod_review_post_view_controller.h"
#include "reviews/prod_reviews_view_controller.h"
#include "reviews/write/write_review_view_controller.h"
#include "tests/reviews/reviews_test.h"
#include "tests/support/cut_off_texts.h"

namespace {

class ReviewsLook : public ReviewsTest, public testing::WithParamInterface<const char*> {
protected:
    // The language comes first in the name of a picture, as in de-DE-tab1, so the runs do not
    // overwrite each other's.
    void look(const QString& name) {
        app.keepPicture(GetParam() + name);
        EXPECT_EQ(cutOffTexts(), QStringList()) << qPrintable(name);
    }
};

TEST_P(ReviewsLook, NothingIsCutOff) {
    startAsCustomer({.userDefaults = {{UserKey::language, GetParam()}}});
    open(make<ProdDetailNewViewController>("1001"));
    const auto page = app.find<ScrollView>("DetailMainCollectionView");
    // Scrolls until the block stands 70 below the upper edge of the page: if it begins at 900, the
    // offset is 830.
    page->setContentOffset({0, app.find("CustomerReviews")->convert(QPointF(), page).y() - 70});
    clock.advance(1);
    // Only a picture is kept here, since a long review that is folded in this block reports itself
    // as cut off until it is tapped.
    app.keepPicture(GetParam() + QString("-block"));

    open(make<ProdReviewsViewController>("1001"));
    for (const int tab : {1, 2, 3}) {
        tapAndWait(format("ReviewsTab%i", tab));
        look(format("-tab%i", tab));
    }
    open(ProdNewReviewViewController::withProdJson({{"products_id", "1002"}}, 2));
    look("-board");
    open(ProdQuestionsViewController::withProdJson({{"products_id", "1001"}}));
    look("-questions");
    open(make<WriteReviewViewController>("1001", ""));
    look("-plain-form");

    // A dict with is_clothing set to 1 gives the form its rows for the fit as well, so their
    // captions are looked at too.
    const Json item{{"products_name", "Summer dress"},
                    {"attribute", Json::list({Json{{"Colour", "Red"}}, Json{{"Size", "M"}}})},
                    {"products_image", "no-image"},
                    {"average", 4.3},
                    {"amount", 27},
                    {"format_final_price", "$1,212.50"},
                    {"is_clothing", "1"}};
    open(make<ProdReviewPostViewController>(item, ""));
    look("-form");
    app.scrollToEnd("ReviewForm");
    look("-form-end");
}

// Each value is both the language stored before the start and the prefix of the pictures. Arabic
// also runs from right to left.
INSTANTIATE_TEST_SUITE_P(In, ReviewsLook, testing::Values("en-GB", "de-DE", "ar-AR"));

}  // namespace
