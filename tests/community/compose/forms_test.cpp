/*
 * Drives the forms in which a customer writes to the community: posts with photos or films,
 * topics, questions, reports and the terms. A test fills in a form, submits it and reads the
 * request that reached the shop, then checks which screen is on top and whether the post appears
 * in the lists below. Many cases turn on the time between submitting and the answer. hold() delays
 * the reply, cutShort() lets the shop take the post but loses its reply, and drop() loses the post
 * as well. These have to be set before the form is submitted.
 */
#include "account/products/my_buyed_view_controller.h"
#include "community/community_view_controller.h"
#include "community/compose/eula_view_controller.h"
#include "community/compose/pbj_view_controller.h"
#include "community/compose/post_image_view_controller.h"
#include "community/compose/post_new_view_controller.h"
#include "community/compose/post_topic_view_controller.h"
#include "community/compose/post_video_view_controller.h"
#include "community/compose/report_view_controller.h"
#include "community/my_reviews_view_controller.h"
#include "community/posts/forums_handler.h"
#include "home/home_view_controller.h"
#include "platform/device/device.h"
#include "reviews/prod_questions_view_controller.h"
#include "reviews/prod_review_post_view_controller.h"
#include "reviews/write/write_review_view_controller.h"
#include "tests/community/compose/posting_test.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/heard.h"
#include "tests/support/logged_events.h"
#include "tests/support/test_web.h"
#include "toolkit/controls/segments.h"
#include "user/login/login_view_controller.h"

