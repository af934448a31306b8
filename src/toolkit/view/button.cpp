/*
 * Shows a title and a picture by the button's state and follows the finger through the touch
 * handlers. pressed_ says that a press is open, highlighted_ that the finger is still near;
 * endPress() clears both and tells whether there was a press to end. Each look stores only what
 * was set for it. shownFace() lays the looks over each other, and both measuring and drawing start
 * from its result.
 */
#include "toolkit/view/button.h"

#include <QPainter>

#include "toolkit/text/label.h"
#include "toolkit/text/text_layout.h"
#include "toolkit/touch/gestures.h"

namespace {

// How far a finger may slip off and still count as inside.
constexpr double slip = 30;
constexpr double imageGap = 4;
constexpr double disabledAlpha = 0.4;
const QColor pressedShade(0, 0, 0, 90);

void paintPicture(QPainter& painter, const Image& image, QRectF place, bool darkened) {
    image.paint(painter, place);
    if (darkened) image.tinted(pressedShade).paint(painter, place);
}

}  // namespace

Button::Button(QRectF frame) : View(frame) {}

QString Button::title(Look look) const {
    const QString& own = faces_[size_t(look)].title;
    return own.isEmpty() ? faces_[0].title : own;
}

void Button::setTitle(const QString& title, Look look) {
    changeFace(look).title = title;
}

void Button::setTitleColor(QColor color, Look look) {
    changeFace(look).titleColor = color;
}

void Button::setFont(const Font& font) {
    font_ = font;
    setNeedsDisplay();
}

Image Button::image(Look look) const {
    const Image& own = faces_[size_t(look)].image;
    return own ? own : faces_[0].image;
}

void Button::setImage(const Image& image, Look look) {
    changeFace(look).image = image;
}

void Button::setBackgroundImage(const Image& image, Look look) {
    changeFace(look).background = image;
}

void Button::setInsets(QMarginsF insets) {
    insets_ = insets;
    setNeedsDisplay();
}

void Button::setTint(QColor color) {
    tint_ = color;
    setNeedsDisplay();
}

void Button::setSelected(bool selected) {
    selected_ = selected;
    setNeedsDisplay();
}

void Button::setEnabled(bool enabled) {
    enabled_ = enabled;
    // A press under way ends silently: with pressed_ cleared, the later lift or cancel calls
    // neither the action nor a callback.
    if (!enabled) endPress();
    setNeedsDisplay();
}

void Button::onTap(Action action) {
    action_ = action;
    setUserInteraction(true);
    // A further call replaces just the action, as long as the recogniser still sits on a view.
    if (tap_ && tap_->view()) return;
    // It only tells the action which view was tapped; the button follows the finger itself.
    tap_ = addRecognizer(make<Tap>(Action()));
    tap_->setEnabled(false);
}

QSizeF Button::sizeThatFits(QSizeF size) const {
    const Face face = shownFace();
    const QSizeF text = textSize(face.title, font_);
    // The gap counts only between two things: a picture 20 wide and a text 50 wide make 74, either
    // alone just its own width.
    const double gap = face.image && !face.title.isEmpty() ? imageGap : 0;
    const QSizeF content(face.image.width() + gap + text.width(), std::max(face.image.height(), text.height()));
    return content.grownBy(insets_).expandedTo(face.background.size());
}

QString Button::shownText() const {
    return shownFace().title;
}

void Button::touchesBegan(const Touch& touch) {
    if (!enabled_) return;
    // The callback may drop the last reference to this button, so it is held until the handler
    // returns.
    const Ref<Button> alive = this;
    pressed_ = true;
    setHighlighted(true);
    onDown(*this);
}

void Button::touchesMoved(const Touch& touch) {
    // Only crossing the border is told, so moves that stay on one side of it cause no callback.
    if (!pressed_ || isNear(touch) == highlighted_) return;
    const Ref<Button> alive = this;
    setHighlighted(!highlighted_);
    (highlighted_ ? onDragIn : onDragOut)(*this);
}

void Button::touchesEnded(const Touch& touch) {
    // The press is closed before anything is called, so the action finds the button no longer
    // highlighted and may safely disable it.
    if (!endPress()) return;
    const Ref<Button> alive = this;
    if (!isNear(touch)) return onUpOutside(*this);
    if (const Ref<Recognizer> tap = tap_) action_(*tap);
}

void Button::touchesCancelled(const Touch& touch) {
    const Ref<Button> alive = this;
    if (endPress()) onCancel(*this);
}

void Button::draw(QPainter& painter) {
    const Face face = shownFace();
    // The highlighted look itself, not the merged one: only where it lacks a picture, background
    // or colour of its own does the press have to be shown by shading or fading.
    const Face& pressed = faces_[size_t(Look::Highlighted)];
    if (!enabled_) painter.setOpacity(painter.opacity() * disabledAlpha);
    paintPicture(painter, face.background, bounds(), highlighted_ && !pressed.background);

    const QRectF room = bounds().marginsRemoved(insets_);
    QSizeF picture = face.image.size();
    // A picture is shrunk but not enlarged: 40 by 40 in a room of 100 by 20 becomes 20 by 20.
    if (face.image && (picture.width() > room.width() || picture.height() > room.height()))
        picture.scale(room.size(), Qt::KeepAspectRatio);
    const double titleX = face.image && !face.title.isEmpty() ? picture.width() + imageGap : picture.width();
    // A picture may leave no room at all, so the title is given a width of at least 1.
    const TextLayout title(RichText(face.title), font_,
                           {.size = {std::max(1.0, room.width() - titleX), 0}, .lines = 1});
    // Picture and title are centred as one block: in a room 100 wide, 20 + 4 + 36 starts at 20 and
    // the title at 44.
    const double left = room.center().x() - (titleX + title.size().width()) / 2;

    paintPicture(painter, face.image.tinted(tint_), {{left, room.center().y() - picture.height() / 2}, picture},
                 highlighted_ && !pressed.image);
    // Set after the picture is painted, so that only the title fades.
    if (highlighted_ && !pressed.titleColor.isValid()) painter.setOpacity(painter.opacity() * 0.6);
    title.draw(painter, {left + titleX, room.y(), title.size().width(), room.height()}, Alignment::Center,
               face.titleColor);
}

Button::Face& Button::changeFace(Look look) {
    // The setters of single looks go through here, which gives each of them its redraw.
    setNeedsDisplay();
    return faces_[size_t(look)];
}

Button::Face Button::shownFace() const {
    Face shown{.titleColor = tint_.isValid() ? tint_ : Qt::white};
    const auto layOver = [&](Look look) {
        const Face& face = faces_[size_t(look)];
        if (!face.title.isEmpty()) shown.title = face.title;
        if (face.titleColor.isValid()) shown.titleColor = face.titleColor;
        if (face.image) shown.image = face.image;
        if (face.background) shown.background = face.background;
    };
    // What is laid later wins. A selected button under the finger keeps its selected image if the
    // highlighted look sets only a title colour.
    layOver(Look::Normal);
    if (selected_) layOver(Look::Selected);
    if (highlighted_) layOver(Look::Highlighted);
    return shown;
}

bool Button::isNear(const Touch& touch) {
    const QPointF point = touch.location(this);
    // At x = 125 a finger is still near a button 100 wide; at 135 only if pointInside() says so.
    return pointInside(point) || bounds().adjusted(-slip, -slip, slip, slip).contains(point);
}

void Button::setHighlighted(bool highlighted) {
    highlighted_ = highlighted;
    setNeedsDisplay();
}

bool Button::endPress() {
    setHighlighted(false);
    return std::exchange(pressed_, false);
}
