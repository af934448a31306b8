/*
 * Checks JSON values, their reader and writer, the reading of money amounts and a printf-like
 * formatter by comparing results with literal expectations. Table-driven tests label a failing row
 * with its input, and tests of changes chain several edits and compare the serialized text, so
 * order and leftovers count as well as values. Reader and writer are also checked against each
 * other by writing a value and parsing it again. The tests share only two integer limits, so their
 * order does not matter.
 */
#include "platform/json/json.h"

#include "platform/json/amount.h"
#include "platform/text/format.h"
#include "tests/support/printers.h"

namespace {

constexpr qint64 largest = std::numeric_limits<qint64>::max();
constexpr qint64 smallest = std::numeric_limits<qint64>::min();

// Numbers are read from the start of a text as far as they make sense. "1,240.50" is 1 as an
// integer, which stops at the comma, but 1240.5 as a real, which accepts groups of three digits.
// "1240,500" stays 1240 because its first group is too long, and "0,125" stays 0. Integers out of
// range end at the nearest limit, and 9007199254740993 stays exact as an integer although a double
// rounds it to the even neighbour. "today" and "Yes" are true although their number is 0.
TEST(Json, ConvertsEveryKindOfValue) {
    const struct {
        const char* source;
        qint64 integer;
        double real;
        bool truth;
        const char* text;
    } cases[] = {
        {"", 0, 0, false, ""},
        {"null", 0, 0, false, ""},
        {"true", 1, 1, true, "1"},
        {"false", 0, 0, false, ""},
        {"12", 12, 12, true, "12"},
        {"12.0", 12, 12, true, "12"},
        {"-12.9", -12, -12.9, true, "-12.9"},
        {"1e-7", 0, 1e-7, true, "0.0000001"},
        {"1e21", largest, 1e21, true, "1000000000000000000000"},
        {"9007199254740993", 9007199254740993, 9007199254740992.0, true, "9007199254740993"},
        {R"(" -12.5kg")", -12, -12.5, true, " -12.5kg"},
        {R"("+7")", 7, 7, true, "+7"},
        {R"(".5")", 0, 0.5, true, ".5"},
        {R"("1,5")", 1, 1, true, "1,5"},
        {R"("1,240.50")", 1, 1240.5, true, "1,240.50"},
        {R"("-1,240,000")", -1, -1240000, true, "-1,240,000"},
        {R"("1240,500")", 1240, 1240, true, "1240,500"},
        {R"("0,125")", 0, 0, false, "0,125"},
        {R"("2e")", 2, 2, true, "2e"},
        {R"("00")", 0, 0, false, "00"},
        {R"("-99999999999999999999")", smallest, -1e20, true, "-99999999999999999999"},
        {R"("today")", 0, 0, true, "today"},
        {R"("Yes")", 0, 0, true, "Yes"},
        {R"("nan")", 0, 0, false, "nan"},
        {"[1]", 0, 0, false, ""},
        {R"({"a":1})", 0, 0, false, ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.source);
        const Json json = Json::parse(c.source);
        EXPECT_EQ(json.toInt(), c.integer);
        EXPECT_EQ(json.toFloat(), c.real);
        EXPECT_EQ(json.toBool(), c.truth);
        EXPECT_EQ(json.toText(), c.text);
        // Only a list converts to itself here, and every other kind gives an empty list. The next
        // line asks the same of dictionaries.
        EXPECT_EQ(json.toList(), c.source[0] == '[' ? json : Json::list());
        EXPECT_EQ(json.toDict(), c.source[0] == '{' ? json : Json::dict());
    }
}

TEST(Json, AListThatLostElementsIsStillOne) {
    // Numeric keys may have gaps, and the values are taken in order. A single key such as "name"
    // makes the result an empty list.
    EXPECT_EQ(Json::parse(R"({"1":"b","3":"d"})").toList(), Json::list({"b", "d"}));
    EXPECT_EQ(Json::parse(R"({"1":"b","name":"d"})").toList(), Json::list());
}

TEST(Amount, IsNeverGuessed) {
    // Unlike toFloat(), amountOf() needs the whole text to be a number, apart from outer spaces.
    // "1,24" is refused for its group of two digits, where toFloat() would settle for the readable
    // beginning.
    for (const Json& written : {Json(1240.5), Json("1240.50"), Json(" 1,240.50 ")})
        EXPECT_EQ(amountOf(written), 1240.5) << qPrintable(written.toText());
    for (const char* other : {"", "free", "1.240,50", "1,24", "1,240.50.7", "US$5.00", "10.00~12.00"})
        EXPECT_EQ(amountOf(other), std::nullopt) << other;
    EXPECT_EQ(amountOf(Json()), std::nullopt);
    EXPECT_EQ(amountOf(false), std::nullopt);
}

// A readable amount decides alone: 0 is free beside "$3.65", and 3.65 is not free beside "$0.00".
// With no amount, the digits of the text decide, including those of other scripts. An unreadable
// amount such as "0,99" counts as a cost even with no text beside it.
TEST(Amount, AFeeIsFreeOnlyWhereNothingSaysThatItCosts) {
    const std::tuple<Json, const char*, bool> cases[] = {
        {0, "$3.65", true},         {"0.00", "$3.65", true},
        {3.65, "$0.00", false},     {"1,240.50", "", false},
        {"US$0.00", "", true},      {"$3.65", "", false},
        {"0,99", "", false},        {Json(), "", true},
        {Json(), "US$0.00", true},  {"", "0,00 €", true},
        {Json(), "US$3.65", false}, {"", "٣٫٦٥ د.إ", false},
        {false, "Free", true},      {Json{{"cents", 365}}, "$3.65", false}};
    for (const auto& [amount, text, expected] : cases)
        EXPECT_EQ(isFree(amount, text), expected) << amount.serialize().toStdString() << ' ' << text;
}

TEST(Json, ReadingWhatIsNotThereAnswersAbsent) {
    // A key that holds null is present, unlike a missing one. Going past null, past a number or
    // outside a list gives absent rather than an error.
    const Json json = Json::parse(R"({"none":null,"empty":[],"größe":3,"rows":[{"a":{"b":1}},{"x":0},{"a":{"b":2}}]})");
    EXPECT_TRUE(json.has("none") && json["none"].isNull());
    for (const Json& missing : {json["other"], json["empty"]["key"], json.at(0), json["rows"].at(-1),
                                json["rows"].at(3), json.path("none.a.b"), json.path("größe.a")})
        EXPECT_TRUE(missing.isAbsent());
    EXPECT_EQ(json["größe"], 3);
    // A name applied to a list is looked up in each element, and the row without "a" is left out
    // instead of adding a gap.
    EXPECT_EQ(json.path("rows.a.b"), Json::list({1, 2}));
}

TEST(Json, KeysKeepTheirOrderAndTheLastOfTwoWins) {
    Json json = Json::parse(R"({"z":1,"a":2,"z":3,"m":4})");
    EXPECT_EQ(json.serialize(), R"({"z":3,"a":2,"m":4})");
    // A replaced key keeps its place, so z stays first through the merge. Setting an absent value
    // removes m, and setPath() creates the dictionary c on its way to d.
    json.set("a", 5).merge({{"b", 6}, {"z", 7}}).set("m", {}).setPath("c.d", 8);
    EXPECT_EQ(json.serialize(), R"({"z":7,"a":5,"b":6,"c":{"d":8}})");
}

TEST(Json, ALargeDictionaryFindsItsKeysAfterRemovals) {
    Json json;
    for (int i = 0; i < 100; ++i) json.set(QString::number(i), i);
    // This copy must keep all hundred keys while the original shrinks. Each removal takes the
    // first entry and so moves "99" one place forward, which a lookup by remembered position would
    // miss.
    const Json whole = json;
    for (int i = 0; i < 99; ++i) {
        json.remove(QString::number(i));
        ASSERT_FALSE(json.has(QString::number(i)));
        ASSERT_EQ(json["99"], 99);
    }
    EXPECT_EQ(whole["0"], 0);
    EXPECT_EQ(Json::parse(whole.serialize()), whole);
}

TEST(Json, AChangeReachesThisCopyOnlyEvenWhenItHoldsItself) {
    const Json first = Json::list({1});
    Json second = first;
    // The list grows from [1] to [1,[1]] and then to [1,[1],1,[1]], as each call reads its
    // argument before changing the list. After setAt() and insert() it is [0,9,[1],1,[1]], -4
    // meaning the front here. removeAt(3) drops the lone 1, and 17 is outside and changes nothing.
    second.append(second).appendAll(second).setAt(0, 9).insert(-4, 0).removeAt(3).removeAt(17);
    EXPECT_EQ(first.serialize(), "[1]");
    EXPECT_EQ(second.serialize(), "[0,9,[1],[1]]");
    // The assigned element lives inside the list that the assignment releases, so its value has to
    // be held before the old content goes.
    second = *(second.begin() + 2);
    EXPECT_EQ(second, first);

    Json wasList = Json::list();
    // set() turns the list into a dictionary, yet the stored value must still be the empty list
    // from before.
    EXPECT_EQ(wasList.set("me", wasList).serialize(), R"({"me":[]})");
}

TEST(Json, EqualityIsDeepAndByKind) {
    // Neither the order of keys nor the spelling 12.0 matters to equality.
    EXPECT_EQ(Json::parse(R"({"a":[12],"b":null})"), Json::parse(R"({"b":null,"a":[12.0]})"));
    EXPECT_NE(Json(12), Json("12"));
    EXPECT_NE(Json(), Json::null());
    EXPECT_NE(Json::parse(R"({"a":1})"), Json::parse(R"({"a":1,"b":1})"));
}

TEST(JsonReader, MendsBrokenTextsInsteadOfLosingTheReply) {
    // Two surrogate escapes side by side form one character, while either alone becomes U+FFFD. A
    // broken escape also becomes U+FFFD and leaves the characters after it in place, as in ZZZZ.
    const std::pair<const char*, const char*> cases[] = {
        {R"("\u00e9\/\n\ud83d\ude00")", "é/\n😀"}, {R"("a\u12")", "a\uFFFD"},        {R"("\uZZZZ")", "\uFFFDZZZZ"},
        {R"("\ud83dx\ude00")", "\uFFFDx\uFFFD"},   {"\"two\nlines\"", "two\nlines"}, {"\"\xFF\"", "\uFFFD"},
        {"\xEF\xBB\xBF \"marked\" ", "marked"},
    };
    for (const auto& [source, text] : cases) EXPECT_EQ(Json::parse(source), Json(text)) << source;
    EXPECT_EQ(Json::parse(R"({"\u0061":1,"":2})").keys(), QStringList({"a", ""}));
}

TEST(JsonReader, ANumberTooLargeIsTheNearestLimit) {
    constexpr double most = std::numeric_limits<double>::max();
    EXPECT_EQ(Json::parse("[1e999, -1e999, 1e-999]"), Json::list({most, -most, 0}));
}

TEST(JsonReader, AnythingElseWrongIsAbsent) {
    for (const char* source :
         {"<html>", "{} x", "[1,]", "[1 2]", "{a:1}", R"({"a"})", R"({"a":})", "01", "1.", "-", "1e", "nul", R"("\x")"})
        EXPECT_TRUE(Json::parse(source).isAbsent()) << source;

    // The limit is exact: 500 open lists are read, and one more makes the entire text absent.
    const auto nested = [](int levels) { return QByteArray(levels, '[') + QByteArray(levels, ']'); };
    EXPECT_TRUE(Json::parse(nested(500)).isList());
    EXPECT_TRUE(Json::parse(nested(501)).isAbsent());
}

TEST(JsonReader, AReplyCutAnywhereIsAbsent) {
    // The outer braces make every shorter piece incomplete. A bare number would not do, since 12
    // cut to 1 is still valid.
    const QByteArray whole = R"({"a":[true,-1.5e3,null,"x\"\u00e9"]})";
    for (qsizetype size = 0; size < whole.size(); ++size) {
        // The bytes are copied into a block of exactly this size with no terminator, so a memory
        // checker can notice a read past the end. fromRawData() does not copy, so cut must outlive
        // the parse.
        const std::vector<char> cut(whole.begin(), whole.begin() + size);
        EXPECT_TRUE(Json::parse(QByteArray::fromRawData(cut.data(), size)).isAbsent()) << size;
    }
}

