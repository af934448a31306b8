#include "toolkit/web_engine/page_scripts.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QLibraryInfo>
#include <QUuid>
#include <QVersionNumber>
#include <QWebEnginePage>
#include <QWebEngineProfile>
#include <QWebEngineScript>
#include <QWebEngineScriptCollection>

#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"
#include "toolkit/web_engine/page_text.h"
#include "toolkit/web_engine/passkey_script.h"

namespace {

constexpr auto namelessFrame = "frame";
constexpr auto shownPage = "shown";
constexpr auto tapThatLeadsOn = "tap";
// Property of a page or profile that has our scripts.
constexpr auto givenPassword = "password";

// The word alone says that the page is read to its end: when one is asked for several times, the engine tells the title
// and the end of a former one.
// A script can empty a page, and one of another window write into it.
// A page may show nothing but what a frame brings. A frame of a few points only counts visitors.
constexpr auto tellsArrival = R"(if (self === top) {
    console.log('%1' + (origin == 'null' && location.protocol == 'about:' ? 'about:blank' : origin));
    addEventListener('DOMContentLoaded', () => console.log('%1'));
} else if (origin == 'null') console.log('%1%2');
new PerformanceObserver(paints => {
    const isPainted = paints.getEntriesByName('first-contentful-paint').length;
    if (isPainted && Math.max(innerWidth, innerHeight) > 9) console.log('%1%3');
}).observe({ type: 'paint' }))";

// Tells when a page leads on for a tap, not by itself. A form is sent a moment after its tap, and Enter is no tap.
// Where the page was busy, she may have tapped again for want of an answer.
constexpr auto tellsTap = R"((() => {
    let isTapped;
    addEventListener('click', event => {
        if (!event.isTrusted || !event.detail) return;
        isTapped = true;
        setTimeout(() => { isTapped = false }, 10);
    }, true);
    self.navigation?.addEventListener('navigate', ({ destination }) => {
        const isForTap = isTapped && !navigator.scheduling?.isInputPending();
        if (isForTap && !destination.sameDocument && destination.url.startsWith('http')) console.log('%1%2');
    });
})())";

// The engine lets a page write to her clipboard either never or at any time, when an advert could put its own account
// number there. The older way to copy needs a tap.
constexpr auto copiesAfterATap = R"(if (navigator.clipboard) navigator.clipboard.writeText = async text => {
    const give = event => {
        event.clipboardData.setData('text/plain', text);
        event.preventDefault();
        event.stopImmediatePropagation();
    };
    addEventListener('copy', give, true);
    const isCopied = document.execCommand('copy');
    removeEventListener('copy', give, true);
    if (!isCopied) throw new DOMException('Copying needs a tap.', 'NotAllowedError');
})";

// The engine crashes at the second file that is chosen so, and writes nothing into one that is to be saved. Without
// them a page takes the ordinary ways.
constexpr auto lacksFilePickers =
    "delete self.showOpenFilePicker; delete self.showDirectoryPicker; delete self.showSaveFilePicker";

// An address arrives as a QUrl, which lower-cases or refuses what follows "scheme://" as a host name. In a tapped link
// of the app's own schemes a third slash makes that a path.
constexpr auto wholeOwnLinks = R"(addEventListener('click', event => {
    const link = event.target.closest?.('a[href]');
    const [, scheme, host, rest] = /^([^:]+):\/\/([^/?#]+)(.*)/.exec(link?.getAttribute('href')) ?? [];
    if (%1.includes(scheme) && !/^[a-z0-9-]{0,62}[a-z0-9]$/.test(host)) link.href = `${scheme}:///${host}${rest}`;
}, true))";

// A text does not stand at its base, to which its links to places within it would lead.
constexpr auto innerLinks = R"(if (location.host === '%1') addEventListener('click', event => {
    const place = event.target.closest?.('a[href^="#"]')?.getAttribute('href');
    if (place === undefined || event.defaultPrevented) return;
    event.preventDefault();
    location.hash = place;
}))";

// Many a bank's page could not be loaded again after its payment slip. Under a window it stays as it is.
constexpr auto pdfLinks = R"(addEventListener('click', event => {
    const link = event.target.closest?.('a[href]');
    if (event.isTrusted && /\.pdf$/i.test(link?.pathname)) link.target = '_blank';
}, true))";

// The engine gives up what a page has on its way before it asks about the next address, and with it the answer to a
// payment. So nobody hears the second of two taps on "Pay", which a bank would refuse, and an address that no page can
// have, such as that of a bank's app or its telephone number, takes nothing's place. Nor is a tap heard where the page
// is still blank, as until its style has come: she would pay in one that she has not seen. After two frames it hears
// every tap: of what fades in, the engine may tell the first paint seconds late.
constexpr auto keepsLoad = R"((() => {
    let tapped, sender, sentAt, isDrawn;
    requestAnimationFrame(() => requestAnimationFrame(() => { isDrawn = true }));
    addEventListener('click', event => {
        if (!event.isTrusted) return;
        const [place] = event.composedPath(), button = place.closest?.('a, button, input, label') ?? place;
        const isBlank = !isDrawn && document.readyState != 'complete';
        if (isBlank || (button === sender && event.timeStamp - sentAt < 3000)) {
            event.preventDefault();
            event.stopImmediatePropagation();
        }
        tapped = button;
        const link = event.target.closest?.('a[href]');
        if (/^(mailto|tel):/.test(link?.href)) link.target = '_blank';
    }, true);
    self.navigation?.addEventListener('navigate', event => {
        const { url, sameDocument } = event.destination;
        if (!/^(https?|about|blob|data|mailto|tel):/.test(url)) event.preventDefault();
        if (sameDocument || !url.startsWith('http')) return;
        sender = tapped;
        sentAt = event.timeStamp;
    });
    self.navigation?.addEventListener('navigatesuccess', () => { sender = undefined });
})())";

