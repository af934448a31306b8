/*
 * Slides the filter panel in over a dimmed key window and out again, with one panel at a time for
 * the app. The shared state holds the window and the mask from showFilter until the closing slide
 * has ended, and the presence of the window is what counts as shown. A tap on the mask closes the
 * panel.
 */
#include "catalog/filter/cate_filter_handler.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "catalog/filter/filter_look.h"
#include "catalog/filter/popup_win.h"
#include "platform/core/per_app.h"
#include "toolkit/motion/animation.h"
#include "ui/drawer/rtl_helper.h"

namespace {

constexpr double slideSeconds = 0.3;

struct Shown {
    Ref<PopupWin> window;
    Ref<View> mask;
    bool isClosing = false;
};

PerApp<Shown> shown;

// Sets the end points of both slides. On a screen 400 wide, a panel of 320 goes from 400 to 80; in
// a right-to-left language it goes from -400 to 0.
void place(bool isOpen) {
    const double screenWidth = IContext::getCtx()->envs->screenWidth;
    if (RTLHelper::isRTL())
        shown->window->setX(isOpen ? 0 : -screenWidth);
    else
        shown->window->setX(isOpen ? screenWidth - FilterLook::width() : screenWidth);
    shown->mask->setAlpha(isOpen ? 1 : 0);
}

void takeOff() {
    // The state is emptied first, while the local copy keeps window and mask alive until both are
    // taken off.
    const Shown last = std::exchange(*shown, {});
    last.mask->removeFromSuperview();
    last.window->hide();
}

}  // namespace

void CateFilterHandler::showFilter(const Ref<CateNewestModel>& model) {
    if (isShowFilter()) return shown->window->cateFilterSource(model);
    const Ref<Window> host = Window::key();
    if (!host) return;

    const AppEnvs& envs = *IContext::getCtx()->envs;
    shown->mask = host->addSubview(make<View>(QRectF(0, 0, envs.screenWidth, envs.screenHeight)));
    shown->mask->setIdentifier("FilterMask");
    shown->mask->setBackground(QColor::fromRgbF(0, 0, 0, 0.6));
    shown->mask->onTap([] { closeFilter(); });

    shown->window = make<PopupWin>(QRectF(0, 0, FilterLook::width(), envs.screenHeight));
    // Puts the panel outside the screen, where the slide starts.
    place(false);
    shown->window->cateFilterSource(model);
    shown->window->show();
    animate(slideSeconds, [] { place(true); });
}

void CateFilterHandler::closeFilter() {
    // The exchange marks the closing and tells whether it was marked before, so a second tap
    // during the slide does not start another.
    if (!isShowFilter() || std::exchange(shown->isClosing, true)) return;
    shown->window->endEditing();
    animate(
        slideSeconds, [] { place(false); }, [] { takeOff(); });
}

bool CateFilterHandler::isShowFilter() {
    return bool(shown->window);
}
