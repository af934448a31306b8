/*
 * Gives tests of the posting forms their request paths, a sample product and steps for filling in,
 * submitting and picking photos. The steps drive the test app and move its clock by hand, as
 * nothing timed happens otherwise. A step that advances the clock therefore also decides which
 * messages the next check can still see.
 */
#pragma once

#include <QImage>

#include "app/core/app_session.h"
#include "platform/store/folders.h"
#include "tests/community/forum_reading_test.h"
#include "toolkit/text/text_input.h"

class PostingTest : public ForumReadingTest {
protected:
    static constexpr auto postTopic = "/index.php?com=forum&t=postTopic";
    static constexpr auto uploadImage = "/index.php?com=review&t=uploadReviewImage";
    static constexpr auto postImages = "/index.php?com=review&t=postImages";
    static constexpr auto postVideos = "/index.php?com=review&t=postVideos";

    static QString text(const QString& key) { return KQLanguage::get(key); }
    static Json kettle() { return {{"products_id", "1020"}, {"products_name", "Kettle"}}; }
    static QString lastPopped() { return IContext::getCtx()->session->lastPopViewControllerClass; }

    void startLoggedIn() {
        app.start();
        logIn();
    }
    void tapAndWait(const Target& what) {
        app.tap(what);
        clock.advance(1);
    }
    QString typedIn(const QString& field) { return app.find<TextInput>(field)->text(); }
    void fill(const QString& field, const QString& content) { app.find<TextInput>(field)->setText(content); }

    // Submits, and waits until the message has gone again.
    bool isRefusedWith(const QString& message) {
        // tapText has already moved the clock by one second when the message is looked for. The
        // four seconds after it clear the screen, so an old message can't satisfy the next check.
        tapText("SUBMIT");
        const bool isSeen = app.sees(message);
        clock.advance(4);
        return isSeen;
    }

    void pickPhotos(int count) {
        QStringList files;
        for (int index = 0; index < count; ++index) {
            QImage photo(200 + index, 150, QImage::Format_RGB32);
            // Width and hue tell the photos apart: index 2 is 202 wide with hue 80. A hue must
            // stay below 360, so nine photos are the most this can colour.
            photo.fill(QColor::fromHsv(index * 40, 160, 220));
            files.append(Folders::documents() + format("/photo%i.png", index));
            photo.save(files.last());
        }
        tapAndWait("MediaAdd");
        app.tap(text("LABEL.ACCOUNT.USE.ALBUM"));
        app.pick(files);
        clock.advance(1);
    }
};
