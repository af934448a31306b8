/*
 * Draws the credits as a framed bar with a text such as "50/200" on it; left to right, the fill
 * starts empty and grows after a short delay.
 */
#include "account/vip/vip_scores_bar_view.h"

#include "platform/queues/main_queue.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"

VipScoresBarView::VipScoresBarView(int score, int currentScore, QRectF frame) : View(frame) {
    border(1, {0xfd, 0x99, 0x09}, 4);
    const int target = score == 0 ? 1 : score;
    // 50 of 200 fills a quarter; credits beyond the target stop at the full width.
    const double filled = width() * std::clamp(float(currentScore) / float(target), 0.0f, 1.0f);
    const auto fill = addSubview(make<View>(QRectF(0, 0, isRTL() ? filled : 0, height())));
    fill->setIdentifier("VipScoresFill");
    fill->setCss("#fd9909,2");
    addLabel({5, 0, width(), height()}, "9,white", format("%i/%i", currentScore, target));
    rtlChilds();
    if (!isRTL()) MainQueue::after(0.3, this, [fill, filled] { animate(1.5, [&] { fill->setWidth(filled); }); });
}
