#pragma once

#include "catalog/tree/cate_root_table.h"

class CateRootColumn;
class KelbViewController;

// The panel that covers a screen below its bar and lets the customer pick a category: roots on one side, what lies
// below the active root on the other. It draws itself into the screen when it is first shown.
class CateSelector : public View {
public:
    struct Look {
        double zPosition = 0;
        CateRootTable::CheckMark checkMark = CateRootTable::CheckMark::Label;
        // Yes: what slides in from the left comes from the right in a language written right to left.
        bool mirrorsSlide = false;
    };

    CateSelector(KelbViewController* controller, const Look& look);

    Callback<void(const XSmartCate&)> onChoose;
    // It slides sideways instead of dropping down, and stays open after a choice.
    bool isShowFromLeft = false;
    // Nothing closes it; the close button leaves the screen.
    bool isCloseBtnHideMode = false;

    bool isShowingCateSelector() const { return isShowing_; }
    // While it opens or closes.
    bool isPoping() const { return isPoping_; }
    // Opens on the root that holds this category.
    void showCateSelector(const QString& currentCateId);
    void hideCateSelector();
    // The category whose row is ticked, from the next root on that is shown.
    void setCurrentCateId(const QString& cateId) { currentCateId_ = cateId; }

private:
    void drawCateSelector();
    void drawCloseButton();
    void fitBelowBar();
    QRectF closedFrame() const;
    void showRootCate(const Ref<XSmartCate>& root);

    void tapRootCateView(const Ref<XSmartCate>& root);
    void choose(const XSmartCate& entry);
    void tapWarehouseCateJump(int warehouse);
    void tapCloseCateView();

    const Weak<KelbViewController> controller_;
    const Look look_;
    Ref<CateRootColumn> column_;
    Ref<CateRootTable> table_;
    Ref<View> closeBtn_;
    QString currentCateId_;
    bool isShowing_ = false;
    bool isPoping_ = false;
};
