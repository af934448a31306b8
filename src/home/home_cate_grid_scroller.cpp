#include "home/home_cate_grid_scroller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "platform/core/pending.h"

HomeCateGridScroller::HomeCateGridScroller(const Json& homeData)
    : ScrollView(QRectF(0, 0, IContext::getCtx()->envs->screenWidth, 80)) {
    PENDING("HomeCateGridScroller::HomeCateGridScroller");
}

void HomeCateGridScroller::appendBlocks(const Json& blocks) {
    PENDING("HomeCateGridScroller::appendBlocks");
}

void HomeCateGridScroller::redrawCates() {
    PENDING("HomeCateGridScroller::redrawCates");
}

void HomeCateGridScroller::clearForRedraw() {
    PENDING("HomeCateGridScroller::clearForRedraw");
}

void HomeCateGridScroller::rtlContents() {
    PENDING("HomeCateGridScroller::rtlContents");
}
