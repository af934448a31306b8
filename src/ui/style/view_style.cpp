#include "toolkit/view/view.h"
#include "ui/style/style_words.h"

namespace {

const QString styleKey = QStringLiteral("KelbViewCss");
constexpr auto imageKey = "KelbViewImg";
constexpr double aboveAllSiblings = 999999;

struct KeptStyle : Counted {
    explicit KeptStyle(const Style& style) : style(style) {}

    const Style style;
};

void applyWord(View& view, const QString& word) {
    if (word.startsWith(u'#')) return view.setBackground(StyleWords::color(word));
    if (StyleWords::apply(view, word)) return;
    if (word.startsWith(u"top")) return view.setZPosition(aboveAllSiblings);
    if (word.startsWith(u"mask")) return view.setClips(true);
    if (word.contains(u".png")) return view.setContents(Image::named(word));
    view.setBackground(StyleWords::color(word));
}

}  // namespace

void View::setCss(const Style& style) {
    setValue(styleKey, make<KeptStyle>(style));
    setCssa(style.tokens);
}

void View::setCssa(const Style::Tokens& tokens) {
    using Kind = Style::Token::Kind;
    for (const Style::Token& token : tokens) {
        switch (token.kind) {
            case Kind::Text: applyWord(*this, token.text); break;
            case Kind::Color: setBackground(token.color); break;
            case Kind::Number: setCornerRadius(std::trunc(token.number)); break;
            case Kind::Border: setBorder(token.number, token.color); break;
        }
    }
}

Style View::css() const {
    const auto kept = value(styleKey).object<KeptStyle>();
    return kept ? kept->style : Style();
}

void View::setImg(const QString& name) {
    setValue(imageKey, name);
    setContents(Image::named(name));
}

QString View::img() const {
    return value(imageKey).json().toText();
}

void View::border(double width, QColor color, double radius) {
    setBorder(width, color);
    if (radius <= 0) return;
    setCornerRadius(radius);
    setClips(true);
}

void View::setLastSubviewY(double y) {
    setValue("KelbViewLastSubviewY", y);
}

double View::pinHeight() const {
    return value("KelbViewPinHeight").json().toFloat();
}
