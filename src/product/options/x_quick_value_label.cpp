/*
 * Draws one value of an option as a chip with text or a picture. showName() or showPicture() gives
 * it content and size and should run before setSelected(), which adds a caption only once there is
 * a picture. Selection and stock are separate states, and changing one leaves the other as it was.
 */
#include "product/options/x_quick_value_label.h"

#include "app/net/kq_img_handler.h"
#include "product/options/option_look.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/shrunk_to_fit.h"

namespace {

constexpr int captionTag = -2;

}  // namespace

XQuickValueLabel::XQuickValueLabel(const Json& value) : Label({0, 0, 50, 30}), value_(value) {
    setCss("14,black,center,interaction");
    setIdentifier("OptionValue" + valueId());
}

void XQuickValueLabel::showName(double maxWidth) {
    setText(valueName());
    // The 20 is the space beside the text, 10 at each side: a text 60 wide makes a chip of 80.
    setFont(shrunkToFit(font(), text(), maxWidth - 20));
    setWidth(std::min<double>(currentTextWidth() + 20, maxWidth));
}

void XQuickValueLabel::showPicture(const QString& path) {
    imagePath_ = path;
    setSize({50, 50});
    const auto picture = addSubview(make<ImageView>(bounds()));
    picture->setMode(ContentMode::Fit);
    picture->setImageWithURL(KQImgHandler::getImgWebURL(path, "grid"), SpinnerStyle::Gray);
    picture_ = picture;
}

void XQuickValueLabel::setSelected(bool selected) {
    selected_ = selected;
    OptionLook::markChosen(*this, selected);
    // Removed in either case, so that selecting twice does not stack two captions.
    removeChildByTag(captionTag);
    if (selected && picture_ && !valueName().isEmpty()) addCaption();
}

void XQuickValueLabel::setNostock(bool nostock) {
    nostock_ = nostock;
    setColor(nostock ? QColor(0xdd, 0xdd, 0xdd) : QColor(Qt::black));
    if (picture_) picture_->setAlpha(nostock ? 0.1 : 1);
}

void XQuickValueLabel::addCaption() {
    const Ref<Label> caption = addLabel({0, -18, 0, 16}, "14,#accent,#ffffff,fitWidth8,center,hide", valueName());
    caption->setTag(captionTag);
    // A long name stays within the row, also above its first and its last picture.
    const double room = superview()->width();
    caption->setFont(shrunkToFit(caption->font(), valueName(), room - 8));
    caption->setWidth(std::min<double>(caption->currentTextWidth() + 8, room));
    // Centred over the picture but held inside the row. At x 0 a caption 90 wide over a picture of
    // 50 would start at -20, and is moved to 0. The width is capped at the room above, which keeps
    // the lower bound from passing the upper one, as std::clamp requires.
    caption->setX(std::clamp((width() - caption->width()) / 2, -x(), room - x() - caption->width()));
    animate({.seconds = 0.3, .delay = 0.3}, [&] { caption->setAlpha(1); });
}
