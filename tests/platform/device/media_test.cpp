/*
 * Checks camera, album, film, sound, speech, bar codes and position without real hardware. Tests
 * feed pictures or samples in, or script the answers of a kit, and then compare what the callbacks
 * collected. Many answers arrive in a later turn of the event loop, so settle() stands between a
 * request and its check; where it is left out, the test is about calls that overtake each other.
 * Permissions are switched off in some tests to show that an available result is still withheld.
 */
#include <QFile>
#include <QGuiApplication>
#include <QWindow>
#include <QtEndian>

#include "platform/device/album.h"
#include "platform/device/application.h"
#include "platform/device/barcodes.h"
#include "platform/device/camera.h"
#include "platform/device/device.h"
#include "platform/device/permission.h"
#include "platform/device/position.h"
#include "platform/device/sound_recorder.h"
#include "platform/device/speech.h"
#include "platform/device/video_capture.h"
#include "tests/platform/store/full_disk.h"
#include "tests/support/bar_code.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_kits.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

QImage picture(int width) {
    QImage image(width, 10, QImage::Format_RGB32);
    image.fill(Qt::red);
    return image;
}

QByteArray contentOf(const QString& path) {
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

// Notes the steps of a filming in order, with the error code as the last word. It keeps the
// reference to the film, so the file can still be read after the callback.
struct FilmScreen : Counted, VideoCaptureDelegate {
    void sessionStarted() override { heard << "session"; }
    void sessionStopped() override { heard << "stopped"; }
    void recordingStarted() override { heard << "started"; }
    void recordingPaused() override { heard << "paused"; }
    void recordingResumed() override { heard << "resumed"; }
    void recordingEnded(const Result& result) override {
        heard << QString::number(result.errorCode);
        file = result.file;
    }

    QStringList heard;
    Ref<TemporaryFile> file;
};

class Media : public PlatformTest {
protected:
    // The width names the file and later identifies the picture, so different widths never
    // collide.
    QString photo(int width) {
        const QString path = rootFolder() + QString("/%1.png").arg(width);
        picture(width).save(path);
        return path;
    }

    void pick(int most) {
        Album::pick(Album::Kind::Photo, most, [this](const QList<Album::Item>& items) { picked << items; });
        settle();
    }

    TestKits kits;
    QList<QList<Album::Item>> picked;
};

class Filming : public Media {
protected:
    // The members below are built before this body runs, so both objects exist here.
    Filming() { capture->delegate = screen; }

    // A fed picture makes the camera available. The preview starts in a later turn, so it has to
    // settle before start(), which would fail without it.
    void startFilming() {
        Camera::feed(picture(10));
        capture->startPreview();
        settle();
        capture->start();
    }

    Ref<FilmScreen> screen = make<FilmScreen>();
    Ref<VideoCapture> capture = make<VideoCapture>();
};

}  // namespace

TEST_F(Media, ABarCodeIsReadUnlessItsKindIsSwitchedOff) {
    // The second argument lists the kinds that are switched off, not those wanted.
    const auto symbols = Barcodes::read(barCode(), {Barcodes::Kind::Interleaved2Of5});
    ASSERT_EQ(symbols.size(), 1);
    EXPECT_EQ(symbols[0].text, "96385074");
    EXPECT_EQ(symbols[0].kind, Barcodes::Kind::Ean8);
    EXPECT_TRUE(Barcodes::read(barCode(), {Barcodes::Kind::Ean8}).isEmpty());
    EXPECT_TRUE(Barcodes::read(picture(20)).isEmpty());
    EXPECT_TRUE(Barcodes::read({}).isEmpty());
}

TEST_F(Media, TheCameraGivesFramesOnlyWhileItRuns) {
    QList<int> widths;
    const auto camera = make<Camera>();
    camera->onFrame = [&](const QImage& frame) { widths << frame.width(); };
    // Picture 1 makes a camera available, but the start is taken back before it takes effect.
    // Picture 2 is the latest one when the camera really starts and is delivered then, 3 arrives
    // live, and 4 comes after the stop.
    Camera::feed(picture(1));
    camera->start();
    camera->stop();
    settle();
    Camera::feed(picture(2));
    camera->start();
    settle();
    Camera::feed(picture(3));
    camera->stop();
    Camera::feed(picture(4));
    EXPECT_THAT(widths, ElementsAre(2, 3));
}

