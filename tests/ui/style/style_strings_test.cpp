/*
 * Builds views and labels, styles them through setCss with a string or a list of values, and
 * compares the resulting properties with the expected ones. Two fixture helpers make a fresh
 * object per call, so a property left over from one case cannot help the next. The larger tests
 * walk a table and put the style into the failure trace. The fitting test also covers the order of
 * words, since a label is measured with what was read before the fit word.
 */
#include "tests/support/view_test.h"
#include "toolkit/controls/html_label.h"

namespace {

class StyleStrings : public ViewTest {
protected:
    static Ref<View> styled(const Style& style) {
        const auto view = make<View>(QRectF(0, 0, 100, 40));
        // The odd starting tag shows whether a style wrote the tag: "red,hide" leaves 7, while
        // "0.5" must turn it into 0.
        view->setTag(7);
        view->setCss(style);
        return view;
    }

    static Ref<Label> label(const Style& style, const QString& text = "Free shipping") {
        const auto label = make<Label>(QRectF(10, 0, 200, 40));
        // The text goes in before the style because the fit words measure it while the style is
        // applied.
        label->setText(text);
        label->setCss(style);
        return label;
    }
};

// An invalid colour stands for no background, a transparent one is valid. The two do not compare
// equal, so the tables can tell them apart.
const QColor none, clear = Qt::transparent;

TEST_F(StyleStrings, AViewReadsItsWordsInAnyOrder) {
    // Values left out of a row fall back to an untouched view. A later colour word replaces an
    // earlier one even if it is unreadable: "red," ends transparent and "red,#black" ends invalid.
    // The space in "red, hide" keeps the word from hiding the view, so alpha stays 1 and the red
    // is lost.
    const struct {
        const char* style;
        QColor background;
        int tag = 7;
        double radius = 0;
        bool clips = false;
        double alpha = 1;
    } cases[] = {
        {"4,#f3f3f3", QColor(0xf3f3f3), 7, 4, true},
        {"white,-3", Qt::white, -3},
        {"0.5", none, 0},
        {" 2.7px", none, 7, 2, true},
        {"white,red", Qt::red},
        {"red,#black", none},
        {"red,", clear},
        {"Black", clear},
        {"red,hide", Qt::red, 7, 0, false, 0},
        {"red, hide", clear},
        {"mask,top", none, 7, 0, true},
    };
    for (const auto& [style, background, tag, radius, clips, alpha] : cases) {
        SCOPED_TRACE(style);
        const auto view = styled(style);
        EXPECT_EQ(view->background(), background);
        EXPECT_EQ(view->tag(), tag);
        EXPECT_EQ(view->cornerRadius(), radius);
        EXPECT_EQ(view->clips(), clips);
        EXPECT_EQ(view->alpha(), alpha);
    }
    EXPECT_GT(styled("top")->zPosition(), 999);
    EXPECT_EQ(styled("4,player.png")->contents().size(), QSizeF(33, 33));
}

TEST_F(StyleStrings, ABorderNeedsExactlyTwoParts) {
    // The borders with one and with three parts are skipped, so the first one survives although
    // both others name a colour.
    const auto view = styled("{#eeeeee:0.5},{#ff0000},{#ff0000:2:3}");
    EXPECT_EQ(view->borderWidth(), 0.5);
    EXPECT_EQ(view->borderColor(), QColor(0xeeeeee));
    // An unreadable colour does not cancel the border: the width becomes 2, and the earlier colour
    // gives way to an invalid one.
    view->setCss("{#black:2}");
    EXPECT_EQ(view->borderWidth(), 2);
    EXPECT_FALSE(view->borderColor().isValid());
}

TEST_F(StyleStrings, ANumberInAListIsARadiusForAViewButReadsAsAWordForALabel) {
    const auto view = styled({QColor(Qt::red), Style::Border{Qt::blue, 2}, -3});
    EXPECT_EQ(view->background(), Qt::red);
    EXPECT_EQ(view->borderColor(), Qt::blue);
    // As a list item -3 is a radius here, whereas in the string "white,-3" it is a tag.
    EXPECT_EQ(view->cornerRadius(), -3);
    EXPECT_EQ(view->tag(), 7);
    EXPECT_EQ(view->css().tokens.size(), 3);
    EXPECT_EQ(label({12, "red", -3})->tag(), -3);
}

TEST_F(StyleStrings, ForALabelThePositionDecides) {
    // Font, text colour and background are read by place. "white,-3" therefore gives a font of
    // size 0 and a transparent colour. In third place a hex colour or a colour value becomes the
    // background, but the word white does not.
    const struct {
        Style style;
        Font font;
        QColor color;
        QColor background = none;
        Alignment alignment = Alignment::Natural;
    } cases[] = {
        {"14.5", Font(14), Qt::black},
        {"b14,#black", Font::bold(14), Qt::black},
        {"9,white,#3bc6a5,right", Font(9), Qt::white, QColor(0x3bc6a5), Alignment::Right},
        {"14,#FF9100,white,center", Font(14), QColor(0xff9100), none, Alignment::Center},
        {"14,red,centered,#ffffff,", Font(14), Qt::red},
        {"white,-3", Font(0), clear},
        {{"b12,center", QColor(Qt::red), QColor(Qt::blue), QColor(Qt::green)}, Font::bold(12), Qt::red, Qt::blue},
    };
    for (const auto& [style, font, color, background, alignment] : cases) {
        SCOPED_TRACE(qPrintable(style.tokens.first().text));
        const auto styled = label(style);
        EXPECT_EQ(styled->font(), font);
        EXPECT_EQ(styled->color(), color);
        EXPECT_EQ(styled->background(), background);
        EXPECT_EQ(styled->alignment(), alignment);
        // Even the -3 of "white,-3" leaves the tag alone, because the second place is read as the
        // text colour.
        EXPECT_EQ(styled->tag(), 0);
    }
}

TEST_F(StyleStrings, FittingMeasuresWithWhatCameBefore) {
    const QSizeF text = textSize("Free shipping", Font(14));
    EXPECT_EQ(label("14,black,lh1.5,line0,fit")->size(), text);
    EXPECT_EQ(label("14,black,fitWidth3")->size(), QSizeF(text.width() + 3, 40));
    EXPECT_EQ(label("14,black,fitHeight5")->size(), QSizeF(200, text.height() + 5));
    // The left inset moves x from 10 to 25 and takes the same 15 from the width, so the right edge
    // stays at 210. The HTML fit leaves a plain label's height at 40.
    EXPECT_EQ(label("14,black,left15,htmlFitHeight")->frame(), QRectF(25, 0, 185, 40));

    const QString sentence = QString("Free shipping ").repeated(8);
    // With two lines allowed before the fit, the long sentence gets two line heights. In the
    // reverse order the fit still counts one line.
    EXPECT_DOUBLE_EQ(label("14,black,line2,fitHeight", sentence)->height(), 2 * text.height());
    EXPECT_DOUBLE_EQ(label("14,black,fitHeight,line2", sentence)->height(), text.height());
}

TEST_F(StyleStrings, AStruckPriceIsPlainAgainWithItsNextText) {
    const auto price = label("12,#CCCCCC,fitWidth,hori", "$9.99");
    EXPECT_EQ(price->richText().styleAt(4).strikeThrough, true);
    // Formatting a new text must drop the strike, or the new price would look cancelled too.
    price->text("$%.2f", 5.0);
    EXPECT_EQ(price->richText(), RichText("$5.00"));
    EXPECT_EQ(label("12,blue,underline")->richText().styleAt(0).underline, true);
}

TEST_F(StyleStrings, AnHtmlLabelTakesLineHeightAndLinkLook) {
    const QString html = "<a href='x'>One</a><br>two<br>three";
    const auto text = make<HtmlLabel>(QRectF(0, 0, 200, 0));
    text->setHtml(html);
    text->setLinkCss(14, Qt::red);
    text->setCss("14,black,line0,lh1.5,htmlFitHeight20,-13");
    EXPECT_DOUBLE_EQ(text->height(), HtmlLabel::sizeThatFitsHTMLString(html, Font(14), 1.5, 200) + 20);
    // The first character belongs to the link, so the link colour has to win over the black of the
    // style.
    EXPECT_EQ(text->richText().styleAt(0).color, Qt::red);
    EXPECT_EQ(text->tag(), -13);
}

}  // namespace
