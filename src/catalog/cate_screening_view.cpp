/*
 * Lays a strip as wide as the screen directly below the navigation bar. In hidden mode its height
 * is 0 instead of barHeight, so it takes no room but still has its place and width.
 */
#include "catalog/cate_screening_view.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "platform/core/pending.h"
#include "ui/base/kelb_navi_bar.h"

CateScreeningView::CateScreeningView(KelbViewController*, bool isHiddenMode)
    : View(QRectF(0, KelbNaviBar::barHeight, IContext::getCtx()->envs->screenWidth, isHiddenMode ? 0 : barHeight)) {}

void CateScreeningView::rebuildHeader(const Json&, const Json&, const Ref<CateNewestModel>&) {
    PENDING("CateScreeningView::rebuildHeader");
}

bool CateScreeningView::getCateSelectorShowing() {
    return PENDING("CateScreeningView::getCateSelectorShowing"), false;
}

void CateScreeningView::hideCateSelector() {
    PENDING("CateScreeningView::hideCateSelector");
}
