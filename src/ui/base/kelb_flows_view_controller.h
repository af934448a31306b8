#pragma once

#include "ui/base/kelb_view_controller.h"

class KeyboardScrollView;

// The base of forms: blocks, called flows, stacked in a scroll view that avoids the keyboard.
class KelbFlowsViewController : public KelbViewController {
public:
    void viewDidLoad() override;

    // An empty flow below the last one.
    Ref<View> addFlowContainer();
    // The caller adds it to `bgContainer`.
    void addFlow(const Ref<View>& flow);
    double getFlowLastPosY() const;
    // Fits each flow to its children and stacks them. One of alpha 0 takes no room.
    void reorderSubviews();
    void fitFlowsContentHeight();
    void clearAllFlowViews();

protected:
    QList<Ref<View>> bgFlows;
    Ref<KeyboardScrollView> bgContainer;
};
