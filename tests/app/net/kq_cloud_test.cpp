/*
 * Sends requests through KQCloud and checks both what reaches the demo shop and what comes back to
 * the caller. With a Finish callback the reply arrives while the test settles or moves the clock;
 * the short form without one returns the reply directly. The fixture's ask() uses the first form
 * and hands back the first reply collected. On this base the tests cover request texts, failures,
 * repeats, the three caches, cancelling, and products merged from two requests.
 */
#include "app/net/kq_cloud.h"

#include "app/core/app_session.h"
#include "app/net/cloud_request.h"
#include "app/net/shop_change.h"
#include "app/store/cache_handler.h"
#include "platform/core/journal.h"
#include "platform/queues/clock.h"
#include "tests/support/context_test.h"
#include "tests/support/test_kits.h"
#include "user/currency/currency_handler.h"
#include "user/language/language_handler.h"

namespace {

constexpr auto path = "/index.php?com=parcel&t=getList";

class Cloud : public ContextTest {
protected:
    Cloud() { shop.reply(path, success("fresh")); }

    KQCloud::Finish collect() {
        // Only appends, so the size of the list tells apart no reply, one reply and a reply
        // delivered twice.
        return [this](const Json& reply) { replies.append(reply); };
    }
    Json ask(const Json& params = {}) {
        replies.clear();
        KQCloud::get(path, params, collect());
        settle();
        // If no callback ran, value(0) gives a default Json instead of reading past the end of the
        // list.
        return replies.value(0);
    }

