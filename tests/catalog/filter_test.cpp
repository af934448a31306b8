/*
 * Tests the bar above a product list, its sort menu and the filter window it opens. Most tests use
 * ListWithBar: a tap changes the CateNewestModel that bar, window and list share and posts
 * cateFilterReload, which the list only counts, and answer() then hands the bar a reply. A few
 * tests open CategoryProdsViewController instead and look at the parameters that reach the shop.
 * Taps take effect over time, so the fixture's tap() also advances the clock; app.tap() with a
 * shorter advance is used where the moment in between matters.
 */
#include <gmock/gmock.h>

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "catalog/filter/cate_filter_handler.h"
#include "catalog/filter/cate_filter_view_controller.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/filter/cate_screening_view.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/list/list_codes.h"
#include "catalog/tree/cate_handler.h"
#include "platform/core/notifications.h"
#include "platform/device/device.h"
#include "tests/support/app_test.h"
#include "tests/support/sight.h"
#include "toolkit/controls/switch.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"
#include "ui/base/kelb_view_controller.h"

using testing::ElementsAre;

namespace {

// Stands in for the product list: it counts the reloads, and the test decides when and what the shop answers.
class ListWithBar : public KelbViewController {
public:
    explicit ListWithBar(bool hidesBar = false) : hidesBar_(hidesBar) {}

    void viewDidLoad() override {
        KelbViewController::viewDidLoad();
        bar = view()->addSubview(make<CateScreeningView>(this, hidesBar_));
        // A reload that arrives with another model than this list's own fails the test, even where
        // the count is not looked at.
        Notifications::observe(Notify::cateFilterReload, this, [this](const Ref<CateNewestModel>& state) {
            EXPECT_TRUE(state == model);
            ++reloads;
        });
    }
    // Locked while the sort menu is open and unlocked once it has closed; the tests read isLocked
    // to see that both calls come.
    void lockContainer() override { isLocked = true; }
    void unlockContainer() override { isLocked = false; }

    Ref<CateNewestModel> model = make<CateNewestModel>();
    Ref<CateScreeningView> bar;
    int reloads = 0;
    bool isLocked = false;

private:
    bool hidesBar_;
};

Json group(const QString& id, const QString& name, const QStringList& values) {
    Json items = Json::list();
    // The count is read before the value is appended, so an id is the group's id followed by the
    // place from 0: the eleventh value of group 8 gets 810.
    for (const QString& value : values) items.append({{"vi", id + QString::number(items.count())}, {"v", value}});
    return {{"fi", id}, {"fn", name}, {"items", items}};
}

// The colours have the ids 70, 71 and 72, the sizes 80 and 81.
Json firstPage(int groupCount = 2) {
    Json groups = Json::list({group("7", "Color", {"Red", "Blue", "Sunset"}), group("8", "Size", {"Small", "White"})});
    // The first extra group is "Group 2" with the id 92 and the value id 920. A groupCount below
    // two still gives Color and Size.
    while (groups.count() < groupCount)
        groups.append(group(format("9%i", groups.count()), format("Group %i", groups.count()), {"Any"}));
    const Json sale{{"id", "31"}, {"activity_name", "Summer sale"}, {"filter_keyword", "summer"}};
    return {{"count", 42},
            {"attr", groups},
            {"warehouse", Json::list({"CN", "UK", "FR"})},
            {"activity_info", Json::list({sale})}};
}

class Filter : public AppTest {
protected:
    void openList(const Json& reply = firstPage()) {
        list = app.open<ListWithBar>();
        model = list->model;
        answer(reply);
    }
    void answer(const Json& reply) {
        // The bar takes its order from the "sort" parameter, so the model's present order is sent
        // along, as a list would do that had loaded with it.
        list->bar->rebuildHeader(reply, {{"cate_id", "5"}, {"sort", model->lastSelectOrder}}, model);
    }
    // Waits for what the tap sets in motion.
    void tap(const Target& what) {
        app.tap(what);
        clock.advance(0.4);
    }
    void openFilter(const Json& reply = firstPage()) {
        openList(reply);
        tap("FilterButton");
    }
    void startIn(const QString& language) {
        app.start({.device = [&](Device& device) { device.languages = {language}; }});
    }

