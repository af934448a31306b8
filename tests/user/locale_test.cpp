/*
 * Checks how the app picks its language and how it turns dollar amounts into prices. The language
 * comes from the stored choice or else from the device, and is written back at the start. Prices
 * depend on state shared by CurrencyHandler: the rates last received and the current currency,
 * which the helper in() changes on each call. Tests therefore feed rates through receive() first,
 * and a test that skips it sees the behaviour without rates.
 */
#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/store/user_defaults.h"
#include "tests/support/context_test.h"
#include "user/currency/currency_handler.h"
#include "user/language/language_handler.h"

namespace {

using Languages = ContextTest;

TEST_F(Languages, TheDevicesLanguageMapsToOneOfTheEleven) {
    // The first entry wins, case does not matter, and the region is ignored: zh-de is no German
    // but an unsupported language, which falls back to English. Japanese has the key jp-JP here,
    // not the usual ja.
    const std::pair<QStringList, QString> cases[] = {{{"ja-JP", "de"}, "jp-JP"}, {{"DE-AT"}, "de-DE"},
                                                     {{"pt-PT"}, "pt-BR"},       {{"ar"}, "ar-AR"},
                                                     {{"zh-de"}, "en-GB"},       {{}, "en-GB"}};
    for (const auto& [languages, key] : cases) {
        Device::current().languages = languages;
        EXPECT_EQ(LanguageHandler::getDeviceLanguage(), key);
    }
}

TEST_F(Languages, AStoredChoiceWinsUnlessItIsNoLanguage) {
    const std::pair<QString, QString> cases[] = {{"jp-JP", "jp-JP"}, {"  ", "de-DE"}, {"../x", "de-DE"}};
    for (const auto& [stored, key] : cases) {
        // The app is closed before the device changes because the language is settled at the
        // start.
        closeApp();
        Device::current().languages = {"de-CH"};
        start(stored);
        EXPECT_EQ(LanguageHandler::languageKey(), key);
        // A refused value is replaced in the store too, so the next start finds a usable key. The
        // system setting gets its first two letters, such as de.
        EXPECT_EQ(UserDefaults::get("userlanguage"), key);
        EXPECT_EQ(UserDefaults::get("AppleLanguages"), Json::list({key.left(2)}));
    }
    EXPECT_EQ(KQLanguage::get("PAGE.TITLE.COUNTRYSELECT"), "Land wählen");

    // An unknown key is ignored and the German of the last case stays.
    LanguageHandler::setLanguageKey("xx-XX");
    EXPECT_TRUE(LanguageHandler::isLangDE());
}

TEST_F(Languages, TheShopLearnsLanguageAndCurrencyFromTheCookies) {
    LanguageHandler::setLanguageKey("ar-AR");
    // The cookies are read from the latest request, so one has to be sent after each change.
    KQCloud::get("/index.php?com=record&t=visit");
    EXPECT_EQ(shop.requests("record", "visit").last().cookie("_kqLang"), "ar-AR");

    CurrencyHandler::setCurrentCurrency("EUR");
    KQCloud::get("/index.php?com=record&t=visit");
    EXPECT_EQ(shop.requests("record", "visit").last().cookie("currency"), "EUR");
}

class Prices : public ContextTest {
protected:
    // The reply must be registered before the request, and settling lets it arrive, so the rates
    // are in force on return.
    void receive(const Json& reply) {
        shop.reply("/cdn.html?com=detail&t=getCurrencyRate", reply);
        CurrencyHandler::initExchangeRate();
        settle();
    }
    // Leaves the currency switched, which affects whatever is asked next.
    static QString in(const QString& code, double usd) {
        CurrencyHandler::setCurrentCurrency(code);
        return CurrencyHandler::getCurrencyPrice(usd);
    }

    // Each entry holds rate, symbol, 1 for a symbol in front or 0 for one behind, and decimals.
    // The dollar rate of 2 is there to show that dollar amounts are never multiplied.
    const Json rates = Json::parse(R"({"code": "00", "currencyLoss": 1, "currencyKQLoss": 0, "rate": {
        "USD": [2, "US$", 1, 2], "EUR": ["0.5", "€", "1", "2"], "JPY": [110, "JPY", 0, 0], "KRW": [1, "₩", 1, 0],
        "KWD": [0.3, "K.D.", 1, 3]}})");
};

