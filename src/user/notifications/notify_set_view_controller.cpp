/*
 * Shows one switch for each kind of push and sends every flip to the shop at once. viewDidLoad
 * requests the saved settings, and takeChoices draws the tip and the rows from the reply.
 * updatePushInfo then opens or closes the tip according to the system's permission, again whenever
 * the screen appears or the app returns to the foreground. changeSwitch notes a flip first and
 * takes it back if the shop refuses it.
 */
#include "user/notifications/notify_set_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/app_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "platform/device/application.h"
#include "platform/device/permission.h"
#include "platform/kits/object_store_kit.h"
#include "platform/queues/main_queue.h"
#include "platform/text/format.h"
#include "routing/push/push_choice.h"
#include "routing/push/push_handler.h"
#include "toolkit/controls/switch.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/widgets/ui_util.h"

SCREEN(NotifySetViewController);

namespace {

constexpr auto readPath = "/index.php?com=device&t=getNotifySettings";
constexpr auto writePath = "/index.php?com=device&t=setNotifySettings";
constexpr double rowHeight = 50;

void store(const PushChoice& kind, bool isOn) {
    if (IContext::debugLevel() > 10) ObjectStoreKit::saveInstallation({}, {{kind.optionKey, isOn ? "0" : "1"}});
    kind.note(isOn);
}

// The system asks only once. After a no, its settings are the only way.
void askSystemForPermission() {
    // askPushPermission follows either answer; the system's settings open only after a no.
    Permission::ask(Permission::Kind::Push, [](bool isAllowed) {
        PushHandler::askPushPermission();
        if (!isAllowed) AppUtils::openSystemAppSetting();
    });
}

}  // namespace

void NotifySetViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Notify_Setting");
    view()->setBackground(Qt::white);
    setNaviTitle(KQLanguage::get("PAGE.TITLE.NOTIFY"));
    loadPage(readPath, Json::dict(), {this, &NotifySetViewController::takeChoices});
    // Returning to the app is watched apart from viewDidAppear, so that a permission changed
    // outside the app moves the tip while this screen stays open.
    Notifications::observe(Application::willEnterForeground, this,
                           &NotifySetViewController::applicationWillEnterForeground);
}

void NotifySetViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    updatePushInfo();
}

// The customer may come back from the system's settings.
void NotifySetViewController::applicationWillEnterForeground() {
    MainQueue::after(0.6, this, &NotifySetViewController::updatePushInfo);
}

void NotifySetViewController::takeChoices(const Json& reply) {
    // Without a dictionary nothing is drawn and tip_ stays null, which updatePushInfo relies on.
    if (!TextUtil::isDictionaryNoNULL(reply["result"])) return KQUIHandler::drawNoDatas(view());
    drawTip();
    drawRows(reply["result"]);
    updatePushInfo();
    // The first-use test comes second, so it is not made at all while pushes are allowed.
    if (!AppUtils::isEnablePush() && EXUtil::isFirstTimeUse("notifySetting"))
        PushHandler::kindlyAskPushPermission(&askSystemForPermission);
}

void NotifySetViewController::drawTip() {
    const double width = containerView()->width();
    tip_ = containerView()->addSubview(make<View>(QRectF(0, 0, width, 0)));
    tip_->setIdentifier("PushTip");
    tip_->setClips(true);
    const auto text = tip_->addLabel({10, 10, width - 40, 0}, "14,#ce020b,line0", KQLanguage::get("NO.PUSH.PERM"));
    text->autoHeight();
    // The full height has to be measured now, as the tip is about to be folded. A text 34 high
    // ends at 44 and gives 54.
    tipsHeight_ = text->bottom() + 10;
    // The arrow, the mirroring and the bottom line are laid out at full height. Only then does the
    // tip shrink to 0, where clipping hides its content until updatePushInfo opens it.
    tip_->setHeight(tipsHeight_);
    UIUtil::addArrow(tip_);
    tip_->rtlChilds();
    tip_->addLineToBottomPinned();
    tip_->setHeight(0);
    tip_->onTap(&AppUtils::openSystemAppSetting);
}

void NotifySetViewController::drawRows(const Json& choices) {
    const double width = containerView()->width();
    rows_ = containerView()->addSubview(make<View>(QRectF(0, 0, width, rowHeight * PushChoice::all().size())));
    for (const PushChoice& kind : PushChoice::all()) {
        // Each row begins where the one before it ended, so together they fill the height given to
        // rows_ above: 150 for three kinds.
        const auto row = rows_->addSubview(make<View>(QRectF(0, rows_->lastSubviewBottom(), width, rowHeight)));
        row->addLabel({20, 10, width - 110, 30}, "14,black", KQLanguage::get(kind.textKey));
        const auto toggle = row->addSubview(make<Switch>(QPointF(width - 80, 10)));
        toggle->setIdentifier(format("Notify.%@", kind.name));
        // Set before onChange is attached, so the shop's own value is in place before the switch
        // can report a flip.
        toggle->setOn(choices.safeBool(kind.name));
        toggle->onChange = {this, [this, &kind, sender = toggle.get()] { changeSwitch(kind, *sender); }};
        row->rtlChilds();
        row->addLineDown();
        kind.adopt(toggle->isOn());
    }
}

void NotifySetViewController::updatePushInfo() {
    // The screen may appear, or the app return, before the shop has replied. takeChoices draws
    // tip_ and rows_ in one go, so a tip means that the rows are there too.
    if (!tip_) return;
    // One number serves both views: with a tip of 54 the rows start at 54, and with a folded tip
    // at 0, so they never overlap.
    const double height = AppUtils::isEnablePush() ? 0 : tipsHeight_;
    animate(0.6, [&] {
        tip_->setHeight(height);
        tip_->layoutIfNeeded();
        rows_->setY(height);
    });
}

// The new value is stored before the request goes out, but adopted only once the shop is known to
// have it. There are three outcomes: done adopts it, refused restores the former value, and
// unknown reads the settings again to find out.
void NotifySetViewController::changeSwitch(const PushChoice& kind, Switch& toggle) {
    const bool isOn = toggle.isOn();
    store(kind, isOn);
    const auto adopt = [&kind, isOn] { kind.adopt(isOn); };
    // Undoes both effects of the flip: the switch goes back, and the former value is stored over
    // the new one.
    const auto showFormer = [&kind, &toggle, isOn](const Json& failure) {
        tellRefusal(failure);
        toggle.setOn(!isOn, true);
        store(kind, !isOn);
    };
    const auto lookAgain = [=, this, &kind] {
        httpGet(readPath, [=, &kind](const Json& reply) {
            // After a flip to on, only a good reply that says on counts as taken. A reply that
            // says off, or a second failure, brings the former value back.
            const bool isTaken = reply.isOK() && reply["result"].safeBool(kind.name) == isOn;
            isTaken ? adopt() : showFormer(KQCloud::errorHttpJson());
        });
    };
    changeByGet(
        writePath, Json::dict().set(format("notify[%@]", kind.name), isOn ? "1" : "0"),
        {.done = adopt, .refused = showFormer, .unknown = lookAgain, .always = [hud = showHUD()] { hud->hide(); }});
}
