/*
 * Drives the app as someone holding the phone would: starts it, finds views on the screen, sends
 * touches and keys, and reads the texts in sight. An action on a target first waits for sliding
 * screens, then asks aimAt() for the point to touch. When there is no such point the test has
 * already failed, so the methods just return. Time is that of the test clock, which the helpers
 * here advance in small steps.
 */
#include "tests/support/test_app.h"

#include <QDir>
#include <QImage>

#include "app/start/start_app.h"
#include "app/util/ex_util.h"
#include "platform/core/per_app.h"
#include "platform/device/album.h"
#include "platform/device/application_delegate.h"
#include "platform/device/camera.h"
#include "platform/device/device.h"
#include "platform/kits/kit_script.h"
#include "platform/store/settings.h"
#include "platform/store/user_defaults.h"
#include "tests/support/platform_test.h"
#include "tests/support/sight.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_input.h"
#include "toolkit/touch/touches.h"
#include "toolkit/window/phone_screen.h"
#include "toolkit/window/status_bar.h"
#include "toolkit/window/window.h"
#include "user/notifications/register_notify_handler.h"

namespace {

// With a drag of half a second the clock moves 0.05 seconds before each of the moves.
constexpr int stepsOfADrag = 10;
// Far enough for any refresh control, although a list follows only slowly past its edge.
constexpr double wayPastTheEdge = 300;

// Gives up after five seconds on the clock.
template <class Condition>
void advanceWhile(Condition condition) {
    PhoneScreen::skipFrames([&] {
        // The condition is asked before each step, so the clock stands still if it is false from
        // the start. Running out of steps is no failure: the caller goes on from whatever state
        // was reached.
        for (int step = 0; step < 100 && condition(); ++step) TestClock().advance(0.05);
    });
    settle();
}

bool isInTransition(const Ref<ViewController>& screen) {
    if (!screen) return false;
    if (screen->isInTransition() || std::ranges::any_of(screen->children(), isInTransition)) return true;
    // Only a screen without a parent goes on to the one it presents; children are searched for
    // their own transitions alone.
    return !screen->parent() && isInTransition(screen->presented());
}

// Depth first, the screen itself before its children. Presented screens are not searched.
Ref<NavigationController> firstNavigation(const Ref<ViewController>& screen) {
    if (!screen || screen.as<NavigationController>()) return screen.as<NavigationController>();
    for (const Ref<ViewController>& child : screen->children())
        if (const auto found = firstNavigation(child)) return found;
    return nullptr;
}

// The view must not be null, since its subviews are read when it is not a T itself.
template <class T>
Ref<T> firstBelow(const Ref<View>& view) {
    if (view.as<T>()) return view.as<T>();
    for (const Ref<View>& child : view->subviews())
        if (const Ref<T> found = firstBelow<T>(child)) return found;
    return nullptr;
}

// The view itself, one inside it or one around it. Without any the test fails.
template <class T>
Ref<T> nearest(const Ref<View>& view, const char* kind) {
    // Inside goes before outside: a label in a row has no list below it and so leads to the list
    // around it, but a target that contains a list yields the inner one.
    if (const Ref<T> found = firstBelow<T>(view)) return found;
    for (Ref<View> above = view; above; above = above->superview())
        if (above.as<T>()) return above.as<T>();
    // The failure does not stop the test, so callers have to cope with null.
    ADD_FAILURE() << describeView(view).toStdString() << " is no " << kind << "." << Sight().describe();
    return nullptr;
}

// Jumps to the edge by setting the offset, then lets a finger pull beyond it, so the length of the
// list does not matter.
void dragPastEdge(TestApp& app, const Target& target, bool toEnd) {
    app.waitForScreens();
    const std::optional<Aim> aim = aimAt(target);
    const Ref<ScrollView> list = aim ? nearest<ScrollView>(aim->view, "list") : nullptr;
    if (!list) return;
    // A list that can scroll in neither direction counts as vertical, so a short one can still be
    // pulled to refresh.
    const bool isVertical = list->canScroll(Qt::Vertical) || !list->canScroll(Qt::Horizontal);
    const QPointF edge = toEnd ? list->maxOffset() : list->minOffset();
    const QPointF now = list->contentOffset();
    list->setContentOffset(isVertical ? QPointF(now.x(), edge.y()) : QPointF(edge.x(), now.y()));

    // The finger moves against the scrolling: (0, 300) pulls the top of a vertical list down, (0,
    // -300) pushes its end up.
    const QPointF way = (isVertical ? QPointF(0, 1) : QPointF(1, 0)) * (toEnd ? -wayPastTheEdge : wayPastTheEdge);
    // Subtracting the converted origin leaves the bare movement, whatever the position of the list
    // on the screen.
    app.drag(list, list->convert(way) - list->convert(QPointF()));
    advanceWhile([&] { return list->isDecelerating(); });
}

// The condition decides; the wanted text serves only the message. That is written for both
// outcomes, so an expectation that a text is absent explains itself too.
template <class Condition>
testing::AssertionResult anyText(const QString& wanted, Condition condition) {
    settle();
    const Sight sight;
    const bool isThere = std::ranges::any_of(sight.texts(), condition);
    return testing::AssertionResult(isThere)
           << '"' << wanted.toStdString() << (isThere ? "\" is in sight." : "\" is not in sight.") << sight.describe();
}

// It would lie over the pictures of every test, and waiting for it would move the clock.
void skipFadeOfSplash() {
    if (!Window::app()) return;
    // Looks only at direct subviews of the window, and only at a splash whose alpha is already 0;
    // one that is still meant to show stays untouched.
    for (const Ref<View>& view : Window::app()->subviews())
        if (view->identifier() == u"Splash" && view->alpha() == 0) removeAnimations(view);
}

}  // namespace

