/*
 * Checks the screens that take, pick, play and show media: the barcode scanner, the image picker,
 * the video recorder and player, and the photo browser. The camera sees images that the test
 * paints, the album answers with files that the test has written, and the browser's photos come
 * from the test shop. Screens are presented over `home`, so a test can tell that one has closed
 * when `home` is on top again. The film player works in its own time, not by the app's clock,
 * which is why its tests poll with eventually().
 */
#include <QFile>

#include "platform/device/camera.h"
#include "platform/device/device.h"
#include "platform/device/permission.h"
#include "tests/support/app_test.h"
#include "tests/support/bar_code.h"
#include "tests/support/ink.h"
#include "toolkit/media/barcode_reader.h"
#include "toolkit/media/film_view.h"
#include "toolkit/media/image_picker.h"
#include "toolkit/media/photo_browser.h"
#include "toolkit/media/video_player.h"
#include "toolkit/media/video_recorder.h"
#include "toolkit/media/zooming_photo.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/touches.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The default size is not square, so a square crop can be told from the whole picture.
QImage plain(QColor color, QSize size = {40, 30}) {
    QImage image(size, QImage::Format_RGB32);
    image.fill(color);
    return image;
}

class MediaControls : public AppTest {
protected:
    template <class T>
    Ref<T> present(Ref<T> screen) {
        home->present(screen);
        app.waitForScreens();
        return screen;
    }

    void presentPicker(const Ref<ImagePicker>& picker) {
        // Set before the picker is presented, so that no answer is missed. The picker has to be
        // gone by the time it hands out its items; they add up in `picked` over several pickers.
        picker->onPick = [this](const QList<ImagePicker::Item>& items) {
            EXPECT_FALSE(home->presented());
            picked += items;
        };
        picker->onCancel = [this] { ++cancels; };
        present(picker);
    }

    QString write(const QString& name, const QByteArray& content) {
        QFile file(rootFolder() + '/' + name);
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(content);
        // The file is closed, and so written out, when `file` goes out of scope; callers can read
        // it at once.
        return file.fileName();
    }

    // Uncompressed, one frame a second: black, then white for the last quarter.
    QString writeFilm(int seconds) {
        QByteArray film = "YUV4MPEG2 W16 H16 F1:1 C420jpeg\n";
        // A frame of 16 by 16 has 256 bytes of brightness and, at half the resolution both ways,
        // two colour planes of 64 bytes, here neutral. With 400 seconds, frames 0 to 299 are black
        // and 300 to 399 white.
        for (int i = 0; i < seconds; ++i)
            film += "FRAME\n" + QByteArray(256, char(4 * i < 3 * seconds ? 16 : 235)) + QByteArray(128, char(128));
        return write("film.y4m", film);
    }

    Ref<ViewController> home = app.show(make<ViewController>());
    QList<ImagePicker::Item> picked;
    int cancels = 0;
};

TEST_F(MediaControls, TheScannerTellsACodeOnceWhileItIsInSightUnlessItsKindIsOff) {
    QStringList read;
    app.camera().show(plain(Qt::gray));
    const auto reader = present(make<BarcodeReader>());
    reader->onRead = [&](const QList<Barcodes::Symbol>& symbols) { read << symbols.first().text; };
    app.camera().show(barCode());
    app.camera().show(barCode());
    EXPECT_THAT(read, ElementsAre("96385074"));
    EXPECT_EQ(app.top(), reader);

    // Right after the first reading the same code was not told again; after five seconds it counts
    // as new.
    clock.advance(5);
    app.camera().show(barCode());
    EXPECT_EQ(read.size(), 2);

    // Without this wait the silence could come from the rule about repeated codes instead of from
    // the switch.
    clock.advance(5);
    reader->switchOff(Barcodes::Kind::Ean8);
    app.camera().show(barCode());
    EXPECT_EQ(read.size(), 2);
}

TEST_F(MediaControls, ACodeThatIsStillBeingReadWhenTheScannerClosesIsDropped) {
    app.camera().show(plain(Qt::gray));
    const auto reader = present(make<BarcodeReader>());
    reader->onRead = [] { ADD_FAILURE() << "Told after the end."; };
    // Nothing is awaited between this frame and dismiss(), so the reading is still under way when
    // the scanner closes.
    Camera::feed(barCode());
    reader->dismiss(false);
    app.camera().show(barCode());
}

