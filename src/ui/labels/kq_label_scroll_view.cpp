#include "ui/labels/kq_label_scroll_view.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/kelb_string.h"
#include "routing/route_handler.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"

namespace {

constexpr double rowHeight = 50;
constexpr double closeWidth = 50;
constexpr double secondsPerNotice = 5;

}  // namespace

KQLabelScrollView::KQLabelScrollView(const Json& titleSource)
    : View(QRectF(0, 0, IContext::getCtx()->envs->screenWidth, rowHeight)), titleSource_(titleSource.toList()) {
    scroller_ = addSubview(make<ScrollView>(bounds()));
    scroller_->setDelegate(this);
    scroller_->setIndicators(false);
    scroller_->setScrollEnabled(false);
    scroller_->setPaging(true);
    drawTitleView();
    nextLabel();
    addTimer();
}

void KQLabelScrollView::setIsCanScroll(bool canScroll) {
    scroller_->setScrollEnabled(canScroll);
}

void KQLabelScrollView::nextLabel() {
    if (titleSource_.count() < 2) return;
    scroller_->scrollTo({0, scroller_->contentOffset().y() + rowHeight}, true);
}

void KQLabelScrollView::addTimer() {
    removeTimer();
    timer_ = MainQueue::every(secondsPerNotice, this, &KQLabelScrollView::nextLabel);
}

void KQLabelScrollView::didScroll(ScrollView& view) {
    if (view.contentOffset().y() >= view.contentSize().height()) view.setContentOffset({0, 0});
}

void KQLabelScrollView::drawTitleView() {
    for (const auto& row : std::exchange(rows_, {})) row->removeFromSuperview();
    for (int index = 0; index < titleSource_.count(); ++index) {
        rows_.append(scroller_->addSubview(make<View>(QRectF(0, index * rowHeight, width(), rowHeight))));
        drawNotice(*rows_.last(), titleSource_.at(index));
        drawCloseButton(*rows_.last(), index);
    }
    scroller_->setContentSize({0, titleSource_.count() * rowHeight});
    scroller_->setContentOffset({0, 0});
}

void KQLabelScrollView::drawNotice(View& row, const Json& notice) {
    const auto area = row.addSubview(make<View>(QRectF(0, 0, width() - closeWidth, rowHeight)));
    area->onTap(this, [this, notice] { clickTheLabel(notice); });

    const auto icon = area->addSubview(make<ImageView>(QRectF(10, 10, 30, 30)));
    if (const QString image = notice.safeString("image"); image.startsWith(u"http"))
        icon->setImageWithURL(KelbString::replaceHTTPS(image), SpinnerStyle::Gray);
    else
        icon->setImage(Image::named(image));

    const auto text = area->addSubview(make<Label>(QRectF(50, 10, area->width() - 60, 30)));
    text->setCss("14,#accent");
    text->setText(notice.safeString("content"));
}

void KQLabelScrollView::drawCloseButton(View& row, int index) {
    const auto button = row.addSubview(make<View>(QRectF(width() - closeWidth, 0, closeWidth, rowHeight)));
    button->setIdentifier("CloseNotice");
    button->addIcon("ic_small_delete", {12.5, 10, 30, 30});
    button->onTap(this, [this, index] { closeNotificationView(index); });
}

void KQLabelScrollView::clickTheLabel(const Json& notice) {
    RouteHandler::canHandelURLByString(Link::ofShop(notice.safeString("link")));
}

void KQLabelScrollView::closeNotificationView(int index) {
    titleSource_.removeAt(index);
    if (titleSource_.count() > 0) return drawTitleView();
    if (const auto delegate = delegate_.hold()) delegate->closeView();
}
