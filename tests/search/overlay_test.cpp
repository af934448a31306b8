/*
 * Follows the search overlay from an opened field to its outcome: a product list, a single
 * product, a category, a brand or a screen opened by command. Tests script the hot words and
 * suggestions, open the overlay through the shared fixture, type, and read the result with
 * listedKeyword(), openedProduct() or history(). Time matters, because suggestions are requested
 * after a pause in typing. So does state that outlasts one opening, namely the last keyword, the
 * history and the suggestions kept per language. Calling show() on an open overlay closes it, so
 * tests cancel or search before they show it again.
 */
#include <QApplication>
#include <QInputMethodEvent>
#include <QWidget>

#include "app/core/app_session.h"
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "app/store/cache_handler.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/cate_node.h"
#include "demo/reply.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "search/brands/brand_prods_view_controller.h"
#include "search/overlay/search_matches.h"
#include "search/string_tag_search_view_controller.h"
#include "tests/search/search_test.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/text/text_field.h"
#include "toolkit/window/phone_screen.h"
#include "ui/drawer/drawer_controller.h"
#include "user/language/language_handler.h"

namespace {

constexpr auto field = "Search.field";
constexpr auto hotWords = "/index.php?com=search&t=getHotkeywords";
const QString suggestions = "/cdn.html?com=search&t=getSearchKeyword";

class SearchOverlay : public SearchTest {
protected:
    void SetUp() override { start(); }

    static QStringList history() { return IContext::getCtx()->cacheHandler->get("searchHistory").toTexts(); }

