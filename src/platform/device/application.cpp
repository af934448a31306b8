/*
 * Keeps the state of one run of the app and passes what the system does on to the delegate. The
 * state starts as Inactive and launch() makes it Active; from there it goes to Background and back
 * through Inactive, driven by the visibility of the followed window or by direct calls. Requests
 * of the app to the system are mostly noted through Kit, and some are also stored here to be read
 * back.
 */
#include "platform/device/application.h"

#include <QPointer>
#include <QWindow>

#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/kits/kit.h"
#include "platform/queues/main_queue.h"
#include "platform/text/links.h"

namespace {

constexpr double backgroundSeconds = 180;

struct Run {
    Ref<ApplicationDelegate> delegate;
    // Atomic because state() may be called from any thread, unlike the rest.
    std::atomic<Application::State> state = Application::State::Inactive;
    // Becomes null by itself when the window is destroyed, so window() can answer null.
    QPointer<QWindow> window;
    // The context of the window's connection: when the run is destroyed the connection goes too,
    // and a window that lives on no longer calls in.
    QObject windowListener;

    QMap<int, Callback<>> backgroundTasks;
    int lastTaskId = 0;
    Timer backgroundTime;

    bool keepsAwake = false;
    int badge = 0;
    QList<Activity> activities;
    Json searchIndex = Json::dict();
};

PerApp<Run> run;

// Before the launch, events go to a delegate that ignores them.
Ref<ApplicationDelegate> receiver() {
    return run->delegate ? run->delegate : make<ApplicationDelegate>();
}

void becomeActive() {
    // Set first, so that the delegate already reads Active while it is told.
    run->state = Application::State::Active;
    receiver()->didBecomeActive();
}

void expireBackgroundTasks() {
    // Runs over a copy of the ids, oldest first, and removes each task before calling it. A
    // callback may therefore end its own task or begin another, which this loop does not touch.
    for (const int id : run->backgroundTasks.keys()) run->backgroundTasks.take(id)();
}

// The note is written when the delegate calls `done`, which may be long after the event was passed
// on.
Callback<> noteWhenDone(const QString& event) {
    return [event] { Kit::note("application.done", {{"event", event}}); };
}

}  // namespace

void Application::launch(const Ref<ApplicationDelegate>& delegate, const LaunchOptions& options) {
    run->delegate = delegate;
    if (hasWebScheme(options.address)) {
        // The address is left out here, because it follows as an activity and would otherwise
        // arrive twice. Both calls come while the state is still Inactive.
        delegate->didLaunch({.push = options.push});
        continueActivity({.kind = Activity::webBrowsing, .webAddress = options.address});
    } else {
        delegate->didLaunch(options);
    }
    becomeActive();
}

Ref<ApplicationDelegate> Application::delegate() {
    return run->delegate;
}

Application::State Application::state() {
    return run->state;
}

void Application::follow(QWindow* window) {
    run->window = window;
    QObject::connect(window, &QWindow::visibilityChanged, &run->windowListener, [](QWindow::Visibility visibility) {
        // Every other visibility counts as foreground. Maximising an active window does no harm,
        // since enterForeground() acts only from Background.
        if (visibility == QWindow::Hidden || visibility == QWindow::Minimized) return enterBackground();
        enterForeground();
    });
}

QWindow* Application::window() {
    return run->window;
}

int Application::beginBackgroundTask(const Callback<>& onExpiry) {
    // The first id is 1, and none is used twice in a run.
    run->backgroundTasks.insert(++run->lastTaskId, onExpiry);
    Kit::note("application.beginBackgroundTask", {{"id", run->lastTaskId}});
    return run->lastTaskId;
}

void Application::endBackgroundTask(int id) {
    Kit::note("application.endBackgroundTask", {{"id", id}});
    run->backgroundTasks.remove(id);
}

bool Application::keepsAwake() {
    return run->keepsAwake;
}

void Application::setKeepAwake(bool on) {
    run->keepsAwake = on;
}

