/*
 * Checks how category records become the tree behind CateHandler, how ids, names and paths are
 * looked up in it, and which list screens remain on the stack after a category is opened.
 * loadTree() puts a new tree in the place that CateHandler::kelbCates() reads, so the lookups work
 * on whatever was loaded last. A second fixture follows the country list from the shipped
 * Zones.txt through the shop's reply to the copy on disk.
 */
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/x_smart_cate.h"
#include "platform/store/disk_cache.h"
#include "tests/catalog/catalog_test.h"
#include "tests/support/test_app.h"
#include "ui/base/kq_navigation_controller.h"
#include "user/country/country_zones_handler.h"

namespace {

// Category 2150 stands under 1 in the record but is left out of its children, and the expectations
// below rely on that: 1 keeps only 22 as a child.
constexpr auto smallTree = R"([
    {"i": 1, "n": "A", "c": [{"i": 22, "n": "B", "c": [{"i": 333, "n": "C"}]},
                             {"i": 2150, "n": "Hidden", "c": [{"i": 9, "n": "Below"}]}]},
    {"i": 4, "n": "D", "c": [{"i": 55, "n": "E"}]}])";

// The last one of the file wears a "!".
QString listed(const QList<Ref<CateNode>>& nodes) {
    QStringList ids;
    for (const Ref<CateNode>& node : nodes) ids.append(node->nodeId + (node->isLast ? "!" : ""));
    return ids.join(u' ');
}

class CategoryTree : public CatalogTest {
protected:
    TestApp app;
};

TEST_F(CategoryTree, ChildrenAreLeftOutAndMoved) {
    // The "!" follows the place in the record, not in the result: with 2150 last and left out no
    // child has it, and 3023 keeps it when moved to the front under 1696. Each moved child goes
    // before the earlier ones, hence 3268 before 3023. Ids are read as whole numbers, so "012"
    // gives 12, 3.9 gives 3 and a missing id gives 0.
    const struct {
        const char *record, *childs;
    } cases[] = {
        {R"({"i": 7, "c": [{"i": 1152}, {"i": 1}, {"i": 3883}, {"i": 2}]})", "1 2!"},
        {R"({"i": 7, "c": [{"i": 1}, {"i": 2150}]})", "1"},
        {R"({"i": 1696, "c": [{"i": 1}, {"i": 3023}, {"i": 2}, {"i": 3268}, {"i": 3}]})", "3268 3023 1 2 3!"},
        {R"({"i": 1696, "c": [{"i": 1}, {"i": 3023}]})", "3023! 1"},
        {R"({"i": 7, "c": [{"i": 1}, {"i": 3023}]})", "1 3023!"},
        {R"({"i": 2150, "c": [{"i": "012"}, {"i": 3.9}, {}]})", "12 3 0!"},
        {R"({"i": 7, "c": {"i": 1}})", ""},
    };
    for (const auto& [record, childs] : cases) {
        loadTree(QByteArray("[") + record + "]");
        const Ref<CateNode> root = CateHandler::kelbCates()->roots.value(0);
        EXPECT_EQ(listed(root->childs), childs) << record;
        EXPECT_EQ(root->childCount, root->childs.size()) << record;
    }
}

TEST_F(CategoryTree, AHiddenCategoryIsFoundByIdButHasNoParent) {
    loadTree(smallTree);
    EXPECT_EQ(listed(CateHandler::kelbCates()->roots), "1 4!");
    EXPECT_EQ(CateHandler::getCate("2150")->description(), "Hidden:level:1 id:2150  child:1");
    // The path climbs through the parents and ends at 2150, which has none, so category 1 is not
    // named above it.
    EXPECT_EQ(CateHandler::getGACategoryDescription("9"), "Hidden>Below [2150.9]");
    EXPECT_EQ(CateHandler::getGACategoryDescription("333"), "A>B>C [1.22.333]");
    EXPECT_EQ(CateHandler::getGACategoryDescription("404"), "");
}

