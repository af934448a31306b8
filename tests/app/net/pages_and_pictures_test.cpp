/*
 * Exercises HttpUtil, which fetches pages, posts forms and follows links, and KQImgHandler, which
 * rewrites picture addresses, cuts ids out of texts, searches the image cache and stacks pictures.
 * The page calls return their result directly, while a picture download answers through a callback
 * and has to be settled first.
 */
#include "app/net/http_util.h"
#include "app/net/kq_img_handler.h"
#include "platform/text/charset.h"
#include "tests/support/context_test.h"

namespace {

using Pages = ContextTest;
using PictureAddresses = ContextTest;

TEST_F(Pages, APageIsReadInItsCharsetWithoutInvalidBytesAndEntities) {
    shop.redirect("/old", shop.address("web", "/new"));
    // The stray byte 0xff is dropped and the entity becomes a plain ampersand, which leaves "灯 &
    // shade".
    shop.replyWith("/new", {"text/html", encodeText("灯 &amp; ", "gb18030") + "\xff" + "shade"});

    const HttpResult page = HttpUtil::getUrlHtml("www.shop.example/old").value();
    EXPECT_EQ(page.html, "灯 & shade");
    EXPECT_EQ(page.url, "http://www.shop.example/new");

    shop.drop("/old");
    EXPECT_TRUE(HttpUtil::getUrlHtml("www.shop.example/old")->isError);
}

TEST_F(Pages, AFormGoesToItsLinkInTheCharsetOfThePage) {
    shop.replyText("/help/send", "Thanks");
    const QString page = shop.address("web", "/help/index.html");

    // The link is resolved against the page, so send beside /help/index.html becomes /help/send. A
    // field may be a plain value or an object with a value entry, and é is the single byte E9 in
    // this charset.
    EXPECT_EQ(HttpUtil::postUrl("send", page, {{"name", {{"value", "é"}}}, {"age", 3}}, "iso").html, "Thanks");
    const DemoRequest sent = shop.requests("/help/send").last();
    EXPECT_EQ(sent.body, "name=%E9&age=3");
    EXPECT_EQ(sent.header("Referer"), page);

    // One character shows the charset in use: D6 D0 in gbk, A4 A4 in big5. The name latin gives
    // the UTF-8 bytes E4 B8 AD.
    for (const auto& [enc, body] : {std::pair{"gbk", "q=%D6%D0"}, {"big5", "q=%A4%A4"}, {"latin", "q=%E4%B8%AD"}}) {
        HttpUtil::postUrl("send", page, {{"q", "中"}}, enc);
        EXPECT_EQ(shop.requests("/help/send").last().body, body) << enc;
    }
}

TEST_F(Pages, TheDeclaredCharsetIsFound) {
    // The declared gb2312 is reported as gbk, which contains it. A charset name in the body text
    // doesn't count, so the last page falls back to utf8.
    const std::pair<QString, QString> cases[] = {
        {"<meta charset=GBK>", "gbk"},
        {R"(<meta http-equiv="Content-Type" content="text/html; charset=gb2312">)", "gbk"},
        {R"(<meta charset="Big5">)", "big5"},
        {"<p>big5</p>", "utf8"},
    };
    for (const auto& [html, enc] : cases) EXPECT_EQ(HttpUtil::getEncByHtml(html), enc) << html.toStdString();
}

TEST_F(Pages, ALinkLeadsToTheEndOfItsRedirectsOrToItself) {
    // Two redirects in a row: the http link is followed through /b to /c, while the https link
    // stops at /b, the first http address.
    shop.redirect("/a", shop.address("web", "/b"));
    shop.redirect("/b", shop.address("web", "/c?x=1"));
    shop.replyText("/c", "Here");
    EXPECT_EQ(HttpUtil::getUniLinkResultURL("http://www.shop.example/a")->url, "http://www.shop.example/c?x=1");
    // Over http anybody on the way could have put in another end.
    EXPECT_EQ(HttpUtil::getUniLinkResultURL("https://www.shop.example/a")->url, "http://www.shop.example/b");

    shop.drop("/a");
    const HttpResult failed = HttpUtil::getUniLinkResultURL("https://www.shop.example/a?q=a b%26").value();
    EXPECT_TRUE(failed.isError);
    // A failed link comes back as asked, with the blank encoded and the existing %26 not encoded a
    // second time.
    EXPECT_EQ(failed.url, "https://www.shop.example/a?q=a%20b%26");
}

TEST_F(PictureAddresses, RetriesAlternateBetweenHostsAndAreCounted) {
    // Odd tries go to img1 and even ones to img, whatever the host before: img3 with try=5 leads
    // to img with try=6. Other parameters stay.
    const std::pair<QString, QString> cases[] = {
        {"http://imgapp.s/a.jpg", "http://img1.s/a.jpg?try=1"},
        {"http://img1.s/a.jpg?try=1", "http://img.s/a.jpg?try=2"},
        {"http://img.s/a.jpg?try=2", "http://img1.s/a.jpg?try=3"},
        {"http://img3.s/a.jpg?v=2&try=5", "http://img.s/a.jpg?v=2&try=6"},
    };
    for (const auto& [url, next] : cases) EXPECT_EQ(KQImgHandler::getNextImageServerURL(url), next);
}

TEST_F(PictureAddresses, VideoIdsAndPicturesAreCutOutOfTexts) {
    const std::pair<QString, QString> cases[] = {{"v.example/watch?v=ID&t=5", "ID"},
                                                 {"v.example/watch?v=ID#x", "ID"},
                                                 {"v.example/embed/ID?rel=0", "ID"},
                                                 {"v.example/ID", ""}};
    for (const auto& [url, id] : cases) EXPECT_EQ(KQImgHandler::scanURLVCode(url), id);
    EXPECT_EQ(KQImgHandler::scanVCode("[youtube]v.example/watch?v=ID[/youtube] nice"), "ID");
    EXPECT_EQ(KQImgHandler::scanImg("See [img]a.jpg[/img] and [img]b.jpg[/img]"), "a.jpg");
    // Host, scheme, size folder, query and fragment don't count. The slash inside the query must
    // not be mistaken for part of the path.
    EXPECT_TRUE(KQImgHandler::isImgURLEqual("http://img1.s/view/a.jpg?p=/x", "https://img.s/grid/a.jpg#y"));
    EXPECT_FALSE(KQImgHandler::isImgURLEqual("", ""));
}

TEST_F(PictureAddresses, APictureIsFoundInTheCacheUnderAnotherHostAndSize) {
    KQImgHandler::configImageCache();
    shop.replyWith("/thumb/grid/a/b.png", {"image/png", Image::filled(Qt::red, {8, 4}).png()});
    Image loaded;
    KQImgHandler::downImg(KQImgHandler::getImgWebURL("/a/b.png", "grid"), [&](const Image& image) { loaded = image; });
    settle();

    // Same picture, but another host and view instead of grid: the exact lookup misses it, the
    // wider one finds it.
    const QString elsewhere = "https://img2.shop.example/thumb/view/a/b.png";
    EXPECT_TRUE(loaded);
    EXPECT_FALSE(KQImgHandler::getImageFromCache(elsewhere));
    EXPECT_TRUE(KQImgHandler::getImageFromCacheGridOrView(elsewhere));
}

TEST_F(PictureAddresses, PicturesAreStackedAtOneWidth) {
    const QList<Image> images = {Image::filled(Qt::red, {100, 50}), Image::filled(Qt::blue, {200, 200})};
    const QImage stack = KQImgHandler::combineImagesToOne(images, 100, 10).pixels();

    // The first picture keeps its 50 rows and the second shrinks from 200 to 100, so with the gap
    // the height is 50 + 10 + 100 = 160. Rows 50 to 59 stay transparent and blue begins at 60.
    ASSERT_EQ(stack.size(), QSize(100, 160));
    EXPECT_EQ(stack.pixelColor(50, 49), Qt::red);
    EXPECT_EQ(stack.pixelColor(50, 55).alpha(), 0);
    EXPECT_EQ(stack.pixelColor(50, 60), Qt::blue);
}

}  // namespace
