/*
 * Tests how reviews are read: on the product page, on the page with three tabs and on the board
 * with pages to swipe. Most tests set replies or records in the demo shop, open a screen, act as a
 * customer would and then compare what is shown with the requests the shop received. A request
 * that is held or made to fail shows what happens when answers come late or not at all. ReviewRow
 * and BoardDrag are also tested directly, without a screen around them.
 */
#include "demo/records/catalog.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "reviews/board/board_drag.h"
#include "reviews/board/prod_new_review_view_controller.h"
#include "reviews/prod_reviews_view_controller.h"
#include "reviews/rows/review_row.h"
#include "tests/reviews/reviews_test.h"
#include "tests/support/logged_events.h"
#include "toolkit/media/photo_browser.h"
#include "toolkit/pictures/image_view.h"
#include "ui/base/paged_table.h"
#include "user/kq_user.h"

namespace {

constexpr auto allReviews = "/index.php?com=detail&t=getReviewsNew&filter=0";
constexpr auto photoReviews = "/index.php?com=detail&t=getReviewsNew&filter=1";
constexpr auto voteReview = "/index.php?com=detail&t=voteReview";
constexpr auto staticPart = "/cdn.html?com=detail&t=getDetailCDN";

const QString longText = QString("It does what it should, and then some more. ").repeated(8).trimmed();

// The given fields win over these defaults: with {{"bad", 1e308}} the 8 is replaced and good stays
// at 3.
Json review(const Json& fields) {
    return Json{{"reviews_id", "77"}, {"customers_name", "ann@mail.example"}, {"good", 3}, {"bad", 8}}.merge(fields);
}

// Numbers start at 0, so the fifth photo is small4.jpg with large4.jpg as its large size.
Json photos(int count) {
    Json images = Json::list();
    for (int number = 0; number < count; ++number)
        images.append({{"image_url", format("http://img.shop.example/small%i.jpg", number)},
                       {"large_image_url", format("http://img.shop.example/large%i.jpg", number)}});
    return images;
}

class ReviewReading : public ReviewsTest {
protected:
    // Replaces what the demo shop has for the product, which must be in its catalog. The texts are
    // numbered from 0 in the order of the list, so the row at index 10 has to read "No. 10".
    void giveReviews(int count, const QString& productId = "1001") {
        shop.withState<DemoCatalog>([&](DemoCatalog& catalog) {
            QList<DemoReview>& reviews = catalog.find(productId)->reviews;
            reviews.clear();
            for (int number = 0; number < count; ++number) reviews.append({"Ann", "DE", 5, format("No. %i", number)});
        });
    }

