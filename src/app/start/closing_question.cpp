/*
 * Holds back the closing of a window while forms lie above the first screen. An event filter
 * catches the close event, has the navigation stack leave those forms, and closes the window again
 * once they are gone.
 */
#include "app/start/closing_question.h"

#include <QEvent>
#include <QWidget>

#include "app/core/i_context.h"
#include "toolkit/window/desktop.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_navigation_controller.h"

namespace {

// The window is its parent, so Qt deletes the filter together with the window and the reference
// stays valid.
class Watch : public QObject {
public:
    explicit Watch(QWidget& window) : QObject(&window), window_(window) { window.installEventFilter(this); }

    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() != QEvent::Close) return false;
        // While the app starts there is none.
        const IContext* ctx = IContext::getCtx();
        const auto stack = ctx ? ctx->rootNavController.as<KQNavigationController>() : nullptr;
        // With no form above the first screen, false lets the event through and the window closes
        // normally.
        if (!stack || !stack->formAbove(stack->screens().value(0))) return false;
        event->ignore();
        // It may be closed while it is minimised.
        Desktop::raise(window_);
        // The callback's close sends a new event through this filter. It passes then, as no form
        // is left; if she stays in a form, the window remains open.
        stack->leaveFormsAbove(stack->screens().value(0), [this] { window_.close(); });
        return true;
    }

private:
    QWidget& window_;
};

}  // namespace

void ClosingQuestion::watch(QWidget& window) {
    new Watch(window);
}
