/*
 * Checks how the smart categories are read from the shipped files, matched with the category tree
 * and replaced by a set fetched from the shop. The fixture lays down a small tree, two language
 * files and an update reply, and the tests then call initSmartCatesJson() with a version and a
 * language. The name of the first root tells which set is in use: "Tech" is the shipped English
 * one, "Technik" the German one and "Fresh" the update, which needs settle() to arrive.
 */
#include "catalog/tree/smart_cate_handler.h"
#include "platform/queues/global_queue.h"
#include "tests/catalog/catalog_test.h"
#include "user/language/language_handler.h"

namespace {

using Smart = SmartCateHandler;

constexpr auto updatePath = "/cdn.html?com=cate&t=getCatTree";

// Turns a null entry into "none", so that a lookup without a result can be compared as text.
QString nameOf(const Ref<XSmartCate>& entry) {
    return entry ? entry->name : "none";
}

QString firstName() {
    return nameOf(Smart::getRootSmartCates().value(0));
}

class SmartCategories : public CatalogTest {
protected:
    void SetUp() override {
        CatalogTest::SetUp();
        shop.replyText(updatePath, R"({"code": "00", "result": [{"i": 5, "n": "Fresh"}]})");
        shipFiles();
    }

    static void shipFiles() {
        loadTree(R"([{"i": 12, "c": [{"i": 120}]}, {"i": 34, "c": [{"i": 340}]}, {"i": 56}, {"i": 78}])");
        Resources::replace("Cate-en-GB.json", R"({"result": [
            {"i": 5, "n": "Tech", "m": "a/b.jpg", "c": [{"i": 12, "m": "x", "c": [{"i": 120, "m": "y"}]}, {"i": 34}]},
            {"i": 1098, "n": "Dropped", "c": [{"i": 56}]},
            {"i": 7, "n": "Home", "c": [{"i": 34}, {"i": 404}, {"i": 78}]},
            {"i": 8, "n": "Bare"}]})");
        Resources::replace("Cate-de-DE.json", R"({"result": [{"i": 5, "n": "Technik"}]})");
    }
};

TEST_F(SmartCategories, EntriesKeepTheirPlaceInTheFileAndFindTheirCategories) {
    EXPECT_FALSE(Smart::getSmartCateBySubCateId("12"));
    Smart::initSmartCatesJson(Smart::shippedVersion, "en-GB");

    // Sids count down from -1 by place in the file. The second entry is dropped, yet its -2 stays
    // unused and the third keeps -3.
    EXPECT_EQ(nameOf(Smart::getSmartCateBySid(-2)), "none");
    EXPECT_EQ(nameOf(Smart::getSmartCateBySid(-3)), "Home");
    // 340 is found through its parent 34, which both Tech and Home list, and the later one wins.
    // 78 is in the tree but follows the unknown 404 within Home, and has no owner.
    const std::pair<const char*, const char*> owners[] = {
        {"120", "Tech"}, {"340", "Home"}, {"8", "Bare"}, {"56", "none"}, {"78", "none"}};
    for (const auto& [cateId, name] : owners)
        EXPECT_EQ(nameOf(Smart::getSmartCateBySubCateIdCanReturnNull(cateId)), name) << cateId;
    // This lookup falls back to the first entry, whereas before anything was loaded it gave null.
    EXPECT_EQ(nameOf(Smart::getSmartCateBySubCateId("78")), "Tech");
    // The order of the child ids counts, while a dash and a comma serve equally well between them.
    EXPECT_FALSE(Smart::getSmartCateByFullCateQueryId("34-12"));
    EXPECT_FALSE(Smart::getSmartCateByFullCateQueryId(""));

    const Ref<XSmartCate> tech = Smart::getSmartCateByFullCateQueryId("12-34");
    ASSERT_TRUE(tech);
    EXPECT_EQ(nameOf(Smart::getSmartCateByFullCateQueryId("12,34")), "Tech");
    EXPECT_TRUE(tech->imgUrl.endsWith("/thumb/grid/a/b.jpg"));
    EXPECT_EQ(tech->childs[0]->imgUrl, "");
    EXPECT_TRUE(tech->childs[0]->childs[0]->imgUrl.endsWith("/thumb/grid/y"));
}

