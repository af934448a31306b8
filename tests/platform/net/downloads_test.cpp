/*
 * Tests the way of a picture or file from the net to its user: decoding to the size needed, the
 * memory and disk stages of Images, and Files::download. Pictures are generated on the spot and
 * served by the demo shop, whose request count shows whether a load used the net. Loads complete
 * during settle(), so a test can hold, cancel or combine them first.
 */
#include <QBuffer>
#include <QFile>
#include <QImageWriter>

#include "platform/core/per_app.h"
#include "platform/core/random.h"
#include "platform/net/files.h"
#include "platform/net/images.h"
#include "platform/store/disk_cache.h"
#include "tests/platform/net/net_test.h"

namespace {

using Source = LoadedImage::Source;

// One bit per pixel keeps even huge pictures cheap to build: 8000 x 8000 takes 8 MB. The turn is
// not applied to the pixels but stored for the reader to apply.
QByteArray pictureFile(QSize size, const char* format = "png", QImageIOHandler::Transformations turn = {}) {
    QImage image(size, QImage::Format_Mono);
    image.fill(0);
    QBuffer buffer;
    QImageWriter writer(&buffer, format);
    writer.setTransformation(turn);
    writer.write(image);
    return buffer.data();
}

TEST(Decoding, APictureIsMadeJustLargeEnoughToCoverItsPlace) {
    // A picture covers its place when both sides reach it. For 50 x 50, a 400 x 200 one is divided
    // by 4 to 100 x 50. A side of 0 sets no demand, and nothing is enlarged, so 800 x 100 leaves
    // 400 x 200. The turned one is measured after turning: 200 x 400 becomes 50 x 100.
    const struct {
        QByteArray file;
        QSize drawn, full, decoded;
    } cases[] = {
        {pictureFile({400, 200}), {}, {400, 200}, {400, 200}},
        {pictureFile({400, 200}), {50, 50}, {400, 200}, {100, 50}},
        {pictureFile({400, 200}), {40, 0}, {400, 200}, {40, 20}},
        {pictureFile({400, 200}), {800, 100}, {400, 200}, {400, 200}},
        {pictureFile({400, 200}, "jpeg", QImageIOHandler::TransformationRotate90), {50, 50}, {200, 400}, {50, 100}},
    };
    for (const auto& [file, drawn, full, decoded] : cases) {
        const DecodedImage picture = DecodedImage::decode(file, drawn);
        EXPECT_EQ(picture.fullSize, full);
        EXPECT_EQ(picture.image().size(), decoded);
    }
}

TEST(Decoding, WhatIsBrokenOrAbsurdGivesNothing) {
    // Both total and shape are limited: 8000 x 8000 is 64 megapixels, while 40,000 x 1 has few
    // pixels but too long a side. The file cut to 60 bytes must yield nothing rather than half a
    // picture.
    for (const QByteArray& file : {QByteArray(), QByteArray("<html>"), pictureFile({40, 40}).left(60),
                                   pictureFile({40, 40}, "ico"), pictureFile({8000, 8000}), pictureFile({40'000, 1})})
        EXPECT_FALSE(DecodedImage::decode(file, {10, 10})) << file.size();
}

TEST(Decoding, APictureOfFortyEightMegapixelsIsNotAbsurd) {
    EXPECT_EQ(DecodedImage::decode(pictureFile({8000, 6000}), {80, 60}).image().size(), QSize(80, 60));
}

TEST(Decoding, WhatLiesAroundLeavesALargePictureFewerPixelsButEnoughForItsPlace) {
    const QByteArray file = pictureFile({3500, 3500});
    DecodedImage first = DecodedImage::decode(file);
    EXPECT_EQ(first.image().width(), 3500);
    // Covering a width of 3500 would take the full picture. While the first one occupies memory,
    // this one is made smaller, yet still passes as sharp for the flat place it was asked for.
    const DecodedImage second = DecodedImage::decode(file, {3500, 10});
    EXPECT_LT(second.image().width(), 1000);
    EXPECT_TRUE(second.isSharpAt({3500, 10}));
    EXPECT_FALSE(second.isSharpAt({3500, 3500}));
    // A call without a place to fill gets all pixels, however much is in use.
    EXPECT_EQ(DecodedImage::decode(file).image().width(), 3500) << "to share or upload it";
    EXPECT_FALSE(DecodedImage::decode(pictureFile({200, 100}), {20, 10}).isReduced) << "memory keeps it";

    // Letting the first picture go frees its share, so the same request now gets the full width.
    first = {};
    EXPECT_EQ(DecodedImage::decode(file, {3500, 10}).image().width(), 3500);
}

TEST(Decoding, AMovingGifKeepsItsFramesAndTheirTimes) {
    const DecodedImage picture =
        DecodedImage::decode(QByteArray::fromHex("474946383961 0100 0100 800000 ff0000 0000ff"
                                                 "21f9 04 00 3200 00 00  2c 0000 0000 0100 0100 00 02 02 4401 00"
                                                 "21f9 04 00 0000 00 00  2c 0000 0000 0100 0100 00 02 02 4c01 00 3b"));
    ASSERT_EQ(picture.frames.count(), 2);
    EXPECT_EQ(picture.frames[0].image.pixelColor(0, 0), QColor(Qt::red));
    EXPECT_EQ(picture.frames[1].image.pixelColor(0, 0), QColor(Qt::blue));
    EXPECT_EQ(picture.frames[0].seconds, 0.5);
    EXPECT_EQ(picture.frames[1].seconds, 0.1);
}

class ImagesTest : public NetTest {
protected:
    ImagesTest() { shop.replyWith("/thumb/*", {"image/png", pictureFile({200, 100})}); }

    // The returned handle serves to cancel. Dropping it does not, so tests may ignore it.
    ImageLoad start(const QString& address, const ImageOptions& options = {}) {
        return Images::load(address, options, [this](const LoadedImage& result) { results.append(result); });
    }
    LoadedImage load(const QString& address, const ImageOptions& options = {}) {
        results.clear();
        start(address, options);
        // No load may complete inside the call that starts it, not even from memory; callers can
        // store the handle before their callback runs.
        EXPECT_EQ(results.count(), 0);
        settle();
        // Exactly one result, so a cancelled or repeated load that completed late would show here.
        EXPECT_EQ(results.count(), 1);
        return results.value(0);
    }

    const QString url = shop.address("images", "/thumb/a.png");
    QList<LoadedImage> results;
};

TEST_F(ImagesTest, MemoryThenDiskThenNet) {
    EXPECT_FALSE(Images::cached(url));
    qint64 received = 0;
    EXPECT_EQ(load(url, {.drawnSize = {20, 10}, .onProgress = [&](qint64 bytes, qint64) { received = bytes; }}).source,
              Source::Net);
    EXPECT_EQ(received, pictureFile({200, 100}).size());
    // The 20 x 10 picture in memory is enough for 10 x 5. The full size asked for next is not met
    // by it, so that comes from the file on disk, without a second request.
    EXPECT_EQ(load(url, {.drawnSize = {10, 5}}).source, Source::Memory);

    const LoadedImage larger = load(url);
    EXPECT_EQ(larger.source, Source::Disk);
    EXPECT_EQ(larger.picture.image().size(), QSize(200, 100));
    closeApp();
    EXPECT_TRUE(Images::cached(url));
    EXPECT_EQ(shop.requests().count(), 1);
}

TEST_F(ImagesTest, ADamagedFileOnDiskIsFetchedAgain) {
    // Stored under the picture's address, so the load finds it, cannot decode it and has to turn
    // to the net.
    DiskCache("images").setData(url, "damaged");
    EXPECT_TRUE(load(url).picture);
}

TEST_F(ImagesTest, LoadsOfOneKeyShareATransferAndEachGetsItsSize) {
    // Gives the img1 address the same key as url, so they share a transfer; each result still
    // carries the address its caller used.
    Images::setKeyFilter([](QString address) { return address.replace("//img1.", "//imgapp."); });
    shop.hold("/thumb/*");
    ImageLoad first = start(url);
    start(url, {.drawnSize = {20, 10}});
    start("http://img1.shop.example/thumb/a.png");
    settle();
    // One of three callers leaves during the transfer, which must go on for the other two.
    first.cancel();
    settle();
    shop.release("/thumb/*");
    settle();

    ASSERT_EQ(results.count(), 2);
    EXPECT_EQ(results[0].picture.image().width(), 20);
    EXPECT_EQ(results[1].picture.image().width(), 200);
    EXPECT_EQ(results[1].url, "http://img1.shop.example/thumb/a.png");
    EXPECT_EQ(shop.requests().count(), 1);
}

TEST_F(ImagesTest, ACancelledLoadNeverCompletes) {
    shop.hold("/thumb/*");
    ImageLoad onTheWay = start(url);
    settle();
    onTheWay.cancel();
    settle();
    shop.release("/thumb/*");
    EXPECT_TRUE(load(url).picture);

    // Cancelled before anything has begun, in contrast to the load above, which was already on its
    // way.
    start(url).cancel();
    ImageLoad second;
    // Here the cancellation comes from the callback of another load of the same key, while results
    // are being handed out. The single result counted below is that of load(url).
    Images::load(url + "?2", {}, [&] { second.cancel(); });
    second = start(url + "?2");
    settle();
    EXPECT_EQ(results.count(), 1);
}

TEST_F(ImagesTest, APictureThatBreaksOffTakesNoOtherWithIt) {
    // Two replies break off among forty. Only these two may be lost, and forty requests in total
    // mean that no picture was asked for twice.
    for (const char* broken : {"?3", "?9"}) shop.cutShort(QString("/thumb/a.png") + broken);
    for (int number = 0; number < 40; ++number) start(url + '?' + QString::number(number));
    settle();
    QStringList lost;
    for (const LoadedImage& result : results)
        if (!result.picture) lost.append(result.url.section('?', 1));
    EXPECT_EQ(results.count(), 40);
    EXPECT_EQ(shop.requests("/thumb/*").count(), 40);
    EXPECT_THAT(lost, testing::UnorderedElementsAre("3", "9"));
}

TEST_F(ImagesTest, AFailedAddressIsAskedAgainOnlyOnRequest) {
    shop.replyText("/thumb/a.png", "<html>");
    EXPECT_NE(load(url).error, "");
    shop.recover("/thumb/a.png");
    // The server is well again, but the failure is remembered: no request is made until
    // retryFailed asks for one.
    EXPECT_FALSE(load(url).picture);
    EXPECT_EQ(shop.requests().count(), 1);

    EXPECT_TRUE(load(url, {.retryFailed = true}).picture);
    Images::clearMemory();
    EXPECT_EQ(load(url).source, Source::Disk);
}

// So large a file waits on disk, not in memory, until it is read.
TEST_F(ImagesTest, AFileOfMegabytesIsShownButRubbishBehindItIsNotKept) {
    // Random pixels hardly compress, so the file stays near 3 MB: 1,000,000 pixels of 3 bytes.
    QImage noise(1000, 1000, QImage::Format_RGB32);
    std::ranges::generate(reinterpret_cast<QRgb*>(noise.bits()), reinterpret_cast<QRgb*>(noise.bits()) + 1'000'000,
                          [] { return QRgb(Random::below(0x1000000)); });
    QBuffer photo;
    noise.save(&photo, "png");
    shop.replyWith("/thumb/photo.png", {"image/png", photo.data()});
    // The picture at the front can be shown despite 5 MB of trailing bytes, but the file is not
    // stored, so the last load below goes to the net again. With 20 MB behind it the file is
    // refused.
    shop.replyWith("/thumb/rubbish.png", {"image/png", pictureFile({200, 100}) + QByteArray(5'000'000, 'x')});
    const QByteArray endless = pictureFile({200, 100}) + QByteArray(20'000'000, 'x');
    shop.replyWith("/thumb/endless.png", {"image/png", endless});
    // qCompress puts a four-byte length before the zlib stream, and "deflate" means the stream
    // alone. The packed file is small on the wire, so the limit has to apply to what it unpacks
    // to.
    DemoReply packed("image/png", qCompress(endless).mid(4));
    packed.headers.set("Content-Encoding", "deflate");
    shop.replyWith("/thumb/packed.png", packed);

    const auto address = [this](const char* name) { return shop.address("images", QString("/thumb/") + name); };
    EXPECT_EQ(load(address("photo.png")).picture.image(), noise);
    EXPECT_TRUE(load(address("rubbish.png")).picture);
    EXPECT_FALSE(load(address("endless.png")).picture);
    EXPECT_FALSE(load(address("packed.png")).picture);
    Images::clearMemory();
    EXPECT_EQ(load(address("photo.png")).source, Source::Disk);
    EXPECT_EQ(load(address("rubbish.png")).source, Source::Net);
}

TEST_F(ImagesTest, ASmallPictureDoesNotWaitForLargeOnes) {
    shop.replyWith("/thumb/large.png", {"image/png", pictureFile({3500, 3500})});
    for (const char* name : {"?1", "?2", "?3", "?4"})
        start(shop.address("images", QString("/thumb/large.png") + name), {.drawnSize = {70, 70}});
    // Started after four large pictures, yet it must not be the last to finish.
    start(url);
    settle();
    ASSERT_EQ(results.count(), 5);
    EXPECT_NE(results.last().url, url);
}

TEST_F(ImagesTest, MemoryForgetsTheOldestBeyond12Megabytes) {
    // At four bytes a pixel each takes 4.84 MB: two fit into 12 MB, while a third makes 14.52 and
    // pushes out the first.
    shop.replyWith("/thumb/*", {"image/png", pictureFile({1100, 1100})});
    for (const char* name : {"?1", "?2", "?3"}) load(url + name);
    // Asked before "?1", because loading that one puts it back into memory and could push this one
    // out.
    EXPECT_EQ(load(url + "?2").source, Source::Memory);
    EXPECT_EQ(load(url + "?1").source, Source::Disk);
}

TEST_F(ImagesTest, PrefetchCountsWhatCameAndWhatFailed) {
    QList<int> counts;
    // The callback comes once, at the end; a second call would add more numbers to the list.
    Images::prefetch({url, url + "?2", api("/missing.png")},
                     [&](int loaded, int failed) { counts << loaded << failed; });
    settle();
    EXPECT_THAT(counts, testing::ElementsAre(2, 1));
    EXPECT_TRUE(Images::cached(url + "?2"));
}

class FilesTest : public NetTest {
protected:
    // The path below the test's folder, or "failed".
    QString download(const QString& path, const QString& folder = "/in/here") {
        // Appended to rather than set, so a download that reported twice would show as joined
        // text.
        QString outcome;
        Files::download(
            api(path), rootFolder() + folder, [&](const QString& file) { outcome += file.mid(rootFolder().size()); },
            [&] { outcome += "failed"; });
        settle();
        return outcome;
    }
    QByteArray content(const QString& path) const {
        QFile file(rootFolder() + path);
        // A missing file reads as empty, which is how the tests see that nothing was written.
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }
};

TEST_F(FilesTest, ANameFromTheServerStaysInItsFolder) {
    shop.replyText("*", "content");
    // These leave no usable name: empty, a dot or two, or, once decoded, a slash, a backslash or a
    // zero character.
    for (const char* path : {"/a/", "/a/.", "/a/..", "/a/%2E%2E", "/a/..%2Fout", "/a/..%5Cout", "/a/x%00y"})
        EXPECT_EQ(download(path), "failed") << path;
    // Where "..%2Fout" would have landed, seen from /in/here.
    EXPECT_EQ(content("/in/out"), "");

    // The name is the last part of the path, decoded; dots earlier in the path and in the query
    // have no say.
    EXPECT_EQ(download("/../a/my%20voice.mp3?to=../x"), "/in/here/my voice.mp3");
    EXPECT_EQ(content("/in/here/my voice.mp3"), "content");
}

TEST_F(FilesTest, AFailedDownloadLeavesTheFormerFile) {
    shop.replyText("/a.txt", "former");
    download("/a.txt");
    // The folder would have to lie inside a.txt, which is a file, so it cannot be made.
    EXPECT_EQ(download("/a.txt", "/in/here/a.txt/no-folder"), "failed");
    shop.fail("/a.txt", 404);
    EXPECT_EQ(download("/a.txt"), "failed");
    shop.recover();
    // The reply starts well and then breaks off, so the new content must not take the place of the
    // old until it is complete.
    shop.cutShort("/a.txt");
    EXPECT_EQ(download("/a.txt?com=record&t=visit"), "failed");
    EXPECT_EQ(content("/in/here/a.txt"), "former");
}

}  // namespace
