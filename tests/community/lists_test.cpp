/*
 * Tests the forum's lists: the media, topics and my-posts tabs, the separate list of the user's
 * reviews, and the search results. The demo shop answers the requests, and a test can change its
 * posts, make a path fail or set a fixed reply. Checks then compare the last request sent with
 * what the rows show. Changes made elsewhere, such as a new topic or a reply, reach the lists as
 * notifications, so several tests post these directly instead of going through a form.
 */
#include "app/core/app_session.h"
#include "app/core/notify.h"
#include "community/community_search_view_controller.h"
#include "community/community_view_controller.h"
#include "community/lists/social_helper.h"
#include "community/media_topic_view_controller.h"
#include "community/my_reviews_view_controller.h"
#include "community/posts/count_labels.h"
#include "platform/core/notifications.h"
#include "tests/community/forum_reading_test.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/logged_events.h"
#include "toolkit/controls/segments.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/style/shop_look.h"

namespace {

constexpr auto current = "/index.php?com=forum&t=getCurrentPostTopic";
constexpr auto mine = "/index.php?com=forum&t=getMyPostTopic";
constexpr auto found = "/index.php?com=forum&t=search";

class ForumLists : public ForumReadingTest {
protected:
    void openForum() {
        app.open<CommunityViewController>();
        clock.advance(1);
    }
    void filterBy(const QString& name) {
        app.tap("ForumFilter");
        clock.advance(1);
        app.tap(name);
        clock.advance(1);
    }
    void searchFor(const QString& words) {
        app.tap("ForumSearch");
        clock.advance(1);
        // The line break at the end sends the search, as the return key would.
        app.type("ForumSearchField", words + '\n');
        clock.advance(1);
    }
    // Returns the page, the value of the named filter and the search words, in that order. An
    // empty entry means that the list was not narrowed in that way.
    QStringList lastAsked(const char* path, const char* filter) {
        const DemoRequest request = shop.requests(path).last();
        return {request.param("page"), request.param(filter), request.param("fk")};
    }
    Ref<View> partOfCell(const QString& list, int row, const QString& part) {
        // A row has a cell only while it is on screen, so scroll to it before asking for its
        // parts.
        return findIn(app.find<ListView>(list)->cellAt({row}), part);
    }
};

TEST_F(ForumLists, EachTabLoadsWhenFirstShownAndKeepsItsPages) {
    openForum();
    EXPECT_EQ(shop.requests(current).count(), 1);
    // It moves the later ones to the next page.
    shop.withState<DemoForum>([](DemoForum& forum) { forum.add({.kind = DemoPost::Kind::Image}); });
    // The next page fails once and must be asked for again on the next scroll. The added post has
    // pushed one that is already shown onto that page, and it must not appear twice among the 14
    // rows.
    shop.fail(current, 503);
    app.scrollToEnd("ForumMedia");
    shop.recover();
    app.scrollToEnd("ForumMedia");
    EXPECT_EQ(rowsOf("ForumMedia"), 14);

    tapText("LABEL.COMMUNITY.TABTOPICS");
    EXPECT_EQ(shop.requests(current).last().param("type"), "text");
    EXPECT_TRUE(app.sees(battery));
    EXPECT_TRUE(app.sees("Shop News"));
    const int asked = int(shop.requests(current).count());
    tapText("LABEL.COMMUNITY.TABMEDIA");
    // Going back to a tab that has loaded shows its rows without a new request.
    EXPECT_EQ(shop.requests(current).count(), asked);

    shop.reply(current, refusal("Closed for cleaning"));
    // The list was left at its end, and pulling to refresh works from the top. The refusal must be
    // told without emptying the list.
    app.find<ListView>("ForumMedia")->setContentOffset({0, 0});
    app.pull("ForumMedia");
    EXPECT_TRUE(app.sees("Closed for cleaning"));
    EXPECT_EQ(rowsOf("ForumMedia"), 14);
}

TEST_F(ForumLists, FilterAndSearchClearEachOtherForEachListAlone) {
    openForum();
    filterBy("Electronics");
    // Page 1, category 133, no search words. The search that follows clears the category, and a
    // later filter clears the words, so the two are never sent together.
    EXPECT_EQ(lastAsked(current, "cate_id"), QStringList({"1", "133", ""}));
    EXPECT_TRUE(app.sees("Unboxing the H7"));
    EXPECT_FALSE(app.sees(dress));
    searchFor("dress");
    EXPECT_EQ(lastAsked(current, "cate_id"), QStringList({"1", "", "dress"}));
    EXPECT_EQ(rowsOf("ForumMedia"), 1);

    tapText("LABEL.COMMUNITY.TABTOPICS");
    // The topics tab filters by forum_id instead of cate_id, and starts without the words searched
    // for in the media tab.
    EXPECT_EQ(lastAsked(current, "forum_id"), QStringList({"1", "", ""}));
    filterBy("General Chat");
    EXPECT_EQ(lastAsked(current, "forum_id"), QStringList({"1", "40", ""}));

    tapText("LABEL.COMMUNITY.TABMEDIA");
    app.pull("ForumMedia");
    // Refreshing the media list repeats its own search, whatever was chosen in the topics tab
    // meanwhile.
    EXPECT_EQ(lastAsked(current, "cate_id"), QStringList({"1", "", "dress"}));
    filterBy("Home & Garden");
    EXPECT_EQ(lastAsked(current, "cate_id"), QStringList({"1", "1696", ""}));
}

TEST_F(ForumLists, AChoiceNarrowsOnlyTheForumScreenInFront) {
    openForum();
    // Two forum screens now lie on top of each other. The filter set in the upper one must not
    // reach the lower one, which asks without any category after the return.
    openForum();
    tapText("LABEL.COMMUNITY.TABTOPICS");
    filterBy("General Chat");
    goBack();
    EXPECT_TRUE(app.sees(dress));
    app.pull("ForumMedia");
    EXPECT_EQ(lastAsked(current, "cate_id"), QStringList({"1", "", ""}));
}

TEST_F(ForumLists, FilterAndSearchHoldForLaterPages) {
    openForum();
    // The shop's answer to the unfiltered first page becomes the reply to each later request. The
    // lists so stay long enough to ask for page 2, whereas a real search for "dress" gives a
    // single row.
    shop.reply(current, KQCloud::get(current, shop.requests(current).last().params));
    filterBy("Electronics");
    app.scrollToEnd("ForumMedia");
    EXPECT_EQ(lastAsked(current, "cate_id"), QStringList({"2", "133", ""}));
    app.find<ListView>("ForumMedia")->setContentOffset({0, 0});
    searchFor("dress");
    app.scrollToEnd("ForumMedia");
    EXPECT_EQ(lastAsked(current, "cate_id"), QStringList({"2", "", "dress"}));
}

TEST_F(ForumLists, TheOpenPanelFollowsTheTabAndBackClosesItFirst) {
    openForum();
    app.tap("ForumFilter");
    clock.advance(1);
    tapText("LABEL.COMMUNITY.TABTOPICS");
    // This heading belongs to the topics panel, so the open panel has changed along with the tab.
    EXPECT_TRUE(app.sees("Products"));
    // The first step back closes only the panel, and the second leaves the forum.
    goBack();
    EXPECT_FALSE(app.sees("Products"));
    EXPECT_TRUE(app.top<CommunityViewController>());
    goBack();
    EXPECT_FALSE(app.top<CommunityViewController>());
}

TEST_F(ForumLists, OnlyItsOwnLoginLeadsToMyPosts) {
    openForum();
    tapText("LABEL.COMMUNITY.TABMYPOSTS");
    goBack();
    // Leaving the login without logging in returns the tabs to the first one, as there are no
    // posts of hers to show.
    EXPECT_EQ(app.find<Segments>("ForumTabs")->selectedIndex(), 0);
    tapText("LABEL.COMMUNITY.TABMYPOSTS");
    logInOnScreen();
    EXPECT_EQ(rowsOf("ForumMyPosts"), 3);

    goBack();
    // The session still names a login that was closed before this forum opened. Only a login that
    // the forum itself asked for may switch to her posts, so the media tab must be in front.
    IContext::getCtx()->session->lastPopViewControllerClass = "LoginViewController";
    openForum();
    EXPECT_TRUE(app.sees(dress));
    Notifications::post(Notify::communityTopicAdded);
    clock.advance(1);
    EXPECT_EQ(rowsOf("ForumMyPosts"), 3);
}

TEST_F(ForumLists, ANewTopicIsShownWhateverSheHadNarrowedHerPostsTo) {
    // Opens the filter panel, compares the colour of "All" with the accent colour, and closes the
    // panel again, so the list is left as it was.
    const auto isAllMarked = [&] {
        app.tap("ForumFilter");
        clock.advance(1);
        const bool isMarked = app.find<Label>("All")->color() == ShopLook::accent;
        goBack();
        return isMarked;
    };
    app.start();
    logIn();
    openForum();
    tapText("LABEL.COMMUNITY.TABMYPOSTS");
    filterBy("Video");
    EXPECT_EQ(lastAsked(mine, "type"), QStringList({"1", "video", ""}));
    // Shows that the helper can also answer no, which gives the check at the end its meaning.
    EXPECT_FALSE(isAllMarked());
    // The bar above the open panel leads to the form.
    for (const char* panel : {"ForumFilter", "ForumSearch"}) {
        app.tap(panel);
        clock.advance(1);
        // The notification arrives while a panel is open. It must remove the panel with its mask
        // and drop the "Video" filter, which would otherwise hide a new post of another kind.
        Notifications::post(Notify::communityTopicAdded);
        clock.advance(1);
        EXPECT_TRUE(app.sees("The robot dances"));
        EXPECT_FALSE(app.find("ForumMask"));
    }
    EXPECT_EQ(lastAsked(mine, "type"), QStringList({"1", "", ""}));
    EXPECT_TRUE(isAllMarked());
}

TEST_F(ForumLists, AddOpensTheChosenFormAfterTheLogin) {
    openForum();
    for (const auto& [choice, form] : {std::pair{"LABEL.COMMUNITY.ADDIMG", "PostImageViewController"},
                                       {"LABEL.COMMUNITY.ADDVIDEO", "PostVideoViewController"},
                                       {"LABEL.COMMUNITY.ADDTOPIC", "PostNewViewController"}}) {
        tapText("ADD");
        tapText(choice);
        // Only the first pass meets the login. The user stays logged in, so the other two forms
        // open at once.
        if (!IContext::getCtx()->user->isLogined) logInOnScreen();
        EXPECT_EQ(app.top()->className(), form);
        goBack();
        EXPECT_TRUE(app.sees(dress));
    }
}

TEST_F(ForumLists, ATopicsRowCountsTheRepliesToItAlone) {
    openForum();
    const auto topic = [](int id, qint64 replies) {
        return Json{{"forum_topic_id", id}, {"topic_views", 700 + id}, {"topic_replies", replies}};
    };
    // The largest count is the highest value a qint64 can hold, so adding one reply to it would
    // overflow.
    shop.reply(current, success(Json::list({topic(3, 20), topic(4, 30), topic(5, LLONG_MAX)})));
    tapText("LABEL.COMMUNITY.TABTOPICS");
    // The text joins the kind and the id of the post. Only topic 4 may change, from 30 to 31,
    // while topic 3 keeps its 20.
    Notifications::post(Notify::replyHappened, QString("text4"));
    EXPECT_TRUE(app.sees("704"));
    EXPECT_EQ(partOfCell("ForumTopics", 0, "ReplyCount")->shownText(), "20");
    EXPECT_EQ(partOfCell("ForumTopics", 1, "ReplyCount")->shownText(), "31");

    Notifications::post(Notify::replyHappened, QString("text5"));
    // The count stays at its limit instead of wrapping round to a negative number. Its 19 digits
    // must also fit into the row, which the next check covers.
    EXPECT_EQ(partOfCell("ForumTopics", 2, "ReplyCount")->shownText(), "9223372036854775807");
    EXPECT_EQ(cutOffTexts(), QStringList());
}

TEST_F(ForumLists, APhotoAndAFilmWithTheSameIdAreLikedAndAnsweredEachForItself) {
    // The key of the id serves as the title too, so each card can be tapped by name. Both posts
    // have id 12 and three likes, and differ only in kind.
    const auto post = [](const char* idKey) { return Json{{"topic_title", idKey}, {idKey, 12}, {"diggs", 3}}; };
    const auto page = [&](const char* idKey) { return success({{"topic", post(idKey)}, {"reply", Json::list()}}); };
    shop.reply(current, success(Json::list({post("image_id"), post("video_id")})));
    shop.reply("/index.php?com=review&t=getImageReviewDetail", page("image_id"));
    shop.reply("/index.php?com=review&t=getVideoReviewDetail", page("video_id"));
    for (const char* change : {"digImage", "digVideo", "postComment"})
        shop.reply(QString("/index.php?com=review&t=") + change, success("Thanks"));
    const auto counts = [this](int row) {
        // The two texts are joined, not added: four likes and one reply read as "41", and the
        // untouched film with three likes and no reply as "30".
        return partOfCell("ForumMedia", row, "LikeCount")->shownText() +
               partOfCell("ForumMedia", row, "ReplyCount")->shownText();
    };
    app.start();
    logIn();
    openForum();
    app.tap("image_id");
    app.tap("PostLike");
    app.tap("PostReply");
    app.type("ReplyText", "Pretty");
    tapText("SUBMIT");
    goBack();
    EXPECT_EQ(counts(0), "41");
    EXPECT_EQ(counts(1), "30");

    // The like given to the photo must not count for the film, so this tap still sends a request
    // of its own.
    app.tap("video_id");
    app.tap("PostLike");
    EXPECT_EQ(shop.requests("review", "digVideo").count(), 1);
}

TEST_F(ForumLists, ALikeAndAReplyStayOnTheirCardWhenItsCellIsReused) {
    shop.withState<DemoForum>([](DemoForum& forum) {
        // The post is copied before the forum is multiplied, and given a title of its own, as
        // there will be many posts with the old one. The search result is used unchecked, so the
        // demo forum must contain this dress.
        DemoPost post = *std::ranges::find(forum.posts(), dress, &DemoPost::title);
        forum.multiply(30);
        post.title = "Newest";
        forum.add(post);
    });
    app.start();
    logIn();
    openForum();
    const auto counts = [this](int row) {
        const Ref<View> likes = partOfCell("ForumMedia", row, "LikeCount");
        // The liked state is read from the picture: the icon on the card is compared, as PNG data,
        // with the one for a liked post.
        const bool isLiked =
            likes->superview()->viewWithTag(DigNumLabel::iconTag)->contents().png() == DigNumLabel::icon(true).png();
        return QStringList{likes->shownText(), partOfCell("ForumMedia", row, "ReplyCount")->shownText(),
                           isLiked ? "liked" : ""};
    };
    // Taken before anything is liked, to prove at the end that the card beside it kept its values.
    const QStringList neighbour = counts(1);

    app.tap("Newest");
    app.tap("PostLike");
    app.tap("PostReply");
    app.type("ReplyText", "Pretty");
    tapText("SUBMIT");
    goBack();
    EXPECT_EQ(counts(0), QStringList({"35", "5", "liked"}));

    for (int page = 0; page < 2; ++page) app.scrollToEnd("ForumMedia");
    const auto list = app.find<ListView>("ForumMedia");
    // The first row must have lost its cell, or the test would say nothing about reuse. No card
    // now on screen may show the like.
    ASSERT_FALSE(list->cellAt({0}));
    for (const Ref<Cell>& cell : list->visibleCells()) EXPECT_EQ(counts(list->pathOf(cell)->row).last(), "");
    // Back at the top, the first row gets a cell anew and must show the like and the reply again.
    list->setContentOffset({0, 0});
    app.settle();
    EXPECT_EQ(counts(0), QStringList({"35", "5", "liked"}));
    EXPECT_EQ(counts(1), neighbour);
}

TEST_F(ForumLists, AFailedCardPictureIsFetchedAgainOnATap) {
    shop.fail("/vi/*", 503);
    openForum();
    // The picture view is kept in a variable, so the checks before and after the reload look at
    // the same one.
    const auto picture = partOfCell("ForumMedia", 1, "CardPicture").as<ImageView>();
    EXPECT_FALSE(picture->drawnImage());
    shop.recover();
    app.tap("Reload");
    EXPECT_TRUE(picture->drawnImage());
    EXPECT_FALSE(app.sees("Reload"));
    // The tap on "Reload" must not also count as a tap on the card, which would open the post.
    EXPECT_TRUE(app.top<CommunityViewController>());
}

TEST_F(ForumLists, ACardOpensByItsFilmAndARowByItsPicture) {
    // The first record carries three ids and could be opened as a film, a photo or a text. The
    // second has only a topic id.
    const Json rows =
        Json::list({Json{{"topic_title", "Both"}, {"image_id", 5}, {"video_id", 7}, {"forum_topic_id", 3}},
                    Json{{"topic_title", "Words"}, {"forum_topic_id", 4}}});
    shop.reply(current, success(rows));
    shop.reply(mine, success(rows));
    const auto openedBy = [this](const QString& title) {
        app.tap(title);
        // The screen change has to finish first, or top would not yet be the opened post.
        app.waitForScreens();
        const PostId post = app.top<MediaTopicViewController>()->post();
        goBack();
        return post.typeName() + post.id;
    };
    openForum();
    // The record without a photo or film is left out of the media cards, though the reply
    // contained two.
    EXPECT_EQ(rowsOf("ForumMedia"), 1);
    EXPECT_EQ(openedBy("Both"), "video7");
    app.open<MyReviewsViewController>();
    EXPECT_EQ(openedBy("Both"), "image5");
    EXPECT_EQ(openedBy("Words"), "text4");
}

TEST_F(ForumLists, ARowShowsItsKindItsForumAndItsReplies) {
    app.start();
    const struct {
        Json record;
        int height;
        // The badge colour follows the replies: 11 gives the orange, 10 and 6 the blue, 5 the
        // grey, and without replies it is hidden. A forum name in the record goes before the one
        // found by forum_id; for the unknown forum 77 the category supplies "Phones". A photo with
        // width 0 is as high as a text row, and an empty record has height 0.
        QString forum, badge;
    } cases[] = {
        {{{"video_id", 1}, {"topic_replies", 11}}, 68, "", "#fd5200"},
        {{{"forum_topic_id", 1}, {"forum_name", "Own"}, {"forum_id", 40}, {"topic_replies", 10}}, 85, "Own", "#007aff"},
        {{{"image_id", 1}, {"image_width", 400}, {"image_height", 300}, {"topic_replies", 6}}, 68, "", "#007aff"},
        {{{"forum_topic_id", 1}, {"forum_id", 40}, {"topic_replies", 5}}, 85, "General Chat", "#999999"},
        {{{"forum_topic_id", 1}, {"forum_id", 77}, {"categories_id", "4110"}}, 85, "Phones", ""},
        {{{"image_id", 1}, {"image_width", 0}, {"image_height", 300}}, 85, "", ""},
        {Json::dict(), 0, "", ""}};
    // One cell serves all the records, so anything left over from the row before, such as a forum
    // name, would show up in the next check.
    const auto cell = make<PostRowCell>(QRectF(0, 0, 375, 85));
    for (const auto& [record, height, forum, badge] : cases) {
        SCOPED_TRACE(record.serialize().toStdString());
        EXPECT_EQ(SocialHelper::getCommunityCellHeight({record}), height);
        SocialHelper::renderCommunityCell({record}, *cell);
        QString name;
        // The forum name lies two levels down in the thumbnail, so the texts of all parts there
        // are joined. A photo or film must give an empty text.
        for (const Ref<View>& box : findIn(cell, "PostThumbnail")->subviews())
            for (const Ref<View>& part : box->subviews()) name += part->shownText();
        EXPECT_EQ(name, forum);
        const auto shown = findIn(cell, "ReplyBadge").as<Label>();
        EXPECT_EQ(shown->hidden() ? QString() : shown->color().name(), badge);
    }
}

TEST_F(ForumLists, MyPostsAreMirroredPlayTheirFilmsAndFollowANewTopic) {
    app.start({.userDefaults = {{UserKey::language, "ar-AR"}}});
    logIn();
    app.open<MyReviewsViewController>();
    shop.withState<DemoForum>([](DemoForum& forum) {
        // The message is written as the demo customer who is logged in, so the new post counts as
        // one of hers.
        forum.add({.title = "Fresh", .message = DemoMessage::of(*DemoCustomers().find(DemoCustomer::demoEmail), "")});
    });
    Notifications::post(Notify::communityTopicAdded);
    clock.advance(1);
    EXPECT_TRUE(app.sees("Fresh"));
    const Ref<View> film = partOfCell("MyPosts", 3, "PostThumbnail");
    // In Arabic the thumbnail sits at the right, ten short of the edge of a row 375 wide.
    EXPECT_EQ(film->right(), 365);
    app.tap(film);
    EXPECT_EQ(loggedEvents("Video Play"), QStringList("Video Play From BBS"));
}

TEST_F(ForumLists, InArabicEveryTabRunsFromTheRightAndNamesItsForums) {
    app.start({.userDefaults = {{UserKey::language, "ar-AR"}}});
    logIn();
    openForum();
    const auto fromRight = [this](const QString& list, const QString& part) {
        const Ref<View> view = partOfCell(list, 0, part);
        const Ref<View> cell = app.find<ListView>(list)->cellAt({0});
        // Measures the gap between the right edges of the part and its cell. The frame is
        // converted first, because the part may lie inside other views with their own coordinates.
        return cell->width() - view->superview()->convert(view->frame(), cell).right();
    };
    EXPECT_LT(fromRight("ForumMedia", "LikeCount"), 40);
    app.keepPicture("forum-media-ar");
    tapText("LABEL.COMMUNITY.TABTOPICS");
    EXPECT_EQ(fromRight("ForumTopics", "PostThumbnail"), 10);
    // The topic's forum is named in the user's language, from the text key for forum 11.
    EXPECT_TRUE(app.sees(KQLanguage::get("FORUM.11")));
    app.keepPicture("forum-topics-ar");
    tapText("LABEL.COMMUNITY.TABMYPOSTS");
    EXPECT_EQ(fromRight("ForumMyPosts", "PostThumbnail"), 10);
    app.keepPicture("forum-mine-ar");
    app.tap("ForumFilter");
    clock.advance(1);
    app.keepPicture("forum-filter-ar");
}

TEST_F(ForumLists, SearchResultsSendTheirTextAndSayWhenTheyFail) {
    app.open<CommunitySearchViewController>("H7");
    // This list names its request by an action and sends the text it was opened with as the search
    // words.
    EXPECT_EQ(lastAsked(found, "action"), QStringList({"1", "search", "H7"}));
    EXPECT_EQ(rowsOf("FoundPosts"), 2);
    app.keepPicture("found-posts");
    shop.reply(found, refusal("Not now"));
    // The refusal meets the request for more results. It must be told, and the two rows already
    // found must stay.
    app.scrollToEnd("FoundPosts");
    EXPECT_TRUE(app.sees("Not now"));
    EXPECT_EQ(rowsOf("FoundPosts"), 2);
}

}  // namespace
