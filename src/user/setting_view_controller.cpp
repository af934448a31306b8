/*
 * Lays out the settings page as one scrolling column of section heads and tappable rows, and
 * handles the taps. Each head or row is appended to flows_, whose last entry tells where the next
 * one starts, so the order of calls in viewDidLoad is the order on screen. Measuring and emptying
 * the caches run on a background queue and post their results back to the main queue, where the
 * labels are changed.
 */
#include "user/setting_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/ay_check_manager.h"
#include "app/net/cookie_utils.h"
#include "app/store/cache_handler.h"
#include "app/util/app_utils.h"
#include "app/util/format_utils.h"
#include "platform/kits/rating_kit.h"
#include "platform/queues/global_queue.h"
#include "routing/route_handler.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "user/currency/currency_handler.h"
#include "user/currency/currency_view_controller.h"
#include "user/kq_user.h"
#include "user/language/language_select_view_controller.h"
#include "user/user_handler.h"

SCREEN(SettingViewController);

namespace {

constexpr double headHeight = 45;
constexpr double rowHeight = 50;
// Customers with a higher value score are offered the rating.
constexpr int valuedAbove = 50;

// Hangs a grey value on a row's title, ending 40 short of the title's right edge to leave room for
// the arrow. In a row 375 wide the title is 355, so the value spans 245 to 315 within it. It
// mirrors itself because createJumpMenu has already mirrored the row by the time the value is
// added.
Ref<Label> addValue(const Ref<Label>& title, const QString& text = {}) {
    const auto value = title->addSubview(make<Label>(QRectF(title->width() - 110, 0, 70, title->height())));
    value->setCss("12,#999999,right");
    value->setText(text);
    value->rtlToParent();
    return value;
}

// Runs on a background queue, so it must not touch views. Besides cached files it drops the cookie
// with the default shipping country for the current host, and the rows of cateranks, though not
// the table itself.
void emptyCaches(IContext& ctx) {
    AppUtils::cleanCache();
    CookieUtils::deleteCookieWithName("default_ship_country", ctx.envs->hostServer);
    DiskCache().clear();
    ctx.cacheHandler->dayStore.clear();
    ctx.cacheHandler->mainDBQueue.run([](Sql& sql) { sql.exec("delete from cateranks"); });
}

}  // namespace

void SettingViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Setting");
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.SETTINGS"));
    container_ = view()->addSubview(make<KeyboardScrollView>(containerView()->frame()));

    using Self = SettingViewController;
    addSectionHead(KQLanguage::get("OPTIONS"));
    createJumpMenu(KQLanguage::get("LABEL.SETTING.NOTIFY"), &Self::doNotificationSet);
    createJumpMenu(KQLanguage::get("LABEL.ACCOUNT.LANGUAGE"), &Self::doLanguage);
    // Left empty here; viewWillAppear fills it in.
    currency_ = addValue(createJumpMenu(KQLanguage::get("LABEL.ACCOUNT.CURRENCY"), &Self::doCurrencySet));
    lbCacheTitle_ = createJumpMenu(KQLanguage::get("LABEL.SETTING.CLEAN"), &Self::doClearCache);
    lbCacheTitle_->setIdentifier("ClearCache");

    addSectionHead("App");
    addValue(createJumpMenu(KQLanguage::get("CHECK.NEWVERSION"), &Self::checkUpgrade),
             format("V%@", ctx->envs->appVersionStr));
    UserHandler::loadUserValue();
    // The bound itself is not enough: a value of 50 gets no row, 51 does.
    if (ctx->user->userValues > valuedAbove) createJumpMenu(KQLanguage::get("LABEL.SETTING.RATEME"), &Self::doRate);

    updateCacheSize();
    // Comes last, since the height to scroll depends on all the rows above.
    container_->fitContent();
}

void SettingViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    // Read at each appearance, so a currency chosen on the screen pushed from here shows on the
    // way back.
    const KelbCurrency currency = CurrencyHandler::currency();
    currency_->setText(format("%@ %@", currency.name, currency.icon));
}