TEST_F(MediaControls, TheCameraHandsOutThePhotoThatWasTakenNotWhatItSawLater) {
    app.camera().show(plain(Qt::red));
    presentPicker(ImagePicker::camera(true));
    app.tap("Shutter");
    app.tap("Retake");
    app.camera().show(plain(Qt::green));
    app.tap("Shutter");
    app.camera().show(plain(Qt::blue));
    app.keepPicture("photo_taken");
    app.tap("Use photo");
    app.waitForScreens();

    ASSERT_EQ(picked.size(), 1);
    // Red was retaken and blue came after the shutter, so green alone is right. The edited picture
    // is a square of 30, while the original and its file keep 40 by 30.
    EXPECT_EQ(inkRect(picked[0].original, Qt::green), QRectF(0, 0, 40, 30));
    EXPECT_EQ(picked[0].edited.size(), QSizeF(30, 30));
    EXPECT_EQ(QImage(picked[0].file->path).size(), QSize(40, 30));
}

TEST_F(MediaControls, WithoutACameraThePickerSaysSoAndCanOnlyBeCancelled) {
    presentPicker(ImagePicker::camera());
    EXPECT_TRUE(app.sees("The camera is not available."));
    // Without a camera this tap has to do nothing; the one callback that comes is that of Cancel.
    app.tap("Shutter");
    app.tap("Cancel");
    app.waitForScreens();
    EXPECT_EQ(cancels, 1);
}

TEST_F(MediaControls, TheAlbumHandsOutCopiesInPickingOrderOrCancels) {
    // The widths 2 and 1 show the order. The broken file keeps its place with an empty picture,
    // and the fourth is beyond the limit of three.
    const QStringList files{write("b.png", Image(plain(Qt::red, {2, 2})).png()), write("broken.png", "?"),
                            write("a.png", Image(plain(Qt::red, {1, 1})).png()), write("surplus.png", "?")};
    presentPicker(ImagePicker::photos(3));
    app.pick(files);
    ASSERT_EQ(picked.size(), 3);
    EXPECT_EQ(picked[0].original.width(), 2);
    EXPECT_FALSE(picked[1].original);
    EXPECT_EQ(picked[2].original.width(), 1);
    // Removing the item's file leaves the picked one in place, so it was a copy.
    EXPECT_TRUE(QFile::remove(picked[0].file->path) && QFile::exists(files[0]));

    presentPicker(ImagePicker::film());
    app.pickNothing();
    Permission::set(Permission::Kind::Album, false);
    presentPicker(ImagePicker::photos());
    // One for picking nothing, and one for the picker that may not open the album and cancels by
    // itself.
    EXPECT_EQ(cancels, 2);
    EXPECT_EQ(app.top(), home);
}

TEST_F(MediaControls, LargePhotosAreHeldInFewerPixelsAndKeepTheirSize) {
    // Cut out, with black hidden under what is transparent.
    QImage cut(3200, 1600, QImage::Format_ARGB32);
    cut.fill(Qt::transparent);
    QPainter(&cut).fillRect(1001, 0, 3200, 1600, Qt::white);
    const struct {
        QString file;
        QSizeF size;
        // The sizes fit one rule: the longer side comes down to 1600, but the shorter not below
        // 800. So 1000 by 6000 is held as 800 by 4800, and 3000 by 700 stays as it is.
        QSize held;
    } cases[] = {{write("large.jpg", Image(plain(Qt::red, {4000, 3000})).jpeg(1)), {4000, 3000}, {1600, 1200}},
                 {write("long.jpg", Image(plain(Qt::red, {1000, 6000})).jpeg(1)), {1000, 6000}, {800, 4800}},
                 {write("small.jpg", Image(plain(Qt::red, {3000, 700})).jpeg(1)), {3000, 700}, {3000, 700}},
                 {write("cut.png", Image(cut).png()), {3200, 1600}, {1600, 800}}};
    for (const auto& [file, size, held] : cases) {
        picked.clear();
        presentPicker(ImagePicker::photos());
        app.pick({file});
        ASSERT_EQ(picked.size(), 1);
        EXPECT_EQ(picked[0].original.size(), size);
        EXPECT_EQ(picked[0].original.pixels().size(), held);
    }
    // White begins at column 1001, so at half the size pixel 500 mixes a transparent black column
    // with a white one. It stays white only if the colours are weighed by their opacity; a plain
    // average would be grey. `picked` still holds the last case.
    EXPECT_EQ(picked[0].original.pixels().pixelColor(500, 400).lightness(), 255);
}

