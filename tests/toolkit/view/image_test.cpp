/*
 * Checks pictures from making, turning, cropping and decoding them to loading them into a view. A
 * small picture with a red corner serves as the probe: where the red lies afterwards tells both
 * position and direction. The loading tests put a demo shop behind the view, and settle() lets
 * pending answers arrive, so checks before it show that nothing was reported too early and checks
 * after it show the outcome.
 */
#include "toolkit/pictures/image.h"

#include "platform/device/device.h"
#include "platform/store/resources.h"
#include "platform/store/whole_file.h"
#include "tests/support/ink.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_shop.h"
#include "toolkit/pictures/image_view.h"

namespace {

using Orientation = Image::Orientation;

// 40 × 20, blue with a red quarter at the top left.
Image marked(Orientation orientation = Orientation::Up) {
    QImage pixels(40, 20, QImage::Format_RGB32);
    pixels.fill(Qt::blue);
    QPainter(&pixels).fillRect(0, 0, 20, 10, Qt::red);
    return Image(pixels, 1, orientation);
}

using Pictures = PlatformTest;

TEST_F(Pictures, TheOrientationCountsWhenDrawnAndWritten) {
    // The stored pixels stay the same and the orientation alone differs. The four sideways ones
    // make the picture 20 × 40, so the red quarter becomes 10 × 20.
    const std::pair<Orientation, QRectF> cases[] = {
        {Orientation::Up, {0, 0, 20, 10}},           {Orientation::Down, {20, 10, 20, 10}},
        {Orientation::Left, {0, 20, 10, 20}},        {Orientation::Right, {10, 0, 10, 20}},
        {Orientation::UpMirrored, {20, 0, 20, 10}},  {Orientation::DownMirrored, {0, 10, 20, 10}},
        {Orientation::LeftMirrored, {0, 0, 10, 20}}, {Orientation::RightMirrored, {10, 20, 10, 20}}};
    for (const auto& [orientation, red] : cases) {
        EXPECT_EQ(inkRect(marked(orientation).fixOrientation(), Qt::red), red);
        EXPECT_EQ(inkRect(Image::fromData(marked(orientation).png()), Qt::red), red);
    }
}

TEST_F(Pictures, TransformsPutThePictureWhereItBelongs) {
    const Image image = marked();
    // Crops are cut to the picture: from 10, 5 on, 30 × 15 of 40 × 20 remain. Scaling to a minimum
    // size covers the target and trims, here at scale 1 with 10 lost at either side; scaling to a
    // size fits inside and pads, here with 10 above and below. A positive angle turns clockwise
    // and takes the red from the top left to the top right.
    const struct {
        Image result;
        QSizeF size;
        QRectF red;
    } cases[] = {
        {image.cropped({10, 5, 99, 99}), {30, 15}, {0, 0, 10, 5}},
        {image.mirrored(), {40, 20}, {20, 0, 20, 10}},
        {image.imageAtRect({15, 0, 10, 99}), {10, 20}, {0, 0, 5, 10}},
        {image.imageByScalingProportionallyToMinimumSize({20, 20}), {20, 20}, {0, 0, 10, 10}},
        {image.imageByScalingProportionallyToSize({40, 40}), {40, 40}, {0, 10, 20, 10}},
        {image.imageByScalingByFixWidth(20), {20, 10}, {0, 0, 10, 5}},
        {image.imageByScalingByFixHeight(10), {20, 10}, {0, 0, 10, 5}},
        {image.imageRotatedByRadians(M_PI / 2), {20, 40}, {10, 0, 10, 20}},
    };
    for (const auto& [result, size, red] : cases) {
        EXPECT_EQ(result.size(), size);
        EXPECT_EQ(inkRect(result, Qt::red), red);
    }
}

TEST_F(Pictures, TheDoubleTwinOfAFileIsTakenAtScaleTwoOnly) {
    WholeFile::write(rootFolder() + "/a.b.png", Image::filled(Qt::red, {6, 6}).png());
    WholeFile::write(rootFolder() + "/a.b@2x.png", marked().png());
    // The twin has 40 × 20 pixels and so counts as 20 × 10 points at scale 2. At scale 3 it is
    // passed over, and the plain file gives its 6 × 6.
    const auto sizeAt = [&](double scale) {
        Device::current().scale = scale;
        return Image::imageWithContentsOfResolutionIndependentFile(rootFolder() + "/a.b.png").size();
    };
    EXPECT_EQ(sizeAt(2), QSizeF(20, 10));
    EXPECT_EQ(sizeAt(3), QSizeF(6, 6));
}

TEST_F(Pictures, ANewOneIsClearToItsLastPixelWhateverItsSize) {
    // Comparing whole pictures finds a pixel left unset anywhere, and the red one in the far
    // corner shows that the drawing reaches the end.
    for (const QSize size : {QSize(3, 3), QSize(1024, 512), QSize(750, 1334), QSize(1242, 2208)}) {
        const QRect corner(size.width() - 1, size.height() - 1, 1, 1);
        QImage expected(size, QImage::Format_ARGB32_Premultiplied);
        expected.fill(Qt::transparent);
        expected.setPixelColor(corner.topLeft(), Qt::red);
        const Image drawn = Image::draw(size, 1, [&](QPainter& painter) { painter.fillRect(corner, Qt::red); });
        EXPECT_TRUE(drawn.pixels() == expected) << size.width();
    }
}

TEST_F(Pictures, NothingAndNonsenseAnswerEmpty) {
    // Failure is told by an empty picture: a target without width, a size too large to hold and a
    // crop beyond the edge end like an unknown name.
    const Image none;
    for (const Image& image :
         {none.mirrored(), none.tinted(Qt::red), none.resized({5, 5}, 1), none.imageByScalingByFixWidth(9),
          none.imageRotatedByDegrees(30), Image::fromData("no"), Image::named("missing"),
          marked().imageByScalingToSize({0, 5}), marked().resized({1e9, 1e9}, 2), marked().cropped({50, 50, 5, 5})})
        EXPECT_TRUE(image.isEmpty());
    EXPECT_TRUE(none.jpeg(1).isEmpty());
}

TEST_F(Pictures, ATintedDrawingStaysSharpWhenShownLarger) {
    Resources::replace("half.svg", R"(<svg viewBox="0 0 2 2" width="2" height="2"><rect width="1" height="2"/></svg>)");
    EXPECT_EQ(Image::named("half.png").size(), QSizeF(2, 2));

    const auto view = make<ImageView>(QRectF(0, 0, 100, 100), Image::named("half"));
    view->setTint(Qt::red);
    const Image picture = view->picture(2);
    // The edge of the drawing falls on x = 50. Were the 2 × 2 picture enlarged after tinting, the
    // colour would fade out gradually around it.
    EXPECT_EQ(colorAt(picture, {49, 50}), QColor(Qt::red));
    EXPECT_EQ(colorAt(picture, {51, 50}).alpha(), 0);
}

TEST_F(Pictures, AMovingOneShowsEachFrameForItsTime) {
    // A GIF: red for 0.1 s, then blue for 0.3 s.
    const Image moving =
        Image::fromData(QByteArray::fromHex("474946383961 0100 0100 800000 ff0000 0000ff"
                                            "21f9 04 00 0a00 00 00  2c 0000 0000 0100 0100 00 02 02 4401 00"
                                            "21f9 04 00 1e00 00 00  2c 0000 0000 0100 0100 00 02 02 4c01 00 3b"));
    const auto view = make<ImageView>(QRectF(0, 0, 4, 4), moving);
    view->setKeepsPicture(true);
    // The waits add up to 0, 0.11, 0.36 and 0.41 s. Blue lasts from 0.1 to 0.4, then the round
    // starts again with red.
    for (const auto& [wait, color] : {std::pair{0.0, Qt::red}, {0.11, Qt::blue}, {0.25, Qt::blue}, {0.05, Qt::red}}) {
        clock.advance(wait);
        EXPECT_EQ(colorAt(view->picture(1), {2, 2}), QColor(color));
    }
}

class LoadedPictures : public PlatformTest {
protected:
    QString serve(const QString& path, QColor color) {
        shop.replyWith(path, DemoReply("image/png", Image::filled(color, {400, 200}).png()));
        return shop.address("images", path);
    }

