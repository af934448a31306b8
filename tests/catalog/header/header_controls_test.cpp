/*
 * Drives two list headers and a filter panel with taps and typed prices, and checks what each one
 * hands on. The older header passes the whole setting to a callback as arguments, which the tests
 * collect as text. The lean header and the panel instead write into one shared CateNewestModel, so
 * those tests read the model, a callback counter and the reload notifications heard. Controls are
 * built from a parsed list reply, so place() or openPanel() has to run before a test can tap. The
 * fixture's tap() lets the screen come to rest; calls to app.tap() leave it as it is right after
 * the touch.
 */
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "catalog/filter/cate_filter_handler.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/header/cate_header_view.h"
#include "catalog/header/cate_newest.h"
#include "catalog/header/new_cate_header_view.h"
#include "tests/catalog/cate_selector_test.h"
#include "tests/support/heard.h"
#include "toolkit/text/text_field.h"

namespace {

// The data carries its own edge cases: value 347 has no text and gets no chip, value 348 is too
// long to share a row, and "au" is lower-case while the menu shows "AU".
const char* const listReply = R"({"count": 35, "cate_name": "Cameras", "warehouse": ["CN", "UK", "au"],
    "attribute_list": {"12": 1}, "attr": [
    {"fn": "Color", "fi": "12", "items": [{"v": "Red", "vi": "345", "a": 12}, {"v": "Moonlight", "vi": "346", "a": 4},
        {"v": "", "vi": "347"}, {"v": "Brushed stainless steel", "vi": "348", "a": 7}]},
    {"fn": "Size", "fi": "13", "items": [{"v": "Large", "vi": "7", "a": 9}]}]})";
// Red is value 345 of group 12 and Large is value 7 of group 13. It is compared as plain text, so
// key order and spacing count too.
constexpr auto redAndLarge =
    R"([{"filter_id":"12","filter_value_id":["345"]},{"filter_id":"13","filter_value_id":["7"]}])";

class HeaderTest : public CateSelectorTest {
protected:
    static QString text(const char* key) { return KQLanguage::get(key); }
    void tap(const QString& what) {
        app.tap(what);
        rest();
    }
    // The tap on the first field brings up the keypad, whose function key submits both prices. It
    // ends without rest(), so a caller can still see a message about refused prices.
    void enterPrices(const QString& lower, const QString& upper) {
        app.find<TextField>("MinPrice")->setText(lower);
        app.find<TextField>("MaxPrice")->setText(upper);
        tap("MinPrice");
        app.tap("KeypadFunction");
    }

    const Json reply = Json::parse(listReply);
    const Json params{{"cate_id", "4021"}};
};

class OlderHeader : public HeaderTest {
protected:
    void place() {
        header = screen->view()->addSubview(make<CateHeaderView>(screen.get(), false, 0));
        header->setY(screen->topNavBar()->bottom());
        header->onFilterProds = [this](const QString& filter, const Ref<CateNode>&, int sort, int warehouse,
                                       const QString& lower, const QString& upper) {
            // Without a filter the text would end in a space, which trimmed() takes off: sort 0,
            // warehouse 0 and an upper price of 30 give "0 0 -30".
            sent.append(format("%i %i %@-%@ %@", sort, warehouse, lower, upper, filter).trimmed());
        };
        header->rebuildHeader(reply, params);
    }

    Ref<CateHeaderView> header;
    QStringList sent;
};