TEST_F(CategoryTree, NamesAreCleanedAndTheLaterOfTwoEqualIdsCounts) {
    loadTree(R"([{"i": 1, "n": "First"}, {"i": 1, "n": " Toy\r\ns "}])");
    EXPECT_EQ(CateHandler::kelbCates()->getCateName("1"), "Toys");
    EXPECT_EQ(CateHandler::kelbCates()->getCateName("2"), "");
}

TEST_F(CategoryTree, DisabledCategoriesAddUpAndLeaveTheNextTree) {
    loadTree(smallTree);
    CateHandler::initDisabledCateFromIndexData({{"disableCates", Json::list({"333"})}});
    CateHandler::initDisabledCateFromIndexData({{"disableCates", "22"}});
    CateHandler::initDisabledCateFromIndexData({{"disableCates", Json::list({55})}});
    // Still five ids, since disabling leaves the loaded tree alone. The reload then drops 333 and
    // 55 but keeps 22, which was given as a plain string and not in a list.
    EXPECT_EQ(CateHandler::getCateIdWithChildCates("1,4").size(), 5);
    loadTree(smallTree);
    EXPECT_THAT(CateHandler::getCateIdWithChildCates("1,4"), testing::UnorderedElementsAre("1", "22", "4"));
    EXPECT_TRUE(CateHandler::getCate("333"));
}

TEST_F(CategoryTree, IdListsStopAtOrSkipAnUnknownId) {
    loadTree(smallTree);
    // A comma list ends at the first unknown id, so 4 is not reached after 404. In "55,22-4" the
    // part after the comma counts as one unknown id, although "22-4" alone is read as two.
    const QList<std::pair<QString, QSet<QString>>> cases = {
        {"22,404,4", {"22", "333"}}, {"22-4", {"22", "333", "4", "55"}}, {"55,22-4", {"55"}}, {"", {}}};
    for (const auto& [ids, expected] : cases)
        EXPECT_EQ(CateHandler::getCateIdWithChildCates(ids), expected) << qPrintable(ids);
    EXPECT_EQ(listed(CateHandler::getCateObjsByCateIds("22,404,1,22")), "22 1 22");
}

TEST_F(CategoryTree, AnUnreadableFileKeepsTheTreeAndARefusedOneDropsIt) {
    loadTree(smallTree);
    // A blank file and an empty result both report an error and leave the old tree. Text that is
    // no JSON gives an empty tree instead, and a refusal with code 05 removes the tree altogether
    // and shows its text.
    Resources::replace("cate_filter_de-DE.json", " \n");
    Resources::replace("cate_filter_xx.json", R"({"code": 0, "result": []})");
    EXPECT_FALSE(CateHandler::initLangCateByKey("de-DE"));
    EXPECT_FALSE(CateHandler::initLangCateByKey("xx"));
    EXPECT_TRUE(CateHandler::getCate("22"));
    EXPECT_EQ(reportedErrors().count("Read cate text fail"), 2);

    Resources::replace("cate_filter_de-DE.json", "no JSON");
    EXPECT_TRUE(CateHandler::initLangCateByKey("de-DE"));
    EXPECT_TRUE(CateHandler::kelbCates()->map.isEmpty());

    app.show(make<View>());
    Resources::replace("cate_filter_de-DE.json", R"({"code": "05", "result": "Closed"})");
    EXPECT_TRUE(CateHandler::initLangCateByKey("de-DE"));
    EXPECT_FALSE(CateHandler::kelbCates());
    EXPECT_EQ(CateHandler::getGACategoryDescription("22"), "");
    clock.advance(0.5);
    EXPECT_TRUE(app.sees("Closed"));
}

TEST_F(CategoryTree, AStoredTreeComesBackWithoutParents) {
    loadTree(smallTree);
    const auto copy = CategoryGroup::fromJson(Json::parse(CateHandler::kelbCates()->toJson().serialize()));
    EXPECT_EQ(listed(copy->roots), "1 4!");
    EXPECT_EQ(copy->roots[0]->childs[0]->description(), "B:level:1 id:22  child:1");
    EXPECT_EQ(copy->getCateName("9"), "Below");
    EXPECT_FALSE(copy->getCate("22")->parentCate);
}

