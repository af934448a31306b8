/*
 * Tests the list of questions about a product, which can also show the topics of a forum. Replies
 * are set on the demo shop first, the screen is opened, and then the shown texts and the requests
 * received are compared. Links in the header lead to the forum selector and back to the product.
 * Answers that come late, fail or concern another product must leave the shown list alone.
 */
#include "app/core/notify.h"
#include "reviews/prod_questions_view_controller.h"
#include "tests/reviews/reviews_test.h"
#include "ui/base/paged_table.h"

namespace {

constexpr auto productTopics = "/index.php?com=review&t=getProductTopic";
constexpr auto forumTopics = "/index.php?com=forum&t=getCurrentPostTopic&type=text";

class Questions : public ReviewsTest {
protected:
    void openQuestions() {
        app.start();
        open(ProdQuestionsViewController::withProdJson({{"products_id", "1001"}}));
    }

    // The header is one label with several links in it, so the tap needs a point. It is sought in
    // steps of 5 along the middle line, which is sure to hit a link that crosses this line and is
    // at least 5 wide.
    void tapLink(const QString& target) {
        const auto header = app.find<Label>("QuestionHeader");
        QPointF point(0, header->height() / 2);
        while (point.x() < header->width() && header->linkAt(point) != target) point.rx() += 5;
        app.tapAt(header->convert(point));
        clock.advance(1);
    }

    static Json titled(const QString& title) { return success(Json::list({Json{{"topic_title", title}}})); }
};

TEST_F(Questions, WhatCustomersWroteIsShownAsTextWithoutTheirAddresses) {
    // Tags are taken out before entities are decoded: the quotation disappears, while "1 &lt;b&gt;
    // 2" ends as "1 <b> 2". The name keeps its tags as plain text and loses only the part from the
    // @ on.
    const Json answer{{"customers_nikename", "<a href='x'>bo</a>@mail.example"},
                      {"post_content", "<blockquote>Quoted</blockquote>Yes, 1 &lt;b&gt; 2"}};
    shop.reply(productTopics, success(Json::list({Json{{"forum_topic_id", 5},
                                                       {"customers_name", "ann@mail.example"},
                                                       {"topic_title", "Q &amp; A"},
                                                       {"topic_content", "<p>Does it fold to &lt; 6 <i>cm</i>?</p>"},
                                                       {"topic_replies", "17"},
                                                       {"reply", Json::list({answer})}}})));
    openQuestions();
    for (const char* shown : {"ann", "Q & A", "Does it fold to < 6 cm?", "17", "<a href='x'>bo</a> : Yes, 1 <b> 2"})
        EXPECT_TRUE(app.sees(shown));
    tapAndWait("Q & A");
    EXPECT_EQ(app.top()->className(), "TextTopicViewController");
}

TEST_F(Questions, ANewQuestionReplacesTheEmptyViewAndAFailedRefreshKeepsTheRows) {
    shop.reply(productTopics, success(Json::list()));
    openQuestions();
    EXPECT_TRUE(app.sees(text("NO.DATA")));
    EXPECT_EQ(shop.requests(productTopics).last().param("products_id"), "1001");

    shop.reply(productTopics, titled("Mine"));
    // The reply "Mine" is already waiting, so it would show up if the notice for another product
    // caused a refresh.
    Notifications::post(Notify::discussRefresh, "1002");
    clock.advance(1);
    EXPECT_FALSE(app.sees("Mine"));
    Notifications::post(Notify::discussRefresh, "1001");
    clock.advance(1);
    EXPECT_FALSE(app.sees(text("NO.DATA")));

    shop.fail(productTopics, 503);
    app.pull("QuestionList");
    EXPECT_TRUE(app.sees("Mine"));
    // Opening, the refresh for 1001 and the failed pull make three requests; the notice for 1002
    // made none.
    EXPECT_EQ(pagesAsked(productTopics), QStringList({"", "1", "1"}));
}

TEST_F(Questions, TheSelectorSwitchesToAForumAndBackAndALatePageOfTheFormerListIsDropped) {
    shop.reply(productTopics, titled("Of the product"));
    shop.reply(forumTopics, titled("Of the forum"));
    openQuestions();
    tapLink("forumSelect");
    // Going back from the selector without a choice leaves the list of the product in place.
    tapAndWait("TopBackBtn");
    EXPECT_FALSE(app.sees(text("FORUM.9")));
    EXPECT_TRUE(app.sees("Of the product"));

    // The second page of the product's list is kept waiting while the forum is chosen, and is let
    // go only when the forum's list is shown.
    shop.hold(productTopics);
    app.find<PagedTable>("QuestionList")->loadNextPage();
    tapLink("forumSelect");
    tapAndWait(text("FORUM.9"));
    shop.release(productTopics);
    clock.advance(1);
    EXPECT_EQ(shop.requests(forumTopics).last().param("forum_id"), "9");
    EXPECT_TRUE(app.sees("Of the forum"));
    EXPECT_FALSE(app.sees("Of the product"));

    tapLink("backProduct");
    EXPECT_TRUE(app.sees("Of the product"));
    EXPECT_TRUE(app.seesPart("ID1001"));
}

TEST_F(Questions, WhatSheStartsOverTheTopicsOfAForumBelongsThereAndIsListed) {
    app.start();
    logIn();
    open(ProdQuestionsViewController::withProdJson({{"products_id", "1001"}}));
    tapLink("forumSelect");
    tapAndWait(text("FORUM.9"));
    tapAndWait("QuestionOption");
    app.type("PostTitle", "Do coupons add up?");
    app.type("PostText", "Does anybody know?");
    tapAndWait(text("SUBMIT"));
    // With a forum chosen, the question goes to that forum and not to the product the screen was
    // opened for.
    const DemoRequest sent = shop.requests("forum", "postTopic").last();
    EXPECT_EQ(sent.param("forum_id"), "9");
    EXPECT_FALSE(sent.has("products_id"));
    EXPECT_TRUE(app.sees("Do coupons add up?"));
}

}  // namespace