TEST_F(Prices, AmountsAreConvertedRoundedAndGrouped) {
    receive(rates);
    // 1234.5 * 110 = 135,795 without decimals. Halves round away from zero, so 2.5 gives 3 and
    // -2.5 gives -3. The dinar asks for three decimals but is shown with two: 10.01 * 0.3 = 3.003
    // reads 3.00.
    const std::tuple<QString, double, QString> cases[] = {{"JPY", 1234.5, "135,795JPY"},
                                                          {"USD", 2345678.9, "US$2,345,678.90"},
                                                          {"USD", -1234.5, "US$-1,234.50"},
                                                          {"EUR", 0, "€0.00"},
                                                          {"KRW", 2.5, "₩3"},
                                                          {"KRW", -2.5, "₩-3"},
                                                          {"KWD", 10.01, "K.D.3.00"}};
    for (const auto& [code, usd, text] : cases) EXPECT_EQ(in(code, usd), text);
}

TEST_F(Prices, TheFactorOfACurrencyBeatsTheGeneralOneAndThatTheDefault) {
    // Each step adds a stronger factor: 100 * 0.5 * 1.1 = 55, then 1.2 gives 60, then the
    // currency's own 1.3 gives 65. Its name matches in lower case, and a currencyKQLoss of 0, as
    // in the plain rates, counts as not set.
    Json reply = Json(rates).set("currencyLoss", 1.1);
    receive(reply);
    EXPECT_EQ(in("EUR", 100), "€55.00");
    receive(reply.set("currencyKQLoss", "1.2"));
    EXPECT_EQ(in("EUR", 100), "€60.00");
    receive(reply.set("lossRates", Json::list({Json{{"currencyName", "eur"}, {"currencyRate", 1.3}}})));
    EXPECT_EQ(in("EUR", 100), "€65.00");
    EXPECT_EQ(in("USD", 100), "US$100.00");
}

TEST_F(Prices, WithoutAUsableRateOrFactorTheyShowInDollars) {
    // A missing factor, a negative one and an empty rate each make the price fall back to dollars
    // rather than show a wrong amount.
    const Json broken[] = {Json(rates).remove("currencyLoss"), Json(rates).set("currencyLoss", -1),
                           Json(rates).setPath("rate.EUR", Json::list({"", "€", 1, 2}))};
    for (const Json& reply : broken) {
        receive(reply);
        EXPECT_EQ(in("EUR", 10), "US$10.00") << reply.serialize().data();
    }
}

TEST_F(Prices, ARangeNamesItsSymbolOnce) {
    const Json range = {{"min", "10"}, {"max", 20}};
    CurrencyHandler::setCurrentCurrency("JPY");
    // No rates have arrived yet, so yen falls back to dollars and both ends carry the symbol. The
    // choice of yen is kept and takes effect once the rates are there.
    EXPECT_EQ(CurrencyHandler::getAttrRangeString(range), "US$10.00~US$20.00");
    receive(rates);
    EXPECT_EQ(CurrencyHandler::getAttrRangeString(range), "1,100~2,200JPY");
    CurrencyHandler::setCurrentCurrency("USD");
    EXPECT_EQ(CurrencyHandler::getAttrRangeString(range), "US$10.00~20.00");
    // The ends are compared as numbers, so 10.0 and 10 are one price and not a range.
    EXPECT_EQ(CurrencyHandler::getAttrRangeString({{"min", "10.0"}, {"max", 10}}), "US$10.00");
}

TEST_F(Prices, TheListSurvivesBadRepliesAndRestarts) {
    receive(rates);
    // A refusal keeps the earlier rates, 10 * 0.5 = 5. A success without rates drops the
    // conversion but leaves the list of five currencies.
    receive(refusal("No"));
    EXPECT_EQ(in("EUR", 10), "€5.00");
    receive(success());
    EXPECT_EQ(in("EUR", 10), "US$10.00");
    EXPECT_EQ(CurrencyHandler::allCurrencys().size(), 5);

    // After a restart the stored currency is used if the list knows it; GBP is not among the five
    // and gives way to USD.
    for (const auto& [stored, code] : {std::pair{"KWD", "KWD"}, {"GBP", "USD"}}) {
        UserDefaults::set("currency", stored);
        restart();
        EXPECT_EQ(CurrencyHandler::usingCurrencyName(), code);
    }
}

TEST_F(Prices, TheShopsOwnPricesAgreeWithThoseOfTheApp) {
    CurrencyHandler::initExchangeRate();
    settle();
    for (const KelbCurrency& currency : CurrencyHandler::allCurrencys()) {
        const Json product =
            KQCloud::get("/cdn.html?com=detail&t=getDetailCDN", {{"pid", 1004}, {"currency", currency.name}}).result();
        // final_price is in dollars whatever currency was asked for, so converting it in the app
        // must give the text that the shop formatted.
        EXPECT_EQ(in(currency.name, product["final_price"].toFloat()), product.safeString("format_final_price"));
    }
}

}  // namespace
