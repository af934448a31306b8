#pragma once

#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/recognizer.h"

class Pan;

// The view of a navigation controller: places screens and bar, slides the screens and follows the swipe back.
class NavigationStage : public View, public RecognizerDelegate {
public:
    NavigationStage(QRectF frame, NavigationController* controller);

    Ref<NavigationBar> bar() const { return bar_; }
    Ref<EdgePan> edgeBack() const { return edgeBack_; }

    // Puts a screen's view into the container, above the others or below them.
    void place(const Ref<ViewController>& screen, bool isAbove);
    // `upper` slides in over `lower`, or away from it. A swipe that has just ended goes on from where it is.
    void slide(const Ref<View>& lower, const Ref<View>& upper, bool isPush, Callback<> done);
    // Ends a slide or a swipe: only `staying` is left, in its place.
    void rest(const Ref<View>& staying);
    void cancelSwipe();
    void arrange();

protected:
    void layoutSubviews() override { arrange(); }

private:
    bool shouldReceiveTouch(Recognizer& recognizer, const Touch& touch) override;
    bool shouldBegin(Recognizer& recognizer) override;
    void followSwipe(Recognizer& recognizer);
    void endSwipe(bool goesBack);
    // The side to which a screen leaves: 1 is the right.
    double leavingSide() const;
    double leavingSide(const Recognizer& swipe) const;
    void beginMoving(const Ref<View>& lower, const Ref<View>& upper, double side);
    void showUncovered(double part);
    bool showsBarFor(const Ref<ViewController>& screen) const;
    double barTop();

    Weak<NavigationController> controller_;
    Ref<View> container_;
    Ref<NavigationBar> bar_;
    Ref<EdgePan> edgeBack_, rightEdgeBack_;
    Ref<Pan> fullScreenBack_;

    // While two screens move.
    Ref<View> lower_, shade_, upper_;
    double side_ = 1;
    bool isSwiping_ = false;
};
