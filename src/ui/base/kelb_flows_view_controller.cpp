/*
 * Stacks blocks from top to bottom in a scroll view. Flows are first added, then filled by the
 * caller, and reorderSubviews() finally gives them their heights and places.
 */
#include "ui/base/kelb_flows_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "toolkit/controls/keyboard_scroll_view.h"

void KelbFlowsViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    // The container exists only from here on, so flows can be added no earlier.
    bgContainer = view()->addSubview(make<KeyboardScrollView>(containerView()->frame()));
}

Ref<View> KelbFlowsViewController::addFlowContainer() {
    // It starts with height 0. Until it gets a height, a flow added after it begins at the same y.
    const auto flow = bgContainer->addSubview(make<View>(QRectF(0, getFlowLastPosY(), ctx->envs->screenWidth, 0)));
    addFlow(flow);
    return flow;
}

void KelbFlowsViewController::addFlow(const Ref<View>& flow) {
    if (flow) bgFlows.append(flow);
}

double KelbFlowsViewController::getFlowLastPosY() const {
    return bgFlows.isEmpty() ? 0 : bgFlows.last()->bottom();
}

void KelbFlowsViewController::reorderSubviews() {
    double y = 0;
    for (const Ref<View>& flow : std::as_const(bgFlows)) {
        // A skipped flow does not advance y: with heights of 100, 50 (alpha 0) and 80, the third
        // one lands at 100.
        if (flow->alpha() == 0) continue;
        flow->resizeHightToFitSubviews();
        flow->setY(y);
        y = flow->bottom();
    }
    fitFlowsContentHeight();
}

void KelbFlowsViewController::fitFlowsContentHeight() {
    bgContainer->fitContent();
}

void KelbFlowsViewController::clearAllFlowViews() {
    // The list is already empty when the first view goes.
    for (const Ref<View>& flow : std::exchange(bgFlows, {})) flow->removeFromSuperview();
}