TEST_F(MediaControls, TheRecordersPreviewFollowsTheCameraWhileItRuns) {
    app.camera().show(plain(Qt::red));
    const Ref<View> preview = VideoRecorder::shared()->preview();
    preview->setFrame({0, 0, 100, 100});
    VideoRecorder::shared()->startPreview();
    settle();
    VideoRecorder::shared()->stopPreview();
    // The preview has been stopped, so it must go on showing red.
    app.camera().show(plain(Qt::blue));
    EXPECT_EQ(inkRect(preview->picture(1), Qt::red), preview->bounds());
}

TEST_F(MediaControls, AFilmPlaysPausesSeeksAndClosesAtItsEnd) {
    present(VideoPlayer::ofFile(writeFilm(400)));
    const auto film = app.find<FilmView>("Film");
    ASSERT_TRUE(film && film->drawnImage());
    EXPECT_LT(colorAt(film->drawnImage(), {8, 8}).lightness(), 30);
    EXPECT_TRUE(app.seesPart(" / 6:40"));

    app.tap("PlayOrPause");
    EXPECT_FALSE(film->isPlaying());
    // Paused first, so that the drag alone moves the position. It has to end beyond second 300,
    // where the film is white.
    app.drag("FilmPosition", {70, 0});
    app.tap("PlayOrPause");
    EXPECT_TRUE(eventually([&] { return colorAt(film->drawnImage(), {8, 8}).lightness() > 220; }));
    app.keepPicture("film");

    // Leaves 1.5 of the 400 seconds to play; then the player closes without a tap.
    film->seek(398.5);
    EXPECT_TRUE(eventually([&] { return app.waitForScreens(), app.top() == home; }));
}

TEST_F(MediaControls, AFileThatIsNoFilmSaysSoAndCanBeClosed) {
    // One file exists but holds no film, the other was never written; both have to end in the same
    // message.
    for (const QString& file : {write("broken.mp4", "no film"), rootFolder() + "/missing.mp4"}) {
        present(VideoPlayer::ofFile(file));
        EXPECT_TRUE(app.sees("This could not be loaded."));
        app.tap("CloseVideo");
        app.waitForScreens();
        EXPECT_EQ(app.top(), home);
    }
}

struct Photos : Counted, PhotoBrowserDelegate {
    int photoCount(PhotoBrowser&) override { return count; }
    Photo photoAt(PhotoBrowser&, int index) override {
        // Fails a test whenever the browser asks for a photo that does not exist, also after
        // `count` has shrunk.
        EXPECT_TRUE(index >= 0 && index < count) << index;
        return {QString("http://img.shop.example/photo/%1.png").arg(index), QString("Caption %1").arg(index)};
    }
    bool isPhotoSelected(PhotoBrowser&, int index) override { return selected.contains(index); }
    void didSelectPhoto(PhotoBrowser&, int index, bool on) override {
        // The casts give both branches one type; the set's two calls return different ones.
        on ? void(selected << index) : void(selected.remove(index));
    }

    int count = 3;
    QSet<int> selected;
};

class PhotoBrowsing : public MediaControls {
protected:
    PhotoBrowsing() { shop.replyWith("/photo/*", {"image/png", Image(plain(Qt::red, {400, 400})).png()}); }

    void browse(const PhotoBrowser::Options& options) {
        browser = make<PhotoBrowser>(photos, options);
        present(make<NavigationController>(browser));
    }
    void swipe(double by) {
        app.dragFrom({187, 333}, {by, 0});
        clock.advance(1);
    }
    void doubleTap(QPointF point) {
        app.tapAt(point);
        app.tapAt(point);
        clock.advance(0.5);
    }
    // Looked up at each call, because paging brings another photo to the front.
    Ref<ZoomingPhoto> photo() { return app.find<ZoomingPhoto>("Photo"); }

    Ref<Photos> photos = make<Photos>();
    Ref<PhotoBrowser> browser;
};

