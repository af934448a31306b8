#pragma once

#include <optional>

#include "toolkit/motion/animation.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/touch/recognizer.h"
#include "ui/drawer/drawer_side.h"

class DrawerCenterContainerView;
class Pan;

// The root of the app's window: a centre that slides aside and uncovers the pane on its left or right.
// A screen finds it with drawerController().
class DrawerController : public ViewController, public RecognizerDelegate {
public:
    enum OpenGesture {
        OpenNever = 0,
        OpenByPanOnBar = 2,
        OpenByPanOnCenter = 4,
        OpenByPanAtEdge = 8,
        OpenByCustomTouch = 16,
    };
    enum CloseGesture {
        CloseNever = 0,
        CloseByPanOnBar = 2,
        CloseByPanOnCenter = 4,
        CloseByPanAtEdge = 8,
        CloseByTapOnBar = 16,
        CloseByTapOnCenter = 32,
        CloseByPanOnPane = 64,
        CloseByCustomTouch = 128,
        CloseByAnyGesture = 254,
    };
    // Hears no when the request was refused or its animation cut short.
    using Completion = Animation::Completion;
    // Draws a pane of which that part is in sight; above 1 the centre is pulled past it.
    using VisualState = Callback<void(DrawerController&, DrawerSide, double visible)>;

    explicit DrawerController(const Ref<ViewController>& center = nullptr, const Ref<ViewController>& left = nullptr,
                              const Ref<ViewController>& right = nullptr);
    ~DrawerController() override;
    void init() override;

    // Opening and closing. While an animation runs every request is refused.
    DrawerSide openSide() const { return openSide_; }
    bool isAnimatingDrawer() const { return isAnimating_; }
    void openDrawerSide(DrawerSide side, bool animated, const Completion& completion = {});
    void openDrawerSide(DrawerSide side, bool animated, double velocity, Curve curve, const Completion& completion);
    void closeDrawerAnimated(bool animated, const Completion& completion = {});
    void closeDrawerAnimated(bool animated, double velocity, Curve curve, const Completion& completion);
    void toggleDrawerSide(DrawerSide side, bool animated, const Completion& completion = {});
    void bouncePreviewForDrawerSide(DrawerSide side, const Completion& completion = {});
    void bouncePreviewForDrawerSide(DrawerSide side, double distance, const Completion& completion = {});

    // Panes.
    Ref<ViewController> centerViewController() const { return center_; }
    void setCenterViewController(const Ref<ViewController>& center, bool animated = false);
    void setCenterViewControllerWithCloseAnimation(const Ref<ViewController>& center, bool animated,
                                                   const Completion& completion = {});
    // The old centre slides wholly out of sight before the new one comes in.
    void setCenterViewControllerWithFullCloseAnimation(const Ref<ViewController>& center, bool animated,
                                                       const Completion& completion = {});
    Ref<ViewController> leftDrawerViewController() const { return left_.screen; }
    void setLeftDrawerViewController(const Ref<ViewController>& screen) { setPane(DrawerSide::Left, screen); }
    Ref<ViewController> rightDrawerViewController() const { return right_.screen; }
    void setRightDrawerViewController(const Ref<ViewController>& screen) { setPane(DrawerSide::Right, screen); }
    // For no side the first answers the centre, the second nothing.
    Ref<ViewController> childViewControllerForSide(DrawerSide side) const;
    Ref<ViewController> sideDrawerViewControllerForSide(DrawerSide side) const;

    // Widths. A side without a pane reads 0.
    double maximumLeftDrawerWidth() const { return maximumWidth(DrawerSide::Left); }
    void setMaximumLeftDrawerWidth(double width, bool animated = false, const Completion& completion = {});
    double maximumRightDrawerWidth() const { return maximumWidth(DrawerSide::Right); }
    void setMaximumRightDrawerWidth(double width, bool animated = false, const Completion& completion = {});
    double visibleLeftDrawerWidth() const { return visibleWidth(DrawerSide::Left); }
    double visibleRightDrawerWidth() const { return visibleWidth(DrawerSide::Right); }
    // Of a pane, or of a screen on a pane's stack; a null rectangle for any other.
    QRectF visibleDrawerFrame(const Ref<ViewController>& screen);

