/*
 * Marks the title view with small badges when the app runs at a debug level, against a beta host
 * or with HTTPS switched off, and lays out a row of tap views that automated tests use. Each
 * redraw takes the old badges away by tag, decides whether there is anything to recall, and then
 * adds level, host and HTTPS from left to right, each placed by the one before it.
 */
#include "account/hub/my_account_view_controller.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "platform/net/local_proxy.h"
#include "platform/store/settings.h"
#include "routing/route_handler.h"
#include "search/search_handler.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_navi_bar.h"
#include "user/language/language_select_view_controller.h"
#include "user/login/login_view_controller.h"

namespace {

// The same numbers stand in the fifth place of the style strings below. No other line here gives a
// badge its tag, so a number changed in one place alone would leave old badges behind on a redraw.
enum BadgeTag { LevelTag = -4, HostTag = -7, HttpsTag = -8 };

struct Badge {
    QString text;
    QString style;
};

// Nothing for the live host.
std::optional<Badge> badgeOfHost(const QString& host) {
    const QString beta = "9,white,#3bc6a5,4,-7,center,fitWidth3";
    if (host == Settings::text("hosts.apiBeta")) return Badge{"Beta", beta};
    // Counted from one: the second host of this list gives "Beta2".
    const Json otherBetas = Settings::get("hosts.apiOtherBetas");
    for (int i = 0; i < otherBetas.count(); ++i)
        if (host == otherBetas.at(i).toText()) return Badge{format("Beta%i", i + 1), beta};
    if (host == Settings::text("hosts.apiPreRelease")) return Badge{"Pre", "9,white,#fc6700,4,-7,center,fitWidth3"};
    if (host == Settings::text("hosts.apiDal")) return Badge{"Dal", "9,white,#FBBC05,4,-7,center,fitWidth3"};
    return std::nullopt;
}

// Over the status strip, after the badges that are there.
Ref<Label> addBadge(View& logo, const Badge& badge) {
    // Read before the new label is added, so last() is its left neighbour: one that ends at 112
    // puts the new badge at 114.
    const QList<Ref<View>> others = logo.subviews();
    const auto label =
        logo.addSubview(make<Label>(QRectF(others.isEmpty() ? 88 : others.last()->right() + 2, -16, 20, 12)));
    label->setText(badge.text);
    label->setCss(badge.style);
    return label;
}

void push(const Ref<ViewController>& screen) {
    IContext::getCtx()->rootNavController->push(screen);
}

}  // namespace

void KelbNaviBar::addBetaIfNeeded() {
    if (!titleView_) return;
    // Ahead of the early return, so that badges also go when the app is back to normal.
    for (const int tag : {LevelTag, HostTag, HttpsTag}) titleView_->removeChildByTag(tag);
    const IContext* ctx = IContext::getCtx();
    const int level = ctx->ENVS_DEBUG_APP_LEVEL;
    const bool isPlainHttp = ctx->ENVS_DISABLE_ALL_HTTPS;
    // The demo shop speaks plain HTTP by nature: nobody switched anything there that a badge should recall.
    const bool isSwitchedToPlainHttp = isPlainHttp && !LocalProxy::isOn();
    if (level <= 0 && !ctx->ENVS_HOST_BETA_USE && !isSwitchedToPlainHttp) return;

    if (level > 0) addBadge(*titleView_, {format("D%i", level), "9,white,#ff0000,4,-4,center,fitWidth5"});
    if (const auto badge = badgeOfHost(QUrl(ctx->envs->hostServer.get()).host())) addBadge(*titleView_, *badge);
    // Asks for plain HTTP itself, not for the switch: at level 2 with the local proxy on, "D2" and
    // "NoS" are shown, while at level 0 without a beta host there is no badge.
    const Badge https =
        isPlainHttp ? Badge{"NoS", "b9,white,#F55485,4,-8,center"} : Badge{"HTS", "b9,black,#ffcc00,4,-8,center"};
    addBadge(*titleView_, https)->autoMaxWidth(100, 3);
}

void KelbNaviBar::drawAutoTestCommands() {
    const std::pair<QString, Action> commands[] = {
        {"HiddenCart", [] { RouteHandler::goShopcart(); }},
        {"HiddenHome", [] { IContext::getCtx()->rootNavController->popToRoot(); }},
        {"HiddenLogin", [] { push(LoginViewController::withAutoBack()); }},
        {"HiddenSearch", [] { IContext::getCtx()->searchHandler->show(); }},
        {"HiddenLogout", [] { Notifications::post(Notify::forceLogout); }},
        {"HiddenMy", [] { push(make<MyAccountViewController>()); }},
        {"HiddenLang", [] { push(make<LanguageSelectViewController>()); }},
    };
    // The views lie edge to edge, at 0, 20, 40 and so on up to 120.
    double x = 0;
    for (const auto& [identifier, action] : commands) {
        const auto button = addSubview(make<View>(QRectF(x, 20, 20, 10)));
        button->setIdentifier(identifier);
        button->onTap(action);
        x = button->right();
    }
}
