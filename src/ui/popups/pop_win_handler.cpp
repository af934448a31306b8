#include "ui/popups/pop_win_handler.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/window/status_bar.h"

namespace {

Ref<FormSheet> openSheet(const Ref<ViewController>& screen, double height, double extraInset) {
    AppEnvs* envs = IContext::getCtx()->envs.get();
    if (envs->isHasPop) return nullptr;

    const auto sheet = make<FormSheet>(screen, QSizeF(envs->screenWidth, height));
    sheet->setCornerRadius(1);
    sheet->setTopInset(envs->screenHeightNoStatusBar + extraInset - height);
    PopWinHandler::pop(sheet);
    return sheet;
}

}  // namespace

Ref<FormSheet> PopWinHandler::popFromBottom(const Ref<ViewController>& screen, double height) {
    return openSheet(screen, height, 0);
}

Ref<FormSheet> PopWinHandler::popFromBottomCareStatusBar(const Ref<ViewController>& screen, double height) {
    return openSheet(screen, height, StatusBar::isHidden() ? IContext::getCtx()->envs->statusBarHeight : 0);
}

void PopWinHandler::pop(const Ref<FormSheet>& sheet) {
    AppEnvs* envs = IContext::getCtx()->envs.get();
    envs->isHasPop = true;
    sheet->setClosesOnBackgroundTap(true);
    sheet->open(true, {envs, [envs] { envs->isHasPop = false; }});
}
