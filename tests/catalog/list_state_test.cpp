/*
 * Checks the list settings that outlive a screen or go into a request. Styles are saved through
 * CateHandler, one database row for each category, and read back both through it and straight from
 * the table. The filter tests work on a bare CateNewestModel: choices go into its dictionary and
 * name list, and generateFilterJson() turns them into the request text. The last test covers the
 * index tables for warehouses and sort orders.
 */
#include "app/store/cache_handler.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/sql_handler.h"
#include "platform/store/user_defaults.h"
#include "tests/catalog/catalog_test.h"
#include "tests/support/test_app.h"
#include "toolkit/view/view.h"

namespace {

class SavedListStyle : public CatalogTest {
protected:
    static Json rows() {
        Json all;
        // The block fills a local by reference, so this relies on run() finishing the block before
        // it returns.
        ctx()->cacheHandler->mainDBQueue.run([&](Sql& sql) { all = sql.rows("select * from catestyle"); });
        return all;
    }

    TestApp app;
};

// A blank id is not stored, and "012" names the same category as "12", so three saves leave one
// row. The later save keeps addTime and moves updateTime by the 60 seconds. The quote in the
// filter must come back unchanged.
TEST_F(SavedListStyle, EachCategoryKeepsOneRowAcrossRuns) {
    CateHandler::saveCateStyle({.cateId = " ", .listType = 1});
    CateHandler::saveCateStyle({.cateId = "12", .listType = 1});
    clock.advance(60);
    CateHandler::saveCateStyle({"012", 3, 1, 2, "[']", "5-9"});
    restart();

    ASSERT_EQ(rows().count(), 1);
    EXPECT_EQ(rows().at(0)["updateTime"].toInt() - rows().at(0)["addTime"].toInt(), 60);
    const CateStyle style = CateHandler::getCateStyle("12");
    EXPECT_EQ(
        Json::list({style.cateId, style.sortType, style.listType, style.warehouse, style.filterJson, style.priceRange}),
        Json::list({"12", 3, 1, 2, "[']", "5-9"}));
    EXPECT_EQ(CateHandler::getCateStyle("13").listType, 0);
}

TEST_F(SavedListStyle, ATableThatCouldNotBeMadeIsTriedAgainAtTheNextStart) {
    app.show(make<View>());
    ctx()->cacheHandler->mainDBQueue.run([](Sql& sql) {
        sql.exec("drop table catestyle");
        // From here on this connection refuses writes, so making the table fails. The setting
        // belongs to the connection, not to the file, so it is gone after the restart.
        sql.exec("pragma query_only = on");
    });
    SqlHandler::onAppStartCheck();
    clock.advance(0.5);
    EXPECT_TRUE(app.seesPart("can't init database file."));
    EXPECT_TRUE(reportedErrors().contains("Cant add "));

    restart();
    SqlHandler::onAppStartCheck();
    CateHandler::saveCateStyle({.cateId = "12", .listType = 1});
    EXPECT_EQ(CateHandler::getCateStyle("12").listType, 1);
    // The failed start must not count as done, or the second one would skip making the table and
    // the save above would be lost.
    EXPECT_EQ(UserDefaults::get("KDB-V4.5"), Json(1));
}

class FilterState : public PlatformTest {
protected:
    void choose(const Json& groupId, const Json& valueId) {
        const Json value = {{"filterId", groupId}, {"vi", valueId}};
        state->lastAttributeDic.set(valueId.toText(), value);
        state->attributeNames.append(value);
        state->generateFilterJson();
    }

    const Ref<CateNewestModel> state = make<CateNewestModel>();
};

// Ids come as numbers and as texts: "12" and 12 have to land in one group, and the result holds
// texts only. Groups stand in the order of their first choice.
TEST_F(FilterState, ChosenValuesAreGroupedAndNoneGivesTheEmptyText) {
    choose("12", 345);
    choose(13, "7");
    choose(12, "346");
    EXPECT_EQ(state->filterJson,
              R"([{"filter_id":"12","filter_value_id":["345","346"]},{"filter_id":"13","filter_value_id":["7"]}])");
    // The short form takes the first value of each group, so 346 is missing from it.
    EXPECT_EQ(AttributeFilter::shortForm(state->filterJson), "12v345-13v7");
    // Emptying the dictionary is enough; the names still in attributeNames add nothing to the
    // result.
    state->lastAttributeDic = Json::dict();
    state->generateFilterJson();
    EXPECT_EQ(state->filterJson, "");
}

TEST_F(FilterState, OnlyAnotherCategoryDropsWhatNarrowedTheList) {
    state->defaultCateID = "1";
    choose("12", "345");
    state->lastMaxPrice = "60";
    // Before any choice the default category counts as the current one, so choosing "1" changes
    // nothing that narrows the list.
    state->chooseCategory("1", "Toys");
    EXPECT_NE(state->filterJson, "");
    EXPECT_EQ(state->lastMaxPrice, "60");
    state->chooseCategory("2", "Tools");
    EXPECT_EQ(state->filterJson + state->lastMaxPrice, "");
    EXPECT_EQ(state->lastAttributeDic.count() + state->attributeNames.count(), 0);
    EXPECT_EQ(state->currentQueryCateId + state->cateName, "2Tools");
}

TEST_F(FilterState, EveryWarehouseHasItsFlagAndUnknownIndexesAreHarmless) {
    for (int index = 1; index < ListWarehouse::count; ++index)
        EXPECT_TRUE(Resources::image(ListWarehouse::at(index).flagImage)) << index;
    // Index 0 is a valid entry with nothing to send, and indexes outside the table give the same
    // empty value.
    for (const int index : {0, -1, 6}) EXPECT_EQ(ListWarehouse::at(index).requestValue, "");
    EXPECT_EQ(ListSort::at(5).requestValue, 7);
    // Index 5 is translated to 7, but an index the table does not know is passed through as it is.
    EXPECT_EQ(ListSort::at(9).requestValue, 9);
}

}  // namespace