    QString openedProduct() {
        // A progress overlay left on screen counts as a failure even if the right product opened.
        EXPECT_FALSE(app.find("ProgressOverlay"));
        const auto page = app.top<ProdDetailNewViewController>();
        // Exactly two screens means the product lies directly over the home. The text in brackets
        // matches no id, so a wrong screen fails the comparison with a readable message.
        return page && stack()->screens().size() == 2 ? page->getProdId() : "(no single product)";
    }
};

TEST_F(SearchOverlay, ASuggestionLeadsToProductsAndIsRemembered) {
    app.tap("StickBarSearch");
    app.type(field, "kett");
    clock.advance(0.2);
    app.tap("Retro Electric Kettle 1.7 L");
    EXPECT_EQ(listedKeyword(), "Retro Electric Kettle 1.7 L");
    EXPECT_TRUE(app.seesPart("Retro Electric Kettle 1.7 L – "));

    // Nothing is typed after the restart, so the tapped text has to come from the history kept
    // across runs.
    start();
    app.tap("StickBarSearch");
    app.tap("Retro Electric Kettle 1.7 L");
    EXPECT_EQ(listedKeyword(), "Retro Electric Kettle 1.7 L");
}

TEST_F(SearchOverlay, TypingReplacesTheWordOfTheLastSearch) {
    search("lamp");
    stack()->popToRoot(false);
    app.settle();
    app.tap("StickBarSearch");
    // Typing goes straight to the input that has the focus, without touching the field first. The
    // old word must give way: "mug", not "lampmug".
    TextInput::current()->type("mug");
    TextInput::current()->pressReturn();
    EXPECT_EQ(listedKeyword(), "mug");
}

TEST_F(SearchOverlay, SuggestionsAreAskedForOnceAfterAPause) {
    openOverlay();
    app.type(field, "la");
    // Each key starts the wait afresh: 0.15 seconds after "la" and another 0.15 after "m" send
    // nothing, while 0.06 more makes 0.21 since the last key and sends one request.
    clock.advance(0.15);
    app.type(field, "m");
    clock.advance(0.15);
    EXPECT_EQ(shop.requests(suggestions).count(), 0);
    clock.advance(0.06);
    EXPECT_TRUE(app.sees("Suggestions"));

    // A letter typed and deleted again plus a space leaves "lam ", which counts as the same text
    // once trimmed, so no second request goes out.
    app.type(field, "p\b ");
    clock.advance(1);
    ASSERT_EQ(shop.requests(suggestions).count(), 1);
    EXPECT_EQ(shop.requests(suggestions).last().param("keyword"), "lam");
    // Four deletions clear the three letters and the space, and an empty field shows the history
    // instead of suggestions.
    app.type(field, "\b\b\b\b");
    EXPECT_TRUE(app.sees("Search history"));

    // The answer for "lam" is still kept, so the suggestions return without another request.
    app.type(field, "lam");
    clock.advance(0.2);
    EXPECT_TRUE(app.sees("Suggestions"));
    EXPECT_EQ(shop.requests(suggestions).count(), 1);

    // Return comes before the pause is over and must call off the request still waiting for
    // "lamp".
    app.type(field, "p\n");
    clock.advance(1);
    EXPECT_EQ(listedKeyword(), "lamp");
    EXPECT_EQ(shop.requests(suggestions).count(), 1) << "asked for a search that has begun";
}

TEST_F(SearchOverlay, AReplyForAnOlderTextIsDroppedAndAFailedOneEmptiesTheList) {
    // The 7 is not a text and has to be skipped without spoiling the entry before it.
    shop.reply(suggestions, success(Json::list({"first answer", 7})));
    openOverlay();
    app.type(field, "机　赤");
    clock.advance(0.2);
    EXPECT_TRUE(app.sees("first answer"));
    EXPECT_FALSE(app.sees("7"));

    shop.reply(suggestions, success(Json::list({"late answer"})));
    shop.hold(suggestions);
    // The request for the text ending in "b" is under way when "c" changes the field, so its
    // answer, released afterwards, belongs to an older text.
    app.type(field, "b");
    clock.advance(0.2);
    app.type(field, "c");
    shop.release(suggestions);
    EXPECT_FALSE(app.sees("late answer"));

    shop.fail(suggestions, 503);
    clock.advance(0.2);
    EXPECT_TRUE(app.sees("Suggestions"));
    EXPECT_FALSE(app.sees("first answer"));

    shop.reply(suggestions, success(Json::list({"second try"})));
    // Adding and deleting a letter returns to the text whose request failed. It must be asked for
    // again, so a failure may not be kept as an empty answer.
    app.type(field, "d");
    app.type(field, "\b");
    clock.advance(0.2);
    EXPECT_TRUE(app.sees("second try"));
}

TEST_F(SearchOverlay, HotWordsAreBuiltInUntilTheShopNamesSome) {
    // A refused request leaves the built-in words in place, here "Action camera"; a good reply
    // later replaces them.
    shop.reply(hotWords, refusal("No"));
    openOverlay();
    EXPECT_TRUE(app.sees("Action camera"));
    app.tap("Search.cancel");

    shop.reply(hotWords, success(Json::list({"mug", "teapot"})));
    overlay()->setLastKeyWord("cup");
    overlay()->show();
    EXPECT_FALSE(app.sees("Action camera"));
    // The last keyword goes along with the request for hot words and also fills the field.
    EXPECT_EQ(shop.requests(hotWords).last().param("keywords"), "cup");
    EXPECT_EQ(app.find<TextField>(field)->text(), "cup");
    app.tap("mug");
    EXPECT_EQ(listedKeyword(), "mug");
}

TEST_F(SearchOverlay, ClosedItLeavesTouchesAndTheDrawerToTheScreenBelow) {
    openOverlay();
    EXPECT_EQ(stack()->drawerController()->openDrawerGestureModeMask(), 0);
    // A second show() closes the open overlay, which gives the drawer gesture back, mask 0 to 4,
    // and takes the focus from the field.
    overlay()->show();
    EXPECT_EQ(stack()->drawerController()->openDrawerGestureModeMask(), 4);
    EXPECT_FALSE(TextInput::current());

    app.tap("StickBarSearch");
    app.drag("Search.panel", {0, -60});
    EXPECT_FALSE(TextInput::current());
    // Return on an empty field closes the overlay and starts no search, so the home remains the
    // one screen.
    app.type(field, "\n");
    EXPECT_FALSE(overlay()->isSearchActive());
    EXPECT_EQ(stack()->screens().size(), 1);
}

TEST_F(SearchOverlay, TheHistoryKeepsElevenDifferentTextsUntilItIsCleared) {
    // There are 13 different texts, as "l" and "L" count apart. The limit of eleven pushes out "a"
    // and "b", and the repeated "e" moves to the front instead of appearing twice.
    for (const QString& word : QString("a b c d e f g h i j k l L e").split(' '))
        Notifications::post(Notify::searchKeyAdd, word);
    EXPECT_EQ(history().join(' '), "e L l k j i h g f d c");

    openOverlay();
    app.tap("Clear search history");
    EXPECT_EQ(history(), QStringList());
    EXPECT_TRUE(app.sees("Search history"));
    EXPECT_FALSE(app.find("Clear search history"));
}

TEST_F(SearchOverlay, ASlowFingerReachesAWordWhileAnInputMethodComposes) {
    Notifications::post(Notify::searchKeyAdd, QString("lamp"));
    openOverlay();
    QInputMethodEvent composing("か", {});
    // The event goes to the native widget that has the focus, as from a real input method. The
    // press must reach the word although the composition is unfinished and lasts 0.6 seconds.
    QApplication::sendEvent(PhoneScreen::native()->focusWidget(), &composing);
    app.longPress("lamp", 0.6);
    EXPECT_EQ(listedKeyword(), "lamp");
}

TEST_F(SearchOverlay, WhatNoPrefixFindsIsSearchedAsAKeywordOnce) {
    // Outer spaces are cut, but percent signs and plus signs stay as typed. Three digits after a
    // prefix are too few for a product. An unknown "ID555555" is searched by its bare number,
    // while an unknown "*777777" or "sku777777" keeps its prefix.
    const std::pair<QString, QString> cases[] = {{" 50% off ", "50% off"},   {"a%41+b", "a%41+b"},
                                                 {"id100", "id100"},         {"idea", "idea"},
                                                 {"ID555555", "555555"},     {"*0", "*0"},
                                                 {"*777777", "*777777"},     {"sku100", "sku100"},
                                                 {"sku777777", "sku777777"}, {"SKU00101", "SKU00101"}};
    for (const auto& [typed, keyword] : cases) {
        const qsizetype before = history().size();
        search(typed);
        EXPECT_EQ(listedKeyword(), keyword);
        EXPECT_FALSE(app.find("ProgressOverlay"));
        EXPECT_EQ(history().value(0), keyword);
        // Growth by one shows that a search is recorded once. This works because the ten keywords
        // differ and stay below the eleven the history holds; a longer table would reach that
        // limit.
        EXPECT_EQ(history().size(), before + 1);
    }
}

TEST_F(SearchOverlay, PrefixesOpenProductsAndCategories) {
    // Prefixes work in either case, and the zeros before 1009 are dropped in the next search.
    search("Id1004");
    EXPECT_EQ(openedProduct(), "1004");
    search("sku001009");
    EXPECT_EQ(openedProduct(), "1009");
    search("*1729");
    ASSERT_TRUE(app.top<CategoryProdsViewController>());
    EXPECT_EQ(app.top<CategoryProdsViewController>()->currentQueryCateId(), "1729");
    // Product searches are remembered as typed, the newest first, while the jump to a category
    // leaves no entry.
    EXPECT_EQ(history(), QStringList({"sku001009", "Id1004"}));
}

TEST_F(SearchOverlay, OnlyTypedTextRunsACommand) {
    shop.reply(hotWords, success(Json::list({"#brand"})));
    openOverlay();
    app.tap("#brand");
    EXPECT_EQ(listedKeyword(), "#brand");

    // By now the shop's word also fills the field and stands in the history.
    shop.reply(hotWords, success(Json::list({"mug"})));
    stack()->popToRoot(false);
    // Unlike openOverlay(), this keeps the last keyword, so Return sends a "#brand" that nobody
    // typed, and it must stay an ordinary search.
    overlay()->show();
    app.pressReturn();
    EXPECT_EQ(listedKeyword(), "#brand");
    openOverlay();
    clock.advance(1);
    app.tap("#brand");
    EXPECT_EQ(listedKeyword(), "#brand");

    // Here the same text is typed by hand, and now it opens the brand screen.
    search("#brand");
    EXPECT_EQ(app.top()->className(), "BrandListViewController");
}

TEST_F(SearchOverlay, OpenedFromAListItChangesThatList) {
    search("lamp");
    const auto list = app.top<CategoryProdsViewController>();
    app.tap("TopSearchBar");
    // Typing through the field's name adds to the word already there, giving "lamp 5%25"; the
    // percent sequence must arrive undecoded.
    app.type(field, " 5%25\n");
    EXPECT_EQ(listedKeyword(), "lamp 5%25");

    overlay()->setLastKeyWord("4011");
    // Opened this way, the overlay hands the category to the list underneath: the same screen
    // stays on top and takes on id 4011.
    overlay()->showButSearchNotJump();
    app.tap("Search.cate.4011");
    EXPECT_EQ(app.top(), list);
    EXPECT_EQ(list->currentQueryCateId(), "4011");

    overlay()->show();
    app.pressReturn();
    // After a plain show(), a search opens a further list: home, first list, new list.
    EXPECT_EQ(stack()->screens().size(), 3);
}

TEST_F(SearchOverlay, TwoLettersMatchCategoriesAndBrands) {
    EXPECT_TRUE(SearchMatches::of("e").categories.isEmpty());
    // The name search itself finds 21 categories for "e"; the minimum of two letters is kept by
    // of().
    EXPECT_EQ(SearchMatches::getNameMatchCates("e").size(), 21);
    CateHandler::initDisabledCateFromIndexData({{"disableCates", Json::list({"4011"})}});
    EXPECT_TRUE(SearchMatches::of("4011").categories.isEmpty());

    // A brand with id 0 and an empty link may be matched, but tapping it must open nothing. "NIMB"
    // also shows that case is ignored.
    IContext::getCtx()->session->brands.append({{"brand_id", "0"}, {"name", "Nimble offers"}, {"link", ""}});
    overlay()->setLastKeyWord("NIMB");
    overlay()->show();
    app.tap("Search.brand.0");
    EXPECT_EQ(stack()->screens().size(), 1);
    overlay()->show();
    app.tap("Search.brand.2");
    ASSERT_TRUE(app.top<BrandProdsViewController>());
    EXPECT_EQ(shop.requests("cate", "getBrandInfo").last().param("bid"), "2");
}

TEST_F(SearchOverlay, CategoriesWithoutAPictureLeaveNoEmptyRow) {
    const auto titleWith = [&](const QString& text) {
        overlay()->setLastKeyWord(text);
        overlay()->show();
        const double y = app.find("Search history")->absY();
        // The overlay has to be closed here, or the show() of the next call would close it instead
        // of opening it.
        app.tap("Search.cancel");
        return y;
    };
    // This makes sure that a category does match; without it, equal heights below would prove
    // nothing.
    ASSERT_EQ(SearchMatches::getNameMatchCates("spare parts").size(), 1);
    EXPECT_EQ(titleWith("spare parts"), titleWith("nothing at all"));
}

TEST_F(SearchOverlay, AChangeOfLanguageBuildsItAnew) {
    openOverlay();
    app.type(field, "mu");
    // The weak reference turns null when the old field is destroyed, which proves that the overlay
    // was rebuilt and not just translated.
    const Weak<View> former = app.find(field);
    Notifications::post(Notify::languageChange);
    clock.advance(1);
    EXPECT_FALSE(former);
    app.tap("StickBarSearch");
    EXPECT_TRUE(app.sees("Search history"));
}

TEST_F(SearchOverlay, KeptSuggestionsServeOnlyTheirOwnLanguage) {
    const auto suggests = [&](const QString& language, const QString& answer, const QString& shown) {
        shop.reply(suggestions, success(Json::list({answer})));
        LanguageHandler::setLanguageKey(language);
        openOverlay();
        app.type(field, "mu");
        clock.advance(1);
        EXPECT_TRUE(app.sees(shown));
        app.tap("Search.cancel");
    };
    suggests("en-GB", "music box", "music box");
    suggests("de-DE", "Musikdose", "Musikdose");
    // Back in the first language, the kept answer is shown although the shop would now reply
    // differently.
    suggests("en-GB", "not asked for", "music box");
}

TEST_F(SearchOverlay, WhatTheDemoProposesFindsProducts) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR", "tr-TR"}) {
        LanguageHandler::setLanguageKey(language);
        QStringList words = KQCloud::get(hotWords).rows().toTexts();
        ASSERT_FALSE(words.isEmpty());
        words += KQCloud::get(suggestions, Json{{"keyword", words.first()}}).rows().toTexts();
        for (const QString& word : words) {
            // The shop is asked directly, without a screen, so that each hot word and the
            // suggestions for the first one are proved to find a product in that language.
            const Json found = KQCloud::get("/cdn.html?com=search&t=getSearchData", Json{{"keyword", word}});
            EXPECT_GT(found.rows().count(), 0) << word.toStdString();
        }
    }
}

