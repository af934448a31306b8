/*
 * Tests the header above a product list: the token that names the category, the selector it opens,
 * the style button and the steps it reports. place() puts the header on the fixture's screen and
 * collects its callbacks in chosen and styles, and list() hands it a reply as a loaded list would.
 * The selector moves in and out, so rest() comes before its state is checked.
 */
#include "catalog/header/cate_header_view.h"

#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/util/ex_util.h"
#include "tests/catalog/cate_selector_test.h"
#include "toolkit/text/label.h"

namespace {

class CateHeader : public CateSelectorTest {
protected:
    void place(bool isHidden, int listStyle = 0) {
        header = screen->view()->addSubview(make<CateHeaderView>(screen.get(), isHidden, listStyle));
        header->setY(screen->topNavBar()->bottom());
        header->onGoCate = [this](const QString& cateId) { chosen.append(cateId); };
        header->onChangeListStyle = [this](int style) { styles.append(style); };
    }

    void list(const QString& cateId, int count = 35, const QString& filter = {}) {
        header->rebuildHeader({{"count", count}, {"cate_name", "Autumn Offers"}},
                              {{"cate_id", cateId}, {"filter", filter}});
    }

    static QStringList reports() {
        QStringList reports;
        for (const Json& call : TestKits::asked("objectStore.callFunction")) {
            const Json step = call["parameters"];
            // A search step is told by its "keyword"; the others name the category they lead to.
            const QString target = step.safeString(step.has("keyword") ? "keyword" : "toCateId");
            reports.append(QStringList{call.safeString("name"), step.safeString("cateId"), target}.join(u' '));
        }
        return reports;
    }

    Ref<CateHeaderView> header;
    QStringList chosen;
    QList<int> styles;
};

TEST_F(CateHeader, TheTokenNamesTheListAndOpensTheSelector) {
    place(false);
    // For an id the tree does not have, the token falls back on the reply's cate_name. The pair
    // "1,2" does not, while "4010,4020" gets a name once a loaded smart category has a child with
    // just this id.
    list("999999");
    EXPECT_TRUE(app.sees("Autumn Offers"));
    list("1,2");
    EXPECT_FALSE(app.sees("Autumn Offers"));

    list("4021");
    app.keepPicture("header-token");
    app.tap("Cameras");
    rest();
    app.keepPicture("header-selector");
    app.tap("Projectors");
    rest();
    EXPECT_EQ(chosen, QStringList{"4022"});
    EXPECT_FALSE(app.sees("Projectors"));

    const Json smartCates = Json::parse(R"([{"i": "1729", "m": "a.png", "c": [{"i": "4010,4020"}]}])");
    SmartCateHandler::setLoadedCate(smartCates, "2", "en-GB");
    list("4010,4020");
    EXPECT_TRUE(app.sees("Electronics"));
}

TEST_F(CateHeader, AnyWarehouseInTheReplyOffersAllFour) {
    place(false);
    header->rebuildHeader({{"warehouse", Json::list({"UK"})}}, {{"cate_id", "4011"}, {"sort", "3"}});
    // Which warehouse the reply names makes no difference: UK alone gives the same four. A reply
    // without the field empties the list again.
    EXPECT_EQ(header->allowWarehouse(), (QStringList{"CN", "UK", "USA", "HK"}));
    EXPECT_EQ(header->lastSelectOrder(), 3);
    list("4011");
    EXPECT_EQ(header->allowWarehouse(), QStringList());
}

TEST_F(CateHeader, ReportsStepsBetweenListsButASearchIsNoNewCategory) {
    place(false);
    list("100");
    list("200");
    list("200");
    header->rebuildSearchHeader({{"count", 4}}, {{"keyword", "red%20lamp"}, {"cate_id", ""}});
    EXPECT_TRUE(app.sees("red lamp"));
    app.keepPicture("header-search");
    // The search left 200 as the current category, so this filtered list is a step from 200 to
    // 200. The first list has no origin, the plain repeat of 200 is no step, and 300 goes
    // unreported for its count of 0.
    list("200", 3, "[{}]");
    list("300", 0);
    EXPECT_EQ(reports(), (QStringList{"cateJump 100 200", "searchJump 200 red%20lamp", "cateJump 200 200"}));
}

TEST_F(CateHeader, TheStyleButtonIsRememberedAndWaitsForAnOpenSelector) {
    place(false, 5);
    app.tap("CateHeaderListStyle");
    EXPECT_EQ(styles, QList{1});
    EXPECT_EQ(ctx()->envs->prodListStyle, 1);
    EXPECT_EQ(EXUtil::getVal("prodListStyle2"), "1");

    header->activeCateSelector();
    rest();
    // The point lies on the style button. With the selector open the tap first closes it, and the
    // style changes only half a second later, from 1 back to 0.
    app.tapAt(header->convert(QPointF(header->width() - 20, 20)));
    EXPECT_FALSE(header->isCateSelectorShowing());
    EXPECT_EQ(styles, QList{1});
    clock.advance(0.5);
    EXPECT_EQ(styles, (QList{1, 0}));
}

TEST_F(CateHeader, SlidesInFromTheSideWhereReadingBeginsAndStaysAfterAChoice) {
    for (const auto& [language, side] : {std::pair{"en-GB", -1}, {"ar-AR", 1}}) {
        SCOPED_TRACE(language);
        startIn(language);
        place(true);
        header->activeCateSelectorFromLeft();
        rest();
        const auto selector = app.find("CateSelector");
        app.tap(CateHandler::getCate("4012")->name);
        rest();
        // Emptied for the next language. The choice leaves the selector open, so it has to be
        // closed by hand before its resting place is read: one width to the left, or to the right
        // in Arabic.
        EXPECT_EQ(std::exchange(chosen, {}), QStringList{"4012"});
        app.tap("CateSelectorClose");
        rest();
        EXPECT_EQ(selector->x(), side * selector->width());
    }
}

TEST_F(CateHeader, AnUnclosableSelectorLeavesItsScreenInstead) {
    const auto below = std::exchange(screen, make<KelbViewController>());
    ctx()->rootNavController->push(screen, false);
    app.settle();
    place(true);
    header->disableCloseButton();
    header->activeCateSelector();
    rest();
    app.tap("Audio");
    // Has no effect on a selector that cannot be closed. Its close button is still there
    // afterwards, and a tap on it removes the whole screen.
    header->hideCateSelector();
    rest();
    EXPECT_EQ(chosen, QStringList{"4010"});
    app.tap("CateSelectorClose");
    rest();
    EXPECT_EQ(app.top(), below);
}

}  // namespace
