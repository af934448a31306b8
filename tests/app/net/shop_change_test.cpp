/*
 * Checks what becomes of a request that changes something in the shop: it ends as done, refused or
 * unknown, and other work may have to wait until it has ended. The test shop is told first how to
 * answer a path, then the change is sent, and settle() lets the answer arrive before anything is
 * compared. The difference between refused and unknown matters most, since after an unknown end
 * the shop may have carried the change out. Later tests hold answers back to see which changes
 * afterChanges() waits for.
 */
#include "app/net/shop_change.h"

#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "tests/support/context_test.h"

namespace {

constexpr auto path = "/index.php?com=parcel&t=hide";
// A local port where no server is expected, so that connecting fails at once.
constexpr auto nobody = "http://127.0.0.1:1/";

using ShopChange = ContextTest;

TEST_F(ShopChange, EndsInOneOfThreeWays) {
    QStringList heard;
    const ChangeEnds ends{.done = [&](const Json& reply) { heard.append("done " + reply.msg()); },
                          .refused = [&](const Json& refusal) { heard.append("refused " + refusal.errorMsg()); },
                          .unknown = [&] { heard.append("unknown"); },
                          .always = [&] { heard.append("always"); }};
    // A readable dictionary decides between done and refused. An HTML page, a list, a dropped or
    // shortened answer and a redirect that leads nowhere say nothing about what the shop did, so
    // they end as unknown.
    const std::pair<std::function<void()>, QString> cases[] = {
        {[&] { shop.reply(path, success("hidden")); }, "done hidden"},
        {[&] { shop.reply(path, refusal("It has left already")); }, "refused It has left already"},
        {[&] {
             shop.reply(path, {{"code", "5"}, {"msg", "Too late"}});
         },
         "refused Too late"},
        {[&] {
             // The refusal has an empty result, so the customer gets the text of errorJson()
             // instead of a blank one.
             shop.reply(path, {{"code", Assumed::code("loginFirst")}, {"result", ""}});
         },
         "refused " + KQCloud::errorJson().errorMsg()},
        {[&] { shop.replyText(path, "<h1>Bad gateway</h1>"); }, "unknown"},
        {[&] { shop.replyText(path, "[]"); }, "unknown"},
        {[&] { shop.drop(path); }, "unknown"},
        {[&] { shop.cutShort(path); }, "unknown"},
        {[&] { shop.redirect(path, nobody); }, "unknown"},
    };
    for (const auto& [answer, end] : cases) {
        answer();
        for (const bool byGet : {false, true}) {
            heard.clear();
            byGet ? KQCloud::changeByGet(path, {{"id", "7"}}, ends) : KQCloud::change(path, {{"id", "7"}}, ends);
            settle();
            // Comparing the whole list proves three things: "always" comes first, one end follows,
            // and no second end is heard.
            EXPECT_EQ(heard, QStringList({"always", end}));
            EXPECT_EQ(shop.requests(path).last().method == "GET", byGet);
        }
    }
}

// Some refusals name none. Whoever takes a yes for one pays twice.
TEST_F(ShopChange, AChargeIsRefusedOnlyWithACode) {
    // For a charge, a missing code or a list as code leaves the end unknown, while the number 2 is
    // a real code and refuses. Without isCharge the same three replies are all refusals.
    const std::pair<Json, QString> cases[] = {{{{"result", "77"}}, "unknown"},
                                              {{{"code", QStringList{"00"}}, {"result", "77"}}, "unknown"},
                                              {{{"code", 2}, {"result", "Declined"}}, "refused"}};
    for (const auto& [reply, end] : cases) {
        QString heard;
        ChangeEnds ends{.done = [&] { heard = "done"; },
                        .refused = [&] { heard = "refused"; },
                        .unknown = [&] { heard = "unknown"; }};
        // No "always" is set here, so finish() must cope with a handler that is absent.
        ends.finish()(reply);
        EXPECT_EQ(heard, "refused");
        ends.isCharge = true;
        ends.finish()(reply);
        EXPECT_EQ(heard, end);
    }
}

TEST_F(ShopChange, WhatHasReachedNobodyWasNotDone) {
    QString heard;
    // The connection itself fails, so the shop cannot have acted and the customer may be told that
    // it was refused. The redirect to the same address above ends as unknown because the shop had
    // already received the change.
    KQCloud::change(nobody, {{"id", "7"}},
                    {.done = [] {},
                     .refused = [&](const Json& refusal) { heard = refusal.errorMsg(); },
                     .unknown = [&] { heard = "unknown"; }});
    settle();
    EXPECT_EQ(heard, KQLanguage::get("MSG.CONNECTION.LOST"));
}

// Some go out by themselves, for instance while she reads the code of an SMS in another app.
TEST_F(ShopChange, NothingWaitsForOneThatIsNotOfHerCartOrderAddressesOrLoginNorACharge) {
    // The action after t= counts as well as the part before it: setCartShipment holds others up
    // but phoneVerifyCodeSend does not, though both belong to shopcart. braintreeRepay is sent
    // with isCharge set.
    const std::pair<QString, bool> cases[] = {
        {"shopcart&t=setCartShipment", true},
        {"shopcart&t=phoneVerifyCodeSend", false},
        {"ajax&t=addToCart", true},
        {"device&t=setPushShopcart", false},
        {"customer&t=saveCustomerAddress", true},
        {"customer&t=addWishlist", false},
        {"customer&t=removeOrders", true},
        {"detail&t=voteReview", false},
        {"login&t=register", true},
        {"customer&t=braintreeRepay", true},
    };
    for (const auto& [call, isWaitedFor] : cases) {
        SCOPED_TRACE(qPrintable(call));
        const QString change = "/index.php?com=" + call;
        shop.hold(change);
        const bool isCharge = call.endsWith("Repay");
        const Ref<CloudFuture> future = KQCloud::change(
            change, {}, {.done = nullptr, .refused = nullptr, .unknown = nullptr, .isCharge = isCharge});
        // Her leaving the screen does not end it. Only a login must not go on unseen.
        if (!call.startsWith("login")) future->cancel();
        bool hasGoneOn = false;
        afterChanges([&] { hasGoneOn = true; });
        settle();
        // The answer is still held back here, so the callback has run exactly when the change is
        // not one to wait for.
        EXPECT_NE(hasGoneOn, isWaitedFor);
        shop.recover();
        settle();
        EXPECT_TRUE(hasGoneOn);
    }
}

TEST_F(ShopChange, AWaitEndsWithTheLastOfTheAnswers) {
    const QString changes[] = {"/index.php?com=ajax&t=addToCart", "/index.php?com=shopcart&t=setCartShipment"};
    for (const QString& change : changes) {
        shop.hold(change);
        KQCloud::change(change, {}, {.done = nullptr, .refused = nullptr, .unknown = nullptr});
    }
    bool hasGoneOn = false;
    afterChanges([&] { hasGoneOn = true; });
    for (const QString& change : changes) {
        // On the first pass both answers are outstanding, on the second only one. Settling before
        // the check gives a callback that comes too early the chance to show itself.
        settle();
        EXPECT_FALSE(hasGoneOn);
        shop.recover(change);
    }
    settle();
    EXPECT_TRUE(hasGoneOn);
}

TEST_F(ShopChange, ALostConnectionIsToldInTheCustomersLanguage) {
    for (const char* language : {"en-US", "ar-AR"}) {
        restart(language);
        const QString text = KQCloud::errorHttpJson().errorMsg();
        EXPECT_EQ(text, KQLanguage::get("MSG.CONNECTION.LOST"));
        // Neither the key itself nor the bare English words may reach the customer, in English as
        // little as in Arabic.
        EXPECT_FALSE(text.contains("connection lost") || text.contains("MSG."));
    }
}

}  // namespace