// Each step builds on the setting left by the ones before it, so a refused price that slipped
// through would show up in all later entries.
TEST_F(OlderHeader, EachChoiceSendsTheWholeSettingButNeverARefusedPrice) {
    place();
    enterPrices("", "30");
    enterPrices("", "30");
    enterPrices("12", "45");
    enterPrices("50", "20");
    EXPECT_TRUE(app.sees(text("PRICE.NOT.VALIDATE")));
    rest();
    tap("HeaderSort");
    tap(text("DISCOUNT"));
    EXPECT_TRUE(app.find(text("DISCOUNT")));
    // A lower price that is no number is refused like 50-20 was, so the warehouse choice that
    // follows still goes out with 12-45.
    enterPrices("abc", "40");
    rest();
    tap("HeaderWarehouse");
    tap("US Direct");
    tap("HeaderFilter");
    tap(text("APPLY"));
    // Entering 30 twice sends once, because nothing changed. Apply sends even with nothing ticked,
    // which is why the last two entries are equal.
    EXPECT_EQ(sent, (QStringList{"0 0 -30", "0 0 12-45", "5 0 12-45", "5 2 12-45", "5 2 12-45"}));
}

TEST_F(OlderHeader, AnOpenMenuIsOnlyClosedAndControlsFollowTheReply) {
    place();
    tap("HeaderSort");
    // With the sort menu open, this tap only closes it; the warehouse menu does not open in its
    // place.
    tap("HeaderWarehouse");
    EXPECT_FALSE(app.find("DropDownMenu"));
    // This reply has neither attributes nor warehouses, so the controls for them go, while sorting
    // needs no data from the reply and stays.
    header->rebuildHeader({{"count", 3}}, params);
    EXPECT_FALSE(app.find("HeaderFilter"));
    EXPECT_FALSE(app.find("HeaderWarehouse"));
    EXPECT_TRUE(app.find("HeaderSort"));
}

TEST_F(OlderHeader, TicksWaitForApplyAndCloseDropsThem) {
    place();
    tap("HeaderFilter");
    EXPECT_GE(app.find("HeaderFilterSelector")->y(), header->bottom());
    EXPECT_FALSE(app.find("Chip347"));
    // An x of 0 shows that the long name starts a row instead of following chip 346.
    EXPECT_EQ(app.find("Chip348")->frame().topLeft(), QPointF(0, 50));
    tap("Chip345");
    EXPECT_TRUE(app.sees("Moonlight (4)"));
    EXPECT_EQ(app.find<Label>("Chip345")->text().trimmed(), "(12)");
    tap("HeaderFilter");
    EXPECT_TRUE(app.sees("Red"));
    EXPECT_EQ(sent, QStringList());

    // Closing the panel with the header's own control kept the tick on 345. Adding 7 is therefore
    // enough for Apply to send both groups.
    tap("HeaderFilter");
    tap("Chip7");
    tap(text("APPLY"));
    EXPECT_EQ(sent, QStringList{QString("0 0 - ") + redAndLarge});
    header->rebuildHeader(reply, {{"cate_id", "4021"}, {"filter", redAndLarge}});
    // The first reported step belongs to the rebuild above. It carries the filter both as ids and
    // as names, which are looked up from the reply.
    const Json step = TestKits::asked("objectStore.callFunction").at(0)["parameters"];
    EXPECT_EQ(step.safeString("filterJson") + step.safeString("filterName"), redAndLarge + QString("Red,Large"));

    // The second tap on 345 unticks it and 346 joins after Large, giving "Large,Moonlight". Close
    // then goes back to the filter the header was last rebuilt with.
    tap("HeaderFilter");
    tap("Chip345");
    tap("Chip346");
    EXPECT_TRUE(app.sees("Large,Moonlight"));
    tap(text("CLOSE"));
    EXPECT_TRUE(app.sees("Red,Large"));
}

TEST_F(OlderHeader, ASmartCategoryOffersItsSubCategoriesInsteadOfValues) {
    place();
    QString chosen;
    header->onGoCate = [&](const QString& cateId) { chosen = cateId; };
    // Here cate_id holds two ids, and the list reply has no names for them. The name to tap, Audio
    // for 4010, comes from this loaded tree.
    SmartCateHandler::setLoadedCate(
        Json::parse(R"([{"i": "1729", "m": "a.png", "c": [{"i": "4010", "n": "Audio"}, {"i": "4020"}]}])"), "2",
        "en-GB");
    header->rebuildHeader(reply, {{"cate_id", "4010,4020"}});
    tap("HeaderFilter");
    app.keepPicture("header-sub-categories");
    tap("Audio");
    EXPECT_EQ(chosen, "4010");
    EXPECT_FALSE(header->isFilterSelectorShowing());
}

