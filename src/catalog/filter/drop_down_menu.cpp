/*
 * Unrolls a sheet of rows over a dimming mask in the screen's container, and rolls it up again.
 * open() builds both views and locks the container. removeSortView() runs the reverse animation,
 * whose end calls remove() to drop the views and unlock the container. The sheet pointer doubles
 * as the open flag, so it stays set until then.
 */
#include "catalog/filter/drop_down_menu.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "toolkit/motion/animation.h"
#include "ui/base/kelb_view_controller.h"

namespace {

constexpr double rollSeconds = 0.3;

}  // namespace

QSizeF DropDownMenu::rowSize() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    return QSizeF(envs.screenWidth, envs.screenHeight < 481 ? 30 : 45);
}

void DropDownMenu::open(const Ref<View>& rows, double y) {
    if (isOpen() || !screen_) return;
    const Ref<View> container = screen_->containerView();
    mask_ = container->addSubview(make<View>(QRectF(0, y, rows->width(), container->height() - y)));
    mask_->setIdentifier("DropDownMask");
    mask_->setBackground(QColor::fromRgbF(0, 0, 0, 0.3));
    mask_->onTap(this, &DropDownMenu::removeSortView);

    sheet_ = container->addSubview(make<View>(QRectF({0, y}, rows->size())));
    sheet_->setIdentifier("DropDownMenu");
    sheet_->setBackground(Qt::white);
    sheet_->setClips(true);
    sheet_->addSubview(rows);
    sheet_->addLineUp();

    fullHeight_ = rows->height();
    // Set outside the animation, so that the roll starts from height 0 and a clear mask.
    setUnrolled(0);
    animate(rollSeconds, [&] { setUnrolled(1); });
    screen_->lockContainer();
}

void DropDownMenu::openBelow(const View& header, const Ref<View>& rows) {
    if (screen_) open(rows, header.convert(QPointF(0, header.height()), screen_->containerView()).y());
}

void DropDownMenu::removeSortView() {
    // The exchange tests and sets the flag in one step, so a second tap during the roll-up starts
    // no second animation, whose end would find the views already null.
    if (!isOpen() || std::exchange(isClosing_, true)) return;
    animate(rollSeconds, [&] { setUnrolled(0); }, {this, &DropDownMenu::remove});
}

void DropDownMenu::setUnrolled(double part) {
    sheet_->setHeight(part * fullHeight_);
    mask_->setAlpha(part);
}

void DropDownMenu::remove() {
    std::exchange(sheet_, nullptr)->removeFromSuperview();
    std::exchange(mask_, nullptr)->removeFromSuperview();
    isClosing_ = false;
    if (screen_) screen_->unlockContainer();
}
