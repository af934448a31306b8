/*
 * Shows short texts as ProgressOverlay cards in one window of their own, which is made for the
 * first toast and hidden after the last. show() adds a toast and has the window push the older
 * ones up. The window is found through the window stack, so no pointer to it is kept here. Actions
 * given to whenGone() wait in the window until it is empty.
 */
#include "toolkit/overlays/toast.h"

#include <ranges>

#include "platform/queues/clock.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/motion/animation.h"
#include "toolkit/window/window.h"

namespace {

constexpr double gap = 8;
constexpr double secondsToRead = 1;

// On the screen for as long as it has toasts.
class ToastWindow : public Window {
public:
    static Ref<ToastWindow> shown() {
        for (const Ref<Window>& window : stack())
            if (const auto found = window.as<ToastWindow>()) return found;
        return nullptr;
    }

    ToastWindow() : Window(Kind::Message) { setUserInteraction(false); }

    // Older toasts move up; one that says the same as the newest goes.
    void makeRoomFor(ProgressOverlay& newest) {
        shownLast_ = Clock::monotonic();
        double top = newest.cardFrame().top();
        const QList<Ref<View>> toasts = subviews();
        // Goes from new to old; the newest was added last and is skipped.
        for (const Ref<View>& view : toasts | std::views::reverse | std::views::drop(1)) {
            const auto older = view.as<ProgressOverlay>();
            if (older->detail() == newest.detail()) older->hide();
            // Toasts on their way out take no place in the pile.
            if (!older->isShown()) continue;
            // cardFrame() ignores the transform, so shifts do not add up over several calls. With
            // cards from 400 to 440, the next older one moves by 400 - 8 - 440 = -48 and the one
            // before it by -96.
            const double shift = top - gap - older->cardFrame().bottom();
            animate(ControlLook::changeSeconds, [&] { older->setTransform(Transform::shifted(0, shift)); });
            top = older->cardFrame().top() + shift;
        }
    }

    void giveWay() {
        if (Clock::monotonic() - shownLast_ < secondsToRead) return;
        for (const Ref<View>& toast : subviews()) toast.as<ProgressOverlay>()->hide();
    }

    QList<Callback<>> whenGone;

protected:
    void willRemoveSubview(const Ref<View>&) override {
        // The subview is still there at this moment, so the check waits for the queue; a toast
        // that has come meanwhile keeps the window.
        MainQueue::post(this, [this] {
            if (!subviews().isEmpty()) return;
            hide();
            for (const Callback<>& action : std::exchange(whenGone, {})) action();
        });
    }

private:
    double shownLast_ = 0;
};

}  // namespace

Ref<ProgressOverlay> Toast::show(const QString& text, double seconds) {
    if (text.isEmpty() || !MainQueue::isCurrent()) return nullptr;
    Ref<ToastWindow> window = ToastWindow::shown();
    if (!window) {
        window = make<ToastWindow>();
        window->show();
    }
    const Ref<ProgressOverlay> toast = ProgressOverlay::show(window, true, ProgressOverlay::Mode::Text);
    toast->setIdentifier("Toast");
    toast->setUserInteraction(false);
    toast->setDetail(text);
    toast->hideAfter(seconds);
    // Needs the text to be set, as it compares the texts and measures the card.
    window->makeRoomFor(*toast);
    return toast;
}

void Toast::giveWay() {
    if (const Ref<ToastWindow> window = ToastWindow::shown()) window->giveWay();
}

void Toast::whenGone(const Callback<>& action) {
    const Ref<ToastWindow> window = ToastWindow::shown();
    window ? window->whenGone.append(action) : action();
}