    ImageView::Completion noting(const QString& name) {
        return [this, name](const ImageView::Loaded& loaded) { heard << (loaded.image ? name : name + " failed"); };
    }

    TestShop shop;
    const Ref<ImageView> view = make<ImageView>(QRectF(0, 0, 40, 20));
    QStringList heard;
};

TEST_F(LoadedPictures, ALateOneNeverReachesAViewThatWasGivenAnother) {
    const QString late = serve("/late.png", Qt::red);
    shop.hold("/late.png");
    view->load(late, {}, noting("late"));
    settle();
    // This load is replaced before its failure is reported, so "own failed" must not be heard
    // either.
    view->load("missing", {}, noting("own"));
    view->load(serve("/next.png", Qt::blue), {}, noting("next"));
    EXPECT_TRUE(heard.isEmpty());
    settle();
    shop.release("/late.png");
    settle();
    EXPECT_EQ(heard, QStringList{"next"});
    EXPECT_EQ(colorAt(view->picture(1), {5, 5}), QColor(Qt::blue));
}

TEST_F(LoadedPictures, ACancelSilencesAlsoOneFromMemory) {
    const QString url = serve("/a.png", Qt::red);
    view->load(url);
    settle();
    view->load(url, {}, noting("again"));
    // Completions run in a later turn even if the picture is at hand, which leaves time to cancel
    // here.
    view->cancelLoad();
    settle();
    EXPECT_TRUE(heard.isEmpty());
    EXPECT_TRUE(view->drawnImage().isEmpty());
}

TEST_F(LoadedPictures, EveryFailureEndsInALaterTurnAndLeavesThePlaceholder) {
    const Image placeholder = marked();
    const QString broken = serve("/broken.png", Qt::red);
    shop.fail("/broken.png", 404);
    for (const QString& url : {broken, broken, QString("missing"), QString()}) {
        heard.clear();
        view->load(url, placeholder, noting("load"));
        EXPECT_TRUE(heard.isEmpty());
        settle();
        EXPECT_EQ(heard, QStringList{"load failed"});
        EXPECT_TRUE(view->drawnImage() == placeholder);
    }
}

TEST_F(LoadedPictures, TheyHaveThePixelsOfTheViewAndGetMoreWhenItGrows) {
    view->load(serve("/large.png", Qt::red), {}, noting("load"));
    settle();
    EXPECT_EQ(view->drawnImage().size(), QSizeF(400, 200));
    EXPECT_LE(view->drawnImage().pixels().width(), 100);

    view->setSize({200, 100});
    // Drawing at scale 2 needs 200 × 2 = 400 pixels, more than were kept for the small view.
    // Getting them must not call the completion a second time.
    view->picture(2);
    settle();
    EXPECT_EQ(view->drawnImage().pixels().width(), 400);
    EXPECT_EQ(heard.size(), 1);
}

}  // namespace
