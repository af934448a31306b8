// Whatever a screen loads first may be lost or refused. She is told so, and can try again.

#include "app/core/i_context.h"
#include "tests/walk/customer_test.h"
#include "tests/walk/every_screen.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

// They show what they have without the shop's answer.
const QStringList worksWithoutAnswer{"HomeViewController", "MyAccountViewController", "ContactUsViewController",
                                     "CurrencyViewController", "VipCenterViewController"};

class FirstLoads : public CustomerTest {
protected:
    // Of pages and calls, not of pictures.
    int asked() { return shop.requests("/index.php*").count() + shop.requests("/cdn.html*").count(); }

    // Empty `words` stand for an answer that never came, and the app's own text is expected then.
    // Otherwise the shop has refused with these words, and the page must show them as they are.
    void expectAnotherTryAfter(const std::function<void()>& trouble, const QString& words) {
        clock.advance(patience);
        for (const Screen& screen : screens()) {
            SCOPED_TRACE(qPrintable(screen.name));
            // Set anew for each screen, since the end of each round has put the shop in order
            // again.
            trouble();
            // Counted after the trouble is set and before the screen opens, so the difference is
            // what the opening itself has asked for. A screen that asks nothing has nothing to try
            // again.
            const int before = asked();
            IContext::getCtx()->rootNavController->push(screen.open(), false);
            clock.advance(patience);
            const bool asksNothing = asked() == before;
            // A web page shows whatever the shop answers.
            const bool isAnswered = !words.isEmpty() && app.find("WebView");
            if (!asksNothing && !isAnswered && !worksWithoutAnswer.contains(screen.name)) {
                EXPECT_TRUE(app.sees(words.isEmpty() ? text("MSG.DATA.LOADFAIL") : words));
                app.keepPicture((words.isEmpty() ? "lost-" : "refused-") + QString(screen.name).replace(' ', '-'));
                // The shop must be well before the tap, or the second try would meet the same
                // trouble and the button would rightly stay.
                shop.recover();
                app.tap(text("RELOAD"));
                clock.advance(patience);
                EXPECT_FALSE(app.sees(text("RELOAD")));
            }
            // Needed here as well, for the screens that have skipped the block above.
            shop.recover();
            if (app.find("Alert")) tap(text("NO"));
            IContext::getCtx()->rootNavController->popToRoot(false);
            clock.advance(patience);
        }
    }
};

TEST_F(FirstLoads, AreTriedAgainWhenTheShopCannotBeReached) {
    startAsCustomer();
    const auto loseAll = [this] {
        for (const char* path : {"/index.php*", "/cdn.html*"}) shop.drop(path);
    };
    expectAnotherTryAfter(loseAll, "");
}

TEST_F(FirstLoads, AreTriedAgainWhenTheShopRefuses) {
    startAsCustomer({.userDefaults = {{UserKey::language, "ar-AR"}}});
    const QString words =
        "المتجر مغلق الآن لأعمال الصيانة، وسيعود للعمل خلال ساعة تقريبًا. نعتذر عن الإزعاج، ونشكركم على "
        "صبركم. يمكنكم في هذه الأثناء قراءة آخر الأخبار في مدونتنا.";
    const auto refuseAll = [&] {
        for (const char* path : {"/index.php*", "/cdn.html*"}) shop.reply(path, refusal(words));
    };
    expectAnotherTryAfter(refuseAll, words);
}

}  // namespace
