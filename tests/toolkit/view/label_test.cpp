#include "toolkit/text/label.h"

#include "tests/support/ink.h"
#include "tests/support/platform_test.h"
#include "toolkit/text/rich_text.h"

namespace {

const QStringList phrases{
    "Waterproof running jacket with hood, for women", "Wasserdichte Übergangsjacke mit Kapuze für Damen",
    "Водонепроницаемая куртка для бега с капюшоном",  "フード付き防水ランニングジャケット、レディース",
    "سترة جري مقاومة للماء بسعر $12.99 فقط للنساء",
};

Ref<Label> labelWith(const RichText& text, QSizeF size, int lines = 1, Font font = Font(14)) {
    const auto label = make<Label>(QRectF({}, size));
    label->setRichText(text);
    label->setFont(font);
    label->setLines(lines);
    return label;
}

using Labels = PlatformTest;

TEST_F(Labels, AFittedOneIsNeverCutOffEvenWhenItsSizeIsTruncated) {
    for (const QString& text : phrases)
        for (const Font font : {Font(11), Font(12.5), Font::bold(17)})
            for (const int lines : {1, 0}) {
                SCOPED_TRACE(qPrintable(text));
                const auto label = labelWith(RichText(text), {131, 5}, lines, font);
                label->sizeToFit();
                // Without a line limit the text wraps in the given 131; a single line grows as
                // wide as it needs.
                EXPECT_EQ(label->width() > 131, lines == 1);
                EXPECT_FALSE(label->isCutOff());
                // Rounding down takes off less than one point, and a further half is forgiven too,
                // so truncating a size does not cost a word. Three points more are no longer
                // forgiven.
                label->setSize({std::floor(label->width()) - 0.5, std::floor(label->height())});
                EXPECT_FALSE(label->isCutOff());
                label->setSize(label->size() - QSizeF(3, 3));
                EXPECT_TRUE(label->isCutOff());
            }
}

TEST_F(Labels, WhatIsDrawnFillsWhatWasMeasured) {
    for (const QString& text : phrases)
        for (const double lineHeight : {1.0, 1.5}) {
            SCOPED_TRACE(qPrintable(text));
            const auto label = labelWith(RichText(text), {120, 200}, 0);
            label->setLineHeight(lineHeight);
            const QRectF measured = label->textRect();
            const QRectF ink = inkRect(label->picture(2));
            EXPECT_EQ(measured.size(), textSize(text, Font(14), {120, 0}, lineHeight));
            EXPECT_NEAR(ink.top(), measured.top(), 7 * lineHeight);
            EXPECT_NEAR(ink.bottom(), measured.bottom(), 7 * lineHeight);
            EXPECT_NEAR(ink.width(), measured.width(), 5);
        }
}

TEST_F(Labels, OneLineIsEquallyHighInEveryScript) {
    for (const QString& text : phrases) EXPECT_DOUBLE_EQ(textSize(text, Font(15)).height(), 18) << qPrintable(text);
}

TEST_F(Labels, AMeasureHoldsWholeLinesAndAtLeastOne) {
    // Lines are 12 high: 35 holds two, 36 exactly three, and 3 still gives one.
    const auto heightIn = [](double box) { return textSize(phrases[0], Font(10), {40, box}).height(); };
    EXPECT_DOUBLE_EQ(heightIn(35), 24);
    EXPECT_DOUBLE_EQ(heightIn(36), 36);
    EXPECT_DOUBLE_EQ(heightIn(3), 12);
    // The carriage return and line feed are a single break and the blank line counts, so three
    // lines of 12 give 36.
    EXPECT_DOUBLE_EQ(textSize("a\r\n\nb", Font(10)).height(), 36);
    EXPECT_EQ(textSize("", Font(10)), QSizeF(0, 0));
    EXPECT_EQ(textSize("hidden", Font(0)), QSizeF(0, 0));
}

TEST_F(Labels, LinesBreakAtWordsAndInsideOnlyThoseThatAreTooWide) {
    const double word = textSize("wwww", Font(10)).width();
    // The width is that of the longest line without the space at which it broke.
    EXPECT_EQ(textSize("wwww wwww", Font(10), {word * 1.8, 0}), QSizeF(word, 24));
    // Eight letters without a space are twice as wide as the word, so they are split inside into
    // two lines.
    EXPECT_DOUBLE_EQ(textSize("wwwwwwww", Font(10), {word * 1.1, 0}).height(), 24);
}

TEST_F(Labels, FractionsOfAFontSizeCount) {
    const auto widthAt = [](double size) { return textSize(phrases[0], Font(size)).width(); };
    EXPECT_NEAR(widthAt(12.5), (widthAt(12) + widthAt(13)) / 2, 1.5);
}

TEST_F(Labels, ACutLineUsesItsWidthAndStaysInside) {
    for (const QString& text : phrases) {
        const auto label = labelWith(RichText(text), {150, 20});
        EXPECT_TRUE(label->isCutOff());
        EXPECT_GT(inkRect(label->picture(2)).width(), 130) << qPrintable(text);
        EXPECT_LE(textSize(text, Font(14), {150, 20}).height(), 20);
    }
}

TEST_F(Labels, NaturalAlignmentFollowsTheApp) {
    const auto inkOf = [] { return inkRect(labelWith(RichText("Sale"), {200, 20})->picture(2)); };
    EXPECT_LT(inkOf().left(), 3);
    View::setDefaultDirection(Direction::RightToLeft);
    EXPECT_GT(inkOf().right(), 197);
}

TEST_F(Labels, AmountsKeepTheirOrderInArabic) {
    View::setDefaultDirection(Direction::RightToLeft);
    // Here left and right tell where the pieces stand on the screen, not their order in the
    // string: the first word goes to the right, but the price after it still reads from left to
    // right.
    const struct {
        QString text, left, right;
    } cases[] = {{"السعر $12.99", "$", "12.99"},  {"خصم -20% اليوم", "-", "20"},
                 {"خصم 20%", "20", "%"},          {"-20%", "-", "20"},
                 {"السعر $12.99", "99", "السعر"}, {"Nova غطاء", "غطاء", "Nova"}};
    for (const auto& [text, left, right] : cases) {
        RichText marked(text);
        marked.addStyle({int(text.indexOf(left)), int(left.size())}, {.color = Qt::red});
        marked.addStyle({int(text.indexOf(right)), int(right.size())}, {.color = Qt::blue});
        const Image picture = labelWith(marked, {300, 40}, 1, Font::bold(24))->picture(2);
        // Without red ink the comparison below could hold by accident.
        ASSERT_FALSE(inkRect(picture, Qt::red).isEmpty());
        EXPECT_LE(inkRect(picture, Qt::red).right(), inkRect(picture, Qt::blue).left() + 1) << qPrintable(text);
    }
}

TEST_F(Labels, RunsBringTheirFontsPicturesAndLinks) {
    RichText text("Only ");
    text.appendPicture(Image::filled(Qt::green, {20, 10}))
        .append(" now", {.font = Font(20), .color = Qt::red, .link = "L"});
    const auto label = labelWith(text, {200, 40}, 1, Font(10));
    const Image picture = label->picture(2);

    // The largest font sets the line, 20 × 1.2 = 24. The picture is scaled to the 12 of the
    // label's own font, so its 20 × 10 becomes 24 × 12.
    EXPECT_DOUBLE_EQ(label->textRect().height(), 24);
    const QRectF green = inkRect(picture, Qt::green);
    EXPECT_NEAR(green.height(), 12, 1);
    EXPECT_NEAR(green.width(), 24, 1);
    EXPECT_GT(inkRect(picture, Qt::red).left(), green.right());
    EXPECT_EQ(label->linkAt(inkRect(picture, Qt::red).center()), "L");
    EXPECT_EQ(label->linkAt({5, 20}), "");

    // Setting plain text drops the runs even when the characters are the same.
    label->setText(label->text());
    EXPECT_TRUE(label->richText().runs().isEmpty());
}

TEST_F(Labels, StylesLieOverOneAnotherAndIgnoreWhatIsOutside) {
    RichText text("0123456789");
    // Ranges are a start and a length: 2 to 5 is red, 4 to the end is underlined, and the one from
    // -5 ends before the text and must not slide onto its start.
    text.addStyle({2, 4}, {.color = Qt::red}).addStyle({4, 99}, {.underline = true}).addStyle({-5, 2}, {.link = "x"});
    EXPECT_EQ(text.styleAt(0), TextStyle());
    EXPECT_EQ(text.styleAt(3), TextStyle{.color = Qt::red});
    EXPECT_EQ(text.styleAt(5), (TextStyle{.color = Qt::red, .underline = true}));
    EXPECT_EQ(text.styleAt(6), TextStyle{.underline = true});
}

TEST_F(Labels, IconsAreCountedAmongThePrivateCharactersThatTheFontHas) {
    // Gaps in the font's codes are skipped: 9 is still at offset 9, while 81 is at offset 86
    // because five codes before it have no glyph.
    for (const auto& [n, code] : {std::pair{9, 0xf009}, {81, 0xf056}, {178, 0xf0ca}, {234, 0xf106}})
        EXPECT_EQ(iconGlyph(n), QString(QChar(code)));
    EXPECT_EQ(iconGlyph(-1) + iconGlyph(9999), "");
}

}  // namespace