TEST_F(OlderHeader, NoSecondPanelOpensWhileTheFirstMoves) {
    place();
    // app.tap() does not wait, so the filter panel is still moving when the category selector is
    // asked for. That request is dropped, not queued: after rest() only the first panel shows.
    app.tap("HeaderFilter");
    header->activeCateSelector();
    rest();
    EXPECT_TRUE(header->isFilterSelectorShowing());
    EXPECT_FALSE(header->isCateSelectorShowing());
}

TEST_F(OlderHeader, ASearchOffersNoAttributesWhichWouldNotNarrowIt) {
    place();
    // The reply is the same one that gave a filter control in place(), so it is the search rebuild
    // that leaves the control out, not a lack of attributes.
    header->rebuildSearchHeader(reply, {{"keyword", "lamp"}});
    EXPECT_TRUE(app.find("HeaderSort"));
    EXPECT_FALSE(app.find("HeaderFilter"));
}

TEST_F(OlderHeader, ControlsChipsAndButtonsBeginWhereReadingBegins) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        startIn(language);
        place();
        tap("HeaderFilter");
        tap("Chip346");
        app.keepPicture("header-filter-" + language);
        // Centres are converted out of each view's own coordinates, since the views compared may
        // have different parents.
        const auto middle = [this](const QString& name) {
            const auto view = app.find(name);
            return view->convert(view->bounds().center()).x();
        };
        // Each pair is in reading order, so the first view lies further right only in Arabic; for
        // English and German the comparison has to be false.
        for (const auto& [first, second] : {std::pair<QString, QString>{"HeaderFilter", "HeaderSort"},
                                            {"HeaderFilter", "CateHeaderListStyle"},
                                            {"Chip345", "Chip346"},
                                            {text("CLOSE"), text("APPLY")}})
            EXPECT_EQ(middle(first) > middle(second), language == u"ar-AR") << qPrintable(second);
    }
}

// The lean header is also the panel's delegate, as on a list screen.
class LeanHeader : public HeaderTest {
protected:
    void place() {
        model = make<CateNewestModel>();
        header = screen->view()->addSubview(make<NewCateHeaderView>(screen.get(), false));
        header->onFilterModels = [this] { ++applied; };
        header->rebuildHeader(reply, params, model);
    }
    // The listener is made after place(), so notifications posted while the header is built are
    // not counted. The header becomes the delegate before the panel is shown.
    void openPanel() {
        place();
        reloads = make<Heard>(QStringList{"notify.cate.filter.reload"});
        panel = screen->view()->addSubview(make<CateNewest>(screen.get(), model, make<View>(QRectF(0, 0, 375, 45))));
        panel->delegate = header.get();
        panel->show();
        rest();
    }

    Ref<CateNewestModel> model;
    Ref<NewCateHeaderView> header;
    Ref<CateNewest> panel;
    Ref<Heard> reloads;
    int applied = 0;
};