    // Events without the prefix are passed over, so that a test can name the whole sequence:
    // "Product_List Sort HighPrice" is listed as "Sort HighPrice".
    static QStringList events() {
        QStringList labels;
        for (const Json& event : TestKits::asked("facebook.logEvent"))
            if (QString name = event.safeString("name"); name.startsWith("Product_List "))
                labels.append(name.remove("Product_List "));
        return labels;
    }
    // Gives an empty rectangle for a view that is not there, whereas textOf() and isTicked() need
    // their view to exist.
    QRectF place(const QString& name) {
        const Ref<View> view = app.find(name);
        return view ? Sight().itemOf(view)->frame : QRectF();
    }
    QString textOf(const QString& name) { return app.find(name)->shownText(); }
    bool isTicked(const QString& valueId) {
        // Compares the picture that is really drawn, so a row whose look lags behind the model is
        // noticed.
        return app.find<ImageView>("AttributeCheck" + valueId)->drawnImage().png() == Image::named("ic_checkon").png();
    }
    void typeRange(const QString& lower, const QString& upper) {
        app.type("MinPrice", lower);
        clock.advance(0.4);
        app.type("MaxPrice", upper);
    }

    Ref<ListWithBar> list;
    Ref<CateNewestModel> model;
};

TEST_F(Filter, ChoosingAnOrderRenamesTheButtonAndReloadsOnce) {
    openList();
    EXPECT_TRUE(app.sees("Sort"));
    tap("SortButton");
    EXPECT_TRUE(list->isLocked);
    EXPECT_EQ(place("DropDownMenu").top(), place("SortButton").bottom());
    EXPECT_EQ(place("DropDownMenu").height(), 225);

    tap("Price: high to low");
    EXPECT_EQ(model->lastSelectOrder, 4);
    EXPECT_EQ(list->reloads, 1);
    EXPECT_TRUE(app.sees("Highest price"));
    EXPECT_FALSE(list->isLocked);

    tap("SortButton");
    // The rows are named after the order and not after their text: lastSelectOrder 4 is ticked in
    // Choice4.
    EXPECT_TRUE(app.find("ChoiceTick")->isInside(app.find("Choice4")));
    tap("Most popular");
    // The reply brings the chosen order back to the bar, and the button must keep its new name
    // through that.
    answer(firstPage());
    EXPECT_TRUE(app.sees("Popular"));
    EXPECT_THAT(events(), ElementsAre("Sort", "Sort HighPrice", "Sort", "Sort Popular"));
}

TEST_F(Filter, WhileTheMenuIsOpenEveryOtherTapOnlyClosesIt) {
    openList();
    for (const char* target : {"CategoryButton", "SortButton", "FilterButton", "DropDownMask"}) {
        SCOPED_TRACE(target);
        tap("SortButton");
        app.tap(target);
        // After 0.2 s the menu is still closing. The next tap on the sort button falls into that
        // time and must not open the menu again, whichever target began the closing.
        clock.advance(0.2);
        tap("SortButton");
        EXPECT_FALSE(app.find("DropDownMenu"));
        EXPECT_FALSE(list->isLocked);
        EXPECT_FALSE(list->bar->getCateSelectorShowing());
        EXPECT_FALSE(CateFilterHandler::isShowFilter());
    }
    EXPECT_EQ(list->reloads, 0);
}

TEST_F(Filter, AHiddenBarStillFollowsTheListAndReportsItsSteps) {
    list = app.open<ListWithBar>(true);
    // Each step starts from the category the one before it left behind, so the order of the rows
    // matters. The first has nothing to come from and is silent; the same category again is
    // reported only with a filter; a count of 0 is not reported, yet 3 is remembered as the origin
    // of the search. The search carries no cate_id, and the step to 6 after it is silent like the
    // first.
    const struct {
        Json params;
        int count;
        QStringList reports;
    } steps[] = {
        {{{"cate_id", "1"}}, 9, {}},
        {{{"cate_id", "2"}}, 9, {"cateJump 1>2"}},
        {{{"cate_id", "2"}}, 9, {}},
        {{{"cate_id", "2"}, {"filter", "[1]"}}, 9, {"cateJump 2>2"}},
        {{{"cate_id", "3"}}, 0, {}},
        {{{"keyword", "lamp"}}, 4, {"cateJump 3>", "searchJump 3>lamp"}},
        {{{"cate_id", 6}, {"sort", "3"}}, 4, {}},
    };
    for (const auto& step : steps) {
        // Without this the calls of earlier steps would be counted again.
        Journal::clear();
        list->bar->rebuildHeader({{"count", step.count}}, step.params, list->model);
        QStringList reports;
        for (const Json& call : kits.asked("objectStore.callFunction")) {
            const Json told = call["parameters"];
            EXPECT_EQ(told["resultCount"], Json(step.count));
            EXPECT_EQ(told["lang"], Json("en-GB"));
            reports.append(call.safeString("name") + u' ' + told.safeString("cateId") + u'>' +
                           told.safeString("toCateId") + told.safeString("keyword"));
        }
        EXPECT_EQ(reports, step.reports) << step.params.serialize().toStdString();
    }
    EXPECT_EQ(list->model->defaultCateID, "6");
    EXPECT_EQ(list->model->lastSelectOrder, 3);
    EXPECT_FALSE(app.find("SortButton"));
}

TEST_F(Filter, TheWindowFollowsTheListAndClosesWithoutApplying) {
    openFilter();
    EXPECT_EQ(place("FilterWindow"), QRectF(75, 0, 300, 667));
    EXPECT_EQ(textOf("FilterTitle"), "Filter\n(42 items)");
    tap("Switch:presale");
    // The title changes as soon as the reload is asked for and waits there until answer() brings a
    // count.
    EXPECT_EQ(textOf("FilterTitle"), "Filter\n(Searching...)");
    answer(firstPage().set("count", 1));
    EXPECT_EQ(textOf("FilterTitle"), "Filter\n(1 item)");
    // A count of 0 takes the title away, but the groups of that reply are still shown.
    answer(firstPage(3).set("count", 0));
    EXPECT_FALSE(app.find("FilterTitle"));
    EXPECT_TRUE(app.sees("Group 2"));

    // The window begins at x 75, so this tap lands beside it and starts the closing. closeFilter()
    // then comes while that is still going on, and the window is opened again shortly after: a
    // second closing left running would hit the new window.
    app.tapAt({30, 300});
    clock.advance(0.2);
    CateFilterHandler::closeFilter();
    clock.advance(0.15);
    EXPECT_FALSE(CateFilterHandler::isShowFilter());
    tap("FilterButton");
    EXPECT_TRUE(app.top<CateFilterViewController>()) << "the second closing took the new window away";
    EXPECT_TRUE(app.find<Switch>("Switch:presale")->isOn());

    tap("Done");
    // A reply that comes after the window was closed must not bring it back. The one reload
    // counted below is that of the presale switch; closing by tap or by Done adds none.
    answer(firstPage());
    EXPECT_FALSE(app.find("FilterMask"));
    EXPECT_TRUE(app.top<ListWithBar>());
    EXPECT_EQ(list->reloads, 1);
}

TEST_F(Filter, ThreeGroupsAndMoreFold) {
    openFilter();
    const auto table = app.find<TableView>("FilterTable");
    EXPECT_EQ(table->count(), 2);
    // Folded, the table has three groups and the row that unfolds them, so 4 rows in both rounds.
    // Unfolded it has one row more than there are groups: still 4 for 3 groups, but 8 for 7. Two
    // groups have no such row.
    for (const int groups : {3, 7}) {
        SCOPED_TRACE(groups);
        answer(firstPage(groups));
        EXPECT_EQ(table->count(), 4);
        tap("Show more");
        EXPECT_TRUE(app.top<CateFilterViewController>());
        EXPECT_EQ(table->count(), groups + 1);
        for (int index = 2; index < groups; ++index) EXPECT_TRUE(app.sees(format("Group %i", index)));
        tap("Show less");
        EXPECT_EQ(table->count(), 4);
        EXPECT_TRUE(app.sees("Show more"));
        EXPECT_FALSE(app.sees("Group 3"));
    }
    tap("Show more");
    tap("Done");
    // The new window is still unfolded, so the fold outlives the window that set it.
    tap("FilterButton");
    EXPECT_TRUE(app.sees("Group 6"));
    EXPECT_EQ(list->reloads, 0);
    EXPECT_FALSE(Journal::calls("list").contains("changesDoNotFit"));
}

TEST_F(Filter, EveryTickAppliesAndTheCrossClearsOneGroup) {
    openFilter();
    tap("Color");
    EXPECT_TRUE(app.find("AttributeSwatch70"));
    // A swatch needs both a group of colours and a name that is known as one: Sunset has none
    // here, nor has White among the sizes further down.
    EXPECT_FALSE(app.find("AttributeSwatch72"));
    // The second tap on Sunset takes it out again but still reloads, hence four. The ids are kept
    // in the order of the ticks, 71 before 70, and the row in the window reads "Blue,Red"
    // accordingly.
    for (const char* value : {"Blue", "Sunset", "Red", "Sunset"}) tap(value);
    EXPECT_EQ(list->reloads, 4);
    EXPECT_TRUE(isTicked("70"));
    EXPECT_FALSE(isTicked("72"));
    EXPECT_EQ(model->filterJson, R"([{"filter_id":"7","filter_value_id":["71","70"]}])");
    tap("Done");
    tap("Size");
    EXPECT_FALSE(app.find("AttributeSwatch81"));
    tap("Small");
    tap("LeftBarButton");
    EXPECT_TRUE(app.sees("Blue,Red"));

    tap("ClearAttribute7");
    // The cross lies in the row that opens the group, and must clear it without opening it.
    EXPECT_TRUE(app.top<CateFilterViewController>());
    EXPECT_EQ(model->filterJson, R"([{"filter_id":"8","filter_value_id":["80"]}])");
    EXPECT_FALSE(app.sees("Blue,Red"));
    EXPECT_TRUE(app.sees("Small"));
    EXPECT_EQ(list->reloads, 6);
}

TEST_F(Filter, AValueThatTheShopMarkedStaysUntickedAfterScrolling) {
    Json sizes = group("8", "Size", QStringList(40, "Other"));
    // The forty other values make the list long enough for this row to scroll out of sight. Its
    // tick comes from the reply's checkState alone; the model knows nothing of it.
    sizes.set("items", sizes["items"].toList().insert(0, {{"vi", "1"}, {"v", "Marked"}, {"checkState", "5"}}));
    openFilter({{"attr", Json::list({sizes})}});
    tap("Size");
    EXPECT_TRUE(isTicked("1"));
    tap("Marked");
    app.scrollToEnd("AttributeValues");
    // If the row had stayed, scrolling back would not build it anew, and the check below would
    // prove nothing.
    ASSERT_FALSE(app.find("Marked"));
    app.find<TableView>("AttributeValues")->setContentOffset({0, 0});
    EXPECT_FALSE(isTicked("1"));
    EXPECT_EQ(model->filterJson, "");
}

TEST_F(Filter, AClearedValueIsNotTickedWhileTheListReloads) {
    openFilter();
    for (const char* step : {"Color", "Red", "Done"}) tap(step);
    const Json red{{"vi", "70"}, {"v", "Red"}, {"checkState", "5"}};
    // This reply marks Red by itself. No other reply follows the cross, so the mark is still in
    // the data when the group is opened, and the cleared choice has to win over it.
    answer({{"attr", Json::list({Json{{"fi", "7"}, {"fn", "Color"}, {"items", Json::list({red})}}})}});
    for (const char* step : {"ClearAttribute7", "Color"}) tap(step);
    EXPECT_FALSE(isTicked("70"));
}

TEST_F(Filter, TheValuesOfALinkAreShownAndOutliveTheNextTick) {
    openList();
    model->filterJson = R"([{"filter_id":"7","filter_value_id":["71"]}])";
    tap("FilterButton");
    EXPECT_TRUE(app.sees("Blue"));
    tap("Size");
    tap("Small");
    // The short form writes group, "v" and value: 71 of group 7 and 80 of group 8 give
    // "7v71-8v80". Blue came from the model alone and was not lost when Small was added.
    EXPECT_EQ(AttributeFilter::shortForm(model->filterJson), "7v71-8v80");
}

TEST_F(Filter, AWarehouseIsChosenByItsIndexNotItsPlace) {
    openFilter();
    tap("All Warehouses");
    EXPECT_FALSE(app.sees("US Warehouse"));
    tap("FR Warehouse");
    // FR is third in the reply but has the index 4, which the model stores and which also names
    // its row. A position would give another warehouse as soon as the shop offered fewer.
    EXPECT_EQ(model->lastSelectWarehouse, 4);
    EXPECT_EQ(list->reloads, 1);
    EXPECT_EQ(textOf("ChosenWarehouse"), "FR");
    tap("Features");
    EXPECT_TRUE(app.find("ChoiceTick")->isInside(app.find("Choice4")));
}

TEST_F(Filter, SwitchesWriteTheirOwnFlagAndResetClearsAll) {
    openFilter(firstPage(4));
    const auto flags = [&] { return model->isDiscount + model->isClearance + model->isShipInHour + model->isPresale; };
    // The digits stand for discount, clearance, shipInHour and presale in this order, so the
    // second tap on clearance turns 1111 into 1011. "summer" is an activity and leaves the flags
    // alone: it goes into checkActivity under its filter_keyword, and unlike the flags it logs no
    // event. Clearance is logged for switching on and for switching off.
    for (const auto& [option, expected] : {std::pair{"discount", "1000"},
                                           {"clearance", "1100"},
                                           {"shipInHour", "1110"},
                                           {"presale", "1111"},
                                           {"clearance", "1011"},
                                           {"summer", "1011"}}) {
        tap(QString("Switch:") + option);
        EXPECT_EQ(flags(), expected) << option;
    }
    EXPECT_EQ(model->checkActivity, Json::parse(R"({"summer": {"filter_keyword": "summer", "activityID": "31"}})"));
    EXPECT_THAT(events(), ElementsAre("Filter", "Filter Discount", "Filter Clearance", "Filter Ship in 24 hour",
                                      "Filter Presale", "Filter Clearance"));
    for (const char* step : {"Show more", "Warehouse", "EU Warehouse", "Color", "Red", "Done"}) tap(step);

    // Counts from here, to show that Reset clears flags, activity, warehouse and values with a
    // single reload. It folds the groups again too.
    list->reloads = 0;
    tap("Reset");
    EXPECT_EQ(list->reloads, 1);
    EXPECT_EQ(flags(), "0000");
    EXPECT_EQ(model->checkActivity.count(), 0);
    EXPECT_EQ(model->filterJson, "");
    EXPECT_EQ(textOf("ChosenWarehouse"), "All Warehouses");
    EXPECT_FALSE(app.find("Red"));
    EXPECT_TRUE(app.find("Show more"));
    EXPECT_FALSE(app.find<Switch>("Switch:summer")->isOn());
    EXPECT_FALSE(app.find<Switch>("Switch:discount")->isOn());
}

TEST_F(Filter, WhatTheLatestReplyLacksCanStillBeGivenUp) {
    openFilter();
    for (const bool reopens : {false, true}) {
        for (const char* step : {"Switch:summer", "Color", "Red", "Done"}) tap(step);
        // This reply has neither groups nor activities. Size disappears, but the chosen Red and
        // summer keep their rows, as otherwise nobody could take them back. The second round asks
        // the same of a window that is opened after the reply.
        answer({{"count", 0}});
        if (reopens)
            for (const char* step : {"Done", "FilterButton"}) tap(step);
        EXPECT_FALSE(app.sees("Size"));
        for (const char* step : {"Switch:summer", "ClearAttribute7"}) tap(step);
        EXPECT_EQ(model->checkActivity.count(), 0);
        EXPECT_EQ(model->filterJson, "");
        answer(firstPage());
    }
}

TEST(PriceRange, NamesTheBoundThatIsWrong) {
    using enum PriceRange::Bound;
    // The bounds are compared as numbers, since as text "9" would come after "10". Leading blanks
    // and trailing letters are passed over, so " 12abc" is 12, and an empty bound is open. Text
    // without a number in front is wrong, and the lower bound is named first if both are. In a
    // reversed pair the upper one is to blame.
    const struct {
        const char *lower, *upper;
        std::optional<PriceRange::Bound> wrong;
    } cases[] = {{"", "", {}},      {"50", "50", {}},     {"9", "10", {}},   {" 12abc", "13", {}},  {"70", "", {}},
                 {"x", "y", Lower}, {"100", "50", Upper}, {"", "x1", Upper}, {"1.5", "1.25", Upper}};
    for (const auto& [lower, upper, wrong] : cases)
        EXPECT_EQ(PriceRange::wrongBound(lower, upper), wrong) << lower << " to " << upper;
}

TEST_F(Filter, APriceRangeIsAppliedOnceAndAgainAfterAReset) {
    openFilter(firstPage(3));
    // The first range is reload 1 and the reset reload 2, so the same range applied again is
    // reload 3. A range logs one event, named after MinPrice even though both fields were filled.
    for (const int reloads : {1, 3}) {
        typeRange("10", "20");
        tap("KeypadFunction");
        EXPECT_EQ(model->lastMinPrice + u'-' + model->lastMaxPrice, "10-20");
        EXPECT_EQ(list->reloads, reloads);
        tap("Reset");
        EXPECT_EQ(model->lastMinPrice + model->lastMaxPrice + textOf("MinPrice") + textOf("MaxPrice"), "");
    }
    EXPECT_THAT(events(), ElementsAre("Filter", "Filter MinPrice", "Filter MinPrice"));
}

TEST_F(Filter, AReversedRangeIsRefusedAndWhatRemainsCanBeApplied) {
    openFilter();
    typeRange("100", "50");
    tap("KeypadFunction");
    EXPECT_TRUE(app.sees(KQLanguage::get("PRICE.NOT.VALIDATE")));
    EXPECT_EQ(textOf("MaxPrice"), "");
    EXPECT_EQ(list->reloads, 0);

    // Only the refused upper bound was emptied. The lower one is still in its field, and with the
    // upper side open it is a valid range.
    tap("MaxPrice");
    tap("KeypadFunction");
    EXPECT_EQ(model->lastMinPrice, "100");
}

TEST_F(Filter, LeavingTheKeypadAppliesARangeOrGivesItUp) {
    openFilter();
    typeRange("1", "2");
    tap("LeftBarButton");
    EXPECT_EQ(model->lastMinPrice + u'-' + model->lastMaxPrice, "1-2");

    tap("FilterButton");
    // Each field holds one digit, which one backspace removes. Leaving with both fields empty
    // lifts the range and is the second reload.
    typeRange("\b", "\b");
    tap("LeftBarButton");
    EXPECT_EQ(model->lastMinPrice + model->lastMaxPrice, "");
    EXPECT_EQ(list->reloads, 2);
}

TEST_F(Filter, TheKeypadDoesNotCoverThePriceFields) {
    openFilter(firstPage(6));
    tap("Show more");
    tap("MinPrice");
    EXPECT_LE(place("MinPrice").bottom(), Keyboard::frame().top());
}

TEST_F(Filter, TheChoicesReachTheShopAndItsCountComesBack) {
    model = app.open<CategoryProdsViewController>(QString("4010"))->cateNewestModel();
    app.settle();
    const int all = model->cateListJson.intValueForKey("count");
    // The first Done leads from the values back to the window, which stays open over the list. The
    // line break typed after 900 applies the price.
    for (const char* step : {"SortButton", "Price: low to high", "FilterButton", "Color", "Red", "Done"}) tap(step);
    app.type("MaxPrice", "900\n");
    clock.advance(0.4);
    app.keepPicture("filter-over-list");

    const DemoRequest asked = shop.requests("cate", "showFilterProduct").last();
    EXPECT_EQ(asked.param("sort"), "3");
    EXPECT_EQ(asked.param("pto"), "900");
    EXPECT_EQ(asked.param("filter"), R"([{"filter_id":"1","filter_value_id":["101"]}])");
    const int found = model->cateListJson.intValueForKey("count");
    // Fewer than before but not none: the shop must really have filtered, and its new count must
    // have reached the model.
    EXPECT_TRUE(found > 0 && found < all) << found << " of " << all;
    EXPECT_TRUE(textOf("FilterTitle").startsWith(format("Filter\n(%i item", found)));

    tap("Reset");
    // This page comes from the cache, which takes its time too.
    clock.advance(1);
    EXPECT_EQ(textOf("FilterTitle"), format("Filter\n(%i items)", all));
    tap("Done");
    tap("SortButton");
    app.keepPicture("filter-menu-over-list");
    EXPECT_EQ(place("DropDownMenu").top(), place("SortButton").bottom());
}

TEST_F(Filter, ASearchOffersOnlyWhatNarrowsIt) {
    const QString path = "/cdn.html?com=search&t=getSearchData";
    // An empty product list with the usual extras. Groups and warehouses are in the reply, but a
    // search does not offer them; only the activity is left, sent as its filter_keyword with its
    // id, "summer" and 31.
    shop.reply(path, success(Json::list()).merge(firstPage()));
    app.open<CategoryProdsViewController>(QString("lamp"), CategoryProdsViewController::ListMode::Search);
    for (const char* step : {"FilterButton", "Switch:summer"}) tap(step);
    EXPECT_EQ(shop.requests(path).last().param("summer"), "31");
    EXPECT_FALSE(app.sees("Color"));
    EXPECT_FALSE(app.sees("Features"));
    app.keepPicture("filter-over-search");
}

TEST_F(Filter, AfterAFailedReloadTheChoicesStayAndTheNextOneBringsTheRowsBack) {
    const QString path = "/cdn.html?com=cate&t=showFilterProduct";
    shop.reply(path, success(Json::list()).merge(firstPage()));
    app.open<CategoryProdsViewController>(QString("4010"));
    for (const char* step : {"FilterButton", "Color", "Red", "Done"}) tap(step);
    shop.recover();
    shop.fail(path, 503);
    // The failed reload ends the "Searching" title but does not undo the switch. That is why the
    // next request carries the discount along with summer and the earlier Red.
    tap("Switch:discount");
    EXPECT_FALSE(app.seesPart("Searching"));

    shop.recover();
    shop.reply(path, success(Json::list()).merge(firstPage()));
    tap("Switch:summer");
    const DemoRequest asked = shop.requests(path).last();
    EXPECT_EQ(asked.param("summer"), "31");
    EXPECT_EQ(asked.param("catDiscount"), "1");
    EXPECT_EQ(AttributeFilter::shortForm(asked.param("filter")), "7v70");
    EXPECT_TRUE(app.sees("Red"));
    // The sort menu must open again too, so the failure may not leave the bar blocked.
    for (const char* step : {"Done", "SortButton"}) tap(step);
    EXPECT_TRUE(app.find("DropDownMenu"));
}

TEST_F(Filter, TheWindowDescribesTheListInFrontNotOneBelowIt) {
    openList();
    // openList() replaces list and model, so the lower list has to be kept here to be answered
    // later.
    const Ref<ListWithBar> below = list;
    tap("FilterButton");
    app.type("MinPrice", "20\n");
    // As a link does while the window is open.
    openList(firstPage().set("count", 3));
    EXPECT_EQ(textOf("MinPrice"), "");
    // A late reply for the covered list has a count of 42, but the open window must keep the 3 of
    // the list in front. After the pop the window shows the lower list's own count and its price
    // of 20.
    below->bar->rebuildHeader(firstPage(), {{"cate_id", "6"}}, below->model);
    EXPECT_EQ(textOf("FilterTitle"), "Filter\n(3 items)");

    tap("Done");
    list->navigationController()->pop(false);
    tap("FilterButton");
    EXPECT_EQ(textOf("FilterTitle"), "Filter\n(42 items)");
    EXPECT_EQ(textOf("MinPrice"), "20");
}

TEST_F(Filter, TheCategoriesPageChangesTheListAndBackOnlyClosesIt) {
    const auto screen = app.open<CategoryProdsViewController>(QString("4010"));
    // One Done leaves the values and the next the window. The new category is then asked for
    // without the filter, so Red does not carry over.
    for (const char* step : {"FilterButton", "Color", "Red", "Done", "Done", "CategoryButton", "Cameras"}) tap(step);
    const DemoRequest asked = shop.requests("cate", "showFilterProduct").last();
    EXPECT_EQ(CateHandler::getCate(asked.param("cate_id"))->name, "Cameras");
    EXPECT_EQ(asked.param("filter"), "");

    clock.advance(3);
    tap("CategoryButton");
    EXPECT_TRUE(app.sees("Photo & Video"));
    // With the categories open, going back closes only them; the list stays on top.
    screen->doBackPrev();
    clock.advance(3);
    EXPECT_FALSE(app.sees("Photo & Video"));
    EXPECT_TRUE(app.top() == screen);
}

class FilterInLanguage : public Filter, public testing::WithParamInterface<const char*> {};

TEST_P(FilterInLanguage, LongTextsStayInTheirPlacesOnTheRightSide) {
    const QString language = GetParam();
    const bool isMirrored = language == "ar";
    const QString longText = isMirrored ? "نص طويل جدًا لا يتسع له سطر واحد في هذه النافذة"
                                        : "Stainless steel with a brushed finish and more";
    Json reply = firstPage(4);
    // The long group goes to the second place so that it shows while the window is still folded.
    // Its values get the ids 60 and 61, which the names AttributeCheck60 and ClearAttribute6 refer
    // to.
    reply.set("attr", reply["attr"].toList().insert(1, group("6", longText, {longText, "Oak"})));
    const Json sale{{"activity_name", longText}, {"filter_keyword", "long"}, {"logo", "Icon"}};
    reply.set("activity_info", reply["activity_info"].toList().append(sale));
    const auto keep = [&](const QString& name) { app.keepPicture("filter-" + language + u'-' + name); };

    startIn(language);
    openList(reply);
    tap("SortButton");
    // Names are used wherever the app translates the text; "Color" and "Red" come from the reply
    // and are the same in each language.
    tap("Choice4");
    tap("SortButton");
    keep("menu");
    EXPECT_EQ(place("CategoryButton").x() > place("FilterButton").x(), isMirrored);
    EXPECT_TRUE(place("SortButton").contains(place(KQLanguage::get("PRICEHIGH"))));
    tap("DropDownMask");

    tap("FilterButton");
    keep("window");
    tap(KQLanguage::get("LABEl.CATE.SHOW.MORE"));
    keep("unfolded");
    // The window lies against the right edge, or against the left one at x 0 when the layout is
    // mirrored.
    EXPECT_EQ(place("FilterWindow").x(), isMirrored ? 0 : 75);
    tap("ChosenWarehouse");
    keep("warehouses");
    for (const char* step : {"Choice1", "Color", "Red", "Blue"}) tap(step);
    keep("values");
    for (const Target& step : QList<Target>{"LeftBarButton", longText, "AttributeCheck60", "LeftBarButton"}) tap(step);
    tap("Switch:summer");
    typeRange("15", "4500000");
    keep("chosen");
    const auto dearest = app.find<TextField>("MaxPrice");
    // The upper price must fit the field's text area in the font the field uses at that moment.
    EXPECT_LE(textSize(dearest->text(), dearest->font()).width(), dearest->textRect().width());
    EXPECT_TRUE(place("FilterWindow").contains(place("ClearAttribute6")));
    EXPECT_EQ(place("MinPrice").x() > place("MaxPrice").x(), isMirrored);
}

INSTANTIATE_TEST_SUITE_P(, FilterInLanguage, testing::Values("en", "de", "ja", "ar"));

}  // namespace
