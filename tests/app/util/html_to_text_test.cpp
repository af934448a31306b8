/*
 * Fixes how markup is reduced to plain or nearly plain text, down to blanks and line breaks. Each
 * row pairs a converted fragment with the text expected of it. Unclosed tags, links and quotes are
 * included, because what remains of them is part of the expected behaviour.
 */
#include "app/util/text_util.h"
#include "tests/support/text_cases.h"

namespace {

// The closing slash counts: a.png resolves to /help/a.png, while /p.html starts from the root of
// the site.
const QString base = "http://shop.example/help/";

QString framed(const QString& quote) {
    return QString(27, '-') + '\n' + quote + '\n' + QString(27, '-');
}

TEST(HtmlToText, TagsGoAndTakeTheBlanksAfterThem) {
    // Blanks after a tag go with it, so big and world run together, while the blank before the tag
    // stays. A closing bracket inside a quoted attribute does not end the tag, and an unfinished
    // tag takes the rest of the text along.
    expectTexts({
        {TextUtil::skipHTMLTag("Hello <b>big</b> world"), "Hello bigworld"},
        {TextUtil::skipHTMLTag("<p\nclass=x>Tom &amp; Jerry</p>"), "Tom &amp; Jerry"},
        {TextUtil::skipHTMLTag(R"(<a id="" title="a>b" rel = 'c>d'>go</a>)"), "go"},
        {TextUtil::skipHTMLTag("<i =x>a"), "=x>a"},
        {TextUtil::skipHTMLTag("a < b"), "a"},
        {TextUtil::skipHTMLTag("a<"), "a"},
        {TextUtil::skipHTMLTag("a<i title=\"open>b"), "a"},
        {TextUtil::killHtmlTags("a<br/> b<>"), "a b<>"},
        {TextUtil::toText("<p>a</p><P>b<br /></P>"), "a\nb\n\n"},
    });
}

TEST(HtmlToText, LinksPicturesAndStrongRunsCanBeKept) {
    const QString html = R"(<A class=x href="/p.html"><i>x</i></A><img alt=y src='a.png'><strong id=s>z</strong>)";
    // Links are rebuilt with their address alone, so class disappears, while the strong tag keeps
    // its attributes. The picture loses alt where a base address is given and keeps it where none
    // is. A link without an address leaves just its text.
    expectTexts({
        {TextUtil::skipHTMLTagExceptLink(html, base), R"(<a href="http://shop.example/p.html">x</a>z)"},
        {TextUtil::skipHTMLTagExceptLinkAndStrong(html), R"(<a href="/p.html">x</a><strong id=s>z</strong>)"},
        {TextUtil::skipHTMLTagExceptLinkAndImgs(html, base),
         R"(<a href="http://shop.example/p.html">x</a><img src="http://shop.example/help/a.png">z)"},
        {TextUtil::skipHTMLTagExceptImgs(html), "x<img alt=y src='a.png' >z"},
        {TextUtil::skipHTMLTagExceptLink("see <a>x ", base), "see x"},
        {TextUtil::skipHTMLTagExceptLink("<a>x</a> more", base), "xmore"},
        {TextUtil::skipHTMLTagExceptLink("see <a href=x>never closed", base), "see"},
        {TextUtil::skipHTMLTagExceptLinkAndStrong("a<i id=1>\nb"), "a\nb"},
    });
}

TEST(HtmlToText, QuotesAreFramedOrRemovedWithAllTheyHold) {
    const QString nested = "<blockquote>a <blockquote>b</blockquote>c</blockquote>d";
    expectTexts({
        {TextUtil::skipHTMLTagExceptBlockQuotes("<blockquote>old   text</blockquote> new"),
         framed("old text") + "\n new"},
        {TextUtil::skipHTMLTagExceptBlockQuotes(nested), framed("a " + framed("b") + "\nc") + "\nd"},
        {TextUtil::skipHTMLTagRemoveAllBlockQuotes(nested), "d"},
        {TextUtil::skipHTMLTagRemoveAllBlockQuotes("<blockquote>q</blockquote>it\\'s&nbsp;\r\n\n\n\tb"), "it's\nb"},
        {TextUtil::skipHTMLTagExceptBlockQuotes("a <blockquote>never closed"), "a"},
    });
    // A method that called itself for each level would go 5000 calls deep here and could exhaust
    // the stack.
    const QString deep = QString("<blockquote> ").repeated(5000) + "core" + QString("</blockquote> ").repeated(5000);
    EXPECT_TRUE(TextUtil::skipHTMLTagExceptBlockQuotes(deep).contains("core"));
}

TEST(HtmlToText, ARichFragmentLosesScriptsLayoutAndDeadLinks) {
    // The named link has no href and goes together with its text, as do script, comment and quote.
    // The article tag begins with the same letter as a link but must be left alone.
    expectTexts({
        {TextUtil::fixText(" <SCRIPT>if (a<b) x()</SCRIPT><!-- c --><div id=1><p>a</p><a name=t>dead</a></div>"
                           "<a href=b>b</a><blockquote>q</blockquote>"),
         "a\n<a href=b>b</a>"},
        {TextUtil::fixText("<article>a</article> b"), "<article>a</article> b"},
    });
}

}  // namespace
