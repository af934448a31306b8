/*
 * Shows the customer's points on a dark strip that slides in over a host view and removes itself
 * again. Each stage starts the next when its animation ends: showIn() moves the strip in,
 * showTexts() brings in caption and balance, and fold() follows two seconds later.
 */
#include "routing/share/points_banner.h"

#include <QFontMetrics>

#include "app/core/kq_language.h"
#include "platform/queues/main_queue.h"
#include "platform/text/format.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"
#include "user/user_handler.h"

namespace {

// Marks the strip among the host's children, so that a new one replaces one still showing.
constexpr int bannerTag = -802;
constexpr double bannerHeight = 100;
constexpr double gap = 10;

// A desktop may have no font with emoji.
QString captionText() {
    const bool hasEmoji = QFontMetrics(QFont()).inFontUcs4(U'🎉');
    return format(hasEmoji ? "🎉 %@:" : "%@:", KQLanguage::get("YOUR.KQ.POINTS"));
}

}  // namespace

void PointsBanner::showIn(const Ref<View>& host, int points) {
    for (const Ref<View>& child : host->subviews())
        if (child->tag() == bannerTag) child->removeFromSuperview();
    // In a host 400 wide and 800 high the strip starts at x = -400 and y = (800 - 100) / 2 = 350.
    const QRectF besideScreen(-host->width(), (host->height() - bannerHeight) / 2, host->width(), bannerHeight);
    const auto banner = host->addSubview(make<PointsBanner>(besideScreen, points));
    const auto slideIn = [&] {
        banner->setX(0);
        banner->setAlpha(1);
    };
    animate(0.3, slideIn, {banner, &PointsBanner::showTexts});
}

PointsBanner::PointsBanner(QRectF frame, int points) : View(frame), points_(points) {
    setTag(bannerTag);
    setBackground(QColor::fromRgbF(0, 0, 0, 0.8));
    setClips(true);
    setAlpha(0);
}

void PointsBanner::showTexts() {
    UserHandler::rateUserValue(1);
    const auto caption = addLabel({0, 0, width() / 2, bannerHeight}, "30,white", captionText());
    caption->autoFontSize(width() / 2, 0);
    caption->setAlpha(0);
    const auto balance =
        addLabel({0, -bannerHeight, width() / 2, bannerHeight}, "b40,#accent", QString::number(points_));
    balance->fitWidth();

    // Centres caption, gap and balance as one group, so both labels need their final widths first.
    // With a width of 400, a caption of 150 and a balance of 60 the margin is (400 - 150 - 10 -
    // 60) / 2 = 90, and the balance stands at 90 + 150 + 10 = 250.
    const double margin = (width() - caption->width() - gap - balance->width()) / 2;
    balance->setX(margin + caption->width() + gap);
    rtlChilds();
    animate(0.3, [&] {
        caption->setX(margin);
        caption->rtlToParent();
        caption->setAlpha(1);
    });
    animate(0.5, [&] { balance->setY(0); }, {this, [this] { MainQueue::after(2, this, &PointsBanner::fold); }});
}

void PointsBanner::fold() {
    const auto vanish = [this] {
        setHeight(0);
        setAlpha(0);
    };
    animate(0.5, vanish, {this, [this] { removeFromSuperview(); }});
}
