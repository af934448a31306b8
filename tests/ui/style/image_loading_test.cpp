#include "tests/support/context_view_test.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/pictures/image_view.h"

namespace {

const QString shopPicture = "http://imgapp.shop.example/thumb/a.jpg";
const QString otherPicture = "http://www.avatars.example/thumb/a.jpg";
const QString videoStill = "http://i.video.example/vi/abc/mqdefault.jpg";

class ImageLoading : public ContextViewTest {
protected:
    Ref<ImageView> loading(const QString& url, double width = 70) {
        const auto view = app.show(make<ImageView>(QRectF(0, 0, width, 70)));
        view->setImageWithURL(url, SpinnerStyle::Gray);
        settle();
        return view;
    }

    void serve(const QString& path) { shop.replyWith(path, {"image/png", Image::filled(Qt::red, {8, 8}).png()}); }
    qsizetype stillRequests() const { return shop.requests("/vi/*").count(); }
};

TEST_F(ImageLoading, TwoLoadsShareOneCentredSpinnerThatGoesWithThePicture) {
    serve("/thumb/*");
    shop.hold("/thumb/*");
    const auto view = loading(otherPicture);
    view->setImageWithURL(shopPicture, SpinnerStyle::White);
    view->setWidth(200);
    settle();
    ASSERT_EQ(view->subviews().size(), 1);
    EXPECT_TRUE(view->activityIndicator()->isSpinning());
    EXPECT_EQ(view->activityIndicator()->center(), QPointF(100, 35));
    shop.release("/thumb/*");
    settle();
    EXPECT_TRUE(view->drawnImage());
    EXPECT_TRUE(view->subviews().isEmpty());
    EXPECT_TRUE(loading(shopPicture)->subviews().isEmpty());
}

TEST_F(ImageLoading, AShopPictureGetsOneTryOnTheNextHost) {
    shop.fail("/thumb/*", 503);
    const auto view = loading(shopPicture);
    EXPECT_EQ(shop.requests("/thumb/*").count(), 2);
    EXPECT_EQ(shop.requests("http://img1.shop.example/thumb/a.jpg?try=1").count(), 1);
    EXPECT_EQ(view->drawnImage(), Image::named("no-image"));
    EXPECT_TRUE(view->subviews().isEmpty());

    serve("http://img1.shop.example/thumb/a.jpg");
    EXPECT_EQ(loading(shopPicture)->drawnImage().pixels().pixelColor(0, 0), Qt::red);

    shop.fail("/vi/*", 503);
    loading(shop.address("videoStills", "/vi/a/0.jpg"));
    EXPECT_EQ(shop.requests("/vi/*").count(), 1);
}

TEST_F(ImageLoading, AnyOtherPictureOffersReloadWhereThereIsRoom) {
    shop.fail("/thumb/*", 503);
    EXPECT_TRUE(loading(otherPicture, 69)->subviews().isEmpty());
    const auto view = loading(otherPicture);
    serve("/thumb/*");
    app.tap("Reload");
    EXPECT_TRUE(view->drawnImage());
    EXPECT_TRUE(view->subviews().isEmpty());
}

TEST_F(ImageLoading, ACompletionMayLoadSomethingElse) {
    shop.fail(shopPicture, 503);
    serve(otherPicture);
    const auto view = make<ImageView>(QRectF(0, 0, 70, 70));
    const auto fallBack = [&] { view->setImageWithURL(otherPicture, SpinnerStyle::Gray); };
    view->setImageWithURL(shopPicture, fallBack, SpinnerStyle::Gray);
    settle();
    EXPECT_EQ(view->currentUrl(), otherPicture);
    EXPECT_TRUE(view->drawnImage());
}

TEST_F(ImageLoading, AVideoStillIsAskedForAgainButNotForEver) {
    shop.fail("/vi/*", 404);
    const auto view = loading(videoStill);
    clock.advance(2.9);
    EXPECT_EQ(stillRequests(), 1);
    clock.advance(0.1);
    EXPECT_EQ(stillRequests(), 2);
    clock.advance(60);
    EXPECT_EQ(stillRequests(), 6);

    view->setImageWithURL(videoStill, SpinnerStyle::Gray);
    serve("/vi/*");
    clock.advance(3);
    EXPECT_TRUE(view->drawnImage());
}

TEST_F(ImageLoading, AVideoStillIsGivenUpWhenItsViewHasLeftOrShowsAnother) {
    shop.fail("/vi/*", 404);
    serve("/thumb/*");
    const auto left = loading(videoStill), reused = loading(videoStill);
    left->removeFromSuperview();
    shop.hold("/thumb/*");
    bool isTold = false;
    reused->setImageWithURL(
        otherPicture, [&] { isTold = true; }, SpinnerStyle::Gray);
    clock.advance(10);
    shop.release("/thumb/*");
    settle();
    EXPECT_EQ(stillRequests(), 1);
    EXPECT_TRUE(isTold);
}

TEST_F(ImageLoading, TheProgressCircleGoesBeforeTheCompletionAndNothingIsRetried) {
    shop.fail("/thumb/*", 503);
    const auto view = make<ImageView>(QRectF(0, 0, 70, 70));
    qsizetype childrenAtTheEnd = -1;
    view->setImageWithURLUsingProgressView(shopPicture, nullptr, {}, {},
                                           [&] { childrenAtTheEnd = view->subviews().size(); });
    EXPECT_EQ(view->subviews().size(), 1);
    settle();
    EXPECT_EQ(childrenAtTheEnd, 0);
    EXPECT_EQ(shop.requests("/thumb/*").count(), 1);
}

}  // namespace