void SettingViewController::addSectionHead(const QString& title) {
    const int top = getLastPosY();
    // The hairline of the row above reaches into the head.
    const int inset = flows_.isEmpty() ? 0 : 1;
    // Starts 1 lower and is 1 shorter under a row, so the row's hairline stays visible and the
    // bottom edge does not move. The second head follows a head and four rows, at 245: its
    // background runs from 246 to 290.
    container_->addSubview(make<View>(QRectF(0, top + inset, container_->width(), headHeight - inset)))
        ->setCss("#f7f7f7");
    const auto label = container_->addSubview(make<Label>(QRectF(10, top, 150, headHeight)));
    label->setCss("16,#7b7f82");
    label->setText(title);
    label->rtlToParent();
    container_->addLine(label->bottom());
    // The label goes into flows_ rather than the background, because it has the full height from
    // top.
    flows_.append(label);
}

// Returns the title, not the row, so that the caller can hang a value on it or change its text
// later. The tap belongs to the whole row.
Ref<Label> SettingViewController::createJumpMenu(const QString& title, void (SettingViewController::*handler)()) {
    const auto row = container_->addSubview(make<View>(QRectF(0, getLastPosY(), container_->width(), rowHeight)));
    const auto label = row->addSubview(make<Label>(QRectF(20, 10, row->width() - 20, 30)));
    label->setCss("14,black");
    label->setText(title);
    row->addArrow();
    row->addLine(rowHeight);
    row->onTap(this, handler);
    row->rtlChilds();
    // Without this entry the next head or row would be laid over this one.
    flows_.append(row);
    return label;
}

int SettingViewController::getLastPosY() const {
    return flows_.isEmpty() ? 0 : int(flows_.last()->bottom());
}

void SettingViewController::doNotificationSet() {
    // The target is given by name, which must match the class that the notification settings
    // register with SCREEN. Renaming the class means changing this string as well.
    RouteHandler::loginThenGo("NotifySetViewController");
}

void SettingViewController::doLanguage() {
    if (const auto stack = navigationController()) stack->push(make<LanguageSelectViewController>(), true);
}

void SettingViewController::doCurrencySet() {
    if (const auto stack = navigationController()) stack->push(make<CurrencyViewController>(), true);
}

void SettingViewController::checkUpgrade() {
    const Ref<ProgressOverlay> hud = showHUD();
    const auto checker = AYCheckManager::sharedCheckManager();
    checker->openAPPStoreInsideAPP = true;
    // The callback holds its own reference to the overlay, so it can hide it whenever the check
    // ends.
    checker->checkAppStoreVersionCompletion([hud] { hud->hide(); });
}

void SettingViewController::doRate() {
    RatingKit::promptNow();
}

void SettingViewController::doClearCache() {
    AlertUtils::confirm(KQLanguage::get("CONFIRM.SETTING.CLEAN"), {this, &SettingViewController::clearCache});
}

// Goes from the main queue to a background queue and back: the overlay comes up, the caches are
// emptied, and didClear then hides the overlay, measures anew and tells the customer.
void SettingViewController::clearCache() {
    // showHUD() runs as the capture is made, so the overlay is up before any clearing starts.
    const Callback<> didClear(this, [this, hud = showHUD()] {
        hud->hide();
        updateCacheSize();
        AlertUtils::ok(KQLanguage::get("MSG.CLEAN.DONE"));
    });
    const auto clear = [didClear] {
        // Takes the context from getCtx() and not from the screen, so the emptying itself reads
        // nothing of the screen.
        emptyCaches(*IContext::getCtx());
        MainQueue::post(didClear);
    };
    GlobalQueue::post(clear, GlobalQueue::Priority::High);
}

// Shows a counting text until the size is known. Called when the page loads and again after
// clearing.
void SettingViewController::updateCacheSize() {
    lbCacheTitle_->setText(KQLanguage::get("LABEL.SETTING.COUNTING"));
    // Captures the label itself instead of the screen, so the late result has a label to write to
    // even if the page has been closed.
    const auto measure = [title = lbCacheTitle_] {
        const QString size = FormatUtils::transformedValue(double(AppUtils::cacheFolderSize()));
        // Only the measuring is done in the background; the label is changed on the main queue.
        MainQueue::post([title, size] { title->text(KQLanguage::get("LABEL.SETTING.CACHE.SIZE"), size); });
    };
    GlobalQueue::post(measure, GlobalQueue::Priority::High);
}