int Application::badge() {
    return run->badge;
}

void Application::setBadge(int number) {
    run->badge = number;
}

void Application::registerForPush() {
    Kit::ask("application.registerForPush", {}, [](const KitAnswer& answer) {
        if (!answer.isDone()) return receiver()->didFailToRegisterForPush(answer.error);
        // The hex text becomes raw bytes: "0aff" turns into the two bytes 0x0a and 0xff.
        receiver()->didRegisterForPush(QByteArray::fromHex(answer.value.toText().toLatin1()));
    });
}

void Application::setQuickActions(const QList<QuickAction>& actions) {
    Json types = Json::list();
    for (const QuickAction& action : actions) types.append(action.type);
    Kit::note("application.setQuickActions", types);
}

QList<Activity> Application::activities() {
    return run->activities;
}

void Application::addActivity(const Activity& activity) {
    Kit::note("application.addActivity",
              {{"kind", activity.kind}, {"webAddress", activity.webAddress}, {"title", activity.title}});
    run->activities.append(activity);
}

Json Application::searchIndex() {
    return run->searchIndex;
}

void Application::addToSearchIndex(const QString& id, const QString& domain, const Json& details) {
    Kit::note("application.addToSearchIndex", {{"id", id}, {"domain", domain}});
    run->searchIndex.set(id, {{"domain", domain}, {"details", details}});
}

void Application::open(const LaunchOptions& options) {
    // A push and an address are handled independently, the push first. An address then goes one
    // way only: as an activity when it is a web address, otherwise to openAddress().
    if (options.push.isDict()) answerNotification(options.push);
    if (hasWebScheme(options.address))
        continueActivity({.kind = Activity::webBrowsing, .webAddress = options.address});
    else if (!options.address.isEmpty())
        openAddress(options.address, options.sourceApp);
}

void Application::enterBackground() {
    // A window that is minimised and then hidden reports twice, but only the first report counts.
    // Before the launch the state is Inactive, so nothing happens either.
    if (run->state != State::Active) return;
    run->state = State::Background;
    // One timer serves all tasks and counts from the entry, not from the start of a task: one
    // begun after 60 seconds has 120 left.
    run->backgroundTime = MainQueue::after(backgroundSeconds, &expireBackgroundTasks);
    receiver()->didEnterBackground();
    Notifications::post(didEnterBackground);
}

void Application::enterForeground() {
    if (run->state != State::Background) return;
    // Observers of the notification still find the app Inactive; it turns Active only afterwards.
    run->state = State::Inactive;
    // Tasks that have not ended stay listed and get the full time again at the next entry.
    run->backgroundTime.cancel();
    Notifications::post(willEnterForeground);
    becomeActive();
}

bool Application::openAddress(const QString& address, const QString& sourceApp) {
    return receiver()->openAddress(address, sourceApp);
}

bool Application::continueActivity(const Activity& activity) {
    return receiver()->continueActivity(activity);
}

void Application::performQuickAction(const QuickAction& action) {
    receiver()->performQuickAction(action, noteWhenDone("performQuickAction"));
}

void Application::receivePush(const Json& payload) {
    receiver()->didReceivePush(payload, noteWhenDone("receivePush"));
}

void Application::showNotification(const Json& payload) {
    receiver()->willShowNotification(payload, [](bool systemShowsIt) {
        Kit::note("application.done", {{"event", "showNotification"}, {"systemShowsIt", systemShowsIt}});
    });
}

void Application::answerNotification(const Json& payload) {
    // The customer's finger was outside the app.
    const bool wasActive = run->state == State::Active;
    // Lets the delegate tell from state() that the tap came from outside. This holds only during
    // the call itself: a delegate that looks later finds Active again. An app in the background
    // stays Background throughout.
    if (wasActive) run->state = State::Inactive;
    receiver()->didAnswerNotification(payload, noteWhenDone("answerNotification"));
    if (wasActive) run->state = State::Active;
}
