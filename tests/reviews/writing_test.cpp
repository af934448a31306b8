/*
 * Tests both forms for writing a review and the PhotoUploader behind their photos. The usual
 * course is to start as a customer, open a form, fill it in with grade() and type(), perhaps
 * pick() photos, submit, and compare the request the demo shop received. Photos are uploaded
 * before the review is sent, which then cites the names the shop gave them. Held, failed and lost
 * answers check that nothing is published twice and that nothing written is lost.
 */
#include <QImage>

#include "app/core/app_session.h"
#include "app/util/ex_util.h"
#include "platform/device/device.h"
#include "platform/store/folders.h"
#include "reviews/photos/photo_uploader.h"
#include "reviews/prod_review_post_view_controller.h"
#include "reviews/prod_reviews_view_controller.h"
#include "reviews/write/write_review_view_controller.h"
#include "tests/reviews/reviews_test.h"
#include "toolkit/pictures/image_view.h"
#include "user/kq_user.h"

namespace {

constexpr auto writeReview = "/index.php?com=detail&t=writeReview";
constexpr auto uploadImage = "/index.php?com=review&t=uploadReviewImage";

QImage filled(QSize size) {
    QImage pixels(size, QImage::Format_RGB32);
    pixels.fill(Qt::red);
    return pixels;
}

class ReviewWritingTest : public ReviewsTest {
protected:
    // The demo customer has bought it.
    Ref<ProdReviewPostViewController> openForm(const Json& fields = Json::dict(), const QString& orderId = {}) {
        return open(make<ProdReviewPostViewController>(Json{{"products_id", "1020"}}.merge(fields), orderId));
    }

    void grade(int price, int quality, int appearance) {
        // Stars are 25 apart and each is hit 10 from its left edge: the first at 10, the fifth at
        // 5 * 25 - 15 = 110.
        for (const auto& [name, stars] :
             {std::pair{"GradePrice", price}, {"GradeQuality", quality}, {"GradeAppearance", appearance}})
            app.tapAt(app.find(name)->convert(QPointF(stars * 25 - 15, 10)));
    }

    void fillIn() {
        // Three different grades, so that a mix-up between them shows in the request.
        grade(5, 4, 3);
        app.type("ReviewTitle", " Fine");
        app.type("ReviewText", "Keeps tea warm.");
    }

    // Each photo is known by its width.
    void pick(const QList<int>& widths) {
        // The files must exist before the album is opened, as the picked paths are read from disk.
        // An image of width 0 is null and cannot be saved, so its path leads to no file.
        QStringList files;
        for (const int width : widths) {
            files.append(Folders::temporary() + format("/photo%i.png", width));
            filled({width, 100}).save(files.last());
        }
        tapAndWait("MediaAdd");
        app.tap(text("LABEL.ACCOUNT.USE.ALBUM"));
        app.pick(files);
    }

