/*
 * Checks how markup becomes styled text in a label, and how form fields take keys, endings and
 * captions. The markup tests begin with the parser alone and go on to a label that is drawn,
 * touched and measured. Where the look matters, parts get colours of their own and the test
 * searches the drawn picture for ink of that colour, so it needs no knowledge of the layout.
 */
#include "tests/support/ink.h"
#include "tests/support/view_test.h"
#include "toolkit/controls/completing_field.h"
#include "toolkit/controls/floating_caption.h"
#include "toolkit/controls/floating_field.h"
#include "toolkit/controls/floating_text_view.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/html_text.h"
#include "toolkit/controls/keypad.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/touch/touches.h"

namespace {

using HtmlLabels = ViewTest;
using FormControls = ViewTest;

TEST_F(HtmlLabels, TheyShowTheTextOfAnyMarkup) {
    // Paragraphs are parted by one line break, and neither the space between them nor an empty one
    // adds anything. A < opens a tag only before a letter or slash and if a > follows, so "a<b" at
    // the end stays text. A quoted > does not end the tag, but after a quote that is not closed it
    // does.
    const std::pair<QString, QString> cases[] = {
        {"Tom & Jerry &amp; &lt;b&gt; &#8364;", "Tom & Jerry & <b> €"},
        {"a<br>b<BR/>c\nd", "a\nb\nc\nd"},
        {"<p>one</p> <p>two</p>three<p></p>", "one\ntwo\nthree"},
        {"<div class=x>kept</div><img src='http://x/a>b.png'>", "kept"},
        {"a<script>if (a<b) x('</b>')</SCRIPT>b<style>p{}</style><!-- <b> -->c", "abc"},
        {"size < 5 <3 and a<b", "size < 5 <3 and a<b"},
        {"</b>open<b><a href=\"x>end", "openend"},
    };
    for (const auto& [html, text] : cases) EXPECT_EQ(richTextFromHtml(html).text(), text);
}

TEST_F(HtmlLabels, TagsNestAndAttributesNeedNoQuotes) {
    // The shown text is "abcd": b has the colour and size of the font around it plus its own bold,
    // c is underlined only, and d is plain again.
    const RichText text = richTextFromHtml("<font color=#ff0000 size='20'>a<b>b</b></font><u>c</u>d");
    EXPECT_EQ(text.styleAt(1), (TextStyle{.font = Font(20), .face = Font::Face::Bold, .color = Qt::red}));
    EXPECT_EQ(text.styleAt(2), TextStyle{.underline = true});
    EXPECT_EQ(text.styleAt(3), TextStyle());
}

// Green marks a link at rest and red one held down, so the picture is taken between press and
// release. The tap at x 5 falls on the plain word "Look", which the label must leave to the row.
TEST_F(HtmlLabels, ALinkTellsItsTargetAsWrittenAndTheRowHearsOnlyTheOtherTaps) {
    QStringList heard;
    const auto row = app.show(make<View>(QRectF(0, 0, 375, 40)));
    row->onTap([&] { heard << "row"; });
    const auto label = row->addSubview(make<HtmlLabel>(row->bounds()));
    label->onLink = [&](Label&, const QString& target) { heard << target; };
    label->setLinkStyle({.color = Qt::green});
    label->setPressedLinkStyle({.color = Qt::red});
    // The second text has no tag at all, so its address becomes a link only through this.
    label->setFindsLinks(true);

    for (const char* html : {"Look at <a href=CATE123>new <b>shoes</b></a>", "Look at www.shop.example/a"}) {
        label->setHtml(html);
        const QRectF link = inkRect(label->picture(2), Qt::green);
        Touches::press(link.center());
        EXPECT_NEAR(inkRect(label->picture(2), Qt::red).width(), link.width(), 1);
        Touches::release(link.center());
        EXPECT_EQ(inkRect(label->picture(2), Qt::green), link);
        app.tapAt({5, 20});
    }
    EXPECT_EQ(heard, (QStringList{"CATE123", "row", "www.shop.example/a", "row"}));
}

TEST_F(HtmlLabels, ARowAsHighAsMeasuredShowsAllAndNoMore) {
    const QString html =
        "<p>Très <b>bonne qualité</b>, see http://shop.example/a/long/address/of/a/page</p>"
        "<font size=22>LARGE</font> and مقاس ممتاز with <a href=x>a link</a>";
    // Measured before any label exists, as a list does for its rows. The label must fill this
    // height exactly even after it has found the bare address and draws links at size 12, or the
    // row would cut text off or leave a gap.
    const double height = HtmlLabel::sizeThatFitsHTMLString15WithURL(html, Font(16), {150, 10});
    const auto label = make<HtmlLabel>(QRectF(0, 0, 150, height));
    label->setFont(Font(16));
    label->setLines(0);
    label->setLineHeight(1.5);
    label->setHtml(html);
    EXPECT_EQ(label->sizeThatFits({150, 10}), HtmlLabel::measure(html, Font(16), 150, 1.5));

    label->setFindsLinks(true);
    label->setLinkStyle({.font = Font(12)});
    EXPECT_FALSE(label->isCutOff());
    EXPECT_DOUBLE_EQ(label->textRect().height(), height);
}

TEST_F(HtmlLabels, TheFontShrinksOnlyAsFarAsNeeded) {
    const auto sizeFor = [](const QString& html) {
        const auto label = make<HtmlLabel>(QRectF(0, 0, 120, 20));
        label->setFont(Font(16));
        label->setHtml(html);
        label->MDAutoFontSize();
        // 7 is the smallest size. Text may be cut off there and at no larger size, and a label
        // that reached 7 must have needed it, as the 90 letters do.
        EXPECT_EQ(label->isCutOff(), label->font().size() == 7);
        return label->font().size();
    };
    EXPECT_EQ(sizeFor("<a href=edit>Anna</a>"), 16);
    EXPECT_EQ(sizeFor("محمد علي"), 16);
    EXPECT_THAT(sizeFor("anna.berg@mail.example"), testing::AllOf(testing::Gt(7), testing::Lt(16)));
    EXPECT_EQ(sizeFor(QString(90, 'w')), 7);
}

TEST_F(FormControls, TheKeypadTypesThroughTheFilterAndItsFunctionKeyEndsEditing) {
    const auto field = app.show(make<TextField>(QRectF(0, 50, 200, 40)));
    const auto keypad = make<Keypad>(Keypad::Keys::WithDecimalPoint);
    keypad->setFunctionTitle("Done");
    QString confirmed;
    keypad->onFunction = [&](TextInput& input) { confirmed = input.text(); };
    field->setInputView(keypad);
    // Refuses the 7, so the keys give 1, then "1.", "1.0", "1." after the deletion and "1.5". The
    // deletion passes because its replacement text is not "7".
    field->shouldChange = [](TextRange, const QString& text) { return text != "7"; };

    app.tap(field);
    EXPECT_EQ(Keyboard::frame().height(), keypad->height());
    for (const char* key : {"Keypad1", "Keypad7", "Keypad.", "Keypad0", "KeypadDelete", "Keypad5", "Done"})
        app.tap(key);
    EXPECT_EQ(confirmed, "1.5");
    EXPECT_FALSE(field->isEditing());
    EXPECT_FALSE(Keyboard::isShowing());
}

// The ending is an offer until editing is confirmed: text() is still "a@" before Return. Leaving
// the field accepts it too, while "c@x" gets no offer and stays as typed.
TEST_F(FormControls, ReturnOrLeavingTakesTheEnding) {
    struct Source : Counted, CompletionSource {
        QString completion(CompletingField&, const QString& typed, bool) override {
            return typed.endsWith('@') ? "mail.example" : "";
        }
    };
    const auto source = make<Source>();
    const auto field = app.show(make<CompletingField>(QRectF(0, 50, 300, 40)));
    field->setSource(source);
    QString sent;
    field->onReturn = field->onEnd = [&](TextInput& input) { sent = input.text(); };

    app.type(field, "a@");
    EXPECT_EQ(field->text(), "a@");
    app.pressReturn();
    EXPECT_EQ(sent, "a@mail.example");

    for (const auto& [typed, taken] : {std::pair{"b@", "b@mail.example"}, {"c@x", "c@x"}}) {
        field->setText("");
        app.type(field, typed);
        field->blur();
        EXPECT_EQ(sent, taken);
    }
}

// The caption is green and the text red. An empty field shows no green; with text, the green must
// end above the red, and the accents of "Łódź" make the letters reach high.
TEST_F(FormControls, ThePlaceholderBecomesACaptionAboveTheText) {
    const auto check = [&](const auto& field) {
        field->setPlaceholder("City");
        field->setColor(Qt::red);
        field->caption()->idleColor = Qt::green;
        EXPECT_TRUE(inkRect(field->picture(2), Qt::green).isEmpty());
        field->setText("Łódź");
        const QRectF caption = inkRect(field->picture(2), Qt::green);
        EXPECT_FALSE(caption.isEmpty());
        EXPECT_LE(caption.bottom(), inkRect(field->picture(2), Qt::red).top());
    };
    check(make<FloatingField>(QRectF(0, 0, 200, 40)));
    check(make<FloatingTextView>(QRectF(0, 0, 200, 80)));
}

}  // namespace