// The engine crashes when it paints a window that has had no other document than the first blank one, into which its
// opener writes. A frame that begins to load is enough.
constexpr auto makesBlankWindowReady = R"((() => {
    const frame = document.createElement('iframe');
    frame.src = 'about:srcdoc';
    (document.documentElement ?? document).append(frame);
    frame.remove();
    return origin;
})())";

enum Reach { PageOnly, FramesToo };

QWebEngineScript atTheBeginning(const QString& code, QWebEngineScript::ScriptWorldId world, Reach reach) {
    QWebEngineScript script;
    script.setInjectionPoint(QWebEngineScript::DocumentCreation);
    script.setWorldId(world);
    script.setRunsOnSubFrames(reach == FramesToo);
    script.setSourceCode(code);
    return script;
}

// Answers the password by which they say whose page it is.
QString giveScripts(QObject& owner, QWebEngineScriptCollection& scripts, bool isForPayment) {
    if (const QVariant given = owner.property(givenPassword); given.isValid()) return given.toString();
    const QString password = QUuid::createUuid().toString(QUuid::Id128);
    owner.setProperty(givenPassword, password);
    const QString ownSchemes = Settings::get("device.pageSchemes").serialize();
    const QString links =
        QString(wholeOwnLinks).arg(ownSchemes) + ';' + QString(innerLinks).arg(PageText::host) + ';' + pdfLinks;
    scripts.insert(
        {atTheBeginning(QString(tellsArrival).arg(password, namelessFrame, shownPage),
                        QWebEngineScript::ApplicationWorld, FramesToo),
         atTheBeginning(QString(tellsTap).arg(password, tapThatLeadsOn), QWebEngineScript::ApplicationWorld, PageOnly),
         atTheBeginning(copiesAfterATap, QWebEngineScript::MainWorld, FramesToo),
         atTheBeginning(lacksFilePickers, QWebEngineScript::MainWorld, FramesToo),
         atTheBeginning(links, QWebEngineScript::ApplicationWorld, PageOnly)});
    if (isForPayment) scripts.insert(atTheBeginning(keepsLoad, QWebEngineScript::ApplicationWorld, FramesToo));
    if (QLibraryInfo::version() >= QVersionNumber(6, 7)) {
        scripts.insert(atTheBeginning(declinesPasskeys, QWebEngineScript::MainWorld, FramesToo));
    }
    return password;
}

// A page that comes after a crash lacks the scripts of its profile. But with Qt 6.11 the first page of another site
// gets no others.
QString giveScripts(QWebEnginePage& page, bool isForPayment) {
    QWebEngineProfile& profile = *page.profile();
    return QLibraryInfo::version() < QVersionNumber(6, 11) ? giveScripts(page, page.scripts(), isForPayment)
                                                           : giveScripts(profile, *profile.scripts(), isForPayment);
}

Json toJson(const QVariant& value) {
    if (!value.isValid()) return {};
    return Json::parse(QJsonDocument(QJsonArray{QJsonValue::fromVariant(value)}).toJson()).at(0);
}

}  // namespace

PageScripts::PageScripts(QWebEnginePage& page, bool isForPayment)
    : page_(page), password_(giveScripts(page, isForPayment)) {}

void PageScripts::run(const QString& script, Callback<void(const Json&)> completion) {
    waiting_[++last_] = {completion};
    const Callback<void(const QVariant&)> take(
        this, [this, number = last_](const QVariant& value) { answer(number, toJson(value)); });
    page_.runJavaScript(script, [take](const QVariant& value) { take(value); });
}

// The page answers in order, so earlier ones that still wait were lost with their document.
void PageScripts::answer(int last, const Json& value) {
    while (!waiting_.empty() && waiting_.begin()->first <= last) {
        const auto script = waiting_.extract(waiting_.begin());
        MainQueue::post([completion = script.mapped().completion, value = script.key() == last ? value : Json()] {
            completion(value);
        });
    }
}

void PageScripts::readyBlankWindow(Callback<void(const QUrl&)> completion) {
    const Callback<void(const QVariant&)> take(
        this, [completion](const QVariant& origin) { completion(QUrl(origin.toString())); });
    page_.runJavaScript(makesBlankWindowReady, QWebEngineScript::ApplicationWorld,
                        [take, busy = Busy("web window")](const QVariant& origin) { take(origin); });
}

// Whatever else a page writes there, a payment page too, is not for our log.
void PageScripts::hear(const QString& consoleMessage) const {
    if (!consoleMessage.startsWith(password_)) return;
    const QString news = consoleMessage.mid(password_.size());
    if (news.isEmpty())
        onRead();
    else if (news == namelessFrame)
        onNamelessFrame();
    else if (news == shownPage)
        onShown();
    else if (news == tapThatLeadsOn)
        onTapLeadsOn();
    else
        onArrival(QUrl(news));
}