    void openReviews() { open(make<ProdReviewsViewController>("1001")); }
    void openProduct() { open(make<ProdDetailNewViewController>("1001")); }
    Ref<PagedTable> list(int tab) { return app.find<PagedTable>(format("ReviewsList%i", tab)); }
    // Relies on the order in which a vote button is built: its icon is the first subview and its
    // count the last.
    QString countOn(const char* button) { return app.find(button)->subviews().last()->shownText(); }
    QString iconOn(const char* button) { return app.find(button)->subviews().first()->contents().name(); }
};

TEST_F(ReviewReading, ACustomerFindsAProductReadsItsReviewsAndVotes) {
    startAsCustomer();
    app.scrollToEnd("MainCollectionView");
    tapAndWait("StickBarSearch");
    // The line break at the end acts as the return key and starts the search.
    app.type("Search.field", "sonvale h7\n");
    clock.advance(1);
    tapAndWait("Sonvale H7 Wireless Over-Ear Headphones with Active Noise Cancelling");
    ASSERT_TRUE(app.top<ProdDetailNewViewController>());
    EXPECT_TRUE(app.sees("US$51.99"));

    tapAndWait(format(text("REVIEWS.COUNT"), 4));
    ASSERT_TRUE(app.top<ProdReviewsViewController>());
    EXPECT_EQ(loggedEvents("Customer_Reviews").size(), 1);
    EXPECT_EQ(shop.requests(allReviews).last().param("page_size"), "10");
    EXPECT_TRUE(app.sees("Exactly as pictured, and it arrived four days early."));
    EXPECT_EQ(countOn("VoteGood"), "(5)");

    const int score = IContext::getCtx()->user->userValues;
    app.tap("VoteGood");
    EXPECT_TRUE(app.sees("Thank you for your vote!"));
    EXPECT_EQ(shop.requests(voteReview).last().param("reviews_id"), "1001-4");
    EXPECT_EQ(countOn("VoteGood"), "(6)");
    // An accepted good vote adds 1 to the user's score; a bad one takes 3 away, as a later test
    // shows.
    EXPECT_EQ(IContext::getCtx()->user->userValues, score + 1);

    app.swipeBack();
    // The page is opened anew from the product, so the new count cannot come from the button that
    // was tapped.
    tapAndWait("CustomerReviews");
    ASSERT_TRUE(app.top<ProdReviewsViewController>());
    EXPECT_EQ(countOn("VoteGood"), "(6)");
    EXPECT_EQ(countOn("VoteBad"), "(0)");
}

TEST_F(ReviewReading, WhatCustomersWroteLoadsNothingAndLeadsNowhere) {
    const QString markup = "<img src='http://img.shop.example/spy.png'><a href='kelbrin://prod-1002'>Look</a>";
    // Name, title and text have to appear literally, tags included. In the reply, taking <b> out
    // of "&<b>lt;" leaves "&lt;", and decoding that afterwards must not produce a working link.
    const Json hostile = review({{"customers_name", markup},
                                 {"reviews_title", markup},
                                 {"reviews_text", markup},
                                 // Its tags only appear once others have been taken out.
                                 {"reviews_reply_text", "&<b>lt;a href='kelbrin://prod-1002'&<b>gt;Follow this link"},
                                 {"images", photos(1)}});
    const Json rows = Json::list({hostile});
    shop.reply(staticPart, success({{"products_id", "1001"}, {"reviewsNew", {{"reviews", rows}, {"images", rows}}}}));
    for (const char* path : {allReviews, photoReviews}) shop.reply(path, success(rows));
    app.start();
    openProduct();
    tapAndWait("CustomerReviews");
    EXPECT_TRUE(app.sees(markup));
    const auto reply = app.find("Follow this link");
    ASSERT_TRUE(reply);
    // The tap falls on the first words of the reply, where a link would react. The page of reviews
    // must still be on top afterwards.
    app.tapAt(reply->convert(QPointF(20, reply->height() / 2)));
    clock.advance(1);
    ASSERT_TRUE(app.top<ProdReviewsViewController>());
    tapAndWait("ReviewsTab2");
    EXPECT_TRUE(app.sees(markup));
    // Had the img tag been rendered anywhere, the shop would have received a request for its
    // picture.
    EXPECT_EQ(shop.requests("/spy.png").count(), 0);
}

TEST_F(ReviewReading, AnApostropheIsReadAsOneWhereverAReviewIsShown) {
    const QString sent = "It&#039;s loud", read = "It's loud";
    const Json rows = Json::list(
        {review({{"customers_name", sent}, {"reviews_title", sent}, {"reviews_text", sent}, {"images", photos(1)}})});
    const Json films = Json::list({Json{{"customers_nickname", sent}, {"video_title", sent}}});
    shop.reply(staticPart, success({{"products_id", "1001"},
                                    {"reviewsNew", {{"reviews", rows}, {"images", rows}, {"videos", films}}}}));
    for (const char* path : {allReviews, photoReviews}) shop.reply(path, success(rows));
    app.start();
    openProduct();
    // Each round looks first and taps afterwards: the product page, then the first tab, then the
    // second. The empty name ends the walk without a tap.
    for (const char* next : {"CustomerReviews", "ReviewsTab2", ""}) {
        EXPECT_TRUE(app.find(read) && !app.find(sent)) << next;
        if (*next) tapAndWait(next);
    }
}

TEST_F(ReviewReading, AVoteOnTheProductPageCountsAndShowsAtTheNextVisit) {
    giveReviews(2, "1020");
    startAsCustomer();
    open(make<ProdDetailNewViewController>("1020"));
    EXPECT_EQ(countOn("VoteGood"), "(14)");
    app.tap("VoteGood");
    EXPECT_TRUE(app.sees("Thank you for your vote!"));
    EXPECT_EQ(countOn("VoteGood"), "(15)");

    // The page is left and a new one is made, so the 15 has to come from somewhere other than the
    // old button.
    app.swipeBack();
    open(make<ProdDetailNewViewController>("1020"));
    EXPECT_EQ(countOn("VoteGood"), "(15)");
    EXPECT_EQ(countOn("VoteBad"), "(2)");
    tapAndWait(text("VIEW.ALL"));
    EXPECT_EQ(app.top()->className(), "ProdReviewsViewController");
    EXPECT_TRUE(app.sees("(15)"));
}

TEST_F(ReviewReading, OnlyAnAcceptedVoteChangesItsButtonAndTheScore) {
    shop.reply(allReviews, success(Json::list({review({{"reviews_text", "Cheap &amp; good"}})})));
    startAsCustomer();
    openReviews();
    EXPECT_TRUE(app.sees("ann"));
    EXPECT_TRUE(app.sees("Cheap & good"));
    const int score = IContext::getCtx()->user->userValues;

    // A refusal shows its message and leaves count and icon as they were, so the 8 is still there
    // for the accepted vote below.
    shop.reply(voteReview, refusal("Not now"));
    app.tap("VoteBad");
    EXPECT_TRUE(app.sees("Not now"));
    EXPECT_EQ(countOn("VoteBad"), "(8)");
    EXPECT_EQ(iconOn("VoteBad"), "ico_review_useless_normal");

    shop.reply(voteReview, success("Noted"));
    app.tap("VoteBad");
    // A bad vote is told from a good one by the parameter field. Only the count of the tapped
    // button goes up.
    EXPECT_EQ(shop.requests(voteReview).last().param("field"), "bad");
    EXPECT_EQ(shop.requests(voteReview).last().param("reviews_id"), "77");
    EXPECT_EQ(countOn("VoteBad"), "(9)");
    EXPECT_EQ(countOn("VoteGood"), "(3)");
    EXPECT_EQ(iconOn("VoteBad"), "ico_review_useless_press");
    EXPECT_EQ(IContext::getCtx()->user->userValues, score - 3);
}

TEST_F(ReviewReading, AVoteLeavesTheLargestCountAsItIs) {
    // 1e308 is far beyond a 64-bit integer and is shown as the largest one, 9223372036854775807.
    // Adding 1 to that would overflow, so the vote changes the icon and not the number.
    shop.reply(allReviews, success(Json::list({review({{"bad", 1e308}})})));
    shop.reply(voteReview, success("Noted"));
    startAsCustomer();
    openReviews();
    app.tap("VoteBad");
    EXPECT_EQ(iconOn("VoteBad"), "ico_review_useless_press");
    EXPECT_EQ(countOn("VoteBad"), "(9223372036854775807)");
}

TEST_F(ReviewReading, AGuestIsLedToTheLoginAndAFilmHasOneVote) {
    app.start();
    openReviews();
    // A guest's vote opens the login and sends nothing to the shop.
    tapAndWait("VoteGood");
    EXPECT_EQ(app.top()->className(), "LoginViewController");
    EXPECT_EQ(shop.requests(voteReview).count(), 0);

    // The login is stored first and the app restarted, so that it comes up with the customer
    // known.
    storeLogin();
    app.restart();
    open(ProdReviewsViewController::withProdJson({{"products_id", "1001"}}, ProdReviewsViewController::Videos));
    EXPECT_FALSE(app.find("VoteBad"));
    EXPECT_EQ(countOn("VoteGood"), "(73)");
    const int score = IContext::getCtx()->user->userValues;
    app.tap("VoteGood");
    EXPECT_EQ(countOn("VoteGood"), "(74)");
    EXPECT_EQ(shop.requests("review", "digVideo").count(), 1);
    // A vote for a film raises its count from 73 to 74 but, unlike one for a review, does not
    // touch the score.
    EXPECT_EQ(IContext::getCtx()->user->userValues, score);
}

TEST_F(ReviewReading, EachTabKeepsItsListAndPlaceAndAFailedPageIsAskedForAgain) {
    giveReviews(25);
    app.start();
    openReviews();
    // The tabs show their totals from the start: 25 reviews, 8 with photos and 1 film.
    for (const char* count : {"(25)", "(8)", "(1)"}) EXPECT_TRUE(app.sees(count));
    shop.fail(allReviews, 503);
    shop.hold(allReviews);
    // Page 2 is now under way. The tap on the second tab that follows has no effect, which is seen
    // from the photo reviews not being asked for.
    list(1)->loadNextPage();
    tapAndWait("ReviewsTab2");
    EXPECT_EQ(shop.requests(photoReviews).count(), 0);
    shop.recover();
    app.scrollToEnd("ReviewsList1");
    // The failed page 2 is asked for again instead of being skipped. With 10 rows to a page, row
    // 10 is the first of page 2, so its text shows that nothing is missing or doubled.
    EXPECT_EQ(pagesAsked(allReviews).first(3), QStringList({"1", "2", "2"}));
    EXPECT_EQ(list(1)->rows()->at(10)->json["reviews_text"].toText(), "No. 10");

    // Going to the second tab and back must restore the scroll position without another request
    // for the first list.
    const QPointF place = list(1)->contentOffset();
    const qsizetype asked = shop.requests(allReviews).count();
    tapAndWait("ReviewsTab2");
    EXPECT_EQ(list(2)->rows()->count(), 8);
    tapAndWait("ReviewsTab1");
    EXPECT_EQ(list(1)->contentOffset(), place);
    EXPECT_EQ(shop.requests(allReviews).count(), asked);
}

TEST_F(ReviewReading, ALateFirstPageTouchesOnlyItsOwnTabAndAFailedOneLoadsAgain) {
    giveReviews(6);
    // Failing and holding together make a failure that arrives late: the first page is still
    // awaited when the second tab is opened, and its error comes only after recover().
    shop.fail(allReviews, 503);
    shop.hold(allReviews);
    app.start();
    openReviews();
    tapAndWait("ReviewsTab2");
    shop.recover();
    clock.advance(2);
    EXPECT_TRUE(app.sees("No. 3"));
    // The failure belongs to the first tab and must not put the empty view over the rows of the
    // second.
    EXPECT_FALSE(app.sees(text("NO.DATA")));

    tapAndWait("ReviewsTab1");
    // Returning to a tab whose first page failed asks for page 1 once more.
    EXPECT_EQ(pagesAsked(allReviews), QStringList({"1", "1"}));
    EXPECT_TRUE(app.sees("No. 1"));
}

TEST_F(ReviewReading, ARowIsAsHighAsWhatIsDrawnAndNoTextIsCutOff) {
    app.start();
    using Kind = ReviewRow::Kind;
    // The cases vary what changes the height of a row: long or absent texts, a reply, one photo or
    // more of them, and each kind of row.
    const std::pair<Kind, Json> rows[] = {
        {Kind::Review, {{"reviews_text", longText}, {"images", photos(7)}, {"reviews_reply_text", longText}}},
        {Kind::ReviewWithoutPhotos, {{"reviews_reply_text", "&lt;b&gt;Thanks&lt;/b&gt;"}}},
        {Kind::PhotoReview, {{"images", photos(1)}}},
        {Kind::PhotoReview, {{"reviews_text", longText}, {"image_url", photos(6)}}},
        {Kind::PhotoPost, {{"description", longText}, {"image_url", Json::list({"a", "b", "c", "d", "e", "f"})}}},
        {Kind::Film, {{"video_title", longText}, {"vcode", "abc"}}}};
    for (const auto& [kind, fields] : rows) {
        SCOPED_TRACE(int(kind));
        const ReviewRow row(kind, review(fields), 375);
        const auto content = make<View>(QRectF(0, 0, 375, row.height()));
        row.draw(*content);
        // A row ends in a band 15 high. Whatever is drawn must end above it, or be the band
        // itself, which starts there and reaches exactly to the bottom.
        const double bandTop = row.height() - 15;
        for (const Ref<View>& part : content->subviews()) {
            EXPECT_TRUE(part->bottom() <= bandTop || (part->y() == bandTop && part->bottom() == row.height()));
            // Labels are checked both as direct parts of the row and one level further down.
            for (const Ref<View>& inner : part->subviews() + QList{part})
                if (const auto label = inner.as<Label>()) EXPECT_FALSE(label->isCutOff());
        }
    }
}

TEST_F(ReviewReading, APhotoOpensTheBrowserOnItselfInItsLargeSize) {
    shop.reply(allReviews, success(Json::list({review({{"images", photos(5)}})})));
    app.start();
    openReviews();
    tapAndWait("ReviewPhoto2");
    const auto browser = app.top<PhotoBrowser>();
    ASSERT_TRUE(browser);
    // Photos are counted from 0 in the browser as in the row, so ReviewPhoto2 opens at 2 and the
    // last of five is at 4.
    EXPECT_EQ(browser->current(), 2);
    EXPECT_TRUE(browser->photoAt(4)->address.endsWith("/large4.jpg"));
}

TEST_F(ReviewReading, AFilmWithoutACodeIsKnownByItsAddress) {
    // Without a vcode the code is taken from the address: watch?v=drone-blue leads to the preview
    // picture /vi/drone-blue/0.jpg.
    shop.reply("/index.php?com=review&t=getVideoReview",
               success(Json::list({Json{{"video_url", "https://video.example/watch?v=drone-blue"}}})));
    app.start();
    open(ProdReviewsViewController::withProdJson({{"products_id", "1001"}}, ProdReviewsViewController::Videos));
    EXPECT_TRUE(app.find<ImageView>("ReviewFilm")->currentUrl().endsWith("/vi/drone-blue/0.jpg"));
}

TEST_F(ReviewReading, WithoutItsProductThePageSaysWhyAndHasNoTabs) {
    shop.reply(staticPart, refusal("No longer sold"));
    app.start();
    openReviews();
    EXPECT_TRUE(app.sees("No longer sold"));
    // Neither the tabs nor the sign of loading may stay behind when the product is refused.
    EXPECT_FALSE(app.find("ReviewsTab1") || app.find("PageLoading"));
}

TEST_F(ReviewReading, TheBlockFoldsLongTextsAndLeadsToTheTabs) {
    // Four reviews are sent and the block shows three of them, so "Fourth" is absent. Of five
    // photos it shows three, 0 to 2, followed by "...".
    Json latest = Json::list({review({{"reviews_text", longText}})});
    for (const char* words : {"Second", "Third", "Fourth"}) latest.append(review({{"reviews_text", words}}));
    const Json withPhotos = Json::list({review({{"reviews_text", "Look"}, {"images", photos(5)}})});
    shop.reply(staticPart, success({{"products_id", "1001"},
                                    {"reviewAmount", {{"amount", 12}}},
                                    {"reviewsNew",
                                     {{"reviews", latest},
                                      {"images", withPhotos},
                                      {"videos", Json::list({Json{{"video_title", "Watch"}}})}}}}));
    app.start();
    openProduct();
    EXPECT_TRUE(app.find("ReviewPhoto2") && !app.find("ReviewPhoto3") && app.find("..."));
    EXPECT_TRUE(app.find("Third") && !app.find("Fourth") && !app.find("ann@mail.example"));

    // The block's height is measured from its heading to the question entry below. As a difference
    // it does not depend on how far the page is scrolled.
    const auto distance = [&] { return app.find("AskAQuestion")->absY() - app.find("CustomerReviews")->absY(); };
    const double folded = distance();
    EXPECT_TRUE(app.find<Label>(longText)->isCutOff());
    tapAndWait(longText);
    EXPECT_FALSE(app.find<Label>(longText)->isCutOff());
    EXPECT_GT(distance(), folded + 50);
    tapAndWait(longText);
    // Folding again must give back exactly the first height, or the page would grow with each pair
    // of taps.
    EXPECT_EQ(distance(), folded);

    // A review with photos leads to the second tab and a film to the third. Neither way loads the
    // list of the first tab, hence the 0 at the end.
    tapAndWait("Look");
    EXPECT_EQ(shop.requests(photoReviews).count(), 1);
    app.swipeBack();
    tapAndWait("Watch");
    EXPECT_EQ(shop.requests("review", "getVideoReview").count(), 1);
    EXPECT_EQ(shop.requests(allReviews).count(), 0);
}

TEST_F(ReviewReading, TheBoardLoadsAPageWhenItIsFirstShownAndKeepsTheNextReady) {
    constexpr auto plainReviews = "/index.php?com=detail&t=getReviews";
    constexpr auto photoPosts = "/index.php?com=detail&t=getProdImageDiscussByQueue";
    giveReviews(45);
    app.start();
    open(make<ProdNewReviewViewController>("1001"));
    EXPECT_EQ(pagesAsked(plainReviews), QStringList({"1"}));
    app.scrollToEnd("ReviewsList1");
    EXPECT_EQ(pagesAsked(plainReviews), QStringList({"1", "2", "3"}));
    // Three pages have been asked for but only the 20 rows of two are listed: the third is kept
    // ready for the next scroll.
    EXPECT_EQ(list(1)->rows()->count(), 20);

    shop.fail(photoPosts, 503);
    // A slow drag of 60 springs back and leaves the highlight on the first page, while the one of
    // 200 turns to the second.
    app.dragFrom({300, 400}, {-60, 0});
    clock.advance(1);
    EXPECT_EQ(app.find("BoardHighlight")->x(), 0);
    app.dragFrom({300, 400}, {-200, 0});
    clock.advance(2);
    EXPECT_TRUE(app.sees(text("RELOAD")));
    EXPECT_EQ(pagesAsked(photoPosts), QStringList({"1", "1"}));

    tapAndWait(text("VIDEOS"));
    EXPECT_TRUE(app.sees("Unboxing the H7"));
    // The films are the last of three pages, so the highlight ends at the right edge of the 375
    // wide screen.
    EXPECT_NEAR(app.find("BoardHighlight")->right(), 375, 0.01);
}

TEST(BoardDrags, TurnThePageWhenFarOrFastEnough) {
    // The time is the way left divided by the speed, which counts as at least 400, and is never
    // below 0.15 here. From 60 of 320 at 600, 260 / 600 gives 0.433; at 300 it is 260 / 400 =
    // 0.65; 20 / 3000 is raised to 0.15. A drag of 60 turns the page at 600 but not at 300, and
    // one of 101 does so without any speed. One that ends up on the other side of its direction
    // stays, as do those before the first and after the last page.
    const struct {
        int page, direction;
        double displacement, velocity;
        int rests;
        double seconds;
    } cases[] = {{1, 1, 60, -300, 1, 0.65},   {1, 1, 60, -600, 2, 0.433}, {1, 1, 300, -3000, 2, 0.15},
                 {1, -1, -101, 0, 0, 0.5475}, {1, -1, -20, 600, 0, 0.5},  {1, 1, -120, 900, 1, 0.222},
                 {0, -1, -200, 0, 0, 0.3},    {2, 1, 200, 0, 2, 0.3}};
    for (const auto& drag : cases) {
        const auto release = BoardDrag{drag.page, 3, 320, drag.direction, drag.displacement}.release(drag.velocity);
        EXPECT_EQ(release.page, drag.rests) << drag.displacement;
        EXPECT_NEAR(release.seconds, drag.seconds, 0.001);
    }
}

}  // namespace
