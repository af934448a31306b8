#pragma once

#include "reviews/board/board_drag.h"
#include "reviews/board/rudiro_super_space.h"

class ScrollView;
class SpaceTitleStrip;

// Pages side by side under a strip of titles. The customer changes the page by a title or by dragging.
class SpaceBoard : public View {
public:
    static constexpr double stripHeight = 40;

    // As large as a screen below its bar.
    SpaceBoard();

    // Before the pages are added.
    void setController(const Weak<KelbViewController>& screen) { mainController_ = screen; }
    void addSpace(const Ref<RudiroSuperSpace>& page);
    // Once, after the last page.
    void readyToDisplay();
    void clear();

    void activeNav(int index);
    void activeSpace(const Ref<RudiroSuperSpace>& page);

private:
    void moveViewWithGesture(Recognizer& pan);
    void followDrag(double x);
    void endDrag(double velocity);
    void showCurrentSpace();

    Weak<KelbViewController> mainController_;
    Ref<ScrollView> spaceScroller_;
    Ref<SpaceTitleStrip> strip_;
    QList<Ref<RudiroSuperSpace>> spaceViews_;
    int currentSpace_ = 0;

    BoardDrag drag_;
    double dragStartX_ = 0;
};
