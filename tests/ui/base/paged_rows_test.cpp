/*
 * Drives a PagedTable on an open screen and checks which pages it requests, which rows stay, and
 * when the signs of waiting, the empty view and the reload button show. The request callback from
 * SetUp stores page numbers and finish callbacks; bring(), refuse() and answer() then play the
 * shop's reply to one of them. Rows carry one-letter ids, which shown() reads back from the screen
 * as a string.
 */
#include "app/core/kq_language.h"
#include "tests/support/app_test.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_table.h"

namespace {

using Wait = PagedRows::Wait;

// The shop is answered for by hand, and like its cache also after a cancel.
class PagedTables : public AppTest {
protected:
    void SetUp() override {
        AppTest::SetUp();
        const auto screen = app.open<KelbViewController>();
        const auto request = [this](int page, const KQCloud::Finish& finish) {
            pages.append(page);
            finishes.append(finish);
            return make<CloudFuture>();
        };
        const auto table = make<PagedTable>(screen->containerView()->bounds(), *screen, request);
        table->setIdentifier("List");
        table->setCell<Cell>([](Cell& cell, const Ref<Record>& row) { cell.textLabel()->setText(idOf(row->json)); });
        table->idOf = &idOf;
        table->enablePull();
        // The container view keeps the table, so this plain pointer is good for as long as the
        // screen is.
        list = screen->containerView()->addSubview(table).get();
    }

    static QString idOf(const Json& row) { return row["id"].toText(); }
    // One row for each letter.
    static Json rowsOf(const QString& letters) {
        Json rows = Json::list();
        for (const QChar letter : letters) rows.append({{"id", QString(letter)}});
        return rows;
    }
    // fromLast counts back from the newest request: with six of them, 0 answers the sixth and 2
    // the fourth. The callback is copied first because handling a reply may start another request
    // and so grow finishes.
    void answer(const Json& reply, int fromLast = 0) {
        KQCloud::Finish(finishes.at(finishes.size() - 1 - fromLast))(reply);
        clock.advance(1);
    }
    void bring(const QString& letters, int fromLast = 0) { answer(success(rowsOf(letters)), fromLast); }
    void refuse() { answer({{"code", "01"}, {"result", "Not now"}}); }

    QString shown() {
        app.settle();
        QString letters;
        // Labels longer than one character and single digits are passed over, so ids in these
        // tests have to be single letters.
        for (const QString& text : app.texts())
            if (text.size() == 1 && text[0].isLetter()) letters += text;
        return letters;
    }
    bool showsEmpty() { return app.sees(KQLanguage::get("NO.DATA")); }
    bool isWaiting() {
        return app.find("PageLoading") || app.find("ProgressOverlay") || EndlessScroll::of(list)->isLoading() ||
               PullToRefresh::of(list)->isLoading();
    }