TEST_F(PhotoBrowsing, SwipesArrowsAndTheGridLeadOnInTheDirectionOfReading) {
    for (const Direction direction : {Direction::LeftToRight, Direction::RightToLeft}) {
        View::setDefaultDirection(direction);
        // `photos` serves both directions, so the first round's choice has to go.
        photos->selected.clear();
        browse({.firstIndex = 1, .showsArrows = true, .showsSelection = true, .alwaysShowsControls = true});
        EXPECT_TRUE(app.sees("Caption 1"));
        swipe(direction == Direction::LeftToRight ? -250 : 250);
        EXPECT_TRUE(app.sees("Caption 2"));
        app.tap("SelectPhoto");
        app.tap("PreviousPhoto");
        clock.advance(1);
        app.tap("SelectPhoto");
        // Photo 2 was selected first, then photo 1 after stepping back.
        EXPECT_EQ(photos->selected, QSet({1, 2}));

        app.tap("PhotoGrid");
        // Thumbnails are numbered from 1, so this one leads to index 0.
        app.tap("Thumbnail1");
        EXPECT_TRUE(app.sees("Caption 0"));
        app.tap("ClosePhotos");
        app.waitForScreens();
        EXPECT_EQ(app.top(), home);
    }
}

TEST_F(PhotoBrowsing, AZoomedPhotoTakesDragsUpToItsEdge) {
    browse({});
    doubleTap({187, 333});
    EXPECT_GT(photo()->zoom(), 2);
    EXPECT_TRUE(app.find("ClosePhotos"));
    // This drag is used up inside the zoomed photo. The next one finds it at its edge and turns
    // the page.
    swipe(-300);
    EXPECT_EQ(browser->current(), 0);
    swipe(-300);
    EXPECT_EQ(browser->current(), 1);

    // The wheel zooms around the pointer. At the left edge that point is x = 0, so the offset
    // stays 0.
    Touches::wheel({0, 333}, {0, 240});
    clock.advance(1);
    EXPECT_NEAR(photo()->zoom(), 2, 0.01);
    EXPECT_EQ(photo()->contentOffset().x(), 0);
    doubleTap({187, 333});
    EXPECT_EQ(photo()->zoom(), 1);
}

TEST_F(PhotoBrowsing, OnlyAPhotoOfNearlyTheScreensProportionsFillsIt) {
    const auto firstZoom = [](QSizeF screen, QSize photo) {
        return make<ZoomingPhoto>(QRectF({0, 0}, screen), "", Image(plain(Qt::red, photo)), true)->zoom();
    };
    // At zoom 1 this photo is 375 by 500 and needs 1.33 to fill the height of 667; a square one
    // would need 1.78 and stays whole. On the Pad 1.33 is already too much for the square, while
    // 320 by 400 needs just 1.07.
    EXPECT_GT(firstZoom({375, 667}, {300, 400}), 1);
    EXPECT_EQ(firstZoom({375, 667}, {400, 400}), 1);
    Device::current().kind = Device::Kind::Pad;
    EXPECT_GT(firstZoom({768, 1024}, {320, 400}), 1);
    EXPECT_EQ(firstZoom({768, 1024}, {400, 400}), 1);
}

TEST_F(PhotoBrowsing, ControlsGoByThemselvesAndASwipeClosesOnlyWhenAsked) {
    browse({});
    clock.advance(6);
    EXPECT_FALSE(app.find("ClosePhotos"));
    // Without closesBySwipe the browser survives this drag, and the tap brings back the controls
    // that had gone.
    app.drag("Photo", {0, 200});
    app.tap("Photo");
    clock.advance(1);
    app.tap("ClosePhotos");
    app.waitForScreens();

    browse({.alwaysShowsControls = true, .closesBySwipe = true});
    clock.advance(6);
    EXPECT_TRUE(app.find("ClosePhotos"));
    app.drag("Photo", {0, 200});
    app.waitForScreens();
    EXPECT_EQ(app.top(), home);
}

TEST_F(PhotoBrowsing, IndexesOutsideMissingPhotosAndShrunkDataDoNoHarm) {
    shop.fail("/photo/2.png", 404);
    // Index 9 is cut to the last one, 2, which the title counts as 3.
    browse({.firstIndex = 9});
    EXPECT_TRUE(app.sees("3 / 3"));
    EXPECT_TRUE(app.sees("This could not be loaded."));
    doubleTap({187, 333});
    EXPECT_FALSE(browser->photoAt(3) || browser->photoAt(-1));

    // The data shrinks under the open browser. From here on any request for a photo would fail the
    // test in photoAt().
    photos->count = 0;
    swipe(250);
    app.tap("PhotoGrid");
    app.tap("ClosePhotos");
    app.waitForScreens();
    browse({.startsOnGrid = true});
    EXPECT_THAT(app.texts().filter("Caption"), IsEmpty());
}

}  // namespace
