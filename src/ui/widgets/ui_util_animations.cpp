/*
 * Runs short feedback effects: flashes of text or background, presses that move or resize a frame,
 * and half turns that come back. Each effect has a second step that ends it, started by a timer or
 * by the end of the first animation. The callbacks hold the view by Ref, so it stays alive until
 * that step has run.
 */
#include <numbers>

#include "platform/queues/main_queue.h"
#include "toolkit/motion/animation.h"
#include "ui/style/flash.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double flashSeconds = 0.3;
constexpr double highlightSeconds = 0.5;

void flashText(const Ref<Label>& label, QColor color, double seconds) {
    if (!label) return;
    // Flash::ofText() runs while the lambda is being built, so before setColor() below. In the
    // other order it would meet a label that already has the flash colour.
    MainQueue::after(seconds, [label, flash = Flash::ofText(*label)] {
        label->setColor(flash->before());
        flash->end(*label);
    });
    label->setColor(color);
}

// Each step starts from the frame of its moment, so presses that overlap cancel out.
void growAndReturn(const Ref<View>& view, QMarginsF growth) {
    constexpr double seconds = 0.1;
    if (!view) return;
    // With margins of 2, a view of 100 by 40 grows to 104 by 44 and then shrinks back.
    animate(
        seconds, [&] { view->setFrame(view->frame() + growth); },
        [view, growth] { animate(seconds, [&] { view->setFrame(view->frame() - growth); }); });
}

void turnAndReturn(const Ref<View>& view, const Transform& turn, double seconds, double pause = 0) {
    if (!view) return;
    // The pause delays only the way back.
    const Timing back{.seconds = seconds, .delay = pause};
    animate(
        seconds, [&] { view->setTransform(turn); }, [view, back] { animate(back, [&] { view->setTransform({}); }); });
}

}  // namespace

void UIUtil::aniBg(const Ref<View>& view) {
    aniBgColor(view, {0xf3, 0xf3, 0xf3});
}

void UIUtil::aniBgColor(const Ref<View>& view, QColor color) {
    if (!view) return;
    view->setBackground(color);
    MainQueue::after(flashSeconds, [view] { view->setBackground(Qt::transparent); });
}

void UIUtil::aniBgOnDark(const Ref<View>& view) {
    if (!view) return;
    view->setBackground(QColor::fromRgbF(1, 1, 1, 0.2f));
    // The veil stays for 0.3 seconds and then fades for 1. Its target is white too, so only the
    // opacity changes.
    MainQueue::after(flashSeconds, [view] { animate(1, [&] { view->setBackground(QColor::fromRgbF(1, 1, 1, 0)); }); });
}

void UIUtil::aniTextColor(const Ref<Label>& label, QColor color) {
    flashText(label, color, flashSeconds);
}

void UIUtil::hightLight(const Ref<Label>& label) {
    flashText(label, {0, 122, 255}, highlightSeconds);
}

void UIUtil::hightLightOrangle(const Ref<Label>& label) {
    flashText(label, appOrange, highlightSeconds);
}

void UIUtil::aniClick(const Ref<View>& view) {
    growAndReturn(view, {2, 2, 2, 2});
}

void UIUtil::aniClickDown(const Ref<View>& view) {
    growAndReturn(view, {-2, -2, -2, -2});
}

void UIUtil::aniVDown(const Ref<View>& view) {
    // A top margin of -3 lowers the upper edge and a bottom margin of 3 lowers the lower one as
    // much, so the view moves without changing its height.
    growAndReturn(view, {0, -3, 0, 3});
}

void UIUtil::aniVUp(const Ref<View>& view) {
    growAndReturn(view, {0, 3, 0, -3});
}

void UIUtil::flip(const Ref<View>& view) {
    turnAndReturn(view, {.angleX = std::numbers::pi}, 0.2);
}

void UIUtil::flip2(const Ref<View>& view) {
    turnAndReturn(view, {.angleX = std::numbers::pi}, 0.6);
}

void UIUtil::flipH(const Ref<View>& view) {
    turnAndReturn(view, {.angleY = std::numbers::pi}, 0.3, 0.1);
}
