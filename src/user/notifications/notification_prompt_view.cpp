/*
 * Builds the panel that invites the customer to turn on notifications: a picture, three reasons
 * and two buttons, placed from top to bottom at fixed heights. Both buttons close the sheet first
 * and then log which one was tapped; the accepting one also opens the system's settings in
 * between.
 */
#include "user/notifications/notification_prompt_view.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/app_utils.h"
#include "platform/device/device.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_navi_bar.h"

// Needs nothing from viewDidLoad, so whoever makes the sheet can ask for the size beforehand. On a
// phone 390 wide the panel is 330 wide. The height of 330 is tied to the offsets in viewDidLoad:
// the buttons end at 320.
QSizeF NotificationPromptView::getCalSize() const {
    return QSizeF(Device::current().isPad() ? 300 : ctx->envs->screenWidth - 60, 330);
}

void NotificationPromptView::viewDidLoad() {
    KelbViewController::viewDidLoad();
    topNavBar()->setHidden(true);
    panel_ = view()->addSubview(make<View>(QRectF({}, getCalSize())));
    panel_->setBackground(Qt::white);
    panel_->setClips(true);
    panel_
        ->addSubview(make<ImageView>(QRectF(0, 0, panel_->width(), 140), Image::named("ic_postbox"), ContentMode::Fill))
        ->setClips(true);
    // The picture ends at 140 and a row is 40 high, so the three rows run without gaps from 150 to
    // 270, which leaves 10 above the buttons.
    setRowViewImage("ic_notice", KQLanguage::get("LABEL.NOTIFY.GET.HOT"), 150);
    setRowViewImage("ic_logistics", KQLanguage::get("LABEL.NOTIFY.RECEIVE.ORDER"), 190);
    setRowViewImage("ic_coupon", KQLanguage::get("LABEL.NOTIFY.GRAB.EXCLUSIVE"), 230);
    addButtons(280);
}

void NotificationPromptView::setRowViewImage(const QString& imageName, const QString& title, double y) {
    const auto row = panel_->addSubview(make<View>(QRectF(10, y, panel_->width() - 20, 40)));
    row->addSubview(make<ImageView>(QRectF(0, 10, 20, 20), Image::named(imageName), ContentMode::Fit));
    const auto label = row->addLabel({30, 5, row->width() - 35, 30}, "16,black", title);
    label->autoFontSize(label->width(), 0);
    row->rtlChilds();
}

void NotificationPromptView::addButtons(double y) {
    // Leaves 10 at either edge and 20 between the buttons: on a panel 300 wide each is 130, from
    // 10 to 140 and from 160 to 290.
    const double width = panel_->width() / 2 - 20;
    const auto notNow =
        panel_->addLabel({10, y, width, 40}, "18,#quiet,center", KQLanguage::get("LABEl.NOTIFY.NOT.NOW"));
    notNow->setBorder(bw, QColor(0xd8, 0xdd, 0xe0));
    notNow->onTap(this, &NotificationPromptView::closeWin);

    const auto notify = panel_->addLabel({notNow->right() + 20, y, width, 40}, "18,white,#accent,center",
                                         KQLanguage::get("LABEL.NOTIFY.NOT.ME"));
    notify->onTap(this, &NotificationPromptView::notifyMe);

    for (const Ref<Label>& button : {notNow, notify}) {
        button->setCornerRadius(5);
        button->autoFontSizeFix(width - 10, 18);
        // Mirrored only after both are placed, because the second button's position is reckoned
        // from the right edge of the first.
        button->rtlToParent();
    }
}

void NotificationPromptView::closeWin() {
    dismissVc();
    KQAnalytics::logEvent("Not_Now");
}

void NotificationPromptView::notifyMe() {
    dismissVc();
    AppUtils::openSystemAppSetting();
    KQAnalytics::logEvent("Notify_Me");
}

void NotificationPromptView::dismissVc() {
    FormSheet::closeSheetOf(this);
}
