#include "search/brands/lgui_view.h"

#include <cmath>

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/touch.h"

namespace {

constexpr QColor orange{0xff, 0x80, 0x00};
constexpr double restingSize = 10;
// From the finger, in points: how far letters bulge, how near one must be to be reached, and where they are opaque.
constexpr double bulgeReach = 40;
constexpr double selectReach = 6.4;
constexpr double fadeReach = 80;
constexpr double moveSeconds = 0.2;

}  // namespace

LGUIView::LGUIView(QRectF frame, const QStringList& letters) : View(frame) {
    setIdentifier("Brand.index");
    for (int index = 0; index < letters.size(); ++index) {
        const double step = height() / letters.size();
        letters_.append(addLabel({0, index * step, width(), step}, "10,black,center", letters[index]));
        letters_.last()->setColor(orange);
    }
    drawBubble();
}

void LGUIView::drawBubble() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    const double x = isRTL() ? (envs.screenWidth + width()) / 2 - 60 : (width() - envs.screenWidth) / 2;
    animationLabel_ = addLabel({x, envs.screenHeightNoNavBar / 2.0 - 120, 60, 60}, "18,white,center");
    animationLabel_->setIdentifier("Brand.bubble");
    animationLabel_->setBackground(orange);
    animationLabel_->setCornerRadius(5);
    animationLabel_->setAlpha(0);
}

void LGUIView::panAnimationBeginWithToucher(const Touch& touch) {
    const double y = touch.location(this).y();
    for (int index = 0; index < letters_.size(); ++index) {
        Label& letter = *letters_[index];
        const double distance = std::abs(letter.centerY() - y);
        animate(moveSeconds, [&] { distance <= bulgeReach ? bulge(letter, distance) : rest(letter); });
        if (distance <= selectReach) animationWithSection(index, y);
    }
}

void LGUIView::panAnimationFinish() {
    animate(moveSeconds, [&] {
        for (const auto& letter : std::as_const(letters_)) {
            rest(*letter);
            letter->setColor(orange);
        }
    });
    animate(1, [&] { animationLabel_->setAlpha(0); });
}

void LGUIView::bulge(Label& letter, double distance) {
    const double square = distance * distance;
    letter.setCenterX(isRTL() ? 2 * width() - std::sqrt(bulgeReach + square)
                              : width() / 2 - std::sqrt(bulgeReach * bulgeReach - square));
    letter.setFont(Font(restingSize + (bulgeReach - distance) / 6));
}

void LGUIView::rest(Label& letter) {
    letter.setX(0);
    letter.setFont(Font(restingSize));
    letter.setAlpha(1);
}

void LGUIView::animationWithSection(int index, double fingerY) {
    animate(moveSeconds, [&] {
        for (const auto& letter : std::as_const(letters_)) {
            const bool isReached = letter == letters_[index];
            letter->setColor(isReached ? QColor(Qt::black) : orange);
            letter->setAlpha(isReached ? 1 : std::min(1.0, std::abs(letter->centerY() - fingerY) / fadeReach));
        }
    });
    selectedBlock(index);
    animationLabel_->setText(letters_[index]->text());
    animationLabel_->setAlpha(1);
}
