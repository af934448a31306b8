/*
 * Checks how the HTML of a description is split into an ordered list of text, picture, film and
 * table pieces. The helper outline() flattens such a list into one string, so that a single
 * comparison covers kind, content and order. TTHtml has to give exact pieces and to cope with very
 * long and cut-off input, while HTMLRender::parseToDoms is held to its own, simpler rules for
 * lines and pictures.
 */
#include "routing/web/tt_html.h"

#include "tests/support/platform_test.h"

namespace {

using DescriptionSplit = PlatformTest;

// The pieces joined by "|"; of a table only its rows.
QString outline(const QList<TTDom>& doms) {
    QStringList parts;
    // A piece is a std::variant, so no more than one of the four branches adds a part for it.
    for (const TTDom& dom : doms) {
        if (const auto* text = std::get_if<TTText>(&dom)) parts << text->text;
        if (const auto* picture = std::get_if<TTImg>(&dom)) parts << "img " + picture->url;
        if (const auto* film = std::get_if<TTFlash>(&dom)) parts << "film " + film->url;
        // Takes what follows the first bordered table tag and drops a fixed 22 characters of
        // closing text, so a change to the wrapper in srcTableHTML shows up as a failing table
        // case.
        if (const auto* table = std::get_if<TTTable>(&dom))
            parts << "table " + table->srcTableHTML.section("<table border=1>", 1).chopped(22);
    }
    return parts.join('|');
}

TEST_F(DescriptionSplit, PiecesComeInTheirOrder) {
    // A run of breaks gives one newline, and a capital BR gives none, hence "fourfive". A picture
    // without src and a table without cells yield no piece, but a table that is never closed does.
    const std::pair<QString, QString> cases[] = {
        {"", ""},
        {"<div><p>One<br>two<br/>three<br />four<BR>five</p></div>", "One\ntwo\nthree\nfourfive"},
        {"a<br><br><br><br>   b &amp; c", "a\nb & c"},
        {R"(<img src="1.jpg">A<iframe src="/embed/x"></iframe>B<img alt="none">)", "img 1.jpg|A|film /embed/x|B"},
        {R"(<a href="x"> </a>See <a href="y">this</a>now)", "See <a href=\"y\">this</a>\nnow"},
        {R"(<strong><img src="1.jpg">Bold</strong>)", "img 1.jpg|Bold"},
        {"<strong>  Wide      gaps</strong>", "<strong> Wide gaps</strong>"},
        {"A<table><tr><td>50%1</td></tr></table>B<table> </table>C", "A|table <tr><td>50%1</td></tr>|B|C"},
        {"<table><td><table><td>in</table>out</table>end", "table <td><table><td>in</table>out|end"},
        {R"(A<table><td><img src="1.jpg">)", R"(A|table <td><img src="1.jpg">)"},
    };
    for (const auto& [html, pieces] : cases) EXPECT_EQ(outline(TTHtml(html).getDoms()), pieces) << qPrintable(html);
}

TEST_F(DescriptionSplit, AVeryLongDescriptionLosesNothingAndEveryCutOfOneIsSplit) {
    const QString part = R"(<p class="a">Text <a href='x'>link</a></p><img src="1.jpg"><table><td>1</td></table>)";
    // Each copy gives a text, a picture and a table, and the table keeps its text apart from the
    // next copy's: 3 * 1000 pieces.
    EXPECT_EQ(TTHtml(part.repeated(1000)).getDoms().size(), 3000);
    // Starting at "link" leaves the word Text whole in each prefix, while the cuts fall within
    // tags, attributes and the open table.
    for (int length = part.indexOf("link"); length < part.size(); ++length)
        EXPECT_TRUE(outline(TTHtml(part.left(length)).getDoms()).startsWith("Text")) << length;
}

TEST_F(DescriptionSplit, TheSimpleSplitMakesLinesAndKeepsPicturesWithoutAnAddress) {
    // Here a line gets four spaces in front and an empty line is dropped. The picture has no src
    // but stays, with nothing after "img ".
    EXPECT_EQ(outline(HTMLRender::parseToDoms("<b>One</b>\n\n two<img alt='x'><iframe src='f'>")),
              "    One|    two|img |film f");
}

}  // namespace