TEST_F(Media, TheCameraDoesNotStartWithoutHardwareOrPermission) {
    QList<bool> started;
    const auto camera = make<Camera>();
    // Nothing has been fed yet, so there is no camera. The second attempt has one but lacks the
    // permission.
    camera->start([&](bool yes) { started << yes; });
    settle();
    Camera::feed(picture(1));
    Permission::set(Permission::Kind::Camera, false);
    camera->start([&](bool yes) { started << yes; });
    settle();
    EXPECT_THAT(started, ElementsAre(false, false));
}

TEST_F(Media, TheAlbumHandsOutCopiesInPickingOrderUpToTheLimit) {
    pick(3);
    // With no pictures fed, the pick stays open; the feed below answers it.
    EXPECT_TRUE(picked.isEmpty());
    // The missing file keeps its place as an item with a null picture and counts towards the limit
    // of three, so the fourth is cut off.
    Album::feed({photo(7), rootFolder() + "/missing.png", photo(3), photo(5)});
    settle();
    ASSERT_EQ(picked.value(0).size(), 3);
    EXPECT_EQ(picked[0][0].original.width(), 7);
    EXPECT_TRUE(picked[0][1].original.isNull());
    EXPECT_EQ(picked[0][2].original.width(), 3);
    // Deleting the handed-out file must leave the customer's own picture alone.
    EXPECT_TRUE(QFile::remove(picked[0][0].file->path));
    EXPECT_TRUE(QFile::exists(rootFolder() + "/7.png"));
}

TEST_F(Media, ACancelledOrForbiddenPickAnswersNoItems) {
    // Feeding an empty list ahead of the pick acts as a cancellation.
    Album::feed({});
    pick(1);
    Album::feed({photo(1)});
    Permission::set(Permission::Kind::Album, false);
    pick(1);
    EXPECT_THAT(picked, ElementsAre(IsEmpty(), IsEmpty()));
}

TEST_F(Media, TheAlbumsWindowStaysBeforeTheAppWhichCanBeClosedWithIt) {
    QWindow app;
    Application::follow(&app);
    app.show();
    Device::current().reachesDesktop = true;
    pick(1);
    const QWindow* album = QGuiApplication::topLevelWindows().last();
    // Ends the test here if no window was opened, since the checks below would then look at the
    // app itself.
    ASSERT_NE(album, &app);
    EXPECT_TRUE(album->isVisible());
    EXPECT_EQ(album->transientParent(), &app);
    // A modal window would block the app's own window, and with it the way to close both.
    EXPECT_FALSE(album->isModal());
    app.close();
    settle();
    // Closing the app answers the open pick with no items instead of leaving it unanswered.
    EXPECT_THAT(picked, ElementsAre(IsEmpty()));
}

TEST_F(Media, SavingToTheAlbumSaysWhetherItWorked) {
    QList<bool> saved;
    for (const QString& file : {photo(1), rootFolder() + "/missing.mp4"}) {
        Album::save(file, [&](bool yes) { saved << yes; });
        settle();
    }
    EXPECT_THAT(saved, ElementsAre(true, false));
}

TEST_F(Filming, TellsEachStepOnceAndHandsOutTheFilm) {
    kits.answer("videoCapture.end", photo(4));
    startFilming();
    // The second start, the resume without a pause and the second end must all pass unheard.
    capture->start();
    capture->resume();
    capture->pause();
    capture->resume();
    capture->end();
    capture->end();
    settle();
    // The final "0" is the error code of a film that succeeded.
    EXPECT_THAT(screen->heard, ElementsAre("session", "started", "paused", "resumed", "0"));
    EXPECT_EQ(contentOf(screen->file->path), contentOf(photo(4)));
}

TEST_F(Filming, FailsWithoutAPreviewAndIsCancelledWhenThePreviewStops) {
    capture->start();
    kits.answer("videoCapture.end", photo(4));
    startFilming();
    // The answer to end() comes in a later turn, so stopPreview() overtakes it: the film ends
    // once, with 100, and the scripted file is not reported. The 101 is from the start without a
    // preview.
    capture->end();
    capture->stopPreview();
    settle();
    EXPECT_THAT(screen->heard, ElementsAre("101", "session", "started", "100", "stopped"));
}

