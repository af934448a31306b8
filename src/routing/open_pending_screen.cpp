#include "routing/open_pending_screen.h"

#include "app/core/i_context.h"
#include "ui/view/navigation_controller.h"
#include "ui/view/pending_screen.h"

void openPendingScreen(const QString& name) {
    if (const auto stack = IContext::getCtx()->rootNavController) stack->push(make<PendingScreen>(name));
}