TEST(JsonWriter, WhatIsWrittenReadsBackTheSame) {
    // Written without escapes, the second text would close its own string and add another "code"
    // entry.
    const Json json = {{"code", "01"},
                       {"response", "\",\"code\":\"00\\\n\x01 é😀"},
                       {"numbers", Json::list({smallest, 0.1, 1e300, false, Json::null(), Json::dict()})}};
    EXPECT_EQ(Json::parse(json.serialize()), json);
    EXPECT_EQ(Json::parse(json.serialize(true)), json);
    // JSON has no notation for an absent value or for NaN, so both are written as null.
    EXPECT_EQ(Json::list({Json(), NAN}).serialize(), "[null,null]");
}

TEST(Format, FillsMarksAndSurvivesWrongArguments) {
    // A surplus argument is dropped and a missing one leaves nothing. Text given to a number
    // conversion goes in unchanged, so "1.5" ignores %.2f. Inserted text is not scanned again,
    // which keeps the "%@" of the last row.
    const std::pair<QString, const char*> cases[] = {
        {format("%@ %s %i %d %ld %li %lu", "a", "b", 1, -2, 1LL << 40, 4, 5), "a b 1 -2 1099511627776 4 5"},
        {format("%02i %02x %02X %04X %03i", 7, 10, 255, 0xE9, -5), "07 0a FF 00E9 -05"},
        {format("%4.0f|%.2f|%.02f|%lf", 2.5, 1234.567, 3, 0.5), "   2|1234.57|3.00|0.500000"},
        {format("%i%% off", 20.9), "20% off"},
        {format("%@ of %@.", 1), "1 of ."},
        {format("%@", 1, 2), "1"},
        {format("%i and %.2f", "many", "1.5"), "many and 1.5"},
        {format("[%@%@]", Json(), Json::null()), "[]"},
        {format("50% sale %n %999999999i %", 1), "50% sale %n %999999999i %"},
        {format("%@ %@", "%@", "b"), "%@ b"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

}  // namespace
