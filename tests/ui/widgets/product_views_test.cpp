/*
 * Shows product widgets on a blank page of a started app and checks the geometry they report, the
 * ink they draw and the texts they show. The tests first call page(), which starts the app in a
 * language and puts a white view into its window. Widgets are then added to that page, touched or
 * given new values, and measured. The page begins 20 points below the top of the window, so a tap
 * at window y 130 meets a widget at page y 110. Expected numbers follow from the frame passed to
 * each widget, so changing a frame means working them out again.
 */
#include "product/page/prod_detail_new_view_controller.h"
#include "tests/support/app_test.h"
#include "tests/support/ink.h"
#include "toolkit/text/label.h"
#include "toolkit/window/window.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/labels/kelb_price_label.h"
#include "ui/widgets/clickable_star_view.h"
#include "ui/widgets/discount_tag_view.h"
#include "ui/widgets/kelb_linear_scroller.h"
#include "ui/widgets/kelb_prod_img_view.h"
#include "ui/widgets/multi_pan_gen_scroll_view.h"
#include "ui/widgets/row_view.h"
#include "ui/widgets/star_row.h"
#include "ui/widgets/star_view.h"
#include "user/language/language_handler.h"
#include "user/user_keys.h"

namespace {

class ProductViews : public AppTest {
protected:
    // Starts the app before it touches the window, so a test calls this first and once, even when
    // it has no use for the returned view.
    Ref<View> page(const QString& language = "en-GB") {
        app.start({.userDefaults = {{UserKey::language, language}}});
        const auto page = Window::app()->addSubview(make<View>(QRectF(0, 20, 375, 647)));
        page->setBackground(Qt::white);
        return page;
    }
    // Relies on the StarRow being the first subview, which holds for both StarView and
    // ClickableStarView; inserting another view below it would break the cast.
    static double coloredWidth(const Ref<View>& stars) {
        return stars->subviews().first().as<StarRow>()->coloredWidth();
    }
};

TEST_F(ProductViews, StarsAreFilledToTheExactFraction) {
    const auto stars = page()->addSubview(make<StarView>(QRectF(0, 0, 150, 20)));
    // The row starts at 30 and each star is 11 wide with a gap of 2, so 4.5 points end at 30 + 4 *
    // 13 + 5.5 = 87.5. Scores above five stop at the end of the fifth star, 30 + 4 * 13 + 11 = 93,
    // and negative ones at 0.
    const std::pair<float, double> edges[] = {{4.5, 87.5}, {0, 0}, {3, 67}, {9, 93}, {-1, 0}, {0.5, 35.5}};
    for (const auto& [score, edge] : edges) {
        stars->setPoints(score, 12);
        EXPECT_EQ(coloredWidth(stars), edge) << score;
    }
    // The last score of the loop, 0.5, is still set. The orange pixels have to end where the
    // reported width says, with half a point of tolerance for a soft edge.
    EXPECT_NEAR(inkRect(stars->picture(2), QColor("#ff9804")).right(), 35.5, 0.5);
    EXPECT_TRUE(app.sees("(12)"));

    stars->setPoints(4, 123456);
    EXPECT_FALSE(app.find<Label>("(123456)")->isCutOff());
    // A negative count removes the bracketed number altogether, while the stars stay.
    stars->setPoints(4, -1);
    EXPECT_FALSE(app.seesPart("("));
}

TEST_F(ProductViews, StarsFilledAgainFollowAChangeOfDirection) {
    // Called just to start the app; the stars themselves are drawn without being added to the
    // page.
    page();
    const auto stars = make<StarView>(QRectF(0, 0, 150, 20));
    // One full star spans 30 to 41, so its middle is 35.5. Right to left it is mirrored within the
    // width of 150, to 150 - 35.5 = 114.5. Going back to English shows that nothing of the
    // mirrored layout stays behind.
    const std::pair<const char*, double> middles[] = {{"en-GB", 35.5}, {"ar-AR", 114.5}, {"en-GB", 35.5}};
    for (const auto& [language, middle] : middles) {
        // The order matters: initRTL takes the direction from the language just set, and setPoints
        // then lays the same view out again.
        LanguageHandler::setLanguageKey(language);
        RTLHelper::initRTL();
        stars->setPoints(1, 12);
        EXPECT_NEAR(inkRect(stars->picture(2), QColor("#ff9804")).center().x(), middle, 1) << language;
    }
}

TEST_F(ProductViews, ATapChoosesTheStarUnderTheFinger) {
    const auto stars = page()->addSubview(make<ClickableStarView>(QRectF(0, 100, 150, 30)));
    stars->drawIt();
    QList<float> told;
    stars->onStarChange = [&](float score) { told.append(score); };
    // Four taps give three reports. 21.5 already counts for the second star, and 125 lies beyond
    // the five stars, which end at 5 * 24 = 120, so it reports nothing. The final tap at 70 leaves
    // three stars coloured, 3 * 24 = 72.
    for (const double x : {10.0, 21.5, 125.0, 70.0}) app.tapAt({x, 130});
    EXPECT_EQ(told, QList<float>({1, 2, 3}));
    EXPECT_EQ(coloredWidth(stars), 72);

    // With notTaped set, a finger changes nothing, but code can still set a score, halves
    // included: 4.5 * 24 = 108. Neither reaches onStarChange, so the count of reports stays at 3.
    stars->notTaped = true;
    stars->setStar(4.5);
    app.tapAt({10, 130});
    EXPECT_EQ(coloredWidth(stars), 108);
    EXPECT_EQ(told.size(), 3);
}

TEST_F(ProductViews, InArabicTheFirstStarIsOnTheRight) {
    const auto stars = page("ar-AR")->addSubview(make<ClickableStarView>(QRectF(0, 100, 150, 30)));
    stars->drawIt();
    // Mirrored in a width of 150, x 140 lies 10 from the starting edge, which is the first star
    // and colours 24 points.
    app.tapAt({140, 130});
    EXPECT_EQ(coloredWidth(stars), 24);
}

TEST_F(ProductViews, TheDiscountTagShowsItsWholeText) {
    const auto tag = page()->addSubview(make<DiscountTagView>(QRectF(0, 0, 30, 32), 12));
    const auto label = tag->subviews().first().as<Label>();
    // Whole percentages have no decimals and others are cut to one, so 33.33 reads 33.3%. The
    // longest text, 100%, must still fit into the tag 30 points wide.
    const std::pair<float, QString> texts[] = {{25, "25%\nOFF"}, {33.33f, "33.3%\nOFF"}, {100, "100%\nOFF"}};
    for (const auto& [percent, text] : texts) {
        tag->setDiscount(percent);
        EXPECT_TRUE(app.sees(text));
        EXPECT_FALSE(label->isCutOff()) << percent;
    }
    // Set after the longer texts on the same tag, so a short text has to come out at size 9
    // whatever was shown before it.
    tag->setDiscount(5);
    EXPECT_EQ(label->font().size(), 9);
    // No discount hides the tag through its alpha; the view itself stays in place.
    tag->setDiscount(0);
    EXPECT_EQ(tag->alpha(), 0);
}

TEST_F(ProductViews, TheListPriceShowsOnlyWhenItDiffers) {
    const auto parent = page();
    const auto add = [&](const char* listPrice) {
        // Clears the page first, so that searching by text and taking the first subview both meet
        // the newest label.
        parent->removeAllSubviews();
        const Json prices{{"format_final_price", "US$5.99"}, {"format_products_price", listPrice}};
        return parent->addSubview(make<KelbPriceLabel>(prices, 10, 10));
    };
    // An empty list price and one equal to the final price both leave a single label inside. The
    // width measured in the equal case is the reference for the final price alone.
    EXPECT_EQ(add("")->subviews().size(), 1);
    const double finalWidth = add("US$5.99")->width();
    EXPECT_EQ(parent->subviews().first()->subviews().size(), 1);

    const auto prices = add("US$19.99");
    EXPECT_GE(app.find("US$19.99")->x(), finalWidth + 10);
    // Hiding the list price must also give its room back, since neighbours may be placed by the
    // width.
    prices->hideSrcPrice();
    EXPECT_FALSE(app.sees("US$19.99"));
    EXPECT_EQ(prices->width(), finalWidth);
}

TEST_F(ProductViews, AMissingSideOfAPictureCountsAsTheUsualOne) {
    // The usual side is 361. A height of 0 counts as missing, so 100 * 361 / 400 = 90.25, and with
    // both sides missing the picture is square. Sizes may arrive as text or as numbers.
    EXPECT_FLOAT_EQ(KelbProdImgView::getFixHeight({{"image_width", "400"}, {"image_height", 0}}, 100), 90.25);
    EXPECT_FLOAT_EQ(KelbProdImgView::getFixHeight(Json::dict(), 100), 100);
}

TEST_F(ProductViews, APictureOfFixedHeightIsCroppedToItsFrame) {
    const auto parent = page();
    shop.replyWith("/tall.jpg", {"image/png", Image::filled(Qt::red, {30, 60}).png()});
    const Json product{{"image_url", shop.address("images", "/tall.jpg")}, {"image_width", 30}, {"image_height", 60}};
    // At width 100 the 30 by 60 picture would be 200 high. The fixed height of 70 wins, and red
    // has to fill that frame exactly without spilling over.
    parent->addSubview(make<KelbProdImgView>(product, 10, 10, 100, true, 70));
    app.settle();
    EXPECT_EQ(inkRect(parent->picture(1), Qt::red), QRectF(10, 10, 100, 70));
}

TEST_F(ProductViews, OnlyATappablePictureOpensItsProduct) {
    const auto parent = page();
    const Json product{{"products_id", "1001"}};
    // The last argument, false, switches tapping off; the second picture below leaves it at its
    // default and opens the product. Without image sizes the picture is 60 by 60, so the tap at
    // window y 130 lands inside it.
    parent->addSubview(make<KelbProdImgView>(product, 0, 100, 60, false));
    app.tapAt({10, 130});
    EXPECT_FALSE(app.top<ProdDetailNewViewController>());

    app.tap(parent->addSubview(make<KelbProdImgView>(product, 100, 100, 60)));
    app.waitForScreens();
    ASSERT_TRUE(app.top<ProdDetailNewViewController>());
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1001");
}

TEST_F(ProductViews, ASharingScrollerMovesTogetherWithTheOneAroundIt) {
    const auto outer = page()->addSubview(make<ScrollView>(QRectF(0, 0, 375, 600)));
    const auto inner = outer->addSubview(make<MultiPanGenScrollView>(outer->bounds()));
    outer->setContentSize({375, 2000});
    inner->setContentSize({375, 2000});
    // One drag of 100 points upwards has to move both offsets; an ordinary pair of nested
    // scrollers would let one of them take the gesture.
    app.dragFrom({100, 400}, {0, -100});
    EXPECT_GT(inner->contentOffset().y(), 0);
    EXPECT_GT(outer->contentOffset().y(), 0);
}

TEST_F(ProductViews, TheScrollerStacksViewsAtTheHeightOfTheirChildren) {
    const auto scroller = page()->addSubview(make<KelbLinearScroller>(QRectF(0, 0, 300, 50)));
    for (const double height : {40, 25}) {
        // The block's own y of 99 and height of 1 are deliberately useless: the scroller replaces
        // them with the end of the previous block and the height of the child, giving 0 to 40 and
        // 40 to 65.
        const auto block = make<View>(QRectF(0, 99, 300, 1));
        block->addSubview(make<View>(QRectF(0, 0, 300, height)));
        scroller->addLinearSubview(block);
    }
    EXPECT_EQ(scroller->linearChilds().last()->frame(), QRectF(0, 40, 300, 25));
    EXPECT_EQ(scroller->contentSize(), QSizeF(300, 65));
}

TEST_F(ProductViews, ATileKeepsTwoLinesThatFollowItsSize) {
    const auto tile = page()->addSubview(make<RowView>(QRectF(0, 0, 100, 40)));
    // Drawing once at the old size makes the lines exist before the resize. They must then move
    // with the tile, not be added again, hence still two layers. Together they touch all four
    // sides of the new 80 by 60 size.
    tile->picture(2);
    tile->setSize({80, 60});
    EXPECT_EQ(inkRect(tile->picture(2), QColor("#e8e8e8")), QRectF(0, 0, 80, 60));
    EXPECT_EQ(tile->layers().size(), 2);
}

}  // namespace
