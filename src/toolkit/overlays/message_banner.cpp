/*
 * Queues messages and shows them one after another, each in a window of its own. post() appends
 * and asks showNext(), which does nothing while a banner is up; a banner that has left calls it
 * again, so the queue empties by itself. A banner first measures itself, then slides in and starts
 * its timer. Timer, swipe and tap all end it through dismiss(), the last two only if the message
 * allows it.
 */
#include "toolkit/overlays/message_banner.h"

#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/touch/stray_taps.h"
#include "toolkit/view/reading_direction.h"
#include "toolkit/window/phone_screen.h"

namespace {

constexpr double usualSeconds = 5;
constexpr double slideSeconds = 0.3;
constexpr double widest = 480;
constexpr double margin = 10;
constexpr double padding = 14;
constexpr QRectF pictureFrame(padding, padding, 38, 38);

// The weak reference does not keep a banner alive; waiting messages are shown in the order of
// posting.
struct Banners {
    Weak<MessageBanner> shown;
    QList<MessageBanner::Message> waiting;
};
PerApp<Banners> banners;

Ref<View> makeSign(MessageBanner::Tone tone) {
    using Tone = MessageBanner::Tone;
    // Warning and error share these strokes and differ in colour; the stroke of length 0.1 makes
    // the dot.
    QList<QPolygonF> strokes{{{12, 6}, {12, 13}}, {{12, 17.5}, {12, 17.6}}};
    QColor color = tone == Tone::Warning ? QColor(0xf5, 0xa6, 0x23) : ControlLook::bad;
    if (tone == Tone::Message) {
        strokes = {{{12, 6.4}, {12, 6.5}}, {{12, 11}, {12, 18}}};
        color = ControlLook::accent;
    } else if (tone == Tone::Success) {
        strokes = {{{6, 12.5}, {10.5, 17}, {18, 8}}};
        color = ControlLook::good;
    }
    const auto sign = make<ImageView>(pictureFrame, ControlLook::sign(strokes, Qt::white, 2.4), ContentMode::Center);
    sign->setBackground(color);
    sign->setCornerRadius(pictureFrame.width() / 2);
    return sign;
}

Ref<View> makePicture(const Image& image) {
    const auto picture = make<ImageView>(pictureFrame, image, ContentMode::Fill);
    picture->setCornerRadius(9);
    picture->setClips(true);
    return picture;
}

}  // namespace

void MessageBanner::post(const Message& message) {
    banners->waiting.append(message);
    showNext();
}

void MessageBanner::showNext() {
    if (banners->shown || banners->waiting.isEmpty()) return;
    const auto banner = make<MessageBanner>(banners->waiting.takeFirst());
    banners->shown = banner;
    banner->dropIn();
}

MessageBanner::MessageBanner(const Message& message) : Window(QRectF(), Kind::Message), message_(message) {
    setIdentifier("MessageBanner");
    setAutoresizing(FlexibleLeft | FlexibleRight);
    card_ = addSubview(make<View>());
    card_->setBackground(Qt::white);
    card_->setCornerRadius(ControlLook::cardRadius);
    card_->setShadow(ControlLook::cardShadow);
    picture_ = card_->addSubview(message.picture ? makePicture(message.picture) : makeSign(message.tone));
    title_ = card_->addSubview(ControlLook::label(message.title, Font::bold(15), ControlLook::ink, Alignment::Natural));
    title_->setLines(2);
    subtitle_ =
        card_->addSubview(ControlLook::label(message.subtitle, Font(14), ControlLook::quietInk, Alignment::Natural));
    subtitle_->setLines(5);

    onTap(this, &MessageBanner::didTap);
    if (message.canBeDismissed) addRecognizer(make<Pan>(Action(this, &MessageBanner::dismiss)));
}

// Answers the height.
double MessageBanner::arrange() {
    // Needs the width to be set. Texts start at 14 + 38 + 12 = 64 and are first stacked from 0,
    // because the card's height depends on them. A text height of 20 gives a card of 38 + 28 = 66,
    // and the labels then move down by 23 to the middle.
    const double x = pictureFrame.right() + 12;
    const double textWidth = width() - x - padding;
    double textHeight = ControlLook::stack(*title_, x, 0, textWidth);
    textHeight = ControlLook::stack(*subtitle_, x, textHeight, textWidth, textHeight > 0 ? 2 : 0);
    card_->setFrame({0, 0, width(), std::max(textHeight, pictureFrame.height()) + 2 * padding});

    picture_->setFrame(inReadingDirection(pictureFrame, *card_));
    for (const Ref<Label>& label : {title_, subtitle_})
        label->setFrame(inReadingDirection(label->frame().translated(0, (card_->height() - textHeight) / 2), *card_));
    return card_->height();
}

void MessageBanner::dropIn() {
    StrayTaps::frontChanges();
    const QRectF screen = PhoneScreen::bounds();
    // The width comes first, as the height follows from it, and the height gives the start right
    // above the screen. A screen 390 wide gives a banner of 370, one of 1024 gives 480.
    Animation::without([&] {
        setWidth(std::min(widest, screen.width() - 2 * margin));
        setHeight(arrange());
        setOrigin({(screen.width() - width()) / 2, -height()});
    });
    show();
    animate({.seconds = slideSeconds, .curve = Curve::EaseOut},
            [this] { setY(Device::current().statusBarHeight() + 4); });
    // The time runs from the start of the slide, not from its end.
    end_ = MainQueue::after(message_.seconds > 0 ? message_.seconds : usualSeconds, this, &MessageBanner::dismiss);
}

void MessageBanner::dismiss() {
    // A tap, a swipe and the timer can meet; only the first counts.
    if (std::exchange(isGoing_, true)) return;
    end_.cancel();
    // The place is freed once this banner is out of sight, so the next does not overlap it.
    const auto leave = [this] {
        hide();
        banners->shown = nullptr;
        showNext();
    };
    animate({.seconds = slideSeconds, .curve = Curve::EaseIn}, [this] { setBottom(-2 * margin); }, {this, leave});
}

void MessageBanner::didTap() {
    if (isGoing_) return;
    // dismiss() only starts the way out, so a banner posted by the handler waits for its end. A
    // banner that cannot be dismissed stays and runs its handler at each tap until its time is up.
    if (message_.canBeDismissed) dismiss();
    message_.onTap();
}
