#pragma once

#include <gtest/gtest.h>

#include <QPointF>
#include <QStringList>

#include "platform/core/callback.h"
#include "platform/json/json.h"
#include "tests/support/test_web.h"

class Device;
class QImage;
class View;
class ViewController;

// A view by its identifier, else by its whole text, or the view itself.
struct Target {
    Target(const char* name) : name(name) {}
    Target(const QString& name) : name(name) {}
    template <class T>
    Target(const Ref<T>& view) : view(view.counted()) {}

    QString name;
    Ref<Counted> view;
};

struct StartOptions {
    Callback<void(Device&)> device;
    // Stored before the start, by key.
    Json userDefaults;
    // In place of the shipped settings, by path.
    Json settings;
    // What the app is started for.
    QString address;
    Json push;
    // Runs last before the start. A restart forgets the scripts of the kits: here they can be set again.
    Callback<> prepare;
};

// As `app.camera()`.
struct TestCamera {
    // Gives the device a camera that sees this from now on.
    void show(const QImage& picture);
};

// The customer of a test. Every call settles before and after. Gestures on a target, and pictures, first move the
// clock until a screen that is sliding has arrived, as a customer would wait; nothing else moves it unless it says so.
class TestApp {
public:
    void start(const StartOptions& options = {});
    // Closes the app and starts it again on the same folders and secrets.
    void restart(const StartOptions& options = {});
    // Starts when needed, and pushes a new screen without animation.
    template <class Screen, class... Arguments>
    Ref<Screen> open(Arguments&&... arguments) {
        if (!isStarted_) start();
        const Ref<Screen> screen = make<Screen>(static_cast<Arguments&&>(arguments)...);
        push(screen);
        return screen;
    }
    // Without starting the app: adds a view to a bare white window that has no status bar, or makes a screen its root.
    template <class T>
    Ref<T> show(Ref<T> viewOrScreen) {
        showInBareWindow(viewOrScreen);
        return viewOrScreen;
    }

    // Real touches at the target's middle, after scrolling it into sight. Missing, invisible or covered, it fails the
    // test. Of several with one name the frontmost window counts, then the top of the screen.
    void tap(const Target& what);
    // Moves the clock by that time.
    void longPress(const Target& what, double seconds = 1);
    // Takes no time and so has no speed, unless `seconds` pass meanwhile.
    void drag(const Target& what, QPointF by, double seconds = 0);
    // These three move the clock until all is at rest again. A list is pulled past its top or dragged past its end.
    void pull(const Target& list);
    void scrollToEnd(const Target& list);
    void swipeBack();
    // On whatever is at that point of the screen, without waiting for anything.
    void tapAt(QPointF point);
    void dragFrom(QPointF point, QPointF by, double seconds = 0);

    // Taps the field unless it is being edited, then adds key by key to its end. "\b" deletes, "\n" is return.
    void type(const Target& field, const QString& text);
    void pressReturn();

    TestWeb web() { return {}; }
    TestCamera camera() { return {}; }
    // What the customer chooses in the album that is open, or else in the next one; moves the clock until it has gone.
    void pick(const QStringList& files);
    void pickNothing() { pick({}); }

    // The view that a tap would aim at, or nothing. Scrolls nothing.
    template <class T = View>
    Ref<T> find(const QString& name) {
        return findView(name).template as<T>();
    }
    // What is in sight now: a whole text, a part of one, all of them from the front and from the top.
    testing::AssertionResult sees(const QString& text);
    testing::AssertionResult seesPart(const QString& part);
    QStringList texts();
    // The screen in front, or nothing when it is of another class.
    template <class T = ViewController>
    Ref<T> top() {
        return topScreen().template as<T>();
    }

    void settle();
    // Moves the clock until no screen is coming or going any more.
    void waitForScreens();
    // The whole screen at double resolution.
    void picture(const QString& file);
    // Writes NAME.png into the folder that KELBRIN_PICTURES names, and nothing without it.
    void keepPicture(const QString& name);

private:
    void push(const Ref<Counted>& screen);
    void showInBareWindow(const Ref<Counted>& viewOrScreen);
    Ref<Counted> findView(const QString& name);
    Ref<Counted> topScreen();

    bool isStarted_ = false;
};
