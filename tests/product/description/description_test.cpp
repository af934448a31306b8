#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "platform/device/pasteboard.h"
#include "platform/store/settings.h"
#include "product/description/description_table.h"
#include "product/description/detail_embed_web_view.h"
#include "product/description/detail_prod_description_view.h"
#include "product/description/prod_desc_web_view_controller.h"
#include "product/description/size_chart_view.h"
#include "routing/web/web_view_controller.h"
#include "tests/support/app_test.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/media/photo_browser.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_navi_bar.h"
#include "user/user_keys.h"

namespace {

enum OpenMode { OnTap, AsWebPage, AtOnce };

const QString descPath = "/cdn.html?com=detail&t=getDesc";
const QString pictures = "http://imgapp.shop.example";

// Stands in for the product page.
struct Page : KelbViewController {
    explicit Page(const Json& product) : product(product) {}

    void viewDidLoad() override {
        KelbViewController::viewDidLoad();
        scroller = containerView()->addSubview(make<ScrollView>(containerView()->bounds()));
        block = scroller->addSubview(make<DetailProdDescriptionView>(product, this, Callback<>(this, &Page::fit)));
        fit();
    }
    void fit() { scroller->setContentSize(block->size()); }

    Json product;
    Ref<ScrollView> scroller;
    Ref<DetailProdDescriptionView> block;
};

class Description : public AppTest {
protected:
    void start(OpenMode mode, const QString& language = "en-GB") {
        app.start({.userDefaults = {{UserKey::language, language}}});
        IContext::getCtx()->state->detailPageDescOpenMode = mode;
    }
    Ref<Page> open(const QString& desc) {
        return app.open<Page>(Json{{"products_id", "1001"}, {"description", "Short"}, {"desc", desc}});
    }
    Json demoProduct(const QString& id) {
        return KQCloud::get("/cdn.html?com=detail&t=getDetailCDN", Json{{"pid", id}}).result();
    }
    // Answers its tag.
    QString servePicture(const QString& path, QSizeF size) {
        shop.replyWith(path, DemoReply("image/png", Image::filled(Qt::red, size).resized(size, 1).png()));
        return QString(R"(<img src="%1">)").arg(pictures + path);
    }
    QList<Ref<View>> pieces() { return app.find("DescPicture")->superview()->subviews(); }
    Ref<PhotoBrowser> browser() {
        EXPECT_TRUE(eventually([&] { return bool(IContext::getCtx()->rootNavController->presented()); }));
        app.waitForScreens();
        return app.top<PhotoBrowser>();
    }
};

TEST_F(Description, WithoutASummaryThereIsNoBlockAndWithoutATextOnlyTheWebPage) {
    start(AtOnce);
    EXPECT_EQ(app.open<Page>(Json{{"desc", "Long"}})->block->height(), 0);
    open("");
    app.tap("Read more");
    ASSERT_TRUE(app.top<ProdDescWebViewController>());
    EXPECT_EQ(app.top<ProdDescWebViewController>()->url(),
              "https://api.shop.example" + descPath + "&pid=1001&lang=en-GB");
}

TEST_F(Description, ItUnfoldsAndOnlyTheFirstFoldingAsksHowToOpen) {
    start(OnTap);
    const Weak<Page> page = open("Long<br>text<br>on<br>many<br>lines");
    const double folded = page->block->height();
    for (const bool asks : {true, false}) {
        app.tap("Short");
        EXPECT_FALSE(app.sees("Short"));
        EXPECT_GT(page->scroller->contentSize().height(), folded);
        app.tap("DescCloseIcon");
        clock.advance(1);
        EXPECT_EQ(page->scroller->contentSize().height(), folded);
        EXPECT_EQ(bool(app.sees("Open as a page")), asks);
        if (asks) app.tap("Cancel");
        clock.advance(1);
    }
    app.tap("Description");
    clock.advance(1);
    app.tap("Always show it all");
    EXPECT_TRUE(app.seesPart("many"));
    app.restart();
    EXPECT_EQ(IContext::getCtx()->state->detailPageDescOpenMode, AtOnce);
}

TEST_F(Description, ALinkInItsFirstLineOpens) {
    start(AtOnce);
    open(R"(<a href="https://m.shop.example/help/index.html">Care and cleaning</a>)");
    app.tapAt(app.find("Care and cleaning")->convert(QPointF(20, 10)));
    app.waitForScreens();
    EXPECT_TRUE(app.top<WebViewController>());
}

TEST_F(Description, LatePicturesMoveWhatFollowsAndOpenTheirLargeCopies) {
    start(AtOnce);
    const QString wide = servePicture("/thumb/wap360/wide.png", {800, 400});
    shop.hold("/thumb/wap360/wide.png");
    const auto page = open("Text" + servePicture("/icon.png", {40, 20}) + wide + wide + "<iframe src='/no-film'>End");
    const double waiting = page->scroller->contentSize().height();
    shop.release("/thumb/wap360/wide.png");
    app.settle();

    const QList<Ref<View>> drawn = pieces();
    EXPECT_EQ(drawn[1]->size(), QSizeF(40, 20));
    EXPECT_EQ(drawn[2]->size(), QSizeF(355, 177.5));
    EXPECT_EQ(drawn[4]->shownText(), "End");
    EXPECT_EQ(drawn[4]->y(), drawn[3]->bottom() + 10);
    EXPECT_EQ(page->scroller->contentSize().height(), waiting + 2 * 127.5);

    app.tap(drawn[3]);
    const auto photos = browser();
    ASSERT_TRUE(photos);
    EXPECT_EQ(photos->current(), 1);
    EXPECT_EQ(photos->photoAt(1)->address, pictures + "/images/wide.png");
}

TEST_F(Description, APictureThatFailedOrWasSuspendedIsFetchedAgain) {
    start(AtOnce);
    const QString html =
        "Text<br>above" + servePicture("/late.png", {355, 100}) + R"(<img src=")" + pictures + R"(/broken.png">)";
    shop.hold("/late.png");
    const auto page = open(html);
    page->block->suspendState();
    shop.release("/late.png");
    app.settle();
    EXPECT_EQ(pieces()[1]->height(), 50);
    page->block->resumeState();
    app.settle();
    EXPECT_EQ(pieces()[1]->height(), 100);

    EXPECT_EQ(pieces()[2].as<ImageView>()->drawnImage().name(), "no-image-emb");
    servePicture("/broken.png", {355, 70});
    app.tap(pieces()[2]);
    EXPECT_EQ(pieces()[2]->height(), 70);
    EXPECT_EQ(app.top(), page);
}

TEST_F(Description, OfManyPicturesOnlyThoseNearHerAreInMemory) {
    start(AtOnce);
    QString html = "Text";
    for (int number = 0; number < 40; ++number)
        html += servePicture(QString("/%1.png").arg(number), {355, 300.0 + number});
    const auto page = open(html);
    const auto shown = [&] {
        QList<int> numbers;
        for (int number = 0; number < 40; ++number)
            if (pieces()[number + 1].as<ImageView>()->drawnImage()) numbers.append(number);
        return numbers;
    };
    const QList<int> atTop = shown();
    EXPECT_EQ(atTop.first(), 0);
    EXPECT_LT(atTop.size(), 8);

    // What has been above her keeps its height: nothing that she reads moves.
    for (int step = 0; step < 60; ++step) {
        page->scroller->setContentOffset({0, std::min(page->scroller->maxOffset().y(), step * 250.0)});
        app.settle();
    }
    EXPECT_EQ(shown().last(), 39);
    EXPECT_LT(shown().size(), 8);
    EXPECT_EQ(pieces()[1]->height(), 300);
    page->scroller->setContentOffset({0, 0});
    app.settle();
    EXPECT_EQ(shown(), atTop);
}

TEST_F(Description, ATableLoadsOnlyInSightAndTakesTheHeightOfItsRows) {
    start(AtOnce);
    const auto page = open(QString("Line<br>").repeated(60) + R"(<table><tr style="height: 200px"><td>A
        <tr style="height: 50px"><td><a href="/help/index.html">B</a></table>)");
    const auto table = app.find<DescriptionTable>("WebView");
    EXPECT_FALSE(table->widget());
    EXPECT_EQ(table->height(), 60);
    const double before = page->scroller->contentSize().height();

    page->scroller->setContentOffset({0, table->y() - 100});
    app.settle();
    EXPECT_NEAR(table->height(), 250, 2);
    EXPECT_EQ(page->scroller->contentSize().height(), before - 60 + table->height());

    app.web().click("a");
    ASSERT_TRUE(app.top<WebViewController>());
    EXPECT_EQ(app.top<WebViewController>()->url(), "http://m.shop.example/help/index.html");
}

TEST_F(Description, TheShareBoxOffersPointsAndNeedsALoginAndTheFacebookApp) {
    start(OnTap);
    open("Long");
    app.tap("ProdFacebookShareIcon");
    EXPECT_EQ(app.top()->className(), "LoginViewController");
    app.tap("TopBackBtn");
    Settings::set("device.appSchemes", Json::list());
    app.tap("ProdFacebookShareIcon");
    EXPECT_TRUE(app.sees("The Facebook app is not installed"));
    const auto offer = app.find<Label>("Share it on Facebook and earn 20 points");
    ASSERT_TRUE(offer);
    offer->onLink(*offer, "file:///etc/passwd");
    EXPECT_TRUE(app.top<Page>());
    offer->onLink(*offer, "KQPoints");
    ASSERT_TRUE(app.top<WebViewController>());
    EXPECT_EQ(app.top<WebViewController>()->localFileName(), "Pay-2");
}

TEST_F(Description, AWebPageThatCannotBeFetchedSaysSoAndIsAskedForAgain) {
    start(AsWebPage);
    open("Long");
    shop.fail(descPath, 503);
    app.tap("Read more");
    clock.advance(1);
    EXPECT_TRUE(app.sees(KQLanguage::get("MSG.DATA.LOADFAIL")));
    EXPECT_FALSE(app.find("PageLoading"));
    shop.recover();
    app.tap(KQLanguage::get("RELOAD"));
    EXPECT_TRUE(app.web().text().contains("Why you will like it"));
    app.web().go("cancel:");
    app.waitForScreens();
    EXPECT_TRUE(app.top<Page>());
}

TEST_F(Description, TheWebPagesPicturesComeFromThePictureHostAndOpenTheBrowser) {
    start(AsWebPage);
    servePicture("/images/*", {100, 100});
    shop.replyWith(descPath, DemoReply::page(R"(<body>&lt;script&gt;<img src="http://www.shop.example/images/a,b.png">
        <img id="second" src="http://m.shop.example/images/c d.png"></body>)"));
    open("Long");
    app.tap("Read more");
    app.waitForScreens();
    EXPECT_TRUE(app.web().text().contains("<script>"));
    app.web().click("#second");
    const auto photos = browser();
    ASSERT_TRUE(photos);
    EXPECT_EQ(photos->current(), 1);
    EXPECT_EQ(photos->photoAt(0)->address, pictures + "/images/a%2Cb.png");
    EXPECT_EQ(photos->photoAt(1)->address, pictures + "/images/c%20d.png");
}

// The film's frame could lay them over her checkout again and again.
TEST_F(Description, BesideAFilmTheWebPagesPicturesOpenOnceForEachTap) {
    start(AsWebPage);
    servePicture("/images/*", {100, 100});
    shop.replyWith(descPath, DemoReply::page("<body><img src='http://www.shop.example/images/a.png'>"
                                             "<iframe src='http://www.video.example/'></iframe></body>"));
    app.open<ProdDescWebViewController>(shop.address("api", descPath), "Title", Json::dict());
    const auto isOpen = [] { return bool(IContext::getCtx()->rootNavController->presented()); };
    app.web().click("img");
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(eventually([&] { return isOpen() || (app.web().tap("img"), isOpen()); }));
}

TEST_F(Description, TheWebPageCanOpenFurtherDown) {
    start(AsWebPage);
    shop.replyWith(descPath, DemoReply::page(R"(<!doctype html><body><div style="height: 2000px">Text</div></body>)"));
    const auto screen = make<ProdDescWebViewController>(shop.address("api", descPath), "Title", Json::dict());
    screen->initContentOffset = 340;
    IContext::getCtx()->rootNavController->push(screen, false);
    EXPECT_TRUE(eventually([&] { return screen->webView() && screen->webView()->contentOffset().y() == 340; }));
}

TEST_F(Description, TheWebPagesBarsFollowItsScrollingAndItIsSharedByTheProductsLink) {
    start(AsWebPage);
    shop.replyWith(descPath, DemoReply::page(R"(<!doctype html><body><div style="height: 1200px">Text</div></body>)"));
    const auto screen =
        app.open<ProdDescWebViewController>(shop.address("api", descPath), "Title",
                                            Json{{"products_name", "Lamp"}, {"url", "http://www.shop.example/lamp"}});
    const auto scrollTo = [&](double y) {
        screen->webView()->scrollTo({0, y});
        app.settle();
    };
    const auto seen = [&] {
        return clock.advance(2), std::pair(bool(app.find("DescBackTop")), bool(app.find("DescBottomBar")));
    };
    scrollTo(100);
    EXPECT_EQ(seen(), std::pair(false, false));
    scrollTo(101);
    EXPECT_EQ(seen(), std::pair(true, false));
    scrollTo(5000);
    EXPECT_EQ(seen(), std::pair(true, true));
    app.tap("DescBackTop");
    EXPECT_EQ(seen(), std::pair(false, false));
    // Back at the top while the button still fades in.
    scrollTo(300);
    scrollTo(0);
    EXPECT_EQ(seen(), std::pair(false, false));

    screen->tapShareWeb(nullptr);
    ASSERT_TRUE(eventually([&] { return bool(app.find("ShareSheet")); }));
    clock.advance(1);
    app.tap("Copy");
    EXPECT_TRUE(Pasteboard::text().endsWith("https://www.shop.example/lamp")) << qPrintable(Pasteboard::text());
}

// It would pass for the shop's, which it can scroll by itself.
TEST_F(Description, TheBarLeavesTheWebPageButNotAnotherSitesToWhichItLeads) {
    start(AsWebPage);
    for (const QString& path : {descPath, QString("/maker.html")})
        shop.replyWith(path, DemoReply::page("<!doctype html><body><div style='height: 1200px'>Text</div></body>"));
    const auto screen = app.open<ProdDescWebViewController>(shop.address("api", descPath), "Title", Json::dict());
    const auto scroll = [&] {
        app.web().run("scrollTo(0, 300)");
        EXPECT_TRUE(eventually([&] { return screen->webView()->contentOffset().y() == 300; }));
    };
    scroll();
    EXPECT_LT(screen->topNavBar()->y(), 0);
    app.web().go("http://track.carrier.example/maker.html");
    scroll();
    EXPECT_EQ(screen->topNavBar()->y(), 0);
}

TEST_F(Description, AnEmbeddedOneFollowsTheHeightOfItsContent) {
    struct Listener : Counted, DetailEmbedWebViewDelegate {
        void embedWebViewHeightChange(double height) override { told = height; }
        double told = 0;
    };
    app.start();
    const auto listener = make<Listener>();
    const auto view = app.top()->view()->addSubview(make<DetailEmbedWebView>(QRectF(0, 64, 375, 20)));
    view->setDetailDelegate(listener);
    view->setBodyHtml(R"(<style>body { margin: 0 }</style><div id="text" style="height: 200px"></div>)");
    EXPECT_TRUE(eventually([&] { return listener->told == 200; })) << listener->told;
    view->run("text.style.height = '320px'");
    EXPECT_TRUE(eventually([&] { return listener->told == 320; })) << listener->told;
    EXPECT_EQ(view->height(), 320);
    app.keepPicture("embedded");
}

TEST_F(Description, ASizeChartIsAsHighAsItsTablesAndItsGuide) {
    app.start();
    const std::pair<const char*, double> cases[] = {
        {R"({"sizeChart": {"Alone": [["a"], [1], [2], [3], [4]]}})", 150},
        {R"({"sizeChart": {"A": [["a", "b"], [1], [2, 3, 4]], "B": "none", "C": [[]]}})", 40 + 90 + 40 + 30},
        {R"({"sizeChart": [], "guide_img": "http://imgapp.shop.example/guide.png"})", 250},
    };
    for (const auto& [product, height] : cases)
        EXPECT_EQ(make<SizeChartView>(Json::parse(product))->getFinalHeight(), height) << product;
}

TEST_F(Description, NarrowColumnsFillTheWidthAndWideOnesScrollFromWhereReadingBegins) {
    start(OnTap, "ar-AR");
    const auto page = app.open<Page>(Json());
    const auto show = [&](const QString& last) {
        Json rows = Json::list();
        rows.append(Json::list({"Size", "A&amp;B", last}));
        page->scroller->removeAllSubviews();
        page->scroller->addSubview(make<SizeChartView>(Json{{"sizeChart", Json::dict().set("cm", rows)}}))
            ->setHeight(30);
        EXPECT_NEAR(app.find("A&B")->convert(app.find("A&B")->bounds()).right(), 375 - app.find("Size")->width(), 0.01);
        return app.find<ScrollView>("TableColumns");
    };
    const auto narrow = show("86");
    EXPECT_EQ(narrow->contentSize().width(), narrow->width());
    EXPECT_NEAR(app.find("86")->x(), 0, 0.01);
    EXPECT_GT(show(QString("wide ").repeated(15))->contentSize().width(), 375);
}

TEST_F(Description, TheDemoShopsDescriptionsShowWhole) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        const StartOptions options{.userDefaults = {{UserKey::language, language}}};
        language == "en-GB" ? app.start(options) : app.restart(options);
        IContext::getCtx()->state->detailPageDescOpenMode = OnTap;
        const auto page = app.open<Page>(demoProduct("1001"));
        const auto chart = page->scroller->addSubview(make<SizeChartView>(demoProduct("1002")));
        chart->setFrame({0, page->block->bottom(), chart->width(), chart->getFinalHeight()});
        EXPECT_GT(chart->height(), 500);
        app.keepPicture("summary-" + language);
        chart->removeFromSuperview();

        page->block->tapDescriptionFull();
        app.keepPicture("full-" + language);
        for (const Ref<View>& piece : pieces())
            if (const auto picture = piece.as<ImageView>()) EXPECT_GT(picture->drawnImage().width(), 100);
        page->scroller->setContentOffset(page->scroller->maxOffset());
        EXPECT_TRUE(app.sees(KQLanguage::get("VIDEO")));
        app.keepPicture("end-" + language);
        page->block->tapDescriptionByWeb();
        app.keepPicture("web-" + language);
    }
}

}  // namespace