    // Reads the width back from the bytes that arrived, so it tells which photo was sent and how
    // far it was scaled down.
    QList<int> uploadedWidths() {
        QList<int> widths;
        for (const DemoRequest& request : shop.requests(uploadImage))
            widths.append(QImage::fromData(request.file("imageFiles").bytes).width());
        return widths;
    }
};

TEST_F(ReviewWritingTest, OfThreePhotosTheSecondFailsAndTheReviewAppearsWithTheOthers) {
    startAsCustomer();
    const QString portrait = shop.address("images", "/images/avatar/portrait.png");
    shop.withState<DemoCustomers>(
        [&](DemoCustomers& customers) { customers.find(DemoCustomer::demoEmail)->photoAddress = portrait; });
    int posted = 0;
    openForm({}, "4711")->onPosted = [&] { ++posted; };
    fillIn();

    // Every second upload fails, which is the photo of width 200 among the three.
    shop.failEvery(2, 503, uploadImage);
    shop.hold(uploadImage);
    pick({1600, 200, 300});
    EXPECT_TRUE(app.sees("1/3"));
    // Uploads go one after the other: while the first is held the others have not been sent. The
    // photo of 1600 arrives with a width of 800.
    EXPECT_EQ(uploadedWidths(), QList<int>({800}));
    shop.release(uploadImage);
    clock.advance(1);
    shop.recover();
    EXPECT_EQ(uploadedWidths(), QList<int>({800, 200, 300}));
    // The two that succeeded close ranks and are numbered 0 and 1, without a gap for the failed
    // one.
    EXPECT_TRUE(app.find("UploadedPhoto1") && !app.find("UploadedPhoto2"));
    EXPECT_TRUE(app.sees(text("MSG.CONNECTION.LOST")));

    shop.hold(writeReview);
    const auto submit = app.find(text("SUBMIT"));
    // The second tap comes while the answer to the first is still held, and must not send the
    // review again.
    for (int tap = 0; tap < 2; ++tap) app.tapAt(submit->convert(submit->bounds().center()));
    // Another screen covers the form when the answer arrives. The form then has to vanish from
    // beneath it and leave the upper screen open.
    open(make<ProdReviewsViewController>("1020"));
    shop.recover();
    clock.advance(1);
    EXPECT_EQ(shop.requests(writeReview).count(), 1);
    const DemoRequest sent = shop.requests(writeReview).last();
    EXPECT_EQ(sent.param("uuid"), IContext::getCtx()->user->deviceId);
    // This form sends grades with one decimal and keeps the blank before the title.
    const Json fields{{"price", "5.0"},   {"quality", "4.0"},    {"appearance", "3.0"},
                      {"title", " Fine"}, {"orders_id", "4711"}, {"imageNames", "1.jpg,2.jpg"}};
    for (const auto& [name, value] : fields.entries()) EXPECT_EQ(sent.param(name), value.toText());
    EXPECT_EQ(posted, 1);
    EXPECT_TRUE(app.top<ProdReviewsViewController>());
    app.swipeBack();
    EXPECT_FALSE(app.top<ProdReviewPostViewController>());

    open(make<ProdReviewsViewController>("1020"));
    EXPECT_TRUE(app.sees("Keeps tea warm."));
    EXPECT_EQ(shop.requests(portrait).count(), 1);
    // The shop's 2.jpg is the third photo picked, of width 300, because the second never got a
    // name.
    EXPECT_TRUE(app.find<ImageView>("ReviewPhoto1")->currentUrl().endsWith("/2.jpg"));
    EXPECT_EQ(app.find<ImageView>("ReviewPhoto1")->drawnImage().width(), 300);
}

TEST_F(ReviewWritingTest, AnIncompleteOrRefusedReviewStaysAsItIs) {
    startAsCustomer();
    const auto form = openForm();
    grade(5, 4, 4);
    // All grades and the text are given, so it is the title of mere blanks that counts as missing.
    app.type("ReviewTitle", "  ");
    app.type("ReviewText", "Good");
    app.tap(text("SUBMIT"));
    EXPECT_TRUE(app.sees(text("ERRMSG.POSTIMAGE.NEEDALL")));
    EXPECT_EQ(shop.requests(writeReview).count(), 0);

    // Nothing can be read from this file, so the customer is told and no upload is tried.
    const int noPhoto = 0;
    pick({noPhoto});
    EXPECT_TRUE(app.sees(text("CONTROL.NOT.LOADED")));
    EXPECT_EQ(shop.requests(uploadImage).count(), 0);
    // Status 413 has a message of its own, and the photo is taken off the form again.
    shop.fail(uploadImage, 413);
    pick({100});
    EXPECT_TRUE(app.sees(text("MSG.PHOTO.TOOLARGE")) && !app.find("UploadedPhoto0"));

    app.type("ReviewTitle", "Yes");
    shop.reply(writeReview, refusal("Not today"));
    tapAndWait(text("SUBMIT"));
    EXPECT_TRUE(app.sees("Not today"));
    EXPECT_EQ(app.top(), form);
    // What does not apply is left out of the request altogether instead of being sent empty.
    for (const char* absent : {"orders_id", "imageNames", "clothing_option_size"})
        EXPECT_FALSE(shop.requests(writeReview).last().has(absent)) << absent;

    const auto next = openForm();
    app.tap(text("SUBMIT"));
    EXPECT_TRUE(app.sees(text("ERRMSG.WRITEREVIEW.NOGRADE")));
    EXPECT_FALSE(next->isHalfWritten());
    // The refusal of uploads set above would still be in force, so it is lifted before the next
    // one is held.
    shop.recover();
    shop.hold(uploadImage);
    pick({100});
    // A photo counts as something written as soon as its upload is under way, even with no grade
    // or text.
    EXPECT_TRUE(next->isHalfWritten()) << "a link would take the photo away";
}

TEST_F(ReviewWritingTest, StarsAloneAreGivenUpOnlyAfterAYes) {
    startAsCustomer();
    // Makes new forms at each call, since those of the first loop have been closed by the time of
    // the second.
    const auto forms = [] {
        return QList<Ref<ViewController>>{make<WriteReviewViewController>("1020", ""),
                                          make<ProdReviewPostViewController>(Json{{"products_id", "1020"}}, "")};
    };
    for (const Ref<ViewController>& form : forms()) {
        open(form);
        tapAndWait("TopBackBtn");
        EXPECT_FALSE(app.top() == form) << "nothing was given";
    }
    for (const Ref<ViewController>& form : forms()) {
        open(form);
        // At 60 the tap hits the third star, 3 * 25 - 15. That alone is enough for the form to ask
        // before it closes.
        app.tapAt(app.find("GradeQuality")->convert(QPointF(60, 10)));
        tapAndWait("TopBackBtn");
        ASSERT_TRUE(app.top() == form);
        tapAndWait(text("DISCARD"));
        EXPECT_FALSE(app.top() == form);
    }
}

TEST_F(ReviewWritingTest, AReviewWhoseAnswerIsLostIsShownWhereItIs) {
    startAsCustomer();
    openForm();
    fillIn();
    // The shop takes the review in but its answer does not arrive. The form finds the review in
    // the list and leads there, with a message that says so.
    shop.cutShort(writeReview);
    app.tap(text("SUBMIT"));
    clock.advance(1);
    EXPECT_TRUE(app.top<ProdReviewsViewController>());
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    EXPECT_TRUE(app.seesPart("Keeps tea warm."));
    tapAndWait("TopBackBtn");
    EXPECT_FALSE(app.top<ProdReviewPostViewController>()) << "where she could publish it twice";
}

TEST_F(ReviewWritingTest, TheSameWordsOfSomebodyElseOrOfLongAgoDoNotPassForALostReview) {
    startAsCustomer();
    // The assignment in the middle also sets the nickname of the logged-in user, against which the
    // names in the rows are compared.
    const QString herName = IContext::getCtx()->user->nickname = "Lena & Co",
                  today = startDate().date().toString(Qt::ISODate);
    // A row passes for hers if the name fits, be it with entities or with a mail address after it,
    // and the date is today's. Another name, an old date or no date at all rules it out.
    const std::tuple<QString, QString, bool> cases[] = {{"Lena &amp; Co", today, true},
                                                        {herName + "@mail.example", today, true},
                                                        {"Ann", today, false},
                                                        {herName, "2020-02-01", false},
                                                        {herName, "", false}};
    for (const auto& [name, date, isHers] : cases) {
        openForm();
        fillIn();
        // The title was typed as " Fine" and comes back as "Fine", so the blank must not count
        // when they are compared.
        const Json row{{"customers_name", name}, {"date_added", date}, {"reviews_title", "Fine"}};
        shop.reply("/index.php?com=detail&t=getReviewsNew",
                   success(Json::list({Json(row).set("reviews_text", "Keeps tea warm.")})));
        shop.drop(writeReview);
        app.tap(text("SUBMIT"));
        clock.advance(1);
        EXPECT_TRUE(app.sees("Keeps tea warm."));
        tapAndWait("TopBackBtn");
        // If the review was recognised as hers the form is gone after the back button; otherwise
        // it is still there with her words.
        EXPECT_EQ(!app.top<ProdReviewPostViewController>(), isHers) << qPrintable(name + date);
    }
}

TEST_F(ReviewWritingTest, ClothingIsReviewedWithItsFitAndTheMeasuresAreRemembered) {
    startAsCustomer();
    openForm({{"is_clothing", "1"}, {"format_final_price", "$12.50"}, {"format_products_price", "$19.00"}});
    EXPECT_TRUE(app.sees("$12.50"));
    fillIn();
    // Each choice is made in a picker that opens from its row and is closed by DONE.
    for (const auto& [row, choice] : {std::pair{"OVERALL.FIT", text("FIT.LARGE")}, {"FIT.WEIGHT", "51"}}) {
        tapAndWait(text(row));
        tapAndWait(choice);
        tapAndWait(text("DONE"));
    }
    tapAndWait(text("SUBMIT"));
    const DemoRequest sent = shop.requests(writeReview).last();
    // The fit is sent as a number, the weight as its value. The height was never touched and goes
    // out with its preset 170.
    EXPECT_EQ(sent.param("clothing_option_size"), "2");
    EXPECT_EQ(sent.param("clothing_option_weight"), "51");
    EXPECT_EQ(sent.param("clothing_option_height"), "170");
    // The place in the list of weights is remembered, not the weight: 51 stands at index 50.
    EXPECT_EQ(EXUtil::getVal("UserWeightIndex"), "50");

    openForm({{"is_clothing", "1"}});
    // A new form takes over the weight but not the fit, which is back at its preset instead of
    // FIT.LARGE.
    EXPECT_TRUE(app.sees("51 kg"));
    EXPECT_TRUE(app.sees(text("FIT.PERFECT")));
}

TEST_F(ReviewWritingTest, ARemovedPhotoIsNotCitedAndEightAreTheMost) {
    startAsCustomer();
    openForm();
    fillIn();
    // Nine photos are picked in two batches. The ninth is dropped, and the button for adding goes
    // away once there are eight.
    pick({10, 20, 30, 40, 50});
    pick({60, 70, 80, 90});
    clock.advance(1);
    EXPECT_EQ(uploadedWidths().size(), 8);
    EXPECT_FALSE(app.find("MediaAdd"));

    // The question is first answered with CANCEL, which must change nothing: had it removed a
    // photo, two names would be missing below. REMOVE then takes the sixth, 6.jpg.
    for (const char* answer : {"CANCEL", "REMOVE"}) {
        tapAndWait("RemovePhoto5");
        tapAndWait(text(answer));
    }
    tapAndWait(text("SUBMIT"));
    EXPECT_EQ(shop.requests(writeReview).last().param("imageNames"), "1.jpg,2.jpg,3.jpg,4.jpg,5.jpg,7.jpg,8.jpg");
}

TEST_F(ReviewWritingTest, APhotoFromTheCameraIsUploadedForItsProduct) {
    startAsCustomer();
    app.camera().show(filled({1000, 500}));
    openForm();
    for (const QString& step : QStringList{"MediaAdd", text("LABEL.ACCOUNT.USE.CAMERA"), "Shutter", "Use photo"})
        tapAndWait(step);
    // A photo from the camera has the same limit of 800 as one from the album.
    EXPECT_EQ(uploadedWidths(), QList<int>({800}));
    EXPECT_EQ(shop.requests(uploadImage).last().param("products_id"), "1020");
    EXPECT_TRUE(app.find("UploadedPhoto0"));
}

TEST_F(ReviewWritingTest, InArabicTheStarsCountFromTheRight) {
    startAsCustomer({.userDefaults = {{UserKey::language, "ar-AR"}}});
    openForm();
    fillIn();
    const auto stars = app.find("GradePrice");
    // In Arabic the first star stands at the right. From that edge the second is hit at 10 + 25 =
    // 35, which replaces the 5 of fillIn() with a 2.
    app.tapAt(stars->superview()->convert(QPointF(stars->right() - 35, stars->y() + 10)));
    tapAndWait(text("SUBMIT"));
    EXPECT_EQ(shop.requests(writeReview).last().param("price"), "2.0");
}

TEST_F(ReviewWritingTest, BothFormsShowAWholeLongPrice) {
    const QString price = "1 234 567,50 руб.";
    const Json product{{"format_final_price", price}, {"format_products_price", "2 000 000,00 руб."}};
    shop.reply("/index.php?com=detail&t=canWriteReview", success({{"product", product}}));
    // On a screen only 320 wide there is hardly room for the price and the count of reviews side
    // by side.
    startAsCustomer({.device = [](Device& device) { device.portraitSize = {320, 568}; }});
    open(make<WriteReviewViewController>("1001", ""));
    ASSERT_TRUE(app.sees(price));
    EXPECT_FALSE(app.find<Label>(price)->isCutOff());
    app.keepPicture("long-price-plain");

    openForm(Json{{"average", 4.3}, {"amount", 1270}}.merge(product));
    const auto shown = app.find<Label>(price), count = app.find<Label>("(1270)");
    ASSERT_TRUE(shown && count);
    app.keepPicture("long-price-order");
    EXPECT_FALSE(shown->isCutOff());
    // The price either stands below the count, or its text, which ends at the right edge of the
    // label, begins to the right of it.
    EXPECT_TRUE(shown->absY() >= count->absY() + count->height() ||
                shown->right() - shown->currentTextWidth() >= count->right());
}

TEST_F(ReviewWritingTest, ACancelledBatchUploadsNoMore) {
    startAsCustomer();
    const auto photos = make<PhotoUploader>("1020");
    // pick() taps whatever is called MediaAdd, so this label stands in for the button of a form
    // and hands the tap to the uploader under test.
    const auto add = openForm()->view()->addLabel({0, 300, 100, 40}, "14,#ink", "Add");
    add->setIdentifier("MediaAdd");
    add->onTap(photos.get(), [uploader = photos.get()] { uploader->tapMediaAdd(nullptr); });
    shop.hold(uploadImage);
    pick({10, 20});
    // The first photo is under way at this moment. It still reaches the shop but is not added when
    // its answer comes, and the second is never sent.
    photos->cancel();
    shop.recover();
    clock.advance(1);
    EXPECT_EQ(uploadedWidths(), QList<int>({10}));
    EXPECT_EQ(photos->count(), 0);
    EXPECT_FALSE(app.sees("1/2"));
}

TEST_F(ReviewWritingTest, APhotoIsTurnedUprightScaledAndCompressed) {
    using Orientation = Image::Orientation;
    // The longer side is brought down to 80 after the photo has been turned: 300 x 200 gives 80 x
    // 53, and 53 x 80 if it lay on its side. A smaller photo is turned but not enlarged, and no
    // side falls below 1, as 900 x 1 shows.
    const std::tuple<QSize, Orientation, QSize> cases[] = {{{300, 200}, Orientation::Up, {80, 53}},
                                                           {{300, 200}, Orientation::Right, {53, 80}},
                                                           {{300, 300}, Orientation::Up, {80, 80}},
                                                           {{60, 40}, Orientation::Left, {40, 60}},
                                                           {{900, 1}, Orientation::Up, {80, 1}}};
    for (const auto& [size, orientation, sent] : cases)
        EXPECT_EQ(QImage::fromData(PhotoUploader::reSizeImageData(Image(filled(size), 1, orientation), 80, 0)).size(),
                  sent);

    QImage noise = filled({100, 100});
    // The unsigned product wraps around and gives the same irregular pixels at each run. They
    // compress badly, so the size depends clearly on the quality.
    for (uint pixel = 0; pixel < 10000; ++pixel) noise.setPixel(pixel % 100, pixel / 100, pixel * pixel * 2654435761u);
    const Image photo(noise);
    // The last argument is a limit in units of 1024 bytes. A photo that fits keeps full quality,
    // one of exactly the limit is accepted, and where even 0.1 is too large the result stays at
    // 0.1.
    EXPECT_EQ(PhotoUploader::reSizeImageData(photo, 100, 1024), photo.jpeg(1));
    EXPECT_EQ(PhotoUploader::reSizeImageData(photo, 100, photo.jpeg(0.7).size() / 1024.0), photo.jpeg(0.7));
    EXPECT_EQ(PhotoUploader::reSizeImageData(photo, 100, 0.1), photo.jpeg(0.1));
}

TEST_F(ReviewWritingTest, ThePlainFormIsForBuyersAndIsDrawnOnceAfterALoginWithAllThatWasWritten) {
    startAsCustomer();
    open(make<WriteReviewViewController>("1001", ""));
    EXPECT_TRUE(app.sees(text("TIPS.BUYED")));
    // Product 1001 was not bought by this customer, so the form shows a hint and its button does
    // not react.
    EXPECT_FALSE(app.find(text("SUBMIT"))->userInteraction());

    open(ProdReviewsViewController::withOrderId({{"products_id", "1020"}}, "4711"));
    // Makes the session look as if the login screen had just been closed, which causes a form to
    // load again when it appears. Its content must still be there once, not twice.
    IContext::getCtx()->session->lastPopViewControllerClass = QString("LoginViewController");
    tapAndWait(text("WRITE.A.REVIEW"));
    EXPECT_EQ(app.top<KelbViewController>()->containerView()->subviews().size(), 1);
    app.tap(text("SUBMIT"));
    EXPECT_TRUE(app.sees(text("ERRMSG.WRITEREVIEW.NOTITLE")));
    fillIn();
    // An empty form is laid over the written one and taken away again, so that the latter appears
    // a second time as if after a login.
    open(make<ProdReviewPostViewController>(Json::dict(), ""));
    IContext::getCtx()->session->lastPopViewControllerClass = QString("LoginViewController");
    app.swipeBack();
    clock.advance(1);
    shop.hold(writeReview);
    app.tap(text("SUBMIT"));
    // The form is covered once more, this time while its answer is awaited. It has to leave the
    // stack from below, so that swiping back leads to the reviews.
    open(make<ProdReviewPostViewController>(Json::dict(), ""));
    shop.recover();
    clock.advance(1);
    // The text has survived the reload, and the order number passed to the page of reviews has
    // reached the form. This form sends its grades without a decimal, as 5 and not 5.0.
    EXPECT_EQ(
        shop.requests(writeReview).last().body,
        "appearance=3&comment=Keeps%20tea%20warm.&orders_id=4711&price=5&products_id=1020&quality=4&title=%20Fine");
    app.swipeBack();
    EXPECT_EQ(app.top()->className(), "ProdReviewsViewController");
}

}  // namespace