TEST_F(Media, TheSoundRecorderMetersAndWritesWhatItHears) {
    const QString path = rootFolder() + "/voice.wav";
    const auto recorder = make<SoundRecorder>(path);
    EXPECT_FALSE(recorder->start());
    Device::current().hasFedMicrophone = true;
    ASSERT_TRUE(recorder->start());
    // -160 is the level before any sample has been heard.
    EXPECT_EQ(recorder->peakPower(), -160);
    SoundRecorder::feed({-32768});
    EXPECT_EQ(recorder->peakPower(), 0);
    // The level is that of the latest samples, regardless of sign: 3277 / 32768 is about 0.1, and
    // 20 * log10(0.1) is -20. The full-scale peak from before no longer counts.
    SoundRecorder::feed({100, -3277});
    EXPECT_NEAR(recorder->peakPower(), -20, 0.01);
    clock.advance(1.5);
    EXPECT_NEAR(recorder->time(), 1.5, 1e-6);

    EXPECT_TRUE(recorder->stop());
    const QByteArray wave = contentOf(path);
    // A 44-byte header and three samples of two bytes each.
    ASSERT_EQ(wave.size(), 44 + 6);
    // The size at offset 4 leaves out the first 8 bytes, so it is 42 here; the one at offset 40
    // counts the samples alone.
    EXPECT_EQ(qFromLittleEndian<quint32>(wave.constData() + 4), wave.size() - 8);
    EXPECT_EQ(qFromLittleEndian<quint32>(wave.constData() + 40), 6u);
    recorder->deleteFile();
    EXPECT_FALSE(QFile::exists(path));
}

TEST_F(Media, ARecordingThatFindsNoRoomIsNotCalledSaved) {
    const QString path = rootFolder() + "/voice.wav";
    const auto recorder = make<SoundRecorder>(path);
    Device::current().hasFedMicrophone = true;
    ASSERT_TRUE(recorder->start());
    // 1000 samples of two bytes make 2000 bytes, without the header.
    SoundRecorder::feed(QList<qint16>(1000, 7));
    bool isSaved = true;
    {
        // The disk is full just within this block, so the check for a leftover file runs under
        // normal conditions again.
        const FullDisk disk(1000);
        isSaved = recorder->stop();
    }
    EXPECT_FALSE(isSaved);
    EXPECT_FALSE(QFile::exists(path));
}

TEST_F(Media, OfTwoQuestionsForOnePermissionTheFirstAnswerCounts) {
    kits.answer("permission.camera", false);
    QList<bool> answers;
    // Both questions are put before the event loop turns, so the second is asked while the first
    // is still open.
    for (int i = 0; i < 2; ++i)
        Permission::ask(Permission::Kind::Camera, [&](bool allowed) { answers.append(allowed); });
    settle();
    EXPECT_THAT(answers, ElementsAre(false, false));
}

TEST_F(Media, SpeechEndsWithOneFinalTextOrAnError) {
    EXPECT_FALSE(Speech::recognizer("en"));
    kits.answer("speech.recognizer", true);
    const auto speech = Speech::recognizer("en");
    // A list plays the interim texts, of which the last is final; a plain text is final at once.
    // The third call finds no answer left and ends in an error.
    kits.answer("speech.recognize", Json::list({"red", "red shoes"}));
    kits.answer("speech.recognize", "lamp");
    QStringList heard;
    for (int i = 0; i < 3; ++i)
        speech->recognize(photo(1), [&](const Speech::Result& result) {
            heard << (!result.error.isEmpty() ? "error" : result.text + (result.isFinal ? "." : "…"));
        });
    settle();
    EXPECT_THAT(heard, ElementsAre("red…", "red shoes.", "lamp.", "error"));
}

TEST_F(Media, ThePositionIsToldOnlyWhenKnownAndAllowed) {
    QList<double> latitudes;
    const auto ask = [&] {
        Position::ask([&](const std::optional<Position>& position, const QString& error) {
            // Exactly one of position and error is given.
            EXPECT_EQ(error.isEmpty(), position.has_value());
            latitudes << (position ? position->latitude : -1);
        });
        settle();
    };
    ask();
    kits.always("position.ask", {{"latitude", 59.9}, {"longitude", 10.7}});
    ask();
    // The kit would still answer, so the last -1 is due to the permission alone.
    Permission::set(Permission::Kind::Position, false);
    ask();
    EXPECT_THAT(latitudes, ElementsAre(-1, 59.9, -1));
}
