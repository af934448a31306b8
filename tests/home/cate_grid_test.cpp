/*
 * Places the home screen's grid of promotion blocks and categories on a screen and checks which
 * tiles it shows, in which order, and what a tap on them does. Tiles are compared in reading
 * order, so the same expectations serve both directions of writing. Tests let the app settle or
 * rest after a change, because the tiles are read from the views themselves. The selector that
 * opens from the first tile belongs to the grid and has to go when the grid is cleared or the home
 * screen is redrawn.
 */
#include "analytics/recommend_tracker.h"
#include "catalog/list/category_prods_view_controller.h"
#include "home/home_cate_grid_scroller.h"
#include "tests/catalog/cate_selector_test.h"
#include "tests/home/home_test.h"
#include "toolkit/text/label.h"

namespace {

// The link leads to no screen, so a tap on such a block must open nothing.
Json block(const QString& text) {
    return {{"img", "homegrid_brand.png"}, {"text", text}, {"deeplink", "nowhere"}};
}

class CateGrid : public CateSelectorTest {
protected:
    void place(const Json& homeData = {}) {
        grid = screen->containerView()->addSubview(make<HomeCateGridScroller>(homeData));
        grid->setY(100);
        grid->rtlToParent();
        app.settle();
    }

    // The names of the first tiles, in the direction of reading.
    QStringList tiles(int count) {
        // The map sorts by the centre of each tile. From right to left x is negated, which puts
        // the rightmost tile first.
        QMap<double, QString> byPlace;
        for (const auto& tile : grid->subviews().first()->subviews()) {
            const double x = tile->convert(tile->bounds().center()).x();
            byPlace[grid->isRTL() ? -x : x] = tile->subviews().at(1)->shownText();
        }
        return byPlace.values().mid(0, count);
    }

    Ref<HomeCateGridScroller> grid;
};

TEST_F(CateGrid, NewBlocksReplaceTheOldOnesAndInterestReordersOnlyTheCategories) {
    place({{"blocks", Json::list({block("Old")})}});
    EXPECT_EQ(tiles(3), (QStringList{"All Categories", "Old", "Electronics"}));
    // In spite of its name this replaces the former blocks: "Old" must be gone afterwards.
    grid->appendBlocks(Json::list({block("Deals"), block("New")}));
    RecommendTracker::sharedInstance()->increaseCateRanksCountSync("1696", TrackBuy);
    app.settle();
    // The boost for 2200 outweighs the purchase in 1696, so Tools & Motor comes before Home &
    // Garden, and both pass Electronics. The blocks keep their place in front.
    RecommendTracker::sharedInstance()->increaseCateRanksCountSync("2200", TrackBoost);
    grid->redrawCates();
    rest();
    EXPECT_EQ(tiles(6),
              (QStringList{"All Categories", "Deals", "New", "Tools & Motor", "Home & Garden", "Electronics"}));
}

TEST_F(CateGrid, ACategoryOpensItsListAndADeadLinkOnlyFlashes) {
    place({{"blocks", Json::list({block("Deals")})}});
    const auto label = app.find<Label>("Deals");
    const QColor plain = label->color();
    app.tap("Deals");
    EXPECT_NE(label->color(), plain);
    rest();
    EXPECT_EQ(label->color(), plain);
    EXPECT_FALSE(pushed());

    app.tap("Tools & Motor");
    ASSERT_TRUE(pushed<CategoryProdsViewController>());
    EXPECT_TRUE(pushed<CategoryProdsViewController>()->currentQueryCateId().contains("22"));
}

TEST_F(CateGrid, TheSelectorOpensListsAndGoesWithTheGrid) {
    place();
    // Taken before the selector opens, so that the last line can tell whether it left a view
    // behind.
    const auto before = screen->view()->subviews();
    app.tap("All Categories");
    rest();
    app.tap("Earbuds");
    ASSERT_TRUE(pushed<CategoryProdsViewController>());
    EXPECT_EQ(pushed<CategoryProdsViewController>()->currentQueryCateId(), "4012");
    rest();
    ctx()->rootNavController->pop(false);
    EXPECT_TRUE(app.sees("Earbuds"));
    grid->clearForRedraw();
    EXPECT_EQ(screen->view()->subviews(), before);
}

using CateGridAtHome = HomeTest;

TEST_F(CateGridAtHome, ARedrawnHomeTakesItsOpenSelectorAlongAndGetsANewOne) {
    app.start();
    app.tap("HomeAllCategories");
    clock.advance(1);
    EXPECT_TRUE(app.sees("Earbuds"));
    // Redraws the home screen while the selector is open; the old one must not stay over the new
    // grid.
    post(Notify::reloadIndex);
    clock.advance(1);
    EXPECT_FALSE(app.find("CateSelector"));

    app.tap("HomeAllCategories");
    clock.advance(1);
    app.tap("Earbuds");
    EXPECT_TRUE(app.top<CategoryProdsViewController>());
}

TEST_F(CateGrid, BeginsWhereReadingDoesAndEveryNameFits) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ru-RU", "ar-AR"}) {
        SCOPED_TRACE(qPrintable(language));
        startIn(language);
        place();
        grid->appendBlocks(Json::list({block("A promotion with a name too long for its tile")}));
        app.tap("HomeAllCategories");
        rest();
        app.tap("CateSelectorClose");
        rest();
        // After the fixed tile and the promotion, the third is the first category, named in the
        // current language.
        EXPECT_EQ(tiles(3).last(), CateHandler::getCate("1729")->name);
        const auto all = grid->subviews().first()->subviews();
        for (const auto& tile : all) {
            // A point further down in the tile must also be further down outside it; a tile turned
            // on its head would reverse the two.
            EXPECT_LT(tile->convert(QPointF(0, 0)).y(), tile->convert(QPointF(0, 10)).y()) << "upside down";
            // The second tile is the promotion, whose name is too long on purpose.
            if (tile != all[1]) EXPECT_FALSE(tile->subviews().at(1).as<Label>()->isCutOff());
        }
        app.keepPicture("grid-" + language);
    }
}

}  // namespace