TEST_F(LeanHeader, ItsButtonsShareTheWidthAndWriteIntoTheFilterState) {
    place();
    // Three buttons share 375 points, 125 each, so the second starts at 125. Without warehouses
    // two remain, and 375 / 2 = 187.5 is cut to 187.
    EXPECT_EQ(app.find("SortButton")->frame(), QRectF(125, 0, 125, 45));
    tap("WarehouseButton");
    app.keepPicture("lean-header-warehouses");
    tap("AU " + text("WAREHOUSE"));
    // The model stores the warehouse's fixed index, not its place in the reply, where "au" stands
    // third.
    EXPECT_EQ(model->lastSelectWarehouse, 5);
    EXPECT_TRUE(app.sees("AU"));

    // The button shows the current order: SORT before a choice and POPULAR after Choice0, so the
    // second tap has to look for the new text. With the warehouse that makes three applied
    // changes.
    tap(text("SORT"));
    tap("Choice0");
    tap(text("POPULAR"));
    tap("Choice3");
    EXPECT_EQ(model->lastSelectOrder, 3);
    EXPECT_EQ(applied, 3);

    header->rebuildHeader({{"count", 3}}, params, model);
    EXPECT_EQ(app.find("SortButton")->frame(), QRectF(0, 0, 187, 45));
    tap("SortButton");
    // The first tap only closes the open sort menu; it takes a second one to show the filter.
    tap("FilterButton");
    EXPECT_FALSE(CateFilterHandler::isShowFilter());
    tap("FilterButton");
    EXPECT_TRUE(CateFilterHandler::isShowFilter());
}

TEST_F(LeanHeader, ASearchOffersNoAttributesWhichWouldNotNarrowIt) {
    place();
    header->rebuildSearchHeader(reply, {{"keyword", "lamp"}}, model);
    tap("FilterButton");
    // The panel still opens for a search and offers prices; only the attribute groups are left
    // out.
    EXPECT_TRUE(app.sees(text("PRICE")));
    EXPECT_FALSE(app.sees("Color"));
}

// Both reports name 4021, the category the customer came from. The search in between does not
// replace it, so the later step to 200 still starts at 4021 and not at an empty id.
TEST_F(LeanHeader, ReportsStepsBetweenListsButASearchIsNoNewCategory) {
    place();
    header->reloadFilterSource({{"count", 4}}, {{"keyword", "lamp"}}, model);
    header->rebuildHeader({{"count", 9}}, {{"cate_id", "200"}}, model);
    QStringList reports;
    for (const Json& call : TestKits::asked("objectStore.callFunction"))
        reports.append(format("%@ %@ %i", call.safeString("name"), call["parameters"].safeString("cateId"),
                              call["parameters"]["resultCount"].toInt()));
    EXPECT_EQ(reports, (QStringList{"searchJump 4021 4", "cateJump 4021 9"}));
}

TEST_F(LeanHeader, ThePanelAnnouncesEachChangeAndResetTakesThemBack) {
    openPanel();
    enterPrices("5", "80");
    // The refused 10-7 leaves 5-80 in the model and posts nothing. The field keeps the lower price
    // but not the upper one, so Done afterwards stores "10-".
    enterPrices("10", "7");
    EXPECT_EQ(model->lastMinPrice + "-" + model->lastMaxPrice, "5-80");
    EXPECT_EQ(reloads->names.size(), 1);
    rest();
    tap("PanelDone");
    EXPECT_EQ(model->lastMinPrice + "-" + model->lastMaxPrice, "10-");
    tap("Switch:presale");
    EXPECT_EQ(model->isPresale, "1");
    EXPECT_EQ(reloads->names.size(), 3);

    tap("PanelAttribute");
    tap("Red");
    tap("Large");
    app.keepPicture("panel-attributes");
    EXPECT_EQ(app.find("Large")->superview()->width(), panel->width());
    // The model held three announcements' worth of changes before this page; choosing the two
    // values and confirming them adds two.
    tap(text("DONE"));
    EXPECT_EQ(model->filterJson, redAndLarge);
    EXPECT_TRUE(app.sees("Red,Large"));
    EXPECT_EQ(reloads->names.size(), 5);

    tap(text("CATE.NEWEST.RESET"));
    // Joined together the three fields give "0": filter and lower price are empty, and presale is
    // back at "0" rather than at an empty text. The whole reset posts a single notification.
    EXPECT_EQ(model->filterJson + model->lastMinPrice + model->isPresale, "0");
    EXPECT_EQ(app.find<TextField>("MinPrice")->text(), "");
    EXPECT_FALSE(app.sees("Red,Large"));
    EXPECT_EQ(reloads->names.size(), 6);
}