TEST_F(SmartCategories, ANewVersionIsFetchedOnceForEachLanguage) {
    Smart::initSmartCatesJson(Smart::shippedVersion, "en-GB");
    shop.hold(updatePath);
    GlobalQueue::post([] { Smart::initSmartCatesJson("v2&x=../y", "en-GB"); });
    settle();
    EXPECT_EQ(firstName(), "Tech");
    shop.release(updatePath);
    settle();
    EXPECT_EQ(firstName(), "Fresh");
    EXPECT_EQ(shop.requests(updatePath).last().param("v"), "v2&x=../y");
    // The same version in capitals must not be fetched again; the count at the end would show it.
    Smart::initSmartCatesJson("V2&X=../Y", "en-GB");

    // The shipped German set is there at once. Even with an empty version the update fetched for
    // English is now asked for in German too.
    Smart::initSmartCatesJson("", "de-DE");
    EXPECT_EQ(firstName(), "Technik");
    settle();
    EXPECT_EQ(shop.requests(updatePath).last().param("lang"), "de-DE");

    restart();
    Smart::initSmartCatesJson("v2&x=../y", "en-GB");
    EXPECT_EQ(firstName(), "Fresh");
    settle();
    EXPECT_EQ(shop.requests(updatePath).count(), 2);
}

TEST_F(SmartCategories, AFailedUpdateKeepsTheShippedSetAndIsAskedForAgain) {
    shop.fail(updatePath, 503);
    for (int attempt = 1; attempt <= 2; ++attempt) {
        Smart::initSmartCatesJson("v2", "en-GB");
        settle();
        EXPECT_EQ(firstName(), "Tech");
        EXPECT_EQ(reportedErrors().count("getCatTree json error"), attempt);
    }
    // A reply that succeeds but lists nothing must not replace the shipped set either.
    shop.reply(updatePath, {{"code", "00"}, {"result", Json::list()}});
    Smart::initSmartCatesJson("v2", "en-GB");
    settle();
    EXPECT_EQ(firstName(), "Tech");
}

TEST_F(SmartCategories, ALateUpdateDoesNotBringBackTheFormerLanguage) {
    Smart::initSmartCatesJson("v2", "en-GB");
    // There is no settle() before this call, so the English update is still under way; its "Fresh"
    // would show if it were taken.
    Smart::initSmartCatesJson("", "de-DE");
    settle();
    EXPECT_EQ(firstName(), "Technik");
}

TEST_F(SmartCategories, AnUnknownLanguageIsIgnoredAndAMissingFileIsReadAgain) {
    Resources::hide("Cate-en-GB.json");
    Smart::initSmartCatesJson("", "en-GB");
    EXPECT_FALSE(Smart::getSmartCateBySubCateId("12"));
    shipFiles();
    // The failed read must not be remembered as an empty set, so the same call now finds the file.
    Smart::initSmartCatesJson("", "en-GB");
    Smart::initSmartCatesJson("v2", "../xx");
    settle();
    EXPECT_EQ(firstName(), "Tech");
    EXPECT_EQ(shop.requests(updatePath).count(), 0);
}

using ShippedCategories = CatalogTest;

TEST_F(ShippedCategories, InEveryLanguageEachSmartEntryIsACategoryOfTheTree) {
    for (const QString& language : LanguageHandler::getLanguageKeys()) {
        SCOPED_TRACE(qPrintable(language));
        ASSERT_TRUE(CateHandler::initLangCateByKey(language));
        Smart::initSmartCatesJson(Smart::shippedVersion, language);
        ASSERT_FALSE(Smart::getRootSmartCates().isEmpty());
        for (const Ref<XSmartCate>& top : Smart::getRootSmartCates())
            for (const Ref<XSmartCate>& child : top->childs)
                EXPECT_EQ(nameOf(Smart::getSmartCateBySubCateIdCanReturnNull(child->cateId)), top->name);
    }
    ASSERT_GT(CateHandler::cateImgs().count(), 0);
    for (const QString& cateId : CateHandler::cateImgs().keys()) EXPECT_TRUE(CateHandler::getCate(cateId));
}

TEST_F(ShippedCategories, TheDemoShopAnswersAnUpdate) {
    CateHandler::initLangCateByKey("de-DE");
    Smart::initSmartCatesJson("20170301.0900", "de-DE");
    const Ref<XSmartCate> shipped = Smart::getRootSmartCates().value(0);
    settle();
    // Both sets begin with the same name, so the update shows by the old object being gone from
    // the roots.
    EXPECT_FALSE(Smart::getRootSmartCates().contains(shipped));
    EXPECT_EQ(firstName(), shipped->name);
}

}  // namespace
