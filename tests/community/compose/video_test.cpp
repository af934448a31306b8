/*
 * Tests the form that posts a video about a product, from a typed link, an album film or a new
 * recording. The outside services are scripted through kits: answer and fail set a result, hold
 * keeps the call pending until release, and asked lists the calls made. Most tests start an
 * upload, act while it is pending, then advance the clock past the processing. They check what was
 * posted, which question or error was shown, and that the temporary copy is gone while the user's
 * own film remains.
 */
#include <QDir>

#include "app/core/notify.h"
#include "community/compose/pbj_view_controller.h"
#include "community/compose/post_video_view_controller.h"
#include "platform/core/notifications.h"
#include "platform/device/application.h"
#include "platform/store/keychain.h"
#include "platform/store/temporary_file.h"
#include "routing/web/web_view_controller.h"
#include "tests/community/compose/posting_test.h"
#include "tests/support/logged_events.h"
#include "tests/support/test_web.h"
#include "toolkit/window/status_bar.h"

namespace {

class VideoPosts : public PostingTest {
protected:
    void openSignedIn() {
        startLoggedIn();
        // The authorisation is stored before the form opens, so these tests need no scripted
        // answer for videoChannel.signIn.
        Keychain::set("KelbrinCom", "OAuth", "authorised");
        app.open<PostVideoViewController>(kettle());
    }
    void choose(const char* source) {
        tapAndWait("MediaAdd");
        tapText(source);
    }
    void pickOwnFilm() {
        choose("LABEL.FORUM.USE.ALBUM.VIDEO");
        app.pick({ownFilm()});
        clock.advance(1);
    }
    static QString ownFilm() {
        QFile film(Folders::documents() + "/holiday.mp4");
        // NewOnly makes open fail when the file exists, so later calls return the same path and
        // leave the content alone.
        if (film.open(QIODevice::NewOnly)) film.write("frames");
        return film.fileName();
    }
    // Counts every mp4 in the temporary folder, so a test that leaves one behind spoils the later
    // counts.
    static qsizetype temporaryFilms() { return QDir(Folders::temporary()).entryList({"*.mp4"}).size(); }
};

TEST_F(VideoPosts, ATypedLinkIsCheckedAndPostedWithoutASignIn) {
    startLoggedIn();
    int posted = 0;
    // The second argument is the order, which must come back as orders_id in the request. The
    // callback counts the posts, so both a missing and a double one would show.
    app.open<PostVideoViewController>(kettle(), "4711")->onPosted = [&] { ++posted; };
    const double tileTop = app.find("MediaAdd")->absY();
    choose("LABEL.FORUM.USE.VIDEO.URL");
    EXPECT_EQ(app.find("MediaAdd")->absY(), tileTop + 70);

    // The first tap takes the agreement away and the second gives it back. The refusals thus
    // appear in the order in which the form checks: agreement, title, then link.
    app.tap("PostAgreement");
    EXPECT_TRUE(isRefusedWith(text("LABEL.UPLOADING.VIDEOS.ERROR")));
    tapText("OK");
    app.tap("PostAgreement");
    EXPECT_TRUE(isRefusedWith(text("ERRMSG.POSTIMAGE.NEEDALL")));
    app.type("PostTitle", "It boils");
    // The three links fail for different reasons: nothing entered, another site, and the right
    // site with an empty v parameter. fill replaces the whole text, so no link mixes with the one
    // before.
    for (const auto& [link, message] : {std::pair{"", text("ERRMSG.POSTVIDEO.NOVIDEO")},
                                        {"https://films.example/watch?v=a1", text("ERRMSG.POSTVIDEO.YOUTUBEONLY")},
                                        {"https://m.video.example/watch?v=", "The link names no video."}}) {
        fill("PostVideoAddress", link);
        EXPECT_TRUE(isRefusedWith(message)) << link;
    }
    EXPECT_EQ(posted, 0);

    // type adds to what is in the field. The last refused link ended in an empty v parameter, so
    // this completes it and the video code becomes a1.
    app.type("PostVideoAddress", "a1");
    // A login remembered from elsewhere, followed by a return from another screen, must not
    // disturb the form: one tap on submit still makes exactly one post.
    IContext::getCtx()->session->lastPopViewControllerClass = QString("LoginViewController");
    app.open<PBJViewController>();
    IContext::getCtx()->rootNavController->pop(false);
    tapText("SUBMIT");
    EXPECT_EQ(posted, 1);
    EXPECT_EQ(shop.requests(postVideos).last().param("orders_id"), "4711");
    EXPECT_EQ(postTitled("It boils").message.videoCode, "a1");
    EXPECT_EQ(postTitled("It boils").productId, "1020");
    EXPECT_EQ(lastPopped(), "PostVideoViewController");
}

TEST_F(VideoPosts, AfterTheSignInAnAlbumFilmIsUploadedAndOnlyItsCopyDeleted) {
    startLoggedIn();
    app.open<PostVideoViewController>(kettle());
    // The line break acts as the return key. It must not send a post that has no film yet.
    app.type("PostTitle", "It boils\n");
    EXPECT_TRUE(shop.requests(postVideos).isEmpty()) << "the film is still to come";
    kits.answer("videoChannel.signIn", "authorised");
    choose("LABEL.FORUM.USE.ALBUM.VIDEO");
    EXPECT_TRUE(app.sees(text("MSG.POSTVIDEO.TIPS")));
    tapText("OK");
    ASSERT_TRUE(app.top<PostVideoViewController>());
    tapText("CANCEL");

    kits.answer("videoChannel.upload", "fresh1");
    // With the upload held, the temporary copy can be counted while it is in use.
    kits.hold("videoChannel.upload");
    pickOwnFilm();
    EXPECT_EQ(temporaryFilms(), 1);
    // The film is titled after the product, not after the post, whose title is "It boils".
    EXPECT_EQ(kits.asked("videoChannel.upload").last().path("details.snippet.title").toText(), "Kettle");
    kits.release("videoChannel.upload");
    // Processing still shows 14 seconds after the release and is over at 16, which is why other
    // tests advance by 16 to reach the finished upload.
    clock.advance(14);
    EXPECT_TRUE(app.sees(text("PROCESSING")));
    clock.advance(2);
    EXPECT_TRUE(app.find("UploadedVideo"));
    EXPECT_EQ(temporaryFilms(), 0);
    EXPECT_TRUE(QFile::exists(Folders::documents() + "/holiday.mp4"));
    EXPECT_EQ(loggedEvents("Share"), QStringList("Share Buyed_Prod_Video"));
    app.keepPicture("video-uploaded");
    tapText("SUBMIT");
    EXPECT_EQ(shop.requests(postVideos).last().param("video_url"), "https://www.video.example/watch?v=fresh1");
}

TEST_F(VideoPosts, LeavingTheFormEndsItsUploadAndOnlyThat) {
    openSignedIn();
    // While the film is sent, and while the service processes it.
    for (const bool isSent : {false, true}) {
        const auto form = app.open<PostVideoViewController>(kettle());
        kits.answer("videoChannel.upload", "fresh1");
        kits.hold("videoChannel.upload");
        pickOwnFilm();
        if (isSent) kits.release("videoChannel.upload");
        clock.advance(1);
        IContext::getCtx()->rootNavController->pop(false);
        // In the first pass the answer arrives only after the form is gone. In the second the
        // upload has already been answered, and the form is left during processing.
        if (!isSent) kits.release("videoChannel.upload");
        clock.advance(16);
        // The count covers both passes. The first cancels a running upload; the second has none
        // left to cancel, so the total stays at one.
        EXPECT_EQ(kits.asked("videoChannel.cancelUpload").size(), 1);
        EXPECT_EQ(loggedEvents("Share"), QStringList());
        EXPECT_EQ(temporaryFilms(), 0);
    }
    EXPECT_TRUE(QFile::exists(Folders::documents() + "/holiday.mp4"));
}

TEST_F(VideoPosts, AFilmBeingTakenOrUploadedIsGivenUpOnlyAfterAYes) {
    openSignedIn();
    // Recording and uploading ask different questions, so the second parameter replaces the
    // default one about discarding a recording.
    const auto swipeBackAnd = [this](const char* choice, const char* question = "VIDEO.REC.DISCARD") {
        app.swipeBack();
        EXPECT_TRUE(app.sees(text(question)));
        tapText(choice);
    };
    QImage scene(64, 48, QImage::Format_RGB32);
    scene.fill(Qt::blue);
    app.camera().show(scene);
    kits.answer("videoCapture.end", ownFilm());
    kits.answer("videoChannel.upload", "fresh1");
    kits.hold("videoChannel.upload");
    choose("LABEL.FORUM.USE.RECORD");
    tapText("START");
    swipeBackAnd("CANCEL");
    tapText("DONE");
    ASSERT_TRUE(app.top<PostVideoViewController>());
    // The question is asked during the upload and again during processing. Answering with cancel
    // must leave the work running, so the film still arrives in the end.
    swipeBackAnd("CANCEL", "CONTROL.LEAVE.PAGE");
    kits.release("videoChannel.upload");
    clock.advance(1);
    swipeBackAnd("CANCEL", "CONTROL.LEAVE.PAGE");
    clock.advance(16);
    EXPECT_TRUE(app.find("UploadedVideo"));

    app.open<PBJViewController>();
    tapText("START");
    // Discarding ends the recording and returns to the form. The device must also be allowed to
    // sleep again.
    swipeBackAnd("DISCARD");
    EXPECT_TRUE(app.top<PostVideoViewController>());
    EXPECT_FALSE(Application::keepsAwake());
}

TEST_F(VideoPosts, NoCopyOfAFilmOutlivesItsUploadAndHerOwnFilmStays) {
    openSignedIn();
    kits.fail("videoChannel.upload", "no connection");
    kits.hold("videoChannel.upload");
    pickOwnFilm();
    EXPECT_EQ(temporaryFilms(), 1);
    kits.release("videoChannel.upload");
    clock.advance(1);
    EXPECT_TRUE(app.seesPart("no connection"));
    EXPECT_EQ(temporaryFilms(), 0);

    // What closes the app's screens does not close the album's window.
    clock.advance(3);
    choose("LABEL.FORUM.USE.ALBUM.VIDEO");
    IContext::getCtx()->rootNavController->dismiss(false);
    app.pick({ownFilm()});
    clock.advance(1);
    EXPECT_EQ(temporaryFilms(), 0);

    // The scripted failure stays in force until it is replaced here. The same form must then
    // manage a complete upload after the earlier ones failed.
    kits.answer("videoChannel.upload", "fresh1");
    pickOwnFilm();
    clock.advance(16);
    EXPECT_TRUE(app.find("UploadedVideo"));
    EXPECT_EQ(temporaryFilms(), 0);
    EXPECT_TRUE(QFile::exists(ownFilm()));
}

TEST_F(VideoPosts, AFailedUploadIsToldAndAMissingChannelCanBeCreated) {
    openSignedIn();
    // No file was written at this path, so the form receives a finished recording that it can't
    // upload.
    Notifications::post(Notify::videoRecordDone, make<TemporaryFile>(Folders::temporary() + "/gone.mp4"));
    clock.advance(1);
    EXPECT_TRUE(app.seesPart(text("LABEL.POSTVIDEO.UPFAIL") + ":"));
    clock.advance(3);

    // This error leads to the offer to create a channel, where "no connection" is simply shown as
    // a failure.
    kits.fail("videoChannel.upload", "401 Unauthorized");
    kits.hold("videoChannel.upload");
    pickOwnFilm();
    kits.release("videoChannel.upload");
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("MSG.POSTVIDEO.NEEDCHANNEL")));
    tapText("OK");
    ASSERT_TRUE(app.top<WebViewController>());
    app.web().click("#create");
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("MSG.POSTVIDEO.AUTODONE")));
    EXPECT_TRUE(app.top<PostVideoViewController>());
}

