#include "toolkit/web_engine/web_engine.h"

#include <QLoggingCategory>
#include <QWebEngineSettings>
#include <QWebEngineUrlRequestInterceptor>
#include <QWebEngineUrlRequestJob>
#include <QWebEngineUrlScheme>
#include <QWebEngineUrlSchemeHandler>
#include <QWidget>

#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/store/settings.h"
#include "toolkit/web/web_guard.h"
#include "toolkit/web_engine/engine_page.h"

namespace {

PerApp<WebEngine> engine;

// The engine asks about a scheme only when something could serve it. Every such load is then refused.
class SilentHandler : public QWebEngineUrlSchemeHandler {
public:
    using QWebEngineUrlSchemeHandler::QWebEngineUrlSchemeHandler;
    void requestStarted(QWebEngineUrlRequestJob* job) override { job->fail(QWebEngineUrlRequestJob::RequestAborted); }
};

QByteArrayList ownSchemes() {
    QByteArrayList names;
    for (const QString& name : Settings::get("device.pageSchemes").toTexts()) names.append(name.toLatin1());
    return names;
}

// These are read once in a process, as the first profile is made.
void prepareEngine() {
    for (const QByteArray& name : ownSchemes())
        if (QWebEngineUrlScheme::schemeByName(name).name().isEmpty())
            QWebEngineUrlScheme::registerScheme(QWebEngineUrlScheme(name));
    // Without OpenGL it would print all its switches.
    QLoggingCategory::setFilterRules("qt.webenginecontext=false");
    // Indicators that lie over the page, as those of our lists do. No workers that belong to several pages, as on most
    // phones: the engine asks none of the pages about their requests.
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS",
            "--enable-features=OverlayScrollbar --disable-shared-workers " + qgetenv("QTWEBENGINE_CHROMIUM_FLAGS"));
}

void configure(QWebEngineSettings& settings) {
    settings.setAttribute(QWebEngineSettings::ErrorPageEnabled, false);
    settings.setAttribute(QWebEngineSettings::AutoLoadIconsForPage, false);
    settings.setAttribute(QWebEngineSettings::LocalContentCanAccessRemoteUrls, true);
    settings.setAttribute(QWebEngineSettings::PlaybackRequiresUserGesture, false);
    settings.setAttribute(QWebEngineSettings::NavigateOnDropEnabled, false);
    // They are only asked about: the page refuses them all.
    settings.setUnknownUrlSchemePolicy(QWebEngineSettings::AllowAllUnknownUrlSchemes);
    settings.setDefaultTextEncoding("utf-8");
    settings.setFontFamily(QWebEngineSettings::StandardFont, "Inter");
    settings.setFontFamily(QWebEngineSettings::SansSerifFont, "Inter");
}

}  // namespace

// Every request passes it, then at once that of its page, which has the last word. But a page that closes has none any
// more, and neither has a service worker.
class WebEngine::Interceptor : public QWebEngineUrlRequestInterceptor {
public:
    Interceptor(QWebEngineProfile& profile, WebCookies& cookies)
        : QWebEngineUrlRequestInterceptor(&profile), cookies_(&cookies) {}

    void interceptRequest(QWebEngineUrlRequestInfo& request) override {
        if (!cookies_) return;
        const QUrl page = request.firstPartyUrl();
        // A site's service worker could answer its frames by itself. Nobody would hear then whose they are.
        if (request.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeServiceWorker) {
            if (!isPayment(page)) return request.block(true);
            paymentWorkers_.insert(request.requestUrl());
        }
        const bool isDownload = request.resourceType() <= QWebEngineUrlRequestInfo::ResourceTypeSubFrame;
        const bool isNobodys = isDownload || cookies_->cameWithout(page);
        const WebAnswer answer = answerTo(request, isNobodys ? QUrl() : request.initiator());
        if (!isDownload && answer == WebAnswer::No && !isPayment(page)) return request.block(true);
        cookies_->announce(request, answer != WebAnswer::Yes);
    }

private:
    static WebAnswer answerTo(const QWebEngineUrlRequestInfo& request, const QUrl& asker) {
        return WebGuard::answerTo(
            {request.requestUrl(), {asker}, WebRequest::Kind::Part, request.requestMethod() != "GET"});
    }
    // Its provider may send the shop what it likes. What passes its service worker names that as the page.
    bool isPayment(const QUrl& page) const {
        return paymentWorkers_.contains(page) || std::ranges::any_of(WebEngine::pages(), [&](const EnginePage* each) {
                   return each->mayAskForAll() && each->url().matches(page, QUrl::RemoveFragment);
               });
    }

    // After a logout the profile may outlive them.
    const QPointer<WebCookies> cookies_;
    QSet<QUrl> paymentWorkers_;
};

WebEngine::WebEngine() {
    prepareEngine();
    openProfile();
}

void WebEngine::openProfile() {
    profile_ = std::make_unique<QWebEngineProfile>();
    configure(*profile_->settings());
    // By this word banks and other sites choose their pages for narrow screens.
    if (!Device::current().isPad())
        profile_->setHttpUserAgent(profile_->httpUserAgent().replace(" Safari/", " Mobile Safari/"));
    auto* handler = new SilentHandler(profile_.get());
    for (const QByteArray& name : ownSchemes()) profile_->installUrlSchemeHandler(name, handler);
    cookies_ = std::make_unique<WebCookies>(*profile_);
    profile_->setUrlRequestInterceptor(new Interceptor(*profile_, *cookies_));
}

// No page may outlive its profile, and their views may still stand in a window.
WebEngine::~WebEngine() {
    for (const QPointer<EnginePage>& page : std::as_const(pages_))
        if (page) delete page->widget();
}

WebEngine& WebEngine::current() {
    return *engine;
}

QList<EnginePage*> WebEngine::pages() {
    QList<EnginePage*> living;
    if (!engine.exists()) return living;
    for (const QPointer<EnginePage>& page : std::as_const(engine->pages_))
        if (page && page->profile() == engine->profile_.get()) living.append(page);
    return living;
}

// Its cache must not be cleared, and most of what it holds cannot be. So the former profile ends with its last page,
// which may take some turns.
void WebEngine::beginAnew() {
    if (!engine.exists()) return;
    const QList<EnginePage*> formerPages = pages();
    engine->cookies_.reset();
    const std::shared_ptr<QWebEngineProfile> former(engine->profile_.release(),
                                                    [](QWebEngineProfile* profile) { profile->deleteLater(); });
    engine->openProfile();
    for (EnginePage* page : formerPages) {
        QObject::connect(page, &QObject::destroyed, [former] {});
        page->giveWayToNewOne();
    }
}

void WebEngine::add(EnginePage& page) {
    pages_.removeAll(nullptr);
    pages_.append(&page);
}
