#include "promotions/events/event_popup.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "promotions/promotion_link.h"
#include "toolkit/pictures/image_view.h"

namespace {

constexpr double closeSide = 44;
constexpr double closeGap = 10;

}  // namespace

void EventPopup::show(const Image& picture, const QString& link, const Callback<>& onClosed) {
    IContext::getCtx()->envs->isHasPop = true;
    make<EventPopup>(picture, link, onClosed)->open();
}

EventPopup::EventPopup(const Image& picture, const QString& link, const Callback<>& onClosed)
    : Popup(Entrance::Grow), pictureSize_(picture.size()), onClosed_(onClosed) {
    card()->setBackground(Qt::transparent);
    picture_ = card()->addSubview(make<ImageView>(picture));
    picture_->setIdentifier("EventPopup");
    picture_->setCss("8");
    picture_->onTap(this, [this, link] { leaveFor(link); });

    closeButton_ = card()->addSubview(make<View>(QRectF(0, 0, closeSide, closeSide)));
    closeButton_->setIdentifier("EventPopupClose");
    closeButton_->setContents(Image::named("event_close"), ContentMode::Center);
    closeButton_->onTap(this, [this] { leaveFor({}); });
}

QRectF EventPopup::arrangeCard(QRectF room) {
    const QSizeF largest(std::min(room.width() - 60, 420.0), room.height() * 0.65);
    picture_->setFrame({{}, pictureSize_.scaled(largest, Qt::KeepAspectRatio)});
    QRectF frame(0, 0, std::max(picture_->width(), closeSide), picture_->height() + closeGap + closeSide);
    closeButton_->setCenter({frame.width() / 2, frame.height() - closeSide / 2});
    frame.moveCenter(room.center());
    return frame;
}

void EventPopup::leaveFor(const QString& link) {
    finish([link, onClosed = onClosed_] {
        IContext::getCtx()->envs->isHasPop = false;
        onClosed();
        openPromotionLink(link);
    });
}
