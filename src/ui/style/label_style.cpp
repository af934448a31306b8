/*
 * Dresses a label from a list of style tokens whose places matter: the first is the font, the
 * second the text colour, the third the background if it is a colour, and whatever follows is an
 * option. setCssa() applies them in order. A word is tried against the label's alignments, then
 * the words shared with other views, then the label's own, and last those of an HtmlLabel. Options
 * that measure or rebuild the text use what the label holds at that moment, so the text must be
 * set before the style.
 */
#include "toolkit/controls/html_label.h"
#include "ui/style/style_words.h"

namespace {

using Token = Style::Token;
using Kind = Token::Kind;

enum Position { fontPosition, colorPosition, backgroundPosition };

// A word that begins with a keyword and may go on with a number, as "fitWidth20" does.
class Option {
public:
    explicit Option(const QString& word) : word_(word) {}

    // Notes the keyword's length even when the answer is no, so number() must follow the question
    // it belongs to. For "fitWidth20", asking for "fitWidth" sets 8 and number() then reads 20.
    bool is(QStringView keyword) {
        keywordLength_ = keyword.size();
        return word_.startsWith(keyword);
    }
    // After the keyword that was asked for last.
    int number() const { return StyleWords::intIn(word_, keywordLength_); }
    double fraction() const { return StyleWords::floatIn(word_, keywordLength_); }

private:
    // A reference, so the word must outlive the Option and its copies.
    const QString& word_;
    qsizetype keywordLength_ = 0;
};

void applyFont(Label& label, const Token& token) {
    if (token.kind == Kind::Number) return label.setFont(Font(std::trunc(token.number)));
    if (token.kind != Kind::Text) return;
    Option font(token.text);
    // "b14" gives bold 14 and "14" plain 14.
    label.setFont(font.is(u"b") ? Font::bold(font.number()) : Font(StyleWords::intIn(token.text)));
}

// A colour's name without "#" does not count here, so "white" in third place is taken as an
// option, while in second place it is a text colour.
bool isColorValue(const Token& token) {
    return token.kind == Kind::Color || token.text.startsWith(u'#');
}

QColor colorOf(const Token& token) {
    return token.kind == Kind::Color ? token.color : StyleWords::color(token.text);
}

void applyFit(Label& label, Option option) {
    // The number is the total extra width: 20 is halved to 10, which fitWidth() adds on both
    // sides.
    if (option.is(u"fitWidth"))
        label.fitWidth(option.number() / 2.0);
    else if (option.is(u"fitHeight"))
        label.setHeight(label.sizeThatFits(label.size()).height() + option.number());
    else
        label.sizeToFit();
}

void applyHtmlOption(HtmlLabel& label, Option option) {
    if (option.is(u"lh")) {
        label.setLineHeight(option.fraction());
    } else if (option.is(u"htmlFitHeight")) {
        // The height must be fitted first, as the number is added to the result.
        label.fitHtmlHeight();
        label.setHeight(label.height() + option.number());
    }
}

// Whole words are compared before beginnings, and a word that nothing recognises is passed over
// silently.
void applyWord(Label& label, const QString& word) {
    if (word == u"right") return label.setAlignment(Alignment::Right);
    if (word == u"center") return label.setAlignment(Alignment::Center);
    if (StyleWords::apply(label, word)) return;

    Option option(word);
    if (option.is(u"line")) return label.setLines(option.number());
    // Moves the left edge and leaves the right one: "left10" turns a label from 0 to 100 into one
    // from 10 to 100.
    if (option.is(u"left")) return label.setFrame(label.frame().adjusted(option.number(), 0, 0, 0));
    if (option.is(u"fit")) return applyFit(label, option);
    if (option.is(u"hori")) return label.setRichText(RichText(label.text(), {.strikeThrough = true}));
    if (option.is(u"underline")) return label.setRichText(RichText(label.text(), {.underline = true}));
    if (option.is(u"interaction")) return label.setUserInteraction(true);
    if (auto* html = dynamic_cast<HtmlLabel*>(&label)) applyHtmlOption(*html, option);
}

void applyOption(Label& label, const Token& token) {
    switch (token.kind) {
        case Kind::Text: return applyWord(label, token.text);
        case Kind::Number: return StyleWords::applyNumber(label, int(token.number));
        case Kind::Border: return label.setBorder(token.number, token.color);
        // Past the third place a bare colour has no meaning.
        case Kind::Color: return;
    }
}

}  // namespace

void Label::setCss(const Style& style) {
    setCssa(style.tokens);
}

// The second token is taken as a colour whatever it holds, while a third that is no colour falls
// through to the options.
void Label::setCssa(const Style::Tokens& tokens) {
    for (qsizetype position = 0; position < tokens.size(); ++position) {
        const Token& token = tokens[position];
        if (position == fontPosition)
            applyFont(*this, token);
        else if (position == colorPosition)
            setColor(colorOf(token));
        else if (position == backgroundPosition && isColorValue(token))
            setBackground(colorOf(token));
        else
            applyOption(*this, token);
    }
}

void Label::setLinkCss(int fontSize, QColor link, QColor pressedLink) {
    auto* html = dynamic_cast<HtmlLabel*>(this);
    if (!html) return;
    const auto linkStyle = [fontSize](QColor color) {
        return TextStyle{.font = Font(fontSize), .color = color, .underline = true};
    };
    html->setLinkStyle(linkStyle(link));
    // Without a valid colour the label's pressed style is left as it was.
    if (pressedLink.isValid()) html->setPressedLinkStyle(linkStyle(pressedLink));
}
