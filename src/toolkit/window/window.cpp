/*
 * Keeps two lists for each app: the shown windows, and those that were made key. The static
 * lookups derive their answers from these on each call, so no separate "current window" has to be
 * kept in step. show() and hide() change the lists together with the on-screen flag, and tell
 * PhoneScreen afterwards, when both already agree.
 */
#include "toolkit/window/window.h"

#include "platform/core/per_app.h"
#include "toolkit/view/view_state.h"
#include "toolkit/window/phone_screen.h"

namespace {

struct WindowList {
    ~WindowList() {
        // A window may outlive the list through other references, and must not go on counting as
        // shown.
        for (const Ref<Window>& window : shown) window->state().isOnScreen = false;
    }

    // In the order of showing.
    QList<Ref<Window>> shown;
    // The last one is the key window; when it goes, the one before it is again.
    QList<Ref<Window>> madeKey;
};
PerApp<WindowList> windows;

double firstLevel(Window::Kind kind) {
    switch (kind) {
        case Window::Kind::Normal: return 0;
        case Window::Kind::Alert: return 2000;
        case Window::Kind::Message: return 3000;
        case Window::Kind::Keyboard: return 1e7;
    }
    return 0;
}

QList<Ref<Window>> normalOnes(QList<Ref<Window>> list) {
    list.removeIf([](const Ref<Window>& window) { return window->kind() != Window::Kind::Normal; });
    return list;
}

Ref<Window> lastOf(const QList<Ref<Window>>& list) {
    // For an empty list the index is -1, which value() answers with a null Ref.
    return list.value(list.size() - 1);
}

}  // namespace

Window::Window(Kind kind) : Window(PhoneScreen::bounds(), kind) {
    setAutoresizing(FlexibleSize);
}

Window::Window(QRectF frame, Kind kind) : View(frame), kind_(kind), level_(firstLevel(kind)) {
    state().role = State::Role::Window;
}

QList<Ref<Window>> Window::stack() {
    if (!windows.exists()) return {};
    QList<Ref<Window>> list = windows->shown;
    // Stable, so of two windows on one level the one shown later stays above. Only the copy is
    // sorted; `shown` keeps its order.
    std::stable_sort(list.begin(), list.end(), [](const auto& a, const auto& b) { return a->level() < b->level(); });
    return list;
}

QList<Ref<Window>> Window::all() {
    return normalOnes(stack());
}

Ref<Window> Window::key() {
    const Ref<Window> window = windows.exists() ? lastOf(normalOnes(windows->madeKey)) : nullptr;
    // Without a normal window that was made key, the lowest normal one stands in; the result is
    // null when there is none either.
    return window ? window : app();
}

Ref<Window> Window::app() {
    return all().value(0);
}

Ref<Window> Window::top() {
    return lastOf(all());
}

void Window::setLevel(double level) {
    level_ = level;
    if (isShown()) PhoneScreen::windowsChanged();
}

bool Window::isShown() const {
    return state().isOnScreen;
}

void Window::show() {
    // Taken out and appended again, a window that is already shown rises above the others of its
    // level and is never listed twice.
    windows->shown.removeOne(this);
    windows->shown.append(this);
    state().isOnScreen = true;
    setHidden(false);
    PhoneScreen::windowsChanged();
}

void Window::makeKeyAndVisible() {
    show();
    windows->madeKey.removeOne(this);
    windows->madeKey.append(this);
}

void Window::resignKey() {
    windows->madeKey.removeOne(this);
}

void Window::hide() {
    // A second hide() ends here and notifies nobody.
    if (!std::exchange(state().isOnScreen, false)) return;
    // The lists may hold the last references, so this one keeps the window alive until
    // endEditing() has run.
    const Ref<Window> held = this;
    windows->shown.removeOne(held);
    windows->madeKey.removeOne(held);
    PhoneScreen::windowsChanged();
    endEditing();
}
