/*
 * Shows a text in a view and handles taps on its links. The content and its attributes live in
 * Text, along with a layout cached for one size; changes that affect the layout go through
 * Text::set(), which drops it and asks for a redraw. Drawing, measuring the shown text and finding
 * links all call layoutIn(), which builds the layout again when needed. The touch methods carry
 * the pressed link's target from finger down to finger up.
 */
#include "toolkit/text/label.h"

#include "toolkit/pictures/picture_player.h"
#include "toolkit/text/text_layout.h"
#include "toolkit/touch/touch.h"
#include "toolkit/view/view_state.h"

namespace {

// Screens truncate a measured height to whole points; the last line must not get lost by that.
constexpr double heightLeeway = 0.99;
// Arabic letters reach this far beyond their line, in parts of the font's size.
constexpr double overshoot = 0.3;

}  // namespace

struct Label::Text {
    TextBox box(QSizeF size) const { return {size, lines, lineHeight, alignment == Alignment::Justified}; }

    // The reference holds until the next call with another size or the next change through set().
    const TextLayout& layoutIn(QSizeF size) {
        if (!layout || size != layoutSize) {
            // A side of 0 would mean no limit, so an empty width becomes 0.01, while a single line
            // is given no limit of height on purpose. Several lines that measure 60.4 and were cut
            // to 60 get 60.99 and keep the last one.
            const QSizeF room(std::max(size.width(), 0.01),
                              lines == 1 ? 0 : std::max(size.height(), 0.0) + heightLeeway);
            layout.emplace(content, font, box(room));
            layoutSize = size;
        }
        return *layout;
    }

    template <class T>
    void set(Label& label, T& property, const T& value) {
        if (property == value) return;
        property = value;
        layout.reset();
        label.setNeedsDisplay();
    }

    int linkAt(const Label& label, QPointF point) {
        // Links live in runs, so a plain text needs no layout to answer.
        return content.runs().isEmpty() ? -1 : layoutIn(label.size()).linkAt(point, label.bounds(), alignment);
    }

    RichText content;
    Font font;
    int lines = 1;
    double lineHeight = 1;
    Alignment alignment = Alignment::Natural;

    std::optional<TextLayout> layout;
    QSizeF layoutSize;
    PicturePlayer player;
    // The target of the link on which the finger came down.
    QString pressedLink;
};

Label::Label(QRectF frame) : View(frame), text_(new Text) {
    setUserInteraction(false);
    // At the default size of 17 this is 5.1, rounded up to 6.
    state().drawMargin = std::ceil(text_->font.size() * overshoot);
}

Label::~Label() {
    // Deleted here because the header only declares Text.
    delete text_;
}

QString Label::text() const {
    return text_->content.text();
}

void Label::setText(const QString& text) {
    setRichText(RichText(text));
}

RichText Label::richText() const {
    return text_->content;
}

void Label::setRichText(const RichText& text) {
    text_->set(*this, text_->content, text);
}

Font Label::font() const {
    return text_->font;
}

void Label::setFont(const Font& font) {
    state().drawMargin = std::ceil(std::max(0.0, font.size()) * overshoot);
    text_->set(*this, text_->font, font);
}

QColor Label::color() const {
    return state().textColor();
}

void Label::setColor(QColor color) {
    // The layout is handed its colour when it draws, so it can stay as it is.
    state().setTextColor(color);
}

int Label::lines() const {
    return text_->lines;
}

void Label::setLines(int lines) {
    text_->set(*this, text_->lines, lines);
}

double Label::lineHeight() const {
    return text_->lineHeight;
}

void Label::setLineHeight(double multiple) {
    text_->set(*this, text_->lineHeight, multiple > 0 ? multiple : 1);
}

Alignment Label::alignment() const {
    return text_->alignment;
}

void Label::setAlignment(Alignment alignment) {
    text_->set(*this, text_->alignment, alignment);
}

QRectF Label::textRect() const {
    return text_->layoutIn(size()).rectIn(bounds(), text_->alignment);
}

bool Label::isCutOff() const {
    return text_->layoutIn(size()).isCutOff();
}

QSizeF Label::sizeThatFits(QSizeF size) const {
    // Measures with a layout of its own and leaves the cached one alone. The height is unlimited,
    // and for a single line the width is too.
    const double width = text_->lines == 1 ? 0 : size.width();
    return TextLayout(text_->content, text_->font, text_->box({width, 0})).size();
}

void Label::sizeToFit() {
    setSize(sizeThatFits(size()));
}

QString Label::shownText() const {
    return text();
}

QString Label::linkAt(QPointF point) const {
    return text_->content.styleAt(text_->linkAt(*this, point)).link;
}

bool Label::takesTap(QPointF point) const {
    return onLink && !linkAt(point).isEmpty();
}

void Label::touchesBegan(const Touch& touch) {
    const QPointF point = touch.location(this);
    if (!takesTap(point)) return View::touchesBegan(touch);
    text_->pressedLink = linkAt(point);
    linkPressed(text_->linkAt(*this, point));
}

void Label::touchesMoved(const Touch& touch) {
    if (text_->pressedLink.isEmpty()) return View::touchesMoved(touch);
    // The target is kept, so a finger that slides back and lifts on the link still opens it.
    if (linkAt(touch.location(this)) != text_->pressedLink) linkPressed(-1);
}

void Label::touchesEnded(const Touch& touch) {
    const QString target = std::exchange(text_->pressedLink, {});
    if (target.isEmpty()) return View::touchesEnded(touch);
    // onLink may drop the last other reference to this label.
    const Ref<Label> alive = this;
    const bool isStillOnIt = linkAt(touch.location(this)) == target;
    linkPressed(-1);
    if (isStillOnIt) onLink(*this, target);
}

void Label::touchesCancelled(const Touch& touch) {
    if (std::exchange(text_->pressedLink, {}).isEmpty()) return View::touchesCancelled(touch);
    linkPressed(-1);
}

void Label::draw(QPainter& painter) {
    drawText(painter, bounds());
}

void Label::drawText(QPainter& painter, QRectF rect) {
    if (text_->content.isEmpty() || rect.isEmpty()) return;
    Callback<int(const Image&)> frameOf;
    // Pictures sit in runs, so a plain text needs no callback for their frames.
    if (!text_->content.runs().isEmpty())
        frameOf = [this](const Image& picture) { return text_->player.frame(picture, *this); };
    // A rectangle of another size than the label's replaces the cached layout, and the next
    // linkAt() has to build it again.
    text_->layoutIn(rect.size()).draw(painter, rect, text_->alignment, state().shownTextColor(), frameOf);
}

void Label::didMoveToWindow() {
    View::didMoveToWindow();
    if (text_->player.stop()) setNeedsDisplay();
}