TEST_F(VideoPosts, AfterAFailedRecordingTheNextBeginsAtZeroAndIsUploaded) {
    openSignedIn();
    QImage scene(64, 48, QImage::Format_RGB32);
    scene.fill(Qt::blue);
    app.camera().show(scene);
    choose("LABEL.FORUM.USE.RECORD");
    // A plain tap leaves the clock alone, where tapText would add a second: 75.5 seconds show as
    // 01:15, but 76.5 would show as 01:16. The half second keeps the check away from the moment
    // the display changes.
    app.tap(text("START"));
    clock.advance(75.5);
    EXPECT_TRUE(app.sees("01:15"));
    EXPECT_TRUE(Application::keepsAwake());
    EXPECT_TRUE(StatusBar::isHidden());
    kits.fail("videoCapture.end", "disk full");
    tapText("DONE");
    EXPECT_TRUE(app.sees("encounted an error in video capture (disk full)"));
    clock.advance(3);

    app.tap(text("START"));
    clock.advance(2.5);
    // The timer must start again at zero. If it went on from the failed recording, it would show
    // more than 01:15 here.
    EXPECT_TRUE(app.sees("00:02"));
    kits.answer("videoCapture.end", ownFilm());
    kits.answer("videoChannel.upload", "fresh2");
    tapText("DONE");
    EXPECT_FALSE(Application::keepsAwake());
    EXPECT_FALSE(StatusBar::isHidden());
    EXPECT_TRUE(app.sees(text("PROCESSING")));
    const Ref<View> submit = app.find("TopRightItem");
    // Tapping by position reaches whatever lies on top at that point. The title is still empty, so
    // a submit that got through would bring up the message about missing entries.
    app.tapAt(submit->convert(submit->bounds().center()));
    EXPECT_FALSE(app.sees(text("ERRMSG.POSTIMAGE.NEEDALL")));
    clock.advance(16);
    EXPECT_TRUE(app.top<PostVideoViewController>());
    EXPECT_TRUE(app.find("UploadedVideo"));
}

}  // namespace