    PagedTable* list = nullptr;
    QList<int> pages;
    QList<KQCloud::Finish> finishes;
};

TEST_F(PagedTables, PagesAddUpWithoutRepeatsAndAFailedOneIsAskedForAgain) {
    list->loadFirstPage();
    // The second "a" repeats an id that is already there, so this page adds two rows. The same
    // goes for the "b" in the reply to page 2.
    bring("aba");
    app.scrollToEnd("List");
    refuse();
    EXPECT_FALSE(isWaiting());
    app.scrollToEnd("List");
    bring("bc");
    app.scrollToEnd("List");
    bring("");
    // Page 3 came back empty while this was off, so it counts as loaded and page 4 is next. With
    // it on, the empty reply for page 4 leaves that page to be asked for again.
    list->asksEmptyPageAgain = true;
    for (const char* letters : {"", "d"}) {
        app.scrollToEnd("List");
        bring(letters);
    }
    EXPECT_EQ(shown(), "abcd");
    EXPECT_EQ(pages, QList<int>({1, 2, 2, 3, 4, 4}));
}

TEST_F(PagedTables, AFailedRefreshKeepsTheRowsButAFailedNewQuestionDoesNot) {
    list->loadFirstPage();
    bring("a");
    list->loadNextPage();
    bring("b");
    app.pull("List");
    refuse();
    EXPECT_TRUE(app.sees("Not now"));
    EXPECT_EQ(shown(), "ab");
    list->loadNextPage();
    EXPECT_EQ(pages.last(), 3);

    list->loadFirstPage();
    app.pull("List");
    // Requests four (page 3) and five (page 1) have been overtaken by the pull, which is the
    // sixth, so x and y are both dropped.
    bring("x", 2);
    bring("y", 1);
    EXPECT_EQ(shown(), "ab");
    // This answers the pull, but the loadFirstPage before it never got its rows. The failure
    // therefore counts for the new question and clears the old rows, unlike the refused pull
    // further up.
    refuse();
    EXPECT_EQ(shown(), "");
    EXPECT_TRUE(app.sees(KQLanguage::get("RELOAD")));

    // The second call finds the first one's request under way and asks nothing, and neither does
    // the call after the rows have come.
    for (int time = 0; time < 2; ++time) list->ensureFirstPage();
    bring("c");
    list->ensureFirstPage();
    EXPECT_EQ(pages, QList<int>({1, 2, 1, 3, 1, 1, 1}));
    EXPECT_EQ(shown(), "c");
}

TEST_F(PagedTables, AFailedFirstPageSaysSoAndIsTriedAgain) {
    const QString reload = KQLanguage::get("RELOAD");
    list->loadFirstPage();
    refuse();
    EXPECT_TRUE(app.sees("Not now"));
    EXPECT_FALSE(showsEmpty());

    app.tap(reload);
    // This reply has no text from the shop, so the general message stands in where "Not now" was
    // shown before.
    answer(KQCloud::errorHttpJson());
    EXPECT_TRUE(app.sees(KQLanguage::get("MSG.DATA.LOADFAIL")));
    app.tap(reload);
    EXPECT_TRUE(isWaiting());
    EXPECT_FALSE(app.sees(reload));
    answer(KQCloud::errorHttpJson());
    app.pull("List");
    answer(KQCloud::errorHttpJson());
    EXPECT_TRUE(app.sees(reload));
    app.pull("List");
    bring("");
    EXPECT_FALSE(app.sees(reload));
    EXPECT_TRUE(showsEmpty());

    app.pull("List");
    answer(KQCloud::errorHttpJson());
    EXPECT_TRUE(showsEmpty()) << "it has been loaded, and was empty";
    EXPECT_EQ(pages.size(), 6);
}

TEST_F(PagedTables, AFailureBelowALongHeaderCanBeScrolledTo) {
    list->setHeaderView(make<View>(QRectF(0, 0, 375, 560)));
    list->loadFirstPage();
    refuse();
    app.tap(KQLanguage::get("RELOAD"));
    bring("a");
    // The second request shows that the tap got through to the button beneath 560 points of
    // header.
    EXPECT_EQ(pages.size(), 2);
}

TEST_F(PagedTables, EachSignOfWaitingLastsUntilTheReplyAndHidesTheEmptyView) {
    for (const Wait wait : {Wait::PageLoading, Wait::Hud, Wait::Pull, Wait::Footer}) {
        list->loadFirstPage(wait);
        clock.advance(1);
        EXPECT_TRUE(isWaiting()) << int(wait);
        EXPECT_FALSE(showsEmpty()) << int(wait);
        // A start with the default sign takes over before any reply, so the earlier sign must go
        // as well when the newer request is answered. Two requests in four rounds give the 8
        // below.
        list->loadFirstPage();
        bring("");
        EXPECT_FALSE(isWaiting()) << int(wait);
        EXPECT_TRUE(showsEmpty()) << int(wait);
    }
    EXPECT_EQ(pages.size(), 8);
}

TEST_F(PagedTables, ALatePageDoesNotUndoWhatChangedMeanwhile) {
    list->loadFirstPage();
    list->putFirst({{"id", "n"}});
    list->removeRowWithId("b");
    // The reply still holds b, which was removed after the request, and n, which was put in by
    // hand. b stays away and n is not doubled, hence "na".
    bring("abn");
    EXPECT_EQ(shown(), "na");
}

TEST_F(PagedTables, RowsThatMoveUpAPageForARemovedOneAreAskedForToo) {
    list->loadFirstPage();
    for (const char* letters : {"abc", "def"}) {
        bring(letters);
        list->loadNextPage();
    }
    // The third page is on its way, and comes without the row that has just moved onto the second.
    list->removeRowWithId("b");
    // Without b the shop's pages are acd, efg and hi, so g has moved from page 3 to page 2 and the
    // first "hi" lacks it. Pages 2 and 3 are asked for again; known rows are skipped, which is why
    // g ends up behind i.
    for (const char* letters : {"hi", "efg", "hi"}) {
        bring(letters);
        list->loadNextPage();
    }
    EXPECT_EQ(shown(), "acdefhig");
    EXPECT_EQ(pages, QList<int>({1, 2, 3, 2, 3, 4}));

    bring("");
    list->removeRowWithId("d");
    list->loadNextPage();
    EXPECT_EQ(pages.last(), 4);
}

TEST_F(PagedTables, ASectionGoesWithItsLastRowAndTheEmptyViewFollows) {
    list->hasSections = true;
    list->rowsOf = [](const Json& reply) { return reply["groups"]; };
    list->useNoDatasView();
    QString tapped;
    list->onSelect = [&](const Ref<Record>& row) { tapped = idOf(row->json); };
    list->loadFirstPage();
    // The empty second group makes no section: with c from the next page there are two, not three.
    answer(success().set("groups", Json::list({rowsOf("ab"), rowsOf("")})));
    list->loadNextPage();
    answer(success().set("groups", Json::list({rowsOf("c")})));
    app.tap("c");
    EXPECT_EQ(tapped, "c");

    const struct {
        const char* left;
        int sections;
    } steps[] = {{"bc", 2}, {"c", 1}, {"", 0}};
    for (const auto& [left, sections] : steps) {
        EXPECT_FALSE(showsEmpty());
        // This takes a, then b, then c. When b goes its section goes too, so c moves up to section
        // 0 and the same path still fits.
        list->removeRowAt({0, 0});
        clock.advance(2);
        EXPECT_EQ(shown(), left);
        EXPECT_EQ(list->sectionCount(), sections);
    }
    EXPECT_TRUE(showsEmpty());
    list->loadNextPage();
    answer(success().set("groups", Json::list({rowsOf("d")})));
    EXPECT_FALSE(showsEmpty());
}

}  // namespace