    QList<Json> replies;
};

TEST_F(Cloud, TheRequestTextHasItsParametersSortedAndEncoded) {
    // With https allowed, even an address given as http goes out as https; with the flag turned on
    // below, the path gets http.
    ctx()->ENVS_DISABLE_ALL_HTTPS = false;
    const QString base = "https://api.shop.example/p?t=x";
    // Sorting ignores case: pid comes before Warehouse, although a capital W has the lower code.
    // AutoDayCache with the text "1" is taken out of the address, while "0" and, for AutoMemCache,
    // the number 1 stay in. Brackets, slash and question mark remain bare; blank, ampersand, plus
    // and colon are encoded.
    const std::tuple<QString, Json, QString> cases[] = {
        {"/p?t=x", {{"Warehouse", "CN"}, {"pid", 12}, {"AutoDayCache", "1"}}, base + "&pid=12&Warehouse=CN"},
        {"/p?t=x", {{"AutoDayCache", "0"}, {"AutoMemCache", 1}}, base + "&AutoDayCache=0&AutoMemCache=1"},
        {"/p?t=x", {{"q[]", "a b&c/d?é+"}, {"u", "http:"}}, base + "&q[]=a%20b%26c/d?%C3%A9%2B&u=http%3A"},
        {"http://www.shop.example/a?", {}, "https://www.shop.example/a?"},
    };
    for (const auto& [asked, params, text] : cases) EXPECT_EQ(CloudRequest::get(asked, params).api, text);

    ctx()->ENVS_DISABLE_ALL_HTTPS = true;
    EXPECT_EQ(CloudRequest::get("/p?t=x", {}).api, "http://api.shop.example/p?t=x");
}

TEST_F(Cloud, APostSendsListsPhotosAndCacheKeysAsFields) {
    double progress = 0;
    const KQCloud::Upload upload{{{"photo", "JPEG"}}, [&](double share) { progress = share; }};
    const Json params = {{"ids", Json::list({"a", "b"})}, {"none", Json::list()}, {"AutoMemCache", "1"}};
    // Two rounds show that a post isn't answered from the cache in spite of AutoMemCache: the
    // second request has to exist for at(1) below.
    for (int round = 0; round < 2; ++round) {
        KQCloud::post(path, params, collect(), upload);
        settle();
    }

    const DemoRequest sent = shop.requests(path).at(1);
    EXPECT_EQ(sent.listParam("ids"), QStringList({"a", "b"}));
    EXPECT_FALSE(sent.has("none"));
    EXPECT_EQ(sent.param("AutoMemCache"), "1");
    EXPECT_EQ(sent.file("photo").fileName, "photo.jpg");
    EXPECT_EQ(sent.file("photo").bytes, "JPEG");
    EXPECT_EQ(sent.header("Referer"), "http://api.shop.example");
    EXPECT_EQ(progress, 1);
    // The progress callback makes the difference: the same photos without it get a limit of 120
    // instead of 300.
    EXPECT_EQ(CloudRequest::post(path, params, upload).http.timeLimit, 300);
    EXPECT_EQ(CloudRequest::post(path, params, {upload.photos}).http.timeLimit, 120);
}

TEST_F(Cloud, PostedValuesReachNoBreadcrumbAndNoLog) {
    ctx()->ENVS_DEBUG_APP_LEVEL = 5;
    const auto pay = [&](bool sync) {
        // The token equals the first eight digits of the card number, so one search for 41111111
        // finds a leak of either.
        return KQCloud::post(QString(path) + "&token=41111111", {{"card", "4111111111111111"}}, sync, collect());
    };
    for (const char* body : {"oops", " "}) {
        shop.replyText(path, body);
        pay(false);
        settle();
        pay(true);
    }
    shop.drop(path);
    pay(false);
    pay(true);
    settle();
    // Holding the answer keeps the call open, so that the cancel meets an unfinished transfer.
    shop.hold(path);
    pay(false)->cancel();
    clock.advance(10);

    QString written;
    // Takes in the name and arguments of each journal entry, whatever its kind, so that a value
    // can't slip through outside the log lines.
    for (const Journal::Entry& entry : Journal::entries()) written += entry.call + entry.arguments.serialize();
    EXPECT_TRUE(breadcrumbs().last().endsWith("t=getList&token=&card"));
    EXPECT_FALSE(written.contains("41111111"));
    const AskedRequests reports = shop.requests("/gelf");
    // Each bad body was posted twice, once per form, yet brings one report; the lost connections
    // and the cancelled call add none.
    ASSERT_EQ(reports.count(), 2);
    EXPECT_EQ(reports.first().json()["err"], "JsonFormatError");
    EXPECT_EQ(reports.last().json()["err"], "EmptyJsonError");
    for (const DemoRequest& report : reports) EXPECT_FALSE(report.body.contains("41111111"));
}

TEST_F(Cloud, ABadBodyBecomesAnErrorEnvelope) {
    const Json plain = {{"code", "01"}, {"result", ""}};
    const Json empty = Json(plain).set("empty", "1");
    // The second column is what the callback gets, the third what the direct form returns; they
    // differ only for the blank body, where the direct form lacks the empty mark. The text null is
    // valid JSON but still counts as a bad body, whereas the list [1] passes unchanged.
    const std::tuple<QString, Json, Json> cases[] = {
        {" \n", empty, plain},
        {"busy", Json(plain).set("response", "busy"), Json(plain).set("response", "busy")},
        {"null", Json(plain).set("response", "null"), Json(plain).set("response", "null")},
        {"<p class=\"x\">\n", empty, empty},
        {R"(","code":"00)", empty, empty},
        {"[1]", Json::list({1}), Json::list({1})},
    };
    for (const auto& [body, later, atOnce] : cases) {
        shop.replyText(path, body);
        EXPECT_EQ(ask(), later) << body.toStdString();
        EXPECT_EQ(KQCloud::get(path), atOnce) << body.toStdString();
    }
}

TEST_F(Cloud, AnErrorStatusIsAReplyAndALostConnectionIsNot) {
    DemoReply busy = refusal("Try later");
    busy.status = 503;
    shop.replyWith(path, busy);
    EXPECT_EQ(ask().errorMsg(), "Try later");
    EXPECT_TRUE(TestKits::asked("facebook.logEvent").value(0).serialize().contains("err503"));

    shop.drop(path);
    EXPECT_EQ(ask(), Json({{"code", "07"}, {"result", "connection lost"}}));

    replies.clear();
    // In the synchronous form the failure stays on the returned future, with code 01 instead of
    // 07, and the callback isn't run.
    const Ref<CloudFuture> call = KQCloud::get(path, {}, true, collect());
    EXPECT_TRUE(call->isError);
    EXPECT_EQ(call->result["code"], "01");
    EXPECT_TRUE(replies.isEmpty());
}

TEST_F(Cloud, OnlyWhatIsMerelyLoadedMayGoOutASecondTime) {
    const ChangeEnds ends{.done = [] {}, .refused = [] {}, .unknown = [] {}};
    // The number says how often the shop sees a request whose connection drops. Only load()
    // repeats it: a change whose answer was lost may already have been carried out, and a second
    // sending could do it twice.
    const std::pair<int, Callback<>> cases[] = {{2, [] { KQCloud::load(path, {}, {}); }},
                                                {1, [] { KQCloud::get(path, KQCloud::Finish()); }},
                                                {1, [=] { KQCloud::changeByGet(path, {}, ends); }}};
    for (const auto& [times, send] : cases) {
        KQCloud::load("/index.php?com=parcel&t=other", {}, {});
        clock.advance(30);
        shop.drop(path);
        // Requests of the earlier cases stay in the count, so only the difference belongs to this
        // one.
        const qsizetype before = shop.requests(path).count();
        send();
        settle();
        EXPECT_EQ(shop.requests(path).count() - before, times);
    }
}

TEST_F(Cloud, EachCacheKeepsSuccessesOnlyAndAnswersLateEvenAfterACancel) {
    for (const char* cache : {"AutoMemCache", "AutoDayCache", "AutoWeekCache"}) {
        SCOPED_TRACE(cache);
        const Json params = {{cache, "1"}};
        // Three replies in a row show what is kept: had the refusal or the empty list been stored,
        // the third question would not bring the new text.
        shop.reply(path, refusal("No"));
        EXPECT_TRUE(ask(params).isError());
        shop.reply(path, success(Json::list()));
        EXPECT_TRUE(ask(params).isOK());
        shop.reply(path, success(cache));
        EXPECT_EQ(ask(params).msg(), cache);

        // From here on only the cache can answer, since the connection fails.
        shop.drop(path);
        replies.clear();
        const Ref<CloudFuture> call = KQCloud::get(path, params, collect());
        call->cancel();
        // The cached answer comes between 0.59 and 0.61 seconds after the call, and the cancel
        // doesn't hold it back. The direct form below gets it without any wait.
        clock.advance(0.59);
        EXPECT_TRUE(replies.isEmpty());
        clock.advance(0.02);
        EXPECT_EQ(replies.value(0).msg(), cache);
        EXPECT_EQ(KQCloud::get(path, params).msg(), cache);
    }

    restart();
    // Each store holds its own name as the text, so the reply shows that the week's entry wins
    // when both keys are given. After the restart the memory cache no longer answers, but the
    // other two do.
    EXPECT_EQ(KQCloud::get(path, {{"AutoDayCache", "1"}, {"AutoWeekCache", "1"}}).msg(), "AutoWeekCache");
    EXPECT_TRUE(KQCloud::get(path, {{"AutoMemCache", "1"}}).isError());
    ctx()->cacheHandler->dayStore.clear();
    EXPECT_TRUE(KQCloud::get(path, {{"AutoDayCache", "1"}}).isError());
}

TEST_F(Cloud, ALongRunAsksAnewForWhatAStartWouldHaveDropped) {
    for (const auto& [cache, days] : {std::pair("AutoDayCache", 1), std::pair("AutoWeekCache", 7)}) {
        const Json params = {{cache, "1"}};
        shop.reply(path, success("old"));
        KQCloud::get(path, params);
        settle();
        shop.reply(path, success("new"));
        const QDateTime end = Clock::date().addDays(days);
        // A minute before the end the old text is still served although the shop already has a new
        // one; a minute after it the shop is asked again.
        clock.set(end.addSecs(-60));
        EXPECT_EQ(KQCloud::get(path, params).msg(), "old") << cache;
        clock.set(end.addSecs(60));
        EXPECT_EQ(KQCloud::get(path, params).msg(), "new") << cache;

        // The device's clock was ahead, and has been set right.
        settle();
        shop.reply(path, success("newer"));
        // The kept entry now lies forty days in the future. Its age is negative, so a check for
        // being too old alone would go on serving it until the clock caught up.
        clock.set(end.addDays(-40));
        EXPECT_EQ(KQCloud::get(path, params).msg(), "newer") << cache;
        settle();
    }
}

TEST_F(Cloud, AReplyInTheFormerLanguageOrCurrencyIsNotKept) {
    const Json params = {{"AutoDayCache", "1"}};
    // The plus turns both lambdas into plain function pointers; without it their types differ and
    // the list can't be deduced.
    for (const auto& change :
         {+[] { LanguageHandler::setLanguageKey("de-DE"); }, +[] { CurrencyHandler::setCurrentCurrency("EUR"); }}) {
        shop.hold(path);
        ask(params);
        change();
        // The cache is emptied while the reply is still held. Storing that reply on arrival would
        // put the former language or currency back; the caller still receives it, but the next
        // question must bring the new text.
        ctx()->cacheHandler->dropTextsAndPrices();
        shop.recover(path);
        settle();
        EXPECT_EQ(replies.size(), 1);
        shop.reply(path, success("new"));
        EXPECT_EQ(ask(params).msg(), "new");
        // Without this the second round would be answered from the cache and no request would be
        // held.
        ctx()->cacheHandler->dropTextsAndPrices();
    }
}

TEST_F(Cloud, ACancelledTransferEndsSilently) {
    shop.hold(path);
    const Ref<CloudFuture> call = KQCloud::get(path, collect());
    // Lets the request go out first, so that the cancel ends a transfer already under way.
    settle();
    KQCloud::cancelFutures({call});
    shop.release(path);
    clock.advance(5);

    EXPECT_TRUE(call->isFinish);
    EXPECT_TRUE(replies.isEmpty());
    EXPECT_EQ(shop.requests("/gelf").count(), 0);
}

TEST_F(Cloud, ACancelledCallThatMissesItsCacheEndsSilently) {
    shop.hold(path);
    const Ref<CloudFuture> call = KQCloud::get(path, {{"AutoDayCache", "1"}}, collect());
    // Cancelled before anything has settled. A cache hit would still be delivered, but here there
    // is no entry, and the request's reply must not take its place.
    call->cancel();
    settle();
    shop.release(path);
    clock.advance(5);

    EXPECT_TRUE(call->isFinish);
    EXPECT_TRUE(replies.isEmpty());
}

constexpr auto staticPart = "/cdn.html?com=detail&t=getDetailCDN";
constexpr auto realTimePart = "/index.php?com=data&t=getDetailDynamic";

TEST_F(Cloud, AProductIsMergedFromBothPartsOrFailsWithTheFirstBadOne) {
    // Both parts carry stock, so the merged product shows which one wins: the real-time 7 replaces
    // the static 1.
    const Json fixed = success({{"name", "Lamp"}, {"stock", 1}});
    const Json live = success({{"stock", 7}});
    // Of two refusals the static one is passed on. A result that isn't an object also spoils the
    // product: it comes back under code 01, and a reply without an envelope gives errorJson().
    const std::tuple<Json, Json, Json> cases[] = {
        {fixed, live, {{"code", "00"}, {"result", {{"name", "Lamp"}, {"stock", 7}}}}},
        {fixed, refusal("B"), refusal("B")},
        {refusal("A"), refusal("B"), refusal("A")},
        {success("gone"), live, {{"code", "01"}, {"result", "gone"}}},
        {fixed, success(Json::list()), {{"code", "01"}, {"result", Json::list()}}},
        {fixed, Json::list(), KQCloud::errorJson()},
    };
    for (const auto& [first, second, expected] : cases) {
        replies.clear();
        shop.reply(staticPart, first);
        shop.reply(realTimePart, second);
        KQCloud::getProdJson("7", collect());
        settle();
        // Comparing the whole list also proves that the two requests lead to a single callback.
        EXPECT_EQ(replies, QList{expected});
    }
    EXPECT_FALSE(shop.requests(staticPart).last().has("warehouse"));
    EXPECT_FALSE(shop.requests(staticPart).last().has("selectWarehouse"));
    EXPECT_EQ(shop.requests(realTimePart).last().param("selectWarehouse"), "1");
}

TEST_F(Cloud, CancellingAProductSilencesItsOtherHalfToo) {
    // Only the static half is held, so the other one can come in by itself; it must not reach the
    // callback either.
    shop.hold(staticPart);
    KQCloud::getProdJson("1004", collect())->cancel();
    shop.recover();
    settle();
    EXPECT_TRUE(replies.isEmpty());
}

TEST_F(Cloud, TheShopDescribesItsProductsForTheChosenWarehouse) {
    ctx()->session->lastSelectedWarehouse = "CN";
    KQCloud::getProdJson("1004", collect());
    settle();
    KQCloud::getProdPoaInfo("1004", collect());
    settle();

    const DemoRequest asked = shop.requests(staticPart).last();
    EXPECT_EQ(asked.param("warehouse") + asked.param("currency") + asked.param("lang"), "CNUSDen-GB");
    EXPECT_EQ(replies.value(0).result()["cur_warehouse"], "CN");
    EXPECT_GT(replies.value(0).result()["image_list"].count(), 0);
    EXPECT_TRUE(replies.value(1).result().has("options_poa"));
}

TEST_F(Cloud, AProductIdCannotChangeTheQuestionForOptions) {
    const auto question = [&](const QString& id) {
        KQCloud::getProdPoaInfo(id, {});
        settle();
        return shop.requests("data", "getData").last().param("jsonParam");
    };
    EXPECT_EQ(question("12"), R"({"product:getPoa": {"fields":"","productId":12}})");
    // Pasted in unchanged, this id would close the object after 1 and add customer:get as a second
    // key. The parsed question must still have product:getPoa alone.
    EXPECT_EQ(Json::parse(question(R"(1},"customer:get":{"id":2)")).keys(), QStringList{"product:getPoa"});
}

}  // namespace