TEST(CategoryAddress, TheIdFollowsTheFirstMark) {
    // Only the lower-case "-c-" is a mark, the digits must follow it at once, and an id of 0
    // counts as none.
    const std::pair<const char*, const char*> cases[] = {
        {"/Toys-c-271.html", "271"}, {"/a-c-5-c-6", "5"}, {"/a-c-x1", ""}, {"/a-c-0", ""}, {"12-C-3", ""}};
    for (const auto& [url, cateId] : cases) EXPECT_EQ(CateHandler::scanCateIdFromUrl(url), cateId) << url;
}

TEST_F(CategoryTree, AFourthListReusesTheThirdUnlessItIsASmartCategory) {
    loadTree(smallTree);
    const auto navigation = ctx()->rootNavController = app.show(make<KQNavigationController>(make<ViewController>()));
    const auto stackedIds = [&] {
        app.waitForScreens();
        QStringList ids;
        for (const Ref<ViewController>& screen : navigation->screens())
            if (const auto list = screen.as<CategoryProdsViewController>()) ids.append(list->currentQueryCateId());
        return ids.join(u' ');
    };
    CateHandler::openCateProds("404");
    CateHandler::openCateProds("1");
    EXPECT_EQ(stackedIds(), "1");
    // This screen is no list and does not count: after 22 and 333 there are three lists, so 4
    // takes over the one that showed 333. The smart category is pushed as a fourth; opening 55
    // then removes it and reuses the third again.
    navigation->push(make<ViewController>(), false);
    for (const char* cateId : {"22", "333", "4"}) {
        app.waitForScreens();
        CateHandler::openCate(CateHandler::getCate(cateId));
    }
    EXPECT_EQ(stackedIds(), "1 22 4");

    const auto smartCate = make<XSmartCate>();
    smartCate->cateId = "9";
    CateHandler::openCate(smartCate);
    EXPECT_EQ(stackedIds(), "1 22 4 9");
    CateHandler::openCate(CateHandler::getCate("55"));
    EXPECT_EQ(stackedIds(), "1 22 55");
}

class CountryList : public CatalogTest {
protected:
    static constexpr auto path = "/index.php?com=ajax&t=getZonesList";

    void SetUp() override {
        CatalogTest::SetUp();
        Resources::replace("Zones.txt", R"([{"a": 1, "b": "Shipped"}])");
    }

    static QString firstName() { return CountryZonesHandler::getCountrys().value(0).name; }
};

TEST_F(CountryList, TheShopsListReplacesTheShippedOneAndIsKept) {
    shop.replyText(path, R"([{"a": 38, "b": "Canada", "c": "CA", "d": 1,
                              "z": [{"x": 66, "y": "Alberta", "e": "AB", "d": 403}]}])");
    // The first call answers at once from the shipped file; the shop's list is seen only after
    // settle().
    EXPECT_EQ(firstName(), "Shipped");
    settle();
    EXPECT_EQ(firstName(), "Canada");
    restart();
    const Country country = CateHandler::loadCountrysWithZones().value(0);
    const Zone zone = country.zones.value(0);
    EXPECT_EQ(country.description(), "name:Canada isoCode:CA id:38 areaCode:1");
    EXPECT_EQ((QStringList{zone.nodeId, zone.name, zone.code, zone.areaCode}.join(u' ')), "66 Alberta AB 403");
    settle();
    EXPECT_EQ(shop.requests(path).count(), 1);
}

TEST_F(CountryList, AnEmptyOrBrokenListCountsAsMissing) {
    int asked = 0;
    for (const char* text : {"[]", "[{", "[1]", R"({"code": "01"})"}) {
        // The same bad text serves as stored copy and as reply, so each round falls back to the
        // shipped list and asks the shop once more.
        DiskCache().set("countryCaches", text);
        shop.replyText(path, text);
        EXPECT_EQ(CateHandler::loadCountrysWithZones().value(0).name, "Shipped") << text;
        settle();
        EXPECT_EQ(shop.requests(path).count(), ++asked) << text;
    }
}

}  // namespace
