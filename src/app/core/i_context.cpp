/*
 * Builds the one context and takes its interface apart at the end. sharedInstance() reads the
 * debug switches, publishes the context and makes the models, which rely on both earlier steps;
 * then it sets up InterfaceRelease. restoreOnStartup() is a step of its own: sharedInstance()
 * leaves the caches and the search overlay null.
 */
#include "app/core/i_context.h"

#include "app/core/ad_params.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/app_state.h"
#include "app/core/push_config.h"
#include "app/core/remote_config.h"
#include "app/core/startup_params.h"
#include "app/net/cookie_utils.h"
#include "app/store/cache_handler.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/net/local_proxy.h"
#include "platform/store/resources.h"
#include "search/search_handler.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

namespace {

constexpr int preReleaseHost = 3;

PerApp<Ref<IContext>> context;

// Made after the context, so it goes first: screens and overlays still find the context while they are destroyed.
struct InterfaceRelease {
    // The overlays are let go before the window and its controllers.
    ~InterfaceRelease() {
        IContext* ctx = IContext::getCtx();
        ctx->translateView = nullptr;
        ctx->chatView = nullptr;
        ctx->shareHandler = nullptr;
        ctx->searchHandler = nullptr;
        ctx->rootWindow = nullptr;
        ctx->rootNavController = nullptr;
        ctx->rootViewController = nullptr;
    }
};

PerApp<InterfaceRelease> interfaceRelease;

}  // namespace

IContext* IContext::sharedInstance() {
    if (IContext* existing = getCtx()) return existing;
    const Ref<IContext> made = make<IContext>();
    // Has to come before the models, since AppEnvs chooses its host and skips the rating prompt by
    // these switches. getCtx() is still null here, so debugLevel() answers 0 meanwhile.
    made->readDebugSwitches();
    // Published first, since the models read the context while they are made.
    *context = made;
    made->makeModels();
    *interfaceRelease;
    return made.get();
}

IContext* IContext::getCtx() {
    return context.exists() ? context->get() : nullptr;
}

int IContext::debugLevel() {
    const IContext* ctx = getCtx();
    return ctx ? ctx->ENVS_DEBUG_APP_LEVEL.load() : 0;
}

void IContext::debugLog(const QString& text) {
    if (debugLevel() > 0) log(text);
}

void IContext::restoreOnStartup() {
    cacheHandler = make<CacheHandler>();
    searchHandler = make<SearchHandler>();
}

void IContext::readDebugSwitches() {
    const Device& device = Device::current();
    ENVS_DEBUG_APP_LEVEL = int(Json(device.environment.value("DEBUG_APP_LEVEL")).toInt());
    // The file replaces the very level that let it be read: with 1 in the environment and 3 in the
    // file, the level becomes 3.
    if (ENVS_DEBUG_APP_LEVEL > 0) readDebugConfig();
    // Later sources win: a proxy turns HTTPS off whatever the file says, and a stored value
    // overrules both, so a stored 0 turns it on again.
    if (LocalProxy::isOn()) ENVS_DISABLE_ALL_HTTPS = true;
    const QString disableHttps = EXUtil::getVal(UserKey::disableHttps);
    if (TextUtil::isNotEmpty(disableHttps)) ENVS_DISABLE_ALL_HTTPS = disableHttps == "1";
    // Comes after the file, the proxy and the stored value, because it passes on their outcome.
    CookieUtils::followHttpsSwitch(!ENVS_DISABLE_ALL_HTTPS);
    ENVS_AUTO_UI_TEST = device.arguments.contains("AUTO_UI_TEST");
}

void IContext::readDebugConfig() {
    const Json config = Resources::json("debug-config");
    const auto isOn = [&](const char* key) { return config.safeString(key) == "1"; };
    // host_pre wins when both are on; host_beta alone gives 1, and neither gives 0.
    ENVS_HOST_BETA_USE = isOn("host_pre") ? preReleaseHost : int(isOn("host_beta"));
    ENVS_DISABLE_ALL_HTTPS = isOn("disable_https");
    ENVS_DEBUG_APP_LEVEL = config.safeIntKeyPath("debug_level");
    mockDeviceId = config.safeString("device_id");
}

void IContext::makeModels() {
    // The user comes first: the cookies that `envs` sets carry its device id.
    user = make<KQUser>();
    envs = make<AppEnvs>();
    remoteConfig = make<RemoteConfig>();
    pushConfig = make<PushConfig>();
    adParams = make<ADParams>();
    startupParams = make<StartupParams>();
    state = make<AppState>();
    session = make<AppSession>();
}