TEST_F(SearchOverlay, ItTurnsWithAPadOpenOrClosed) {
    startPad();
    openOverlay();
    app.type(field, "ar");
    turn(true);
    app.keepPicture("pad-overlay");
    // The panel starts below a 64 high bar: 768 - 64 = 704 lying down, 1024 - 64 = 960 upright.
    // The typed text must survive the turn.
    EXPECT_EQ(app.find("Search.panel")->frame(), QRectF(0, 64, 1024, 704));
    EXPECT_EQ(app.find<TextField>(field)->text(), "ar");

    app.tap("Search.cancel");
    // The turn happens while the overlay is closed; it must stay closed and still fit the new size
    // when opened.
    turn(false);
    EXPECT_FALSE(overlay()->isSearchActive());
    openOverlay();
    EXPECT_EQ(app.find("Search.panel")->frame(), QRectF(0, 64, 768, 960));
}

TEST_F(SearchOverlay, TheWordPickerSearchesInTheOrderOfTheName) {
    // Signs, brackets and slashes separate words; "FOR", "and" and the lone 2 are left out.
    // "mouse" stays beside "Mouse" because case counts, but the second "Mouse" is a repeat.
    EXPECT_EQ(StringTagSearchViewController::wordsOf("Wireless Mouse FOR PC/Laptop [2 Pack]™, mouse and Mouse🔎"),
              QStringList({"Wireless", "Mouse", "PC", "Laptop", "Pack", "mouse"}));

    const auto picker = make<StringTagSearchViewController>("100%25 Cotton Polo Shirt");
    make<FormSheet>(picker, QSizeF(335, picker->getTotalHeight()))->open(false);
    // With no word picked, this tap must do nothing; the single history entry at the end confirms
    // it.
    app.tap("WordPicker.search");
    // The second tap on "Polo" takes it back. The rest is joined in the order of the name, not of
    // the taps.
    for (const char* chip : {"Shirt", "Polo", "100%25", "Polo"}) app.tap(chip);
    app.tap("WordPicker.search");
    clock.advance(1);
    EXPECT_EQ(listedKeyword(), "100%25 Shirt");
    EXPECT_EQ(history(), QStringList{"100%25 Shirt"});
    app.tap("TopSearchBar");
    EXPECT_EQ(app.find(field)->shownText(), "100%25 Shirt");
}

TEST_F(SearchOverlay, TextsFitInEveryDirection) {
    for (const auto& [language, text] : {std::pair("en-GB", "ar"), {"de-DE", "ar"}, {"ar-AR", "سا"}}) {
        start(language);
        // An entry in the history gives the first picture something to show before text is typed.
        Notifications::post(Notify::searchKeyAdd, QString("desk lamp"));
        openOverlay();
        app.keepPicture(QString("history-") + language);
        EXPECT_EQ(cutOffTexts(), QStringList()) << language;
        app.type(field, text);
        clock.advance(1);
        app.keepPicture(QString("suggestions-") + language);

        const auto picker = make<StringTagSearchViewController>("Aerolark X4 Foldable GPS Drone with 4K Camera");
        make<FormSheet>(picker, QSizeF(335, picker->getTotalHeight()))->open(false);
        app.tap("Drone");
        app.keepPicture(QString("picker-") + language);
    }
}

}  // namespace
