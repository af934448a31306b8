/*
 * Drives the post, question and reply screens against a demo shop and checks both what the reader
 * sees and which requests go out. Posts are found by title, opened through the TopicPages helpers
 * and then worked by taps and typed text. Between steps a test makes the shop refuse, hold or lose
 * an answer, and recover() or release() has to follow before ordinary answers return. The last
 * class runs the screens in three languages and keeps pictures of them.
 */
#include "app/core/app_session.h"
#include "community/community_view_controller.h"
#include "community/media_topic_view_controller.h"
#include "community/my_reviews_view_controller.h"
#include "community/topic/text_topic_view_controller.h"
#include "community/topic/topic_reply_view_controller.h"
#include "platform/device/pasteboard.h"
#include "reviews/prod_questions_view_controller.h"
#include "tests/community/forum_reading_test.h"
#include "tests/support/cut_off_texts.h"
#include "toolkit/text/label.h"

namespace {

constexpr auto topicDetail = "/index.php?com=review&t=getProductTopicDetail";
constexpr auto digImage = "/index.php?com=review&t=digImage";
constexpr auto postReply = "/index.php?com=forum&t=postReply";
constexpr auto postComment = "/index.php?com=review&t=postComment";

class TopicPages : public ForumReadingTest {
protected:
    PostId idOf(const QString& title) {
        const DemoPost post = postTitled(title);
        // Topics are numbered by topicId, pictures and films by mediaId, so the kind has to travel
        // with the number.
        if (post.kind == DemoPost::Kind::Text) return {PostKind::Topic, QString::number(post.topicId)};
        return {post.kind == DemoPost::Kind::Image ? PostKind::Image : PostKind::Video, QString::number(post.mediaId)};
    }
    void openPost(const QString& title, bool showsProduct = true) {
        app.open<MediaTopicViewController>(idOf(title), showsProduct);
    }
    void openQuestion() {
        // The record stands for what a list already knew, so the page has a title and an author to
        // show before the detail arrives.
        app.open<TextTopicViewController>(idOf(battery).id,
                                          Json{{"topic_title", "From the list"}, {"customers_nikename", "Daniel"}});
    }
    void answerWith(const QString& content, const Json& product = {}, const Json& replies = Json::list()) {
        shop.reply(topicDetail,
                   success({{"topic", Json{{"topic_content", content}}}, {"product", product}, {"reply", replies}}));
    }
    QStringList pagesAsked() {
        QStringList pages;
        // The first page is asked for without a number and so appears here as an empty string.
        for (const DemoRequest& request : shop.requests(topicDetail)) pages << request.param("page");
        return pages;
    }
};

TEST_F(TopicPages, WhatACustomerTypesIsShownAsTyped) {
    // The text ends in an entity typed as plain text. Decoding it once too often would turn it
    // into a bracket and show something she never typed.
    const QString typed = "Size <M> & \"5 < 6\", <b>please</b> &lt;";
    app.start();
    logIn();
    const Json question{{"products_id", "1001"}, {"title", typed}, {"content", typed}};
    ASSERT_TRUE(KQCloud::get("/index.php?com=forum&t=postTopic", question).isOK());
    EXPECT_EQ(postTitled(typed).forumId, "22");
    const PostId id = idOf(typed);
    ASSERT_TRUE(KQCloud::get(postReply, Json{{"topic_id", id.id}, {"content", typed}}).isOK());

    app.open<TextTopicViewController>(id.id, Json());
    EXPECT_EQ(app.texts().count(typed), 3);
    app.open<MediaTopicViewController>(id, false);
    EXPECT_EQ(app.texts().count(typed), 3);
    const auto questions = ProdQuestionsViewController::withProdJson({{"products_id", "1001"}});
    IContext::getCtx()->rootNavController->push(questions, false);
    clock.advance(1);
    // Title, question and reply made three matches on the pages above. Here the reply stands
    // behind a name, so two whole matches remain.
    EXPECT_EQ(app.texts().count(typed), 2);
    EXPECT_TRUE(app.sees("Mia : " + typed));
}

TEST_F(TopicPages, ALikeCountsOnlyWhenTheShopTakesItAndIsRemembered) {
    openPost(dress);
    shop.reply(digImage, refusal("Not now"));
    app.tap("PostLike");
    EXPECT_TRUE(app.sees("Not now"));
    EXPECT_EQ(app.find("LikeCount")->shownText(), "34");
    shop.recover();
    clock.advance(1);
    app.tap("PostLike");
    EXPECT_EQ(app.find("LikeCount")->shownText(), "35");
    EXPECT_EQ(app.find("ReplyCount")->shownText(), "4");
    EXPECT_EQ(postTitled(dress).likes, 35);

    openPost(dress);
    app.tap("PostLike");
    // One refused and one accepted like make two requests, so the tap on the reopened page sent
    // none.
    EXPECT_EQ(shop.requests(digImage).count(), 2);
}

TEST_F(TopicPages, SharingHandsOnTheTitleAndThePostsAddress) {
    openPost(dress);
    app.tap("TopRightItem");
    app.tap("Copy");
    EXPECT_TRUE(Pasteboard::text().contains(dress));
    EXPECT_TRUE(Pasteboard::text().endsWith("//m.shop.example/index.php?com=review&t=showReviews&type=image&image_id=" +
                                            idOf(dress).id));
}

TEST_F(TopicPages, AGuestLogsInAndCommentsOnAFilm) {
    openPost("First flight over the bay");
    app.tap("PostReply");
    logInOnScreen();
    // Spaces alone are turned down by the form itself, before any request. They stay in the field,
    // so the next words are added to them and the shop gets both, untrimmed.
    app.type("ReplyText", "  ");
    tapText("SUBMIT");
    EXPECT_TRUE(app.sees(KQLanguage::get("MSG.TOPICREPLY.NEEDWORD")));
    EXPECT_EQ(shop.requests(postComment).count(), 0);

    app.type("ReplyText", "Wow ");
    shop.reply(postComment, refusal("Not now"));
    tapText("SUBMIT");
    ASSERT_TRUE(app.top<TopicReplyViewController>());
    shop.recover();
    tapText("SUBMIT");
    const DemoRequest sent = shop.requests(postComment).last();
    EXPECT_EQ(sent.param("content"), "  Wow ");
    EXPECT_EQ(sent.param("type"), "video");
    EXPECT_EQ(sent.param("typeid"), idOf("First flight over the bay").id);
    EXPECT_EQ(app.find("ReplyCount")->shownText(), "3");
    EXPECT_EQ(rowsOf("Replies"), 3);
    app.tap("PostLike");
    EXPECT_EQ(postTitled("First flight over the bay").likes, 122);
}

TEST_F(TopicPages, TheReplyFormKeepsItsTextOverALogin) {
    app.open<TopicReplyViewController>(idOf(battery), Callback<>());
    const QString notice = KQLanguage::get("MSG.TOPICREPLY.NEEDLOGIN");
    EXPECT_TRUE(app.sees(notice));
    app.type("ReplyText", "Half a thought");
    app.open<MyReviewsViewController>();
    logIn();
    // The form learns of a login from the class name of the screen popped last. Setting it by hand
    // and popping another screen stands in for the login screen. The name has to be empty
    // afterwards, or a later return would be taken for a login too.
    IContext::getCtx()->session->lastPopViewControllerClass = "LoginViewController";
    IContext::getCtx()->rootNavController->pop(false);
    EXPECT_FALSE(app.sees(notice));
    EXPECT_TRUE(app.sees("Half a thought"));
    EXPECT_EQ(IContext::getCtx()->session->lastPopViewControllerClass.get(), "");
}

TEST_F(TopicPages, ALateAnswerToAReplyClosesTheFormAndNotTheScreenAboveIt) {
    app.start();
    logIn();
    openPost(dress);
    app.tap("PostReply");
    app.type("ReplyText", "Pretty");
    // The answer is held until another screen lies above the form, so closing whatever is on top
    // would take away the wrong one.
    shop.hold(postComment);
    tapText("SUBMIT");
    app.open<MyReviewsViewController>();
    shop.release(postComment);
    clock.advance(4);
    ASSERT_TRUE(app.top<MyReviewsViewController>());

    goBack();
    ASSERT_TRUE(app.top<MediaTopicViewController>());
    EXPECT_EQ(rowsOf("Replies"), 5);
}

TEST_F(TopicPages, AReplyAnsweredAfterSheHasLeftTheFormJoinsTheThreadWhereSheReads) {
    app.start();
    logIn();
    shop.withState<DemoForum>([id = idOf(battery).id.toInt()](DemoForum& forum) {
        // 17 replies take more than the first page of 12, so refreshing that page alone would drop
        // rows and move her away from where she reads.
        QList<DemoMessage>& replies = forum.find(DemoPost::Kind::Text, id)->replies;
        while (replies.size() < 17) replies.append({.nickname = "Ann", .text = format("Reply %i", replies.size())});
    });
    openPost(battery);
    app.scrollToEnd("Replies");
    const auto replies = app.find<ListView>("Replies");
    ASSERT_EQ(replies->count(), 17);
    replies->setContentOffset({0, 700});
    for (const bool isLost : {false, true}) {
        app.tap("PostReply");
        // Each round has its own words, so a search for the lost reply cannot be satisfied by the
        // one from the first round.
        app.type("ReplyText", isLost ? "Me neither" : "Me too");
        // cutShort lets the shop take the reply and loses only its answer, which is why the count
        // still rises to 19.
        if (isLost) shop.cutShort(postReply);
        shop.hold(postReply);
        tapText("SUBMIT");
        app.swipeBack();
        tapText("OK");
        shop.release(postReply);
        app.settle();
        shop.recover();
        EXPECT_EQ(replies->contentOffset().y(), 700);
        EXPECT_EQ(replies->count(), isLost ? 19 : 18);
    }
}

// Otherwise she would look for it in vain, and post it twice.
TEST_F(TopicPages, AReplyWhoseAnswerIsLostIsShownWhereItWouldBe) {
    app.start();
    logIn();
    openPost(dress);
    app.tap("PostReply");
    app.type("ReplyText", "Pretty");
    shop.cutShort(postComment);
    tapText("SUBMIT");
    EXPECT_TRUE(app.sees(KQLanguage::get("MSG.ANSWER.LOST")));
    ASSERT_TRUE(app.top<MediaTopicViewController>());
    EXPECT_EQ(rowsOf("Replies"), 5);
    clock.advance(6);
    goBack();
    ASSERT_TRUE(app.top<MediaTopicViewController>()) << "the form has gone";

    app.tap("PostReply");
    // postComment is still being cut short, so this second reply loses its answer as well. With
    // the four replies from before, the two make the 6 rows below.
    app.type("ReplyText", "Soft, too");
    // With the reload lost too, the page below the form still shows it once she comes back.
    shop.drop("/index.php?com=review&t=getImageReviewDetail");
    tapText("SUBMIT");
    EXPECT_FALSE(app.sees(KQLanguage::get("MSG.CONNECTION.LOST")));
    shop.recover();
    goBack();
    goBack();
    tapText("DISCARD");
    ASSERT_TRUE(app.top<MediaTopicViewController>());
    EXPECT_EQ(rowsOf("Replies"), 6);
}

TEST_F(TopicPages, ALostReplyToALongThreadIsFoundOnItsLastPage) {
    app.start();
    logIn();
    shop.withState<DemoForum>([id = idOf(battery).id.toInt()](DemoForum& forum) {
        QList<DemoMessage>& replies = forum.find(DemoPost::Kind::Text, id)->replies;
        // Doubles the 14 replies to 28, which makes pages of 12, 12 and 4. A new reply comes last,
        // so page 3 is where it has to be looked for.
        replies += replies;
    });
    openQuestion();
    tapText("REPLY");
    app.type("ReplyText", "Me too");
    const auto submit = [this] {
        tapText("SUBMIT");
        clock.advance(6);
        goBack();
    };
    // drop loses the request before the shop has it, cutShort only the answer. The form may close
    // only in the second case.
    shop.drop(postReply);
    submit();
    ASSERT_TRUE(app.top<TopicReplyViewController>()) << "it has not arrived";
    // Opening the question and the start of the search both read the first page; then the search
    // goes straight to page 3 and skips page 2.
    EXPECT_EQ(pagesAsked(), QStringList({"", "", "3"}));

    shop.cutShort(postReply);
    submit();
    EXPECT_TRUE(app.top<TextTopicViewController>()) << "otherwise she would publish it twice";
}

TEST_F(TopicPages, ATopicWithAPictureIsDrawnAsOneAndTreatedAsATopic) {
    const QString title = "My balcony after one summer";
    app.start();
    logIn();
    // It opens on the media page but stays a topic: there is no like button, and the reply goes to
    // postReply with a topic_id and not to postComment.
    openPost(title);
    EXPECT_TRUE(app.find("PostPicture"));
    EXPECT_FALSE(app.find("PostLike"));
    EXPECT_EQ(app.find<ListView>("Replies")->cellAt({0})->background(), QColor(Qt::white));
    app.tap("PostReply");
    app.type("ReplyText", "Green");
    tapText("SUBMIT");
    EXPECT_EQ(shop.requests(postReply).last().param("topic_id"), idOf(title).id);
    EXPECT_EQ(rowsOf("Replies"), 2);
}

TEST_F(TopicPages, FailedAndEmptyPagesOfRepliesAreAskedForAgain) {
    openPost(battery);
    shop.reply(topicDetail, refusal("Not now"));
    app.scrollToEnd("Replies");
    EXPECT_TRUE(app.sees("Not now"));
    shop.recover();
    for (int pull = 0; pull < 3; ++pull) app.scrollToEnd("Replies");
    // The refused page 2 is asked for again, and so is the empty page 3, as replies may have been
    // added since. Counting up after either would skip them.
    EXPECT_EQ(pagesAsked().mid(0, 5), QStringList({"", "2", "2", "3", "3"}));
    EXPECT_EQ(rowsOf("Replies"), 14);
}

TEST_F(TopicPages, TheProductShowsItsFinalPriceOnlyWhereItIsAskedFor) {
    const Json product{{"products_id", "1004"},
                       {"image_url", "avstar.png"},
                       {"format_products_price", "$99.10"},
                       {"format_final_price", "Rp 1.234.567"}};
    // The second content is an empty picture tag, so the product is checked under a post without
    // words as well.
    for (const char* content : {"Words", "[img][/img]"}) {
        answerWith(content, product);
        openPost(battery, false);
        EXPECT_FALSE(app.find("PostProduct"));
        openPost(battery);
        EXPECT_TRUE(app.sees("Rp 1.234.567"));
        EXPECT_EQ(cutOffTexts(), QStringList());
        app.tap("PostProduct");
        EXPECT_EQ(app.top()->className(), "ProdDetailNewViewController");
        clock.advance(1);
    }
}

TEST_F(TopicPages, LinksOfOtherCustomersLeaveTheAppOnlyForWebMailAndPhone) {
    // An empty screen means that the page stays on top, and an empty outside that no other app is
    // opened. The shop's topic address opens in the app from either page; a strange web address
    // leaves the app from a post but opens in the web view from a question.
    const struct {
        bool isQuestion;
        QString link, screen, outside;
    } cases[] = {{false, "www.video.example/a", "", "http://www.video.example/a"},
                 {false, "tel:123", "", "tel:123"},
                 {false, "file:///etc/passwd"},
                 {false, "app-settings:"},
                 {false, "http://www.shop.example/forum-topic-33.html", "MediaTopicViewController"},
                 {true, "http://www.shop.example/forum-topic-33.html", "MediaTopicViewController"},
                 {true, "http://www.video.example/a", "WebViewController"},
                 {true, "Service@shop.de", "ContactUsViewController"},
                 {true, "ann@mail.example", "", "mailto:ann@mail.example"},
                 {true, "app-settings:"}};
    answerWith("Words");
    for (const auto& [isQuestion, link, screen, outside] : cases) {
        SCOPED_TRACE(link.toStdString());
        isQuestion ? openQuestion() : openPost(battery);
        const Ref<ViewController> page = app.top();
        // value() returns an empty record when nothing was added at this index, so an address
        // handed over by an earlier case cannot pass for this one's.
        const qsizetype before = TestKits::asked("otherApps.open").size();
        const auto words = app.find<Label>("PostWords");
        words->onLink(*words, link);
        clock.advance(1);
        // A topic link in a post opens a second MediaTopicViewController above the first, so the
        // pages themselves are compared; the class name alone would not tell that anything had
        // opened.
        EXPECT_EQ(app.top() == page ? QString() : app.top()->className(), screen);
        EXPECT_EQ(TestKits::asked("otherApps.open").value(before)["address"].toText(), outside);
    }
}

TEST_F(TopicPages, APictureInAReplyCannotActInTheReadersName) {
    // The address is the one that likes a post. It is fetched as a picture, but must go without
    // the login cookie, or reading this reply would add a like in the reader's name.
    const QString trap = "/index.php?com=review&t=digImage&image_id=" + idOf(dress).id;
    answerWith("Words", {}, Json::list({Json{{"post_content", "[img]http://api.shop.example" + trap + "[/img]"}}}));
    app.start();
    logIn();
    openPost(battery);
    EXPECT_EQ(shop.requests(trap).last().header("Cookie"), "");
    shop.recover();
    app.open<MyReviewsViewController>();
    EXPECT_EQ(rowsOf("MyPosts"), 3);
}

TEST_F(TopicPages, AQuestionShowsAtOnceThenWithItsQuotesAndColouredNames) {
    app.start();
    shop.hold(topicDetail);
    openQuestion();
    EXPECT_TRUE(app.sees("From the list"));
    shop.release(topicDetail);
    EXPECT_TRUE(app.sees(battery));
    const QString dashes(27, u'-');
    EXPECT_TRUE(app.seesPart(dashes + "\nAbout 32 hours with it on, at half volume.\n" + dashes));
    EXPECT_EQ(app.find<Label>("Daniel")->color().name(), "#f55485");
    EXPECT_EQ(app.find<Label>("Omar")->color().name(), "#007aff");
    EXPECT_EQ(app.find<Label>("Hannah")->color().name(), "#000000");
}

TEST_F(TopicPages, AQuoteIsNotTakenForItsAuthorsOwnWords) {
    answerWith("Words", {},
               Json::list({Json{{"post_content", "Well: <blockquote><p>32 hours</p></blockquote>Thanks"}}}));
    openPost(battery);
    const QString dashes(27, u'-');
    // Lines of dashes must set the quote apart on both sides, or the 32 hours would read as the
    // words of whoever wrote the reply.
    EXPECT_TRUE(app.sees("Well: \n" + dashes + "\n32 hours\n" + dashes + "\nThanks"));
}

TEST_F(TopicPages, WordsAfterAnAngleBracketStayInAQuestionAndItsAnswers) {
    // Tags have to go before entities are decoded. The other way round, the bracket in front of
    // the 5 could open a tag and swallow the words behind it.
    answerWith("Is it &lt; 5 <b>cm</b>?", {}, Json::list({Json{{"post_content", "I &lt;3 it, 7 &gt; 5"}}}));
    openQuestion();
    EXPECT_TRUE(app.sees("Is it < 5 cm?"));
    EXPECT_TRUE(app.sees("I <3 it, 7 > 5"));
}

TEST_F(TopicPages, AQuestionPagesWhilePagesAreFullAndKeepsItsAnswersOverAFailedReload) {
    app.start();
    logIn();
    openQuestion();
    for (int pull = 0; pull < 2; ++pull) app.scrollToEnd("Replies");
    // Of 14 replies the first page holds 12 and the second 2. A page that is not full is the last,
    // so the second pull asks for nothing.
    EXPECT_EQ(pagesAsked(), QStringList({"", "2"}));

    const auto reply = [this] {
        tapText("REPLY");
        app.type("ReplyText", "Me too");
        tapText("SUBMIT");
    };
    // Only the reload fails; the reply itself is taken. The old 14 rows stay, and after the next
    // reply the reload shows a first page of 12, then 14 + 2 = 16 once the second is fetched.
    shop.fail(topicDetail, 503);
    reply();
    EXPECT_EQ(rowsOf("Replies"), 14);
    shop.recover();
    reply();
    EXPECT_EQ(rowsOf("Replies"), 12);
    app.scrollToEnd("Replies");
    EXPECT_EQ(rowsOf("Replies"), 16);
}

class ForumLook : public TopicPages, public testing::WithParamInterface<const char*> {
protected:
    void keep(const QString& name) {
        clock.advance(1);
        // The first two letters of the language lead the name, as in de-cards, which keeps the
        // three runs from overwriting one another.
        app.keepPicture(QString(GetParam()).left(2) + '-' + name);
    }
};

TEST_P(ForumLook, TheForumsOwnWordsFit) {
    app.start({.userDefaults = {{UserKey::language, GetParam()}}});
    // The form is opened before logIn() so that its notice to guests is checked for fit too.
    app.open<TopicReplyViewController>(idOf(battery), Callback<>());
    keep("reply");
    EXPECT_EQ(cutOffTexts(), QStringList());
    logIn();
    app.open<CommunityViewController>();
    keep("cards");
    tapText("LABEL.COMMUNITY.TABTOPICS");
    keep("topics");
    EXPECT_EQ(cutOffTexts(), QStringList());
    app.tap("ForumFilter");
    keep("filter");
    EXPECT_EQ(cutOffTexts(), QStringList());
    goBack();
    tapText("LABEL.COMMUNITY.TABMYPOSTS");
    app.tap("ForumSearch");
    keep("search");
    app.open<MyReviewsViewController>();
    tapText("ADD");
    keep("mine");
    EXPECT_EQ(cutOffTexts(), QStringList());
    tapText("CANCEL");
    openPost("First flight over the bay");
    keep("film");
    openPost(battery);
    keep("topic");
    openPost("Which tent for a rainy weekend?");
    keep("replies");
    openQuestion();
    keep("question");
    EXPECT_EQ(cutOffTexts(), QStringList());
}

INSTANTIATE_TEST_SUITE_P(, ForumLook, testing::Values("en-GB", "de-DE", "ar-AR"));

}  // namespace
