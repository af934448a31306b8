#include "app/core/app_state.h"

#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/device/device.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/window/window.h"

namespace {

constexpr auto middleEastKeysKey = "MiddleEastKeys";

// A mode that the customer chose in a version before 5.0 is reset, once.
int storedDescOpenMode() {
    const Json stored = EXUtil::getVal(AppState::descOpenModeKey);
    // Asked also when nothing is stored, or the first choice made in this version would count as an old one.
    const bool isFirstRun = EXUtil::isFirstTimeUse("KelbrinApp500");
    if (TextUtil::isEmpty(stored)) return 1;
    if (!isFirstRun) return int(stored.toInt());
    EXUtil::setKey(AppState::descOpenModeKey, "1");
    return 1;
}

Ref<Window> windowOnNormalLevel() {
    const Ref<Window> key = Window::key();
    if (key && key->level() == 0) return key;
    for (const Ref<Window>& window : Window::all())
        if (window->level() == 0) return window;
    return key;
}

}  // namespace

AppState::AppState() {
    isFirstUseApp = EXUtil::isFirstTimeUse("KelbrinApp138");
    isUseAutoHideNav = !Device::current().isPad();
    detailPageDescOpenMode = storedDescOpenMode();
}

void AppState::setMiddleEastKeys(const Json& keys) {
    middleEastKeys_ = keys;
    if (TextUtil::isArrayNoNULL(keys)) return EXUtil::setKeyWithVals(middleEastKeysKey, keys);
    const Json stored = EXUtil::getVals(middleEastKeysKey);
    if (TextUtil::isArrayNoNULL(stored)) middleEastKeys_ = stored;
}

Ref<ViewController> AppState::getCurrentVC() const {
    const Ref<Window> window = windowOnNormalLevel();
    if (!window) return nullptr;
    const Ref<View> first = window->subviews().value(0);
    const Ref<ViewController> screen = first ? first->nextResponder().as<ViewController>() : nullptr;
    return screen ? screen : window->root();
}