TEST_F(LeanHeader, DoneAsksTheOwnerToHideThePanelUnlessThePricesAreRefused) {
    // Takes the header's place as delegate, so the request to hide can be counted without anything
    // acting on it.
    struct Owner : Counted, CateNewestDelegate {
        void doneHidden() override { ++asked; }
        int asked = 0;
    };
    const auto owner = make<Owner>();
    openPanel();
    panel->delegate = owner.get();
    app.find<TextField>("MinPrice")->setText("10");
    app.find<TextField>("MaxPrice")->setText("5");
    tap("PanelDone");
    EXPECT_EQ(owner->asked, 0);
    rest();
    // The same button works now although no field was touched: refusing 10-5 took the upper price
    // away, and 10 alone is acceptable.
    tap("PanelDone");
    EXPECT_EQ(owner->asked, 1);
}

TEST_F(LeanHeader, ACategoryFromThePanelsSelectorGoesToTheDelegateInstead) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        startIn(language);
        openPanel();
        app.keepPicture("panel-" + language);
        // The name depends on the language just started, so it is looked up instead of written
        // out.
        const QString name = CateHandler::getCate("4022")->name;
        tap("PanelCategory");
        tap(name);
        tap("PanelCategory");
        // After the first choice the table may be scrolled to the chosen category; the row for all
        // stands at the top and has to be in view to be tapped.
        app.find<ScrollView>("CateTable")->setContentOffset({0, 0});
        tap(text("ALL"));
        EXPECT_EQ(model->currentQueryCateId, "1729");
        EXPECT_EQ(model->cateName, name);
        EXPECT_TRUE(app.sees(name));
        // Both choices reached the header's callback and none was posted as a reload. exchange()
        // also sets the counter back, since openPanel() renews the listener but not applied.
        EXPECT_EQ(std::exchange(applied, 0), 2);
        EXPECT_EQ(reloads->names, QStringList());

        app.tapAt({100, 600});
        rest();
        EXPECT_FALSE(panel->getShowOrHidden());
        EXPECT_EQ(panel->height(), 0);
    }
}

// The records test three things: an entry that is null, an id "a1" that must match the current
// "A1" despite its case, and a numeric id that has to arrive as the text "77".
TEST_F(LeanHeader, TheChooserTicksTheCurrentCategoryAndHandsBackOnlyRecords) {
    openPanel();
    model->filterJson = redAndLarge;
    const auto openChooser = [&] {
        const auto chooser = make<CategoryChooseView>(
            Json::parse(R"([null, {"i": "a1", "n": "Lenses"}, {"i": 77, "n": "Tripods"}])"), "", "A1");
        chooser->delegate = panel.get();
        ctx()->rootNavController->push(chooser, false);
        rest();
    };
    openChooser();
    app.keepPicture("category-chooser");
    EXPECT_EQ(app.find("CategoryTick")->superview(), app.find("Lenses")->superview());
    // This point lies on the row of the null entry. The page closes, but no category is handed
    // back and the filter set above survives until Tripods is chosen.
    app.tapAt({100, 80});
    rest();
    EXPECT_FALSE(pushed());
    EXPECT_EQ(reloads->names, QStringList());

    openChooser();
    tap("Tripods");
    EXPECT_EQ(model->currentQueryCateId, "77");
    EXPECT_EQ(model->filterJson, "");
    EXPECT_TRUE(app.sees("Tripods"));
    EXPECT_EQ(reloads->names.size(), 1);

    // The filter text does not match the value passed beside it, which shows that Done keeps the
    // text as handed over and does not build it again from the values.
    panel->attributeViewChooseItem({{"7", Json{{"v", "Large"}}}}, "[{}]");
    tap("PanelDone");
    EXPECT_EQ(model->filterJson, "[{}]");
}

}  // namespace