void TestApp::start(const StartOptions& options) {
    // Ends this method only, leaving the running app as it was.
    ASSERT_FALSE(isStarted_) << "The app runs already; restart() starts it again.";
    isStarted_ = true;
    options.device(Device::current());
    Settings::setAll(options.settings);
    for (const QString& key : options.userDefaults.keys()) UserDefaults::set(key, options.userDefaults[key]);
    // The sheet would cover the screen of every test that starts twice. One that wants it removes the key in `prepare`.
    EXUtil::isFirstTimeUse(RegisterNotifyHandler::shownKey);
    KitScript::always("application.registerForPush", Json("00"));
    options.prepare();
    startApp({.push = options.push, .address = options.address});
    settle();
    skipFadeOfSplash();
    settle();
}

// Earlier options are not remembered: what the new start needs has to be passed again. The flag
// must be cleared before start(), which refuses to run otherwise.
void TestApp::restart(const StartOptions& options) {
    settle();
    closeApp();
    isStarted_ = false;
    start(options);
}

void TestApp::push(const Ref<Counted>& screen) {
    waitForScreens();
    // Without a window the root is null, the search finds nothing, and the assertion below reports
    // it.
    const auto navigation = firstNavigation(Window::app() ? Window::app()->root() : nullptr);
    ASSERT_TRUE(navigation) << "There is no navigation controller to push on." << Sight().describe();
    navigation->push(screen.as<ViewController>(), false);
    settle();
}

void TestApp::showInBareWindow(const Ref<Counted>& viewOrScreen) {
    // Later calls reuse the window, so views shown one after the other all stay in it.
    if (!Window::app()) {
        const auto window = make<Window>();
        window->setBackground(Qt::white);
        window->makeKeyAndVisible();
        StatusBar::setHidden(true);
    }
    if (const auto screen = viewOrScreen.as<ViewController>()) {
        StatusBar::setHidden(false);
        Window::app()->setRoot(screen);
    } else {
        Window::app()->addSubview(viewOrScreen.as<View>());
    }
    Window::app()->layoutIfNeeded();
    settle();
}

void TestApp::tap(const Target& what) {
    waitForScreens();
    // The point is worked out after the wait; on a screen still sliding it would soon be off the
    // target.
    if (const std::optional<Aim> aim = aimAt(what)) tapAt(aim->point);
}

void TestApp::longPress(const Target& what, double seconds) {
    waitForScreens();
    const std::optional<Aim> aim = aimAt(what);
    if (!aim) return;
    Touches::press(aim->point);
    // The time passes while the finger is down, which is what makes the press long.
    TestClock().advance(seconds);
    Touches::release(aim->point);
    settle();
}

void TestApp::drag(const Target& what, QPointF by, double seconds) {
    waitForScreens();
    if (const std::optional<Aim> aim = aimAt(what)) dragFrom(aim->point, by, seconds);
}

void TestApp::pull(const Target& list) {
    dragPastEdge(*this, list, false);
}

void TestApp::scrollToEnd(const Target& list) {
    dragPastEdge(*this, list, true);
}

void TestApp::swipeBack() {
    waitForScreens();
    const QRectF screen = PhoneScreen::bounds();
    // Starts 2 points from the left edge at half height and crosses 80% of the width: on a screen
    // 400 wide, from x = 2 to x = 322.
    dragFrom({2, screen.center().y()}, {screen.width() * 0.8, 0});
    waitForScreens();
}

