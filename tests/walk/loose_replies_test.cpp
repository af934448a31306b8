// Real servers write amounts, lists and empty texts in more than one way. She sees the same all the same.

#include "app/core/i_context.h"
#include "app/store/cache_handler.h"
#include "demo/records/catalog.h"
#include "tests/walk/customer_test.h"
#include "tests/walk/every_screen.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

class LooseReplies : public CustomerTest {
protected:
    QStringList textsOn(const Screen& screen) {
        IContext::getCtx()->cacheHandler->dropTextsAndPrices();
        DiskCache().clear();
        IContext::getCtx()->rootNavController->push(screen.open(), false);
        // What comes first may ask for more.
        for (int wait = 0; wait < 3; ++wait) clock.advance(patience);
        const QStringList texts = app.texts();
        IContext::getCtx()->rootNavController->popToRoot(false);
        clock.advance(patience);
        static const QRegularExpression timeLeft("\\d\\d : \\d\\d$|\\d\\ds$");
        return texts.filter(QRegularExpression("^(?!.*(" + timeLeft.pattern() + "))"));
    }
};

TEST_F(LooseReplies, ShowTheSameOnEveryScreen) {
    shop.withState<DemoCatalog>([](DemoCatalog& catalog) {
        for (const DemoProduct& product : catalog.products()) catalog.find(product.id)->listPrice *= 40;
    });
    // The hint that comes once.
    startAsCustomer({.userDefaults = {{"MessageNotifyVC", 1}}});
    addToCart("1001", 3);
    for (const Screen& screen : screens()) {
        const QStringList expected = textsOn(screen);
        shop.writeLoosely();
        EXPECT_EQ(textsOn(screen), expected) << qPrintable(screen.name);
        shop.recover();
    }
}

}  // namespace