namespace {

class PostForms : public PostingTest {
protected:
    // The login screen leaves by itself once she is logged in, so the form is on top again
    // afterwards.
    void logInOverTheForm() {
        IContext::getCtx()->rootNavController->push(LoginViewController::withAutoBack(), false);
        clock.advance(1);
        logInOnScreen();
    }
    // Chooses 1020 from the things she has bought; the two seconds let the list close and the form
    // take the product over.
    void pickProduct() {
        tapAndWait("PostProductSelector");
        ASSERT_TRUE(app.top<MyBuyedViewController>());
        app.tap("Bought-1020");
        clock.advance(2);
    }
};

// The form asks for what is missing step by step, first the login, then photos, then a product,
// and keeps the text meanwhile. The post is then followed through the list, a like, a reply and a
// report.
TEST_F(PostForms, APostWithPhotosIsWrittenAcrossALoginThenFoundLikedAnsweredAndReported) {
    const QString words = "Looks good on my desk";
    app.open<CommunityViewController>();
    app.open<PostImageViewController>();
    app.type("PostText", words);
    EXPECT_TRUE(isRefusedWith(text("ERRMSG.POSTIMAGE.NEEDLOGIN")));
    tapAndWait("PostProductSelector");
    EXPECT_TRUE(app.sees(text("MSG.MUST.LOGIN")));
    tapText("OK");

    EXPECT_TRUE(app.seesPart(text("MSG.TOPICREPLY.NEEDLOGIN")));
    logInOverTheForm();
    EXPECT_FALSE(app.seesPart(text("MSG.TOPICREPLY.NEEDLOGIN")));
    // Coming back from the login must not count as the form having closed. The name appears here
    // only after the submit below.
    EXPECT_EQ(lastPopped(), "");
    EXPECT_TRUE(isRefusedWith(text("ERRMSG.POSTIMAGE.NOIMG")));
    tapAndWait("MediaAdd");
    EXPECT_TRUE(app.sees(text("ERRMSG.POSTIMAGE.NOPROD"))) << "before she picks photos for nothing";
    pickProduct();
    EXPECT_TRUE(app.sees("Mug"));
    EXPECT_TRUE(app.sees("US$8.99"));
    pickPhotos(3);
    // Photos are counted from zero, so this is the second one, and 1.jpg and 3.jpg are left to be
    // sent.
    tapAndWait("RemovePhoto1");
    tapText("REMOVE");
    app.keepPicture("walk-form");
    tapText("SUBMIT");

    const DemoRequest sent = shop.requests(postImages).last();
    EXPECT_EQ(sent.param("txtContent"), words);
    EXPECT_EQ(sent.param("imageNames"), "1.jpg,3.jpg");
    EXPECT_EQ(sent.param("products_id"), "1020");
    EXPECT_EQ(sent.param("uuid"), QString(IContext::getCtx()->user->deviceId));
    // No order was given with the product, so the key is left out instead of being sent empty.
    EXPECT_FALSE(sent.has("orders_id"));
    EXPECT_EQ(loggedEvents("Share"), QStringList("Share Buyed_Prod_Img"));
    EXPECT_EQ(lastPopped(), "PostImageViewController");
    ASSERT_TRUE(app.top<CommunityViewController>());

    clock.advance(5);
    EXPECT_TRUE(app.sees(words)) << "among her own posts, without a pull";
    app.keepPicture("walk-list");
    tapAndWait(words);
    tapAndWait("PostLike");
    tapAndWait("PostReply");
    app.type("ReplyText", "And it is quiet");
    tapText("SUBMIT");
    const DemoPost post = postTitled(words);
    EXPECT_EQ(post.likes, 1);
    ASSERT_EQ(post.replies.size(), 1);
    EXPECT_EQ(post.replies.first().text, "And it is quiet");

    // Reports go to the object store and not to the shop, so that is where the answer has to be
    // prepared.
    kits.answer("objectStore.save", true);
    app.open<ReportViewController>(QString::number(post.mediaId), PostKind::Image);
    app.type("ReportReason", "Wrong photo");
    tapText("SUBMIT");
    const Json report = kits.asked("objectStore.save").last()["fields"];
    EXPECT_EQ(report["topicId"].toInt(), post.mediaId);
    EXPECT_EQ(report["type"].toText(), "image");
    EXPECT_EQ(report["userId"].toText(), post.message.customerId);
    EXPECT_EQ(report["userMail"].toText(), DemoCustomer::demoEmail);
}

TEST_F(PostForms, ARefusedPhotoPostKeepsTextAndPhotos) {
    startLoggedIn();
    app.open<PostImageViewController>(QString(), kettle(), "4711");
    EXPECT_FALSE(app.sees(text("LABEL.MYPROD.TOPDESC")));
    pickPhotos(8);
    // Four photos stand in a row. The fifth, number 4, begins the second one, and after eight the
    // button for more is at the right end of that row.
    EXPECT_EQ(app.find("UploadedPhoto4")->origin(), QPointF(10, 75));
    EXPECT_EQ(app.find("MediaAdd")->origin(), QPointF(310, 75));
    // A blank alone counts as no text. It stays in the field though, and what is sent later is "
    // Shiny", not trimmed.
    app.type("PostText", " ");
    EXPECT_TRUE(isRefusedWith(text("ERRMSG.POSTIMAGE.NEEDALL")));
    app.type("PostText", "Shiny");
    shop.reply(postImages, refusal("Not now"));
    EXPECT_TRUE(isRefusedWith("Not now"));
    shop.recover();
    tapText("SUBMIT");
    const DemoRequest sent = shop.requests(postImages).last();
    EXPECT_EQ(sent.param("txtContent"), " Shiny");
    // Seven commas separate eight names: the refusal has lost none of them.
    EXPECT_EQ(sent.param("imageNames").count(','), 7);
    EXPECT_EQ(sent.param("products_id"), "1020");
    EXPECT_EQ(sent.param("orders_id"), "4711");
}

// The first visit submits and leaves while the reply is held. The same post written again in a new
// form must be recognised as the one under way, so the second submit sends nothing and asks her to
// wait.
TEST_F(PostForms, APostOnItsWayDoesNotGoOutOnceMoreWhenSheHasLeftItAndWritesItAgain) {
    startLoggedIn();
    shop.hold(postImages);
    for (int visit = 0; visit < 2; ++visit) {
        app.open<PostImageViewController>(QString(), kettle(), "");
        pickPhotos(1);
        app.type("PostText", "Shiny");
        tapText("SUBMIT");
        if (visit > 0) break;
        app.tap("TopBackBtn");
        tapText("OK");
    }
    EXPECT_TRUE(app.sees(text("WAIT.COMPLETE")));
    shop.recover();
    EXPECT_EQ(shop.requests(postImages).count(), 1);
}

// When no answer comes, the list of her posts opens so that she can look. If the post is missing,
// the form waits below with its text; if it is there, the form is removed, and going back leads
// home.
TEST_F(PostForms, AfterALostAnswerTheFormStaysBelowHerPostsUnlessThePostIsAmongThem) {
    startLoggedIn();
    app.open<PostNewViewController>();
    app.type("PostTitle", "Kettles & cups");
    app.type("PostText", "Which one?");
    // The shop never gets this one, so it cannot be in the list.
    shop.drop(postTopic);
    tapText("SUBMIT");
    clock.advance(1);
    EXPECT_TRUE(app.top<MyReviewsViewController>());
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    tapAndWait("TopBackBtn");
    EXPECT_EQ(typedIn("PostText"), "Which one?");

    // This time the shop has the post, and only the reply is missing.
    shop.cutShort(postTopic);
    tapText("SUBMIT");
    clock.advance(1);
    EXPECT_TRUE(app.seesPart("Kettles & cups"));
    tapAndWait("TopBackBtn");
    EXPECT_TRUE(app.top<HomeViewController>());
}

// She already has a post with these words. Finding them in the list is therefore no proof that the
// new one arrived, and the form must keep its photos for another attempt.
TEST_F(PostForms, AnEarlierPostWithTheSameWordsDoesNotPassForOneThatWasLost) {
    startLoggedIn();
    app.open<PostImageViewController>(QString(), kettle(), "");
    pickPhotos(2);
    app.type("PostText", "The robot dances");
    shop.drop(postImages);
    tapText("SUBMIT");
    clock.advance(1);
    EXPECT_TRUE(app.sees("The robot dances"));
    tapAndWait("TopBackBtn");
    EXPECT_TRUE(app.find("UploadedPhoto1"));
}

// Opened without a product, the form insists on one. Its list of posts lies below and has to show
// the film on its own.
TEST_F(PostForms, AFilmPostedFromTheForumBelongsToThePickedProduct) {
    startLoggedIn();
    app.open<MyReviewsViewController>();
    app.open<PostVideoViewController>();
    app.type("PostTitle", "It boils");
    EXPECT_TRUE(isRefusedWith(text("ERRMSG.POSTIMAGE.NOPROD")));
    pickProduct();
    tapText("SUBMIT");
    const DemoRequest sent = shop.requests(postVideos).last();
    EXPECT_EQ(sent.param("products_id"), "1020");
    EXPECT_FALSE(sent.has("orders_id"));
    clock.advance(5);
    EXPECT_TRUE(app.sees("It boils")) << "without a pull";
}

// Photos are uploaded one after the other. The first is held when the form goes, and its answer
// must not start the second.
TEST_F(PostForms, LeavingDuringAnUploadEndsTheBatch) {
    startLoggedIn();
    app.open<PostImageViewController>(QString(), kettle());
    shop.hold(uploadImage);
    pickPhotos(3);
    IContext::getCtx()->rootNavController->pop(false);
    shop.recover();
    clock.advance(5);
    EXPECT_EQ(shop.requests(uploadImage).count(), 1);
}

// Eight photos fit. Of the three added to six, two are taken, so the last is number 7 and the
// ninth is refused.
TEST_F(PostForms, OfTooManyPhotosSheHearsWhichFit) {
    startLoggedIn();
    app.open<PostImageViewController>(QString(), kettle());
    pickPhotos(6);
    EXPECT_FALSE(app.sees(text("ERRMSG.POSTIMAGE.MAX")));
    pickPhotos(3);
    EXPECT_TRUE(app.sees(text("ERRMSG.POSTIMAGE.MAX")));
    EXPECT_TRUE(app.find("UploadedPhoto7"));
    EXPECT_FALSE(app.find("UploadedPhoto8"));
}

TEST_F(PostForms, ATopicKeepsItsTextOverLoginAndPickerAndAppearsInTheForum) {
    app.open<CommunityViewController>();
    app.open<PostNewViewController>();
    EXPECT_TRUE(app.sees(text("FORUM.40")));
    // The blank is refused as a title and stays in front of what is typed next, hence " Kettles"
    // in the request.
    app.type("PostTitle", " ");
    app.type("PostText", "Which <b> one?");
    logInOverTheForm();
    EXPECT_TRUE(isRefusedWith(text("ERRMSG.POSTIMAGE.NEEDALL")));
    app.type("PostTitle", "Kettles");

    const KelbForum forum = ForumsHandler::groups().at(1).forums.first();
    // The form starts with forum 40, so another one has to be picked or the test would not show
    // that the choice counts.
    ASSERT_NE(forum.forumId, "40");
    tapAndWait("PostForum");
    tapAndWait(forum.forumName);
    ASSERT_TRUE(app.top<PostNewViewController>());
    EXPECT_TRUE(app.sees(forum.forumName));
    // Listening starts before the submit, and the topic must be announced exactly once.
    const auto heard = make<Heard>(QStringList{"notify.communtity.topic.added"});
    tapText("SUBMIT");

    const DemoRequest sent = shop.requests(postTopic).last();
    EXPECT_EQ(sent.param("title"), " Kettles");
    EXPECT_EQ(sent.param("content"), "Which <b> one?");
    EXPECT_EQ(sent.param("forum_id"), forum.forumId);
    EXPECT_EQ(sent.param("uuid"), QString(IContext::getCtx()->user->deviceId));
    EXPECT_FALSE(sent.has("products_id"));
    EXPECT_EQ(heard->names.size(), 1);
    tapText("LABEL.COMMUNITY.TABTOPICS");
    EXPECT_TRUE(app.seesPart("Kettles"));
}

// The first question is given both a forum and a product, and the product wins: forum_id is left
// out. The notice carries the product's id. Asked from the list of a forum, the question carries
// forum_id alone.
TEST_F(PostForms, AQuestionBelongsToItsProductOrElseToTheForumItWasAskedIn) {
    const auto ask = [&](const QString& title) {
        app.type("PostTitle", title);
        app.type("PostText", "Does anybody know?");
        tapText("SUBMIT");
        return shop.requests(postTopic).last();
    };
    startLoggedIn();
    const auto heard = make<Heard>(QStringList{"notify.discuss.refresh"});
    app.open<PostTopicViewController>("9", kettle());
    const DemoRequest aboutProduct = ask("Is it loud?");
    EXPECT_EQ(aboutProduct.param("products_id"), "1020");
    EXPECT_FALSE(aboutProduct.has("forum_id"));
    EXPECT_EQ(heard->payloads.value(0).json().toText(), "1020");

    IContext::getCtx()->rootNavController->push(ProdQuestionsViewController::withForumId("9"), false);
    clock.advance(3);
    tapAndWait("QuestionOption");
    const DemoRequest inForum = ask("Do coupons add up?");
    EXPECT_EQ(inForum.param("forum_id"), "9");
    EXPECT_FALSE(inForum.has("products_id"));
    EXPECT_TRUE(app.seesPart("Do coupons add up?"));
}

// Both ways out, the swipe and the button, ask before anything typed is lost. After CANCEL the
// field still takes text, which the second piece of the sentence shows.
TEST_F(PostForms, WhatIsHalfWrittenIsGivenUpOnlyAfterAYes) {
    startLoggedIn();
    const std::pair<Ref<KelbViewController>, const char*> cases[] = {
        {make<WriteReviewViewController>("1020", ""), "ReviewText"},
        {make<ProdReviewPostViewController>(kettle(), ""), "ReviewTitle"},
        {make<PostTopicViewController>("9", kettle()), "PostText"},
        {make<PostImageViewController>(QString(), kettle()), "PostText"},
        {make<PostVideoViewController>(kettle()), "PostTitle"},
    };
    for (const auto& [form, field] : cases) {
        IContext::getCtx()->rootNavController->push(form, false);
        clock.advance(1);
        app.type(field, "Boils in a min");
        app.swipeBack();
        clock.advance(1);
        EXPECT_TRUE(app.sees(text("CONFIRM.DISCARD"))) << field;
        tapText("CANCEL");
        app.type(field, "ute");
        tapAndWait("TopBackBtn");
        tapText("DISCARD");
        EXPECT_FALSE(app.top() == form) << field;
        // The form must be gone for good, not just covered by another screen.
        EXPECT_EQ(app.find<TextInput>(field), nullptr);
    }
}

// An upload under way is reason enough to ask, even with no text. After CANCEL it goes on, and the
// photo arrives.
TEST_F(PostForms, PhotosOnTheirWayAreGivenUpOnlyAfterAYes) {
    startLoggedIn();
    app.open<PostImageViewController>(QString(), kettle());
    shop.hold(uploadImage);
    pickPhotos(1);
    app.swipeBack();
    EXPECT_TRUE(app.sees(text("CONTROL.LEAVE.PAGE")));
    tapText("CANCEL");
    shop.recover();
    clock.advance(1);
    EXPECT_TRUE(app.find("UploadedPhoto0"));
}

// Once a question has been sent, leaving cannot take it back, so she is asked about leaving the
// page and not about discarding.
TEST_F(PostForms, WhatIsOnItsWayToTheShopIsNotDiscardedAndSheHearsTheAnswerAlsoWhenSheHasLeft) {
    startLoggedIn();
    app.open<PostTopicViewController>("9", kettle());
    app.swipeBack();
    EXPECT_FALSE(app.top<PostTopicViewController>()) << "nothing was written";

    const auto submitAndGoBack = [&](const char* title) {
        app.open<PostTopicViewController>("9", kettle());
        app.type("PostTitle", title);
        app.type("PostText", "Does anybody know?");
        shop.hold(postTopic);
        tapText("SUBMIT");
        app.swipeBack();
        EXPECT_TRUE(app.sees(text("CONTROL.LEAVE.PAGE")) && !app.sees(text("DISCARD")));
    };
    // The answer comes while she is still being asked. The question on the screen then has no
    // point and closes together with the form.
    submitAndGoBack("Is it loud?");
    shop.recover();
    clock.advance(1);
    EXPECT_FALSE(app.sees(text("CONTROL.LEAVE.PAGE")));
    EXPECT_FALSE(app.top<PostTopicViewController>());

    // The refusal is prepared first and then held by submitAndGoBack(), so it comes after she has
    // left. She must hear of it all the same.
    shop.reply(postTopic, refusal("Only one question a day"));
    submitAndGoBack("Is it slow?");
    tapText("OK");
    EXPECT_FALSE(app.top<PostTopicViewController>());
    shop.release(postTopic);
    app.settle();
    EXPECT_TRUE(app.sees("Only one question a day"));

    // When the answer is given up, the list opens in which she is to look, and the question goes.
    submitAndGoBack("Is it slow?");
    constexpr double untilGivenUp = 121;
    // Long enough for the held request to be given up without an answer.
    clock.advance(untilGivenUp);
    EXPECT_FALSE(app.sees(text("CONTROL.LEAVE.PAGE")));
    app.swipeBack();
    ASSERT_TRUE(app.top<PostTopicViewController>());
    // The post is not in the list, so the form below it has to be intact for another try.
    EXPECT_EQ(app.find<TextInput>("PostTitle")->text(), "Is it slow?");
}

// She leaves after submitting and has begun another post when the answer comes. Whatever it is,
// the new form stays on top with its text and the tab below stays where it was; the list alone may
// change.
TEST_F(PostForms, AnAnswerAfterSheHasLeftTheFormShowsThePostAndMovesNothing) {
    startLoggedIn();
    app.open<CommunityViewController>();
    tapText("LABEL.COMMUNITY.TABMYPOSTS");
    tapText("LABEL.COMMUNITY.TABMEDIA");
    const struct {
        const char* title;
        // Each case names the method that decides the fate of the post: late, taken with its reply
        // lost, or lost altogether.
        void (TestShop::*answer)(const QString&);
        bool isTaken;
    } cases[] = {
        {"Kettles", &TestShop::hold, true}, {"Cups", &TestShop::cutShort, true}, {"Pans", &TestShop::drop, false}};
    for (const auto& [title, answer, isTaken] : cases) {
        SCOPED_TRACE(title);
        app.open<PostNewViewController>();
        app.type("PostTitle", title);
        app.type("PostText", "Which one?");
        (shop.*answer)(postTopic);
        // Added to the case's own setting, this delays the outcome until the next form is open.
        shop.hold(postTopic);
        tapText("SUBMIT");
        app.swipeBack();
        tapText("OK");
        // She has begun another one meanwhile.
        const auto next = app.open<PostNewViewController>();
        app.type("PostTitle", "Pots");
        shop.release(postTopic);
        app.settle();
        shop.recover();
        // A reply that is merely late is no lost one, so the first case shows no message.
        EXPECT_EQ(app.sees(text("MSG.ANSWER.LOST")), answer != &TestShop::hold);
        clock.advance(6);
        ASSERT_EQ(app.top(), next);
        EXPECT_EQ(typedIn("PostTitle"), "Pots");
        tapAndWait("TopBackBtn");
        tapText("DISCARD");
        // The media tab, which was chosen before, has index 0.
        EXPECT_EQ(app.find<Segments>("ForumTabs")->selectedIndex(), 0);
        tapText("LABEL.COMMUNITY.TABMYPOSTS");
        EXPECT_EQ(app.seesPart(title), isTaken);
        // Back to the tab that the next pass expects to find again.
        tapText("LABEL.COMMUNITY.TABMEDIA");
    }
}

// The message appears at once, but no screen is pushed over the one she is reading. The list opens
// when she returns to the form.
TEST_F(PostForms, AnAnswerThatIsLostUnderAnotherScreenOpensTheListOnceSheIsBackAtTheForm) {
    startLoggedIn();
    app.open<PostNewViewController>();
    app.type("PostTitle", "Kettles");
    app.type("PostText", "Which one?");
    shop.cutShort(postTopic);
    shop.hold(postTopic);
    tapText("SUBMIT");
    const auto reading = app.open<CommunityViewController>();
    shop.release(postTopic);
    app.settle();
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    ASSERT_EQ(app.top(), reading);
    tapAndWait("TopBackBtn");
    clock.advance(1);
    ASSERT_TRUE(app.top<MyReviewsViewController>());
    clock.advance(1);
    // The post was taken and is in the list, so the form below has been removed.
    tapAndWait("TopBackBtn");
    EXPECT_TRUE(app.top<HomeViewController>()) << "the form, from which she could publish it twice";
}

// The reply has a code of 0 and no message, so the app shows its own text.
TEST_F(PostForms, AYesWithoutAWordIsAYes) {
    startLoggedIn();
    app.open<PostNewViewController>();
    app.type("PostTitle", "Kettles");
    app.type("PostText", "Which one?");
    shop.reply(postTopic, {{"code", 0}});
    tapText("SUBMIT");
    EXPECT_TRUE(app.sees(text("SAVED")));
    EXPECT_TRUE(app.top<HomeViewController>());
}

// A name and an address are set on the user without a login. The report must leave both out, which
// the comparison of all its fields shows, and identify the sender by the device alone.
TEST_F(PostForms, AGuestsReportCountsOnlyOnceItIsSavedAndNamesNoFormerCustomer) {
    app.open<ReportViewController>("88", PostKind::Video);
    KQUser& user = *IContext::getCtx()->user;
    user.userId = "7001";
    user.usermail = DemoCustomer::demoEmail;
    app.type("ReportReason", " ");
    EXPECT_TRUE(isRefusedWith(text("MSG.REPORT.NEEDWHY")));
    // The blank reason is stopped in the form, before the store is asked.
    EXPECT_EQ(kits.asked("objectStore.save").size(), 0);
    app.type("ReportReason", "Spam");
    // After the failure the form stays open with its text, so the next submit can send " Spam"
    // again.
    kits.fail("objectStore.save", "No connection");
    EXPECT_TRUE(isRefusedWith(text("MSG.REPORT.FAILED")));

    kits.answer("objectStore.save", true);
    tapText("SUBMIT");
    EXPECT_TRUE(app.sees(text("MSG.REPORT.DONE")));
    EXPECT_FALSE(app.top<ReportViewController>());
    EXPECT_EQ(kits.asked("objectStore.save").last()["fields"],
              (Json{{"topicId", "88"},
                    {"type", "video"},
                    {"userUuid", QString(IContext::getCtx()->user->deviceId)},
                    {"reason", " Spam"}}));
}

TEST_F(PostForms, TheTermsCloseByAnAnswerOrTheirLinkAlsoWhenTheyWereLost) {
    app.open<EULAViewController>();
    EXPECT_TRUE(app.web().text().contains("Terms of the forum"));
    app.keepPicture("terms");
    app.web().click("#close");
    clock.advance(1);
    EXPECT_FALSE(app.top<EULAViewController>());
    // Leaving by the link is not reported, whereas the button at the end is.
    EXPECT_EQ(lastPopped(), "");

    const auto terms = app.open<EULAViewController>();
    // The failure is handed straight to the screen's delegate with the address of the terms. The
    // button must still work when the page itself is missing.
    const WebError error{.url = QUrl(terms->url()), .text = "offline"};
    static_cast<WebViewDelegate&>(*terms).didFailLoad(*terms->webView(), error);
    app.settle();
    EXPECT_TRUE(app.sees(text("RELOAD")));
    tapAndWait("Agree");
    EXPECT_EQ(lastPopped(), "EULAViewController");
}

class PostingLook : public PostingTest, public testing::WithParamInterface<const char*> {};

TEST_P(PostingLook, NoTextIsCutOff) {
    const QString language = GetParam();
    // Waits a second for the screen to come to rest, keeps a picture for each language and names
    // the screen if a text is cut off.
    const auto look = [&](const QString& name) {
        clock.advance(1);
        app.keepPicture(name + "-" + language);
        EXPECT_EQ(cutOffTexts(), QStringList()) << name.toStdString();
    };
    // The language comes from the device here, as no choice of hers is stored.
    app.start({.device = [=](Device& device) { device.languages = {language}; }});
    app.open<PostImageViewController>();
    look("photos-guest");
    logIn();
    app.open<PostImageViewController>(QString(), kettle());
    pickPhotos(5);
    look("photos");
    app.open<PostNewViewController>();
    look("topic");
    tapAndWait("PostForum");
    look("forums");
    EXPECT_TRUE(app.sees(text("FORUM.9")));
    app.open<PostVideoViewController>();
    tapAndWait("MediaAdd");
    tapText("LABEL.FORUM.USE.VIDEO.URL");
    look("video");
    app.open<ReportViewController>("88", PostKind::Topic);
    look("report");
    // The recorder shows what the camera sees, so it is given a plain picture before it opens.
    QImage scene(320, 240, QImage::Format_RGB32);
    scene.fill(Qt::darkCyan);
    app.camera().show(scene);
    app.open<PBJViewController>();
    look("recorder");
}

INSTANTIATE_TEST_SUITE_P(, PostingLook, testing::Values("en-GB", "de-DE", "ar-AR"));

}  // namespace
