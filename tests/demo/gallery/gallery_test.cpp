/*
 * Opens each gallery entry in both writing directions, keeps its picture and fails when nothing
 * was drawn. Each opener on the page is then tapped in a freshly opened app, and the screen has to
 * look different afterwards.
 */
#include "demo/gallery/gallery.h"

#include <QImage>

#include "platform/core/per_app.h"
#include "tests/support/view_test.h"
#include "toolkit/window/phone_screen.h"

namespace {

using Case = std::tuple<const GalleryEntry*, Direction>;

std::string nameOf(const Case& shown) {
    // Text after the first comma is dropped and spaces are removed; entries alike up to there
    // would share their picture names.
    const QString entry = QString(std::get<0>(shown)->name).section(',', 0, 0).remove(' ');
    return entry.toStdString() + (std::get<1>(shown) == Direction::LeftToRight ? "_ltr" : "_rtl");
}

bool isBlank(const QImage& picture) {
    QImage plain = picture;
    // One colour throughout, that of the top left pixel, counts as blank.
    plain.fill(picture.pixelColor(0, 0));
    return plain == picture;
}

// The time in the status bar changes by itself.
QImage belowStatusBar() {
    return PhoneScreen::picture(1).cropped(PhoneScreen::bounds().adjusted(0, 20, 0, 0)).pixels();
}

class GalleryPictures : public ViewTest {
protected:
    Ref<GalleryPage> openAfresh(const Case& shown) {
        closeApp();
        Gallery::open(std::get<1>(shown));
        app.tap(std::get<0>(shown)->name);
        app.waitForScreens();
        return app.top<GalleryPage>();
    }

    void draw(const Case& shown) {
        const QString name = QString::fromStdString(nameOf(shown));
        SCOPED_TRACE(nameOf(shown));
        ASSERT_TRUE(openAfresh(shown));
        clock.advance(0.6);
        app.keepPicture(name);
        EXPECT_FALSE(isBlank(app.top()->view()->picture(1).pixels()));

        const qsizetype openers = app.top<GalleryPage>()->openers().size();
        for (int opener = 0; opener < openers; ++opener) {
            // Reopening makes a new page, so the button is looked up again by its index, and what
            // an earlier opener left on screen cannot count as this one's change.
            const Weak<View> button = openAfresh(shown)->openers()[opener];
            const QImage before = belowStatusBar();
            app.tap(button.ref());
            clock.advance(0.6);
            app.keepPicture(QString("%1_%2").arg(name).arg(opener + 1));
            EXPECT_FALSE(belowStatusBar() == before) << "Opener " << opener + 1 << " shows nothing.";
        }
    }
};

TEST_F(GalleryPictures, EveryEntryShowsSomethingInBothDirections) {
    // With an empty list the loops would pass without checking anything.
    ASSERT_FALSE(GalleryEntry::all().isEmpty());
    for (const GalleryEntry* entry : GalleryEntry::all())
        for (const Direction direction : {Direction::LeftToRight, Direction::RightToLeft}) draw({entry, direction});
}

}  // namespace
