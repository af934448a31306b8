/*
 * Pins how a parsed server reply is judged and how its values are read as text, number or truth.
 * The tests run tables of literal replies through several accessors at once, so that the places
 * where two similar accessors disagree are fixed as well as those where they agree. No request is
 * sent: replies are parsed from text or built in place. Callers lean on the fallbacks shown here,
 * so a changed row means a changed answer somewhere in the app.
 */
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "tests/support/platform_test.h"

namespace {

using Reply = PlatformTest;

TEST_F(Reply, TheCodeDecidesAndWhatIsNoDictionaryIsNeither) {
    // Success is "00", 0, an empty code or "ok". A dictionary with another code, a null one, a
    // list or none at all is an error, and 7 is the one that also means a lost connection, as text
    // or as number. What is not a dictionary is neither, so "not OK" must not be read as "is an
    // error".
    const std::tuple<const char*, bool, bool, bool> cases[] = {
        {R"({"code":"00"})", true, false, false},
        {R"({"code":0})", true, false, false},
        {R"({"code":""})", true, false, false},
        {R"({"code":"ok"})", true, false, false},
        {R"({"code":"01"})", false, true, false},
        {R"({"code":"07"})", false, true, true},
        {R"({"code":7})", false, true, true},
        {R"({"code":"17"})", false, true, false},
        {R"({"code":null})", false, true, false},
        {R"({"code":["01"]})", false, true, false},
        {"{}", false, true, false},
        {"null", false, false, false},
        {"[1]", false, false, false},
        {"", false, false, false},
    };
    for (const auto& [source, ok, error, connectionLost] : cases) {
        const Json reply = Json::parse(source);
        EXPECT_EQ(std::tuple(reply.isOK(), reply.isError(), reply.isHttpError()), std::tuple(ok, error, connectionLost))
            << source;
    }
}

TEST_F(Reply, OnlyASuccessHasAPayload) {
    const struct {
        const char *source, *result, *rows;
        bool errorOrNoRows, errorOrNotJson;
    } cases[] = {
        {R"({"code":"00","result":[1],"group_result":[2]})", "[1]", "[1]", false, false},
        {R"({"code":"00","result":{"a":1}})", R"({"a":1})", "[]", true, false},
        {R"({"code":"00","result":"done"})", R"("done")", "[]", true, true},
        {R"({"code":"00","group_result":[2]})", "[2]", "[]", true, true},
        {R"({"code":"01","result":[1]})", "{}", "[]", true, true},
        {"null", "{}", "[]", false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.source);
        const Json reply = Json::parse(c.source);
        EXPECT_EQ(reply.result(), Json::parse(c.result));
        EXPECT_EQ(reply.rows(), Json::parse(c.rows));
        EXPECT_EQ(reply.isErrorOrRowsEmpty(), c.errorOrNoRows);
        EXPECT_EQ(reply.isErrorOrResultIsNotJson(), c.errorOrNotJson);
    }
}

TEST_F(Reply, AnErrorAlwaysHasAText) {
    // The result comes before msg, but a blank or null one gives way to it. Blankness is judged
    // after trimming, yet the text is returned untrimmed, so " Sold out" keeps its space. A list
    // as result yields EC-103 even though msg has a text.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"result":" Sold out","msg":"Later"})", " Sold out"},
        {R"({"result":" ","msg":"Later"})", "Later"},
        {R"({"result":null,"msg":404})", "404"},
        {R"({"result":[],"msg":"Later"})", "Server Error EC-103"},
        {R"({"result":5})", "Server Error EC-000"},
        {R"({"msg":" "})", "Server Error EC-000"},
        {"null", ""},
    };
    for (const auto& [source, text] : cases) EXPECT_EQ(Json::parse(source).errorMsg(), text) << source;
}

TEST_F(Reply, TheSafeGettersDifferOnPurpose) {
    const Json list = Json::list({"1"}), dict = {{"a", 1}};
    const struct {
        Json value;
        const char* safeString;
        Json keyPath, safeStr;
        int integer;
        bool truth, empty;
    } cases[] = {
        {{}, "", "", "", 0, false, true},
        {Json::null(), "", "", "", 0, false, true},
        {0, "0", "0", 0, 0, false, false},
        {12.5, "12.5", "12.5", 12.5, 12, true, false},
        {list, "", "", list, 0, false, true},
        {dict, "Not String", dict, dict, 0, false, false},
        {" \r\n ", " \r\n ", " \r\n ", " \r\n ", 0, false, true},
        {"12.9", "12.9", "12.9", "12.9", 12, true, false},
        {"YES", "YES", "YES", "YES", 0, true, false},
        {"today", "today", "today", "today", 0, false, false},
        {1LL << 32, "4294967296", "4294967296", 1LL << 32, INT_MAX, true, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.value.serialize().toStdString());
        const Json row = {{"key", c.value}}, reply = {{"result", row}};
        EXPECT_EQ(row.safeString("key"), c.safeString);
        EXPECT_EQ(reply.safeStringKeyPath("result.key"), c.keyPath);
        // The two agree except on a list, which EXUtil returns as it is and the key path getter
        // turns into "".
        EXPECT_EQ(EXUtil::safeString(c.value), c.value.isList() ? c.value : c.keyPath);
        EXPECT_EQ(TextUtil::safeStr(c.value), c.safeStr);
        EXPECT_EQ(reply.safeIntKeyPath("result.key"), c.integer);
        EXPECT_EQ(row.safeBool("key"), c.truth);
        EXPECT_EQ(TextUtil::isEmpty(c.value), c.empty);
    }
}

TEST_F(Reply, ProductFieldsAreMadeFitForUse) {
    const Json product = {{"products_id", 12},
                          {"products_name", "&nbsp;La&nbsp;mp"},
                          {"final_price_usd", "3.5"},
                          {"image_url", "http://img.example/view//a (1).jpg?w=1&amp;h=2"}};
    // This name drops &nbsp; altogether, so "La&nbsp;mp" becomes "Lamp", whereas kq_productName
    // below turns it into a real no-break space. The price is padded to two decimals.
    EXPECT_EQ(product.kq_ga_productName(), "ID12 $3.50 Lamp");
    // Four repairs in one address: https for http, one slash for two within the path, escapes for
    // the space and the brackets, and a plain & for &amp; in the query.
    EXPECT_EQ(product.kq_productImageUrl(), "https://img.example/view/a%20%281%29.jpg?w=1&h=2");
    EXPECT_EQ(Json({{"products_name", "5&quot; Lamp &amp;&nbsp;Co"}}).kq_productName(), "5\" Lamp &\u00A0Co");
    EXPECT_EQ(Json::null().kq_ga_productName() + Json::null().kq_productPriceUsdFormatted(), "");
}

}  // namespace
