/*
 * Shows a dark square during a voice recording, with a speaking face and a cancel face stacked in
 * the same place. Both start out visible, so setResumeRecording or setCancel has to be called to
 * leave just one. The speaking face carries a row of bars that is redrawn as the voice gets
 * louder.
 */
#include "search/voice/speak_hud.h"

#include "app/core/kq_language.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"

namespace {

// The frames inside the faces are written for this size, for example 45 + 50 + 45 across for the
// microphone, and have to change with it.
constexpr double side = 140;
constexpr int restingBars = 3;

Ref<Label> addHint(View& face, QRectF frame, const QString& text) {
    const auto hint = face.addLabel(frame, "13,white,center", text);
    hint->autoFontSizeFix(int(frame.width()), 13);
    hint->setLines(2);
    return hint;
}

}  // namespace

SpeakHUD::SpeakHUD(QRectF frame) : View(frame) {
    // The display covers the whole root view, and touches must pass through it.
    setUserInteraction(false);
    veil_ = addSubview(make<View>(bounds()));
    veil_->setBackground(QColor::fromRgbF(1, 1, 1, 0.3));
    const auto square = addSubview(make<View>(QRectF((width() - side) / 2, 120, side, side)));
    square->setBackground(QColor::fromRgbF(0, 0, 0, 0.65));
    square->setCornerRadius(4);
    drawSpeakingFace(*square);
    drawCancelFace(*square);
}

void SpeakHUD::drawSpeakingFace(View& square) {
    defaultView_ = square.addSubview(make<View>(square.bounds()));
    voiceView_ = defaultView_->addSubview(make<View>(QRectF(10, 0, 120, 40)));
    voiceView_->setIdentifier("SpeakHUD.level");
    defaultView_->addSubview(make<ImageView>(QRectF(45, 45, 50, 65), Image::named("ic_mircophone"), ContentMode::Fit));
    addHint(*defaultView_, {10, 115, 120, 25}, KQLanguage::get("SPEAK.SLIDE.UP.CANCEL"));
}

void SpeakHUD::drawCancelFace(View& square) {
    cancelView_ = square.addSubview(make<View>(square.bounds()));
    cancelView_->addSubview(make<ImageView>(QRectF(25, 10, 90, 100), Image::named("ic_undo"), ContentMode::Fit));
    const auto hint = addHint(*cancelView_, {10, 110, 120, 25}, KQLanguage::get("SPEAK.RELEASON.CANCEL"));
    hint->setBackground({0xff, 0x80, 0x00});
    hint->setCornerRadius(4);
}

void SpeakHUD::showHUD(View& parent) {
    drawBars(restingBars);
    parent.addSubview(this);
    // Only the veil fades in; the square is there at once.
    veil_->setAlpha(0);
    animate(0.6, [&] { veil_->setAlpha(1); });
}

void SpeakHUD::setResumeRecording() {
    defaultView_->setHidden(false);
    cancelView_->setHidden(true);
}

void SpeakHUD::setCancel() {
    defaultView_->setHidden(true);
    cancelView_->setHidden(false);
}

void SpeakHUD::setSpeakVoice(int level) {
    // A level of 3 or less draws nothing new, and the bars stay as they are.
    if (level > restingBars) drawBars(level);
}

void SpeakHUD::drawBars(int count) {
    voiceView_->removeAllSubviews();
    for (int index = 0; index < count; ++index) {
        // Each bar is 2 higher and stands 11 further along than the one before, and all end at the
        // lower edge of 40. The tenth is 26 high and reaches from 106 to 112. An eleventh would
        // end at 123, beyond the 120 of the view.
        const double height = 8 + 2 * index;
        const auto bar = voiceView_->addSubview(make<View>(QRectF(7 + 11 * index, 40 - height, 6, height)));
        bar->setBackground(Qt::white);
        bar->setCornerRadius(3);
    }
    // Comes after the loop, when all the bars are in place.
    voiceView_->rtlChilds();
}