    // Gestures. A screen that needs sideways drags for itself sets the open mask to OpenNever while it is shown.
    int openDrawerGestureModeMask() const { return openMask_; }
    void setOpenDrawerGestureModeMask(int mask) { openMask_ = mask; }
    int closeDrawerGestureModeMask() const { return closeMask_; }
    void setCloseDrawerGestureModeMask(int mask) { closeMask_ = mask; }
    DrawerCenterInteraction centerHiddenInteractionMode() const;
    void setCenterHiddenInteractionMode(DrawerCenterInteraction mode);
    Callback<bool(DrawerController&, Recognizer&, const Touch&)> gestureShouldRecognizeTouch;
    // After the animation that ends a pan or follows a tap.
    Callback<void(DrawerController&, Recognizer&)> gestureCompletion;
    bool shouldAllowMultipleGestureRecognizers = false;
    bool shouldStretchDrawer = true;
    // In points a second.
    double animationVelocity = 840;

    // Look.
    VisualState drawerVisualState;
    // The pane moves at the centre's speed divided by the factor.
    static VisualState parallaxVisualState(double factor);
    bool showsShadow() const { return showsShadow_; }
    void setShowsShadow(bool shows);
    bool showsStatusBarBackgroundView() const;
    void setShowsStatusBarBackgroundView(bool shows);
    QColor statusBarViewBackgroundColor() const;
    void setStatusBarViewBackgroundColor(QColor color);

    Ref<ViewController> frontChild() const override { return childViewControllerForSide(openSide_); }
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void viewDidDisappear(bool animated) override;
    void willRotate(bool toLandscape, double seconds) override;
    void willAnimateRotation(bool toLandscape, double seconds) override;
    bool mayRotate() const override;

    bool shouldReceiveTouch(Recognizer& recognizer, const Touch& touch) override;
    bool shouldBegin(Recognizer& recognizer) override;
    bool shouldRunTogether(Recognizer& recognizer, Recognizer& other) override;

protected:
    bool forwardsAppearance() const override { return false; }
    void didRemoveChild(const Ref<ViewController>& child) override;

private:
    struct Pane {
        Ref<ViewController> screen;
        double width = 280;
    };

    Pane& pane(DrawerSide side) { return side == DrawerSide::Left ? left_ : right_; }
    Ref<View> paneView(DrawerSide side) const;
    void setPane(DrawerSide side, const Ref<ViewController>& screen);
    void bringInCenter(const Ref<ViewController>& center, const Completion& completion);
    double maximumWidth(DrawerSide side) const;
    void setMaximumWidth(DrawerSide side, double width, bool animated, const Completion& completion);
    double visibleWidth(DrawerSide side) const;
    double visiblePart(DrawerSide side) const;
    void placePane(DrawerSide side);
    void preparePane(DrawerSide side, bool animated);
    void beginPaneAppearance(DrawerSide side, bool shown, bool animated);
    void endPaneAppearance(DrawerSide side);
    void passOnAppearance(bool shown, bool animated);
    void endPassingOnAppearance();

    void setOpenSide(DrawerSide side);
    void setAnimating(bool animating);
    void updateInteraction();
    void move(const std::optional<Timing>& timing, const Callback<>& changes, const Completion& then);
    void finishClosing(DrawerSide side);
    void updateShadow();
    void updateDrawerVisualStateForDrawerSide(DrawerSide side, double visible);
    void applyOvershootScaleTransformForDrawerSide(DrawerSide side, double visible);
    void resetDrawerVisualStateForDrawerSide(DrawerSide side);
    void stopBounce();

    void setupGestureRecognizers();
    int possibleOpenGestureModesForGestureRecognizer(Recognizer& recognizer, const Touch& touch);
    int possibleCloseGestureModesForGestureRecognizer(Recognizer& recognizer, const Touch& touch);
    bool admitsCustomTouch(Recognizer& recognizer, const Touch& touch);
    bool isPointContainedWithinNavigationRect(QPointF point) const;
    bool isPointContainedWithinCenterViewContentRect(QPointF point) const;
    bool isPointContainedWithinLeftBezelRect(QPointF point) const;
    bool isPointContainedWithRightBezelRect(QPointF point) const;
    void tapGestureCallback(Recognizer& tap);
    void panGestureCallback(Recognizer& pan);
    void followPan(const Pan& pan);
    void finishAnimationForPanGestureWithXVelocity(double velocity, const Completion& completion);
    double roundedOriginXForDrawerConstriants(double wanted) const;
    Completion afterGesture(Recognizer& recognizer);

    Ref<ViewController> center_;
    Pane left_, right_;
    Ref<View> childContainer_;
    Ref<DrawerCenterContainerView> centerContainer_;
    Ref<View> statusStrip_;
    DrawerSide openSide_ = DrawerSide::None;
    // Where the centre stood when the running pan began.
    std::optional<double> panStartX_;
    int openMask_ = OpenNever;
    int closeMask_ = CloseNever;
    bool isAnimating_ = false;
    bool showsShadow_ = true;
};