void TestApp::tapAt(QPointF point) {
    settle();
    Touches::press(point);
    // Lets the app respond to the press before the finger is lifted.
    settle();
    Touches::release(point);
    settle();
}

void TestApp::dragFrom(QPointF point, QPointF by, double seconds) {
    settle();
    Touches::press(point);
    for (int step = 1; step <= stepsOfADrag; ++step) {
        TestClock().advance(seconds / stepsOfADrag);
        // In a drag by (0, 300), step 3 puts the finger 90 below its start; the last step reaches
        // the point of release.
        Touches::move(point + by * step / stepsOfADrag);
    }
    Touches::release(point + by);
    settle();
}

void TestApp::type(const Target& target, const QString& text) {
    waitForScreens();
    Ref<View> view = target.view ? target.view.as<View>() : Sight().find(target.name);
    // A field that is already being edited gets no new tap and is not scrolled.
    if (!view || view != TextInput::current()) {
        const std::optional<Aim> aim = aimAt(target);
        if (!aim) return;
        // The target may be a view around the field or inside it. If no field is found, the
        // failure is reported there and the method ends below.
        view = nearest<TextInput>(aim->view, "field");
        if (view && view != TextInput::current()) tap(view);
    }
    const auto field = view.as<TextInput>();
    if (!field) return;
    ASSERT_TRUE(field->isEditing()) << "A tap does not start editing " << describeView(field).toStdString();

    // An empty selection behind the last character makes the keys add to the text and replace none
    // of it.
    field->setSelection({int(field->text().size()), 0});
    // One key per code point, so that an emoji is not split into two surrogate halves.
    for (const char32_t key : text.toUcs4()) {
        // A handler may pass the focus on, as the boxes of a code do.
        const Ref<TextInput> edited = TextInput::current();
        // Checked before each key, so the last one may end the editing.
        ASSERT_TRUE(edited) << "Editing ended before all of \"" << text.toStdString() << "\" was typed.";
        if (key == '\b')
            edited->deleteBackward();
        else if (key == '\n')
            edited->pressReturn();
        else
            edited->type(QString::fromUcs4(&key, 1));
        // A change of focus has to be complete before the next key looks for the current field.
        settle();
    }
}

void TestApp::pressReturn() {
    settle();
    const Ref<TextInput> field = TextInput::current();
    ASSERT_TRUE(field) << "No field is being edited." << Sight().describe();
    field->pressReturn();
    settle();
}

void TestCamera::show(const QImage& picture) {
    settle();
    Camera::feed(picture);
    settle();
}

void TestApp::pick(const QStringList& files) {
    waitForScreens();
    // The wait before lets an album that is just opening arrive, the one after lets it go away
    // again.
    Album::feed(files);
    waitForScreens();
}

Ref<Counted> TestApp::findView(const QString& name) {
    settle();
    return Sight().find(name);
}

testing::AssertionResult TestApp::sees(const QString& text) {
    return anyText(text, [&](const QString& shown) { return shown == text; });
}

testing::AssertionResult TestApp::seesPart(const QString& part) {
    // An empty part is contained in every text, so it only asks whether there is a text at all.
    return anyText(part, [&](const QString& shown) { return shown.contains(part); });
}

QStringList TestApp::texts() {
    settle();
    return Sight().texts();
}

Ref<Counted> TestApp::topScreen() {
    settle();
    return frontmostScreen();
}

// The qualified call reaches the free function; unqualified, the method would call itself.
void TestApp::settle() {
    ::settle();
}

void TestApp::waitForScreens() {
    settle();
    advanceWhile([] {
        // Every window of the stack is asked, not just the front one.
        return std::ranges::any_of(Window::stack(), [](const Ref<Window>& one) { return isInTransition(one->root()); });
    });
}

void TestApp::picture(const QString& file) {
    waitForScreens();
    EXPECT_TRUE(PhoneScreen::picture(2).pixels().save(file)) << file.toStdString() << " cannot be written.";
}

void TestApp::keepPicture(const QString& name) {
    // The test runs the same way with and without the folder.
    waitForScreens();
    const QString folder = qEnvironmentVariable("KELBRIN_PICTURES");
    if (folder.isEmpty()) return;
    // Creates missing parent folders as well; saving into a folder that does not exist would fail.
    QDir().mkpath(folder);
    picture(QDir(folder).filePath(name + ".png"));
}
