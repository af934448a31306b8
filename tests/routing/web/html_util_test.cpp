/*
 * Pins down how HtmlUtil finds tags by a small selector language, cuts them out of HTML and edits
 * addresses, and how KQTextHandler turns customers' texts into plain or rich text. Most tests put
 * pairs of actual and expected text into expectTexts, with found joining one field of the matches
 * by "|". Positions count UTF-16 units from the start of the HTML, and an end lies one past the
 * last unit. Much of the input is malformed on purpose, so the expected values also fix what
 * happens to unclosed or odd tags.
 */
#include "routing/web/html_util.h"

#include "routing/web/kq_text_handler.h"
#include "tests/support/platform_test.h"
#include "tests/support/text_cases.h"
#include "toolkit/text/rich_text.h"

namespace {

using HtmlToolkit = PlatformTest;

// One field of all matches, joined by "|".
QString found(const QString& selector, const QString& html, const char* field = "id") {
    // The field may be a dotted path such as parentElement.id. No match gives an empty text.
    return HtmlUtil::getTags(selector, html).path(field).toTexts().join('|');
}

TEST_F(HtmlToolkit, ATagHasItsAttributesAndItsPlaceInUtf16Units) {
    // The emoji takes two units, so the tag starts at 2, and its 52 units end at 54. Names become
    // lower case, values are trimmed, and a quoted ">" doesn't end the tag. A bare attribute
    // before another gives two keys here, "checked id" and "checked".
    EXPECT_EQ(HtmlUtil::getTag("img", "😀<IMG ALT='a>b'\n SRC=\" x.png \" title=\"\" checked id=7>z=1"),
              Json({{"alt", "a>b"},
                    {"src", "x.png"},
                    {"title", ""},
                    {"checked id", "7"},
                    {"checked", ""},
                    {"tagStartLoc", 2},
                    {"tagEndLoc", 54}}));
    EXPECT_TRUE(HtmlUtil::getTag("img", "<img src=never-closed").isAbsent());
}

TEST_F(HtmlToolkit, SelectorsPickTags) {
    // The opening tag of p has 19 units, its text 5 and its closing tag 4, so pre starts at 28.
    // The selector p picks pre too, whereas a doesn't pick abbr.
    const QString page =
        "<p id=1 class=Head>a&gt;</p><pre id=2 lang=en-GB>b></pre><a>c</a><abbr id=3><a id=4 href=x>d</a>";
    // A comma lists alternatives and "!" rules an attribute out. After a backtick comes a piece of
    // the content, in escaped form and case-sensitive: "b&gt;" finds the text "b>", but "B" finds
    // nothing.
    expectTexts({
        {found("p", page, "tagStartLoc"), "0|28"},
        {found("a", page), "4"},
        {found("abbr", page), "3"},
        {found("p>head,other", page), "1"},
        {found("p>id!class", page, "lang"), "en-GB"},
        {found("pre>lang>GB", page), "2"},
        {found("pre>lang>gb", page), ""},
        {found("@pre>`b&gt;", page), "2"},
        {found("@pre>`B", page), ""},
    });
}

TEST_F(HtmlToolkit, ContentRunsToTheClosingTagThatBelongsToIt) {
    // With "@" the content keeps its inner tags, with "/" it loses them. When one closing tag is
    // missing, the inner div takes the only one, up to 18; the outer text stops before that same
    // tag, though its end is given as 20, the end of the input.
    expectTexts({
        {found("@div", "<div> a<div>b</div>c</DIV>d", "innerText"), "a<div>b</div>c|b"},
        {found("@div", "<div> a<div>b</div>c</DIV>d", "tagEndLoc"), "26|19"},
        {found("/div", "<div><b>a</b></div>", "innerText"), "a"},
        {found(":div", "<div></div>", "innerText"), " "},
        {found("@div", "<div>open ", "innerText"), "open "},
        {found("@div", "<div>a<div>b</div>c ", "innerText"), "a<div>b|b"},
        {found("@div", "<div>a<div>b</div>c ", "tagEndLoc"), "20|18"},
    });
}

TEST_F(HtmlToolkit, AParentHasToEncloseTheTagAndBeNear) {
    // Item 1 lies inside u, item 2 between the lists, and item 3 inside v but behind 150 spaces,
    // too far for li{ul}. The star lifts that limit, and without the closing brace the parent
    // isn't checked at all.
    const QString page = "<ul id=u><li id=1></ul><li id=2><ul id=v>" + QString(150, ' ') + "<li id=3></ul>";
    expectTexts({
        {found("li{ul}", page), "1"},
        {found("li{ul", page), "1|2|3"},
        {found("li{*ul}", page, "parentElement.id"), "u|v"},
        {found("li{ul}+\"", R"(<ul alt="a>b" id="u"><li>)", "parentElement.id"), "u"},
    });
}

TEST_F(HtmlToolkit, AFormHasTheControlsThatItWouldSend) {
    // A control needs a name, and a button a value too. Of the radios the checked one counts; a
    // select gives its selected option or else its first, and none without options. The empty
    // textarea stays.
    const Json controls = HtmlUtil::getTag("form", R"(<form><button name=bare><button name=go value=1>
        <input name=size type=radio value=S checked><input name=size type=radio value=M><input value=unnamed>
        <textarea name=note></textarea><select name=none></select>
        <select name=first><option value=a><option value=b></select>
        <select name=chosen><option value=a><option value=b selected></select></form><input name=outside>)")["#els"];
    QStringList sent;
    for (const auto& [name, control] : controls.entries()) sent.append(name + '=' + control["value"].toText());
    EXPECT_EQ(sent.join(' '), "go=1 size=S note= first=a chosen=b");
    // A form without controls counts as absent, not as an empty one.
    EXPECT_TRUE(HtmlUtil::getTag("form", "<form> </form>").isAbsent());
}

TEST_F(HtmlToolkit, RemovesTagsAndKeepsThePicturesOfLinks) {
    // The file attribute wins over src, and a picture with neither is dropped. killLink also drops
    // the smiley, which killLinkNoHref keeps.
    const QString pictures = "<img src=s file=f><img src=/smiley/1><img alt=x>";
    expectTexts({
        {HtmlUtil::killTag("a<div>b<div>c</div></div> d", "@div"), "a d"},
        {HtmlUtil::killTag("a<div id=1>b</div>", "div"), "ab</div>"},
        {HtmlUtil::killLinkNoInnerText("<a href=1> </a><a href=2>b</a>"), "<a href=2>b</a>"},
        {HtmlUtil::killLink("<a href=1>x" + pictures + "</a>y", "@a"), R"(<img src="f">y)"},
        {HtmlUtil::killLinkNoHref("<a id=1>x" + pictures + "</a>", "@a"), R"(<img src="f"><img src="/smiley/1">)"},
        {HtmlUtil::killLinkNoHref("<a href=javascript:x>a</a><a href=1 onclick=x>b</a><a href=1>c</a>", "@a"),
         "<a href=1>c</a>"},
    });
}

TEST_F(HtmlToolkit, ReadsAndWritesAddresses) {
    // Names match whole and in either case, so try skips retry but finds TRY. An empty value is
    // written as "try=", while nullopt removes the parameter with its separator. A range that runs
    // backwards gives no address, and a huge one stops at 1000. Two escaped bytes form one
    // character, low byte first: 2D 4E is U+4E2D.
    expectTexts({
        {HtmlUtil::getUrlParam("/?a=1&retry=5&TRY=2#x", "try"), "2#x"},
        {HtmlUtil::getUrlParam("/?a=1&a=&b=2", "a"), "1"},
        {HtmlUtil::getUrlParam("/?a=1", "b"), ""},
        {HtmlUtil::setUrlParam("/", "try", "1"), "/?try=1"},
        {HtmlUtil::setUrlParam("/?retry=1", "try", ""), "/?retry=1&try="},
        {HtmlUtil::setUrlParam("/?TRY=1&a=2", "try", "2"), "/?try=2&a=2"},
        {HtmlUtil::setUrlParam("/?try=1&a=2", "try", std::nullopt), "/?a=2"},
        {HtmlUtil::setUrlParam("/?a=2&try=1&b=3", "try", std::nullopt), "/?a=2&b=3"},
        {HtmlUtil::setUrlParam("/?try=1", "try", std::nullopt), "/"},
        {HtmlUtil::formatUrls("a{1..3}{x},b{2..1},c{d:yyyyMMdd}-{now}").join(' '),
         "a1 a2 a3 c20170315-1489579200.000000"},
        {HtmlUtil::formatUrls("a{1..99999999999}").last(), "a1000"},
        {HtmlUtil::parseJsInlineParams(R"(show(7, 'a,b',"c", 9);)").join('|'), "7|a,b|c|9"},
        {HtmlUtil::parseJsInlineParams("no, call").join('|'), ""},
        {HtmlUtil::decodeURL("a%2D%4Eb"), "a中b"},
    });
    // A lone escaped byte has no partner, and the result is null rather than a partial text.
    EXPECT_TRUE(HtmlUtil::decodeURL("a%20b").isNull());
}

TEST_F(HtmlToolkit, CustomersTextsBecomePlain) {
    // Entities are unescaped repeatedly: "&amp;amp;quot;" takes three rounds to become a quote.
    // Mixed line breaks shrink to one, and a link goes only if no text is left in it. The last
    // input, 100,000 unclosed frames, has to finish too, which one recursion per tag could
    // prevent.
    expectTexts({
        {KQTextHandler::unescapeHtml("&amp;lt;p&amp;gt;It\\\\\\'s &amp;amp;quot;ok\\\"</p>\r\n\n<br />\tb "),
         "It's \"ok\"\nb"},
        {KQTextHandler::unescapeHtml("<span style='a>b'>a</span><IMG\nsrc=x><b>b</b>"), "a<b>b</b>"},
        {KQTextHandler::unescapeHtml("<a href=x><img src=y></a><iframe src=z>no frames</iframe>"), ""},
        {KQTextHandler::unescapeHtml("<a href=x>link</a>"), "<a href=x>link</a>"},
        {KQTextHandler::unescapeHtml("a" + QString("<iframe>").repeated(100'000)), "a"},
    });
}

TEST_F(HtmlToolkit, EmoticonTagsBecomePictures) {
    const RichText text = KQTextHandler::parseEmojiText(" a [em_3] b[em_999]c[em_0][em_x]", 14);
    // Index 2 holds the character that stands for the picture, so it is taken out before
    // comparing. Number 999 vanishes whole, while 0 leaves "]" and x leaves "x]".
    EXPECT_EQ(QString(text.text()).remove(2, 1), "a bc]x]");
    ASSERT_EQ(text.runs().size(), 1);
    EXPECT_TRUE(text.styleAt(2).picture);
    EXPECT_EQ(text.styleAt(2).font, Font(14));
}

}  // namespace
