/*
 * Taps on a small screen whose window has a KelbTapLogger and reads the messages from the log
 * records that reach the shop. The row has a tap recogniser of its own that counts, so a test can
 * see that the logger takes no tap away.
 */
#include "analytics/kelb_tap_logger.h"
#include "tests/support/context_test.h"
#include "tests/support/test_app.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/window/window.h"

using testing::ElementsAre;

namespace {

class NamedScreen : public ViewController {
public:
    QString className() const override { return name; }

    // Can be changed during a test, so that the same screen passes for another class.
    QString name = "CartScreen";
};

class TapLogger : public ContextTest {
protected:
    void SetUp() override {
        ContextTest::SetUp();
        ctx()->ENVS_DEBUG_APP_LEVEL = 1;
        screen = app.show(make<NamedScreen>());
        screen->view()->window()->addRecognizer(make<KelbTapLogger>());
        const auto row = screen->view()->addSubview(make<View>(QRectF(10, 100, 200, 40.5)));
        row->addSubview(make<Label>(row->bounds()))->setText("Pay");
        row->addRecognizer(make<Tap>([this] { ++taps; }));
    }

    QStringList messages() {
        // Log records leave with pauses between them, and 30 seconds is enough for the few made
        // here.
        clock.advance(30);
        QStringList texts;
        for (const DemoRequest& record : shop.requests("/gelf")) texts.append(record.json()["msg"].toText());
        return texts;
    }

    TestApp app;
    Ref<NamedScreen> screen;
    int taps = 0;
};

TEST_F(TapLogger, TellsOfTapsInDebugRunsAndTakesNoneAway) {
    app.tapAt({20, 110});
    screen->name = "WebViewController";
    app.tapAt({20, 110});
    ctx()->ENVS_DEBUG_APP_LEVEL = 0;
    app.tapAt({20, 110});

    // Three taps reach the row but two are told of, since the last one came at level 0.
    EXPECT_EQ(taps, 3);
    EXPECT_THAT(messages(),
                ElementsAre("[TAP] CartScreen View {{10, 100}, {200, 40.5}} {20, 110} Pay", "[TAP] UIWebView"));
}

TEST_F(TapLogger, NamesTheButtonsOfTheBarAndWhatBelongsToNoScreen) {
    const auto window = screen->view()->window();
    const auto navigation = make<NavigationController>(make<NamedScreen>());
    window->setRoot(navigation);
    // Both views lie in the bar and their place tells them apart: a tap at 10 is named Back, one
    // at 310 Wish. The third view sits on the window itself.
    for (const double x : {5, 300}) navigation->view()->addSubview(make<View>(QRectF(x, 20, 40, 40)));
    window->addSubview(make<View>(QRectF(0, 300, 50, 50)));
    for (const QPointF point : {QPointF(10, 30), QPointF(310, 30), QPointF(10, 310)}) app.tapAt(point);

    EXPECT_THAT(messages(),
                ElementsAre("[TAP] Top Back Or (Left Menu)", "[TAP] Top Wish Or (Right Menu)", "[TAP] Scroll"));
}

}  // namespace
