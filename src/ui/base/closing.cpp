/*
 * Closes screens and tells whether a screen is still the one being looked at. The checks build on
 * one another: isInFront() looks at the screen and its drawer, isBareIn() adds the window, the
 * filter and the search, and the two public questions differ only in the window they pass to it.
 * They describe this moment, so ask right before acting on the answer.
 */
#include "ui/base/closing.h"

#include "app/core/i_context.h"
#include "catalog/filter/cate_filter_handler.h"
#include "search/search_handler.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/window/window.h"
#include "ui/drawer/drawer_controller.h"

namespace {

bool isBareIn(const Ref<Window>& front, const Ref<ViewController>& screen) {
    const Ref<SearchHandler> search = IContext::getCtx()->searchHandler;
    return isInFront(screen) && screen->view()->window() == front && !CateFilterHandler::isShowFilter() &&
           !(search && search->isSearchActive());
}

}  // namespace

void closeScreen(ViewController& screen) {
    const auto stack = screen.navigationController();
    const auto presenter = screen.presenter();
    if (!stack) return presenter ? presenter->dismiss() : void();
    // On top, an ordinary pop is enough. Further down, the stack gets its list again without this
    // screen.
    if (stack->top().get() == &screen) return void(stack->pop());

    auto screens = stack->screens();
    screens.removeAll(Ref<ViewController>(&screen));
    stack->setScreens(screens);
}

void popIfOnTop(ViewController& screen) {
    if (const auto stack = screen.navigationController(); stack && stack->top().get() == &screen) stack->pop();
}

Ref<ViewController> screenInFront() {
    const Ref<Window> window = IContext::getCtx()->rootWindow;
    const Ref<ViewController> root = window ? window->root() : nullptr;
    return root ? root->frontScreen() : nullptr;
}

bool isInFront(const Ref<ViewController>& screen) {
    if (!screen || !screen->isShown()) return false;
    const Ref<DrawerController> drawer = screen->drawerController();
    // While the drawer moves the answer is no. At rest, the screen's view must lie within the
    // child that the drawer has in front.
    return !drawer || (!drawer->isAnimatingDrawer() && screen->view()->isInside(drawer->frontChild()->view()));
}

bool isBare(const Ref<ViewController>& screen) {
    return isBareIn(Window::key(), screen);
}

bool isAwaited(const Ref<ViewController>& screen) {
    const Ref<Window> front = Window::key();
    // A sheet that she has opened herself closes by a tap beside it.
    const auto sheet = front ? front->root().as<FormSheet>() : nullptr;
    // A sheet that does not close by a tap beside it is passed over: the screen is then looked for
    // in the root window. With any other window in front, the screen must be in that one.
    return isBareIn(sheet && !sheet->closesOnBackgroundTap() ? IContext::getCtx()->rootWindow : front, screen);
}
