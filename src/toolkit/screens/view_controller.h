#pragma once

#include "toolkit/view/view.h"

class DrawerController;
class NavigationController;
class Steps;

// A button in the system bar of a navigation controller: a text or a picture.
struct BarButton {
    explicit operator bool() const { return !text.isEmpty() || image; }

    QString text;
    Image image;
    Callback<> action;
    QMarginsF insets;
    // Not valid: the bar's own.
    QColor tint;
};

// What a screen shows in the system bar.
struct BarItems {
    QString title;
    Ref<View> titleView;
    BarButton left, right;
};

// A screen, or a part of one: it owns a view and hears when that comes and goes.
class ViewController : public Responder {
public:
    enum class Transition { SlideUp, CrossDissolve, None };
    enum Orientations { PortraitOnly = 2, AllOrientations = 30 };

    ViewController();
    ~ViewController() override;

    // Made on first use, and viewDidLoad() runs right then. Never from a constructor.
    Ref<View> view();
    bool isViewLoaded() const { return bool(view_); }
    Ref<Responder> nextResponder() const override;
    void endEditing();

    // The system bar.
    QString title() const { return barItems_.title; }
    void setTitle(const QString& title);
    void setTitleView(const Ref<View>& view);
    void setLeftButton(const BarButton& button);
    void setRightButton(const BarButton& button);
    const BarItems& barItems() const { return barItems_; }
    // Yes for a screen that draws a bar of its own.
    bool hidesSystemBar() const { return hidesSystemBar_; }
    void setHidesSystemBar(bool hides);

    // Containers.
    Ref<ViewController> parent() const { return parent_.ref(); }
    QList<Ref<ViewController>> children() const { return children_; }
    // The child's view goes into `container`; without one the caller places it.
    void addChild(const Ref<ViewController>& child, const Ref<View>& container = nullptr);
    void removeFromParent();
    // The nearest of its kind above this screen.
    Ref<NavigationController> navigationController() const;
    Ref<DrawerController> drawerController() const;
    template <class T>
    Ref<T> ancestor() const {
        for (Ref<ViewController> above = parent(); above; above = above->parent())
            if (const Ref<T> found = above.as<T>()) return found;
        return nullptr;
    }

    // Appearance, for containers that pass it on by hand. A step that would be out of turn is left out or made up for.
    void beginAppearance(bool shown, bool animated);
    void endAppearance();
    // From viewWillAppear() until viewWillDisappear().
    bool isShown() const { return appearance_ == Appearance::Appearing || appearance_ == Appearance::Appeared; }
    // Between a "will" and its "did".
    bool isInTransition() const {
        return appearance_ == Appearance::Appearing || appearance_ == Appearance::Disappearing;
    }

    // Presenting.
    void present(const Ref<ViewController>& screen, bool animated = true, Callback<> completion = {});
    void dismiss(bool animated = true, Callback<> completion = {});
    // A child answers for the container that it stands in.
    Ref<ViewController> presented() const;
    Ref<ViewController> presenter() const;
    Transition transition() const { return transition_; }
    void setTransition(Transition transition) { transition_ = transition; }
    // No: the screen below stays in sight and does not disappear.
    bool fillsScreen() const { return fillsScreen_; }
    void setFillsScreen(bool fills) { fillsScreen_ = fills; }
    // What the customer looks at: the end of the chain of presented screens and of frontChild().
    Ref<ViewController> frontScreen();

    // Kept only: no run is ever restored.
    QString restorationIdentifier() const { return restorationIdentifier_; }
    void setRestorationIdentifier(const QString& identifier) { restorationIdentifier_ = identifier; }

    // What screens replace.
    virtual void viewDidLoad() {}
    virtual void viewWillAppear(bool animated) {}
    virtual void viewDidAppear(bool animated) {}
    virtual void viewWillDisappear(bool animated) {}
    virtual void viewDidDisappear(bool animated) {}
    // Once for each stay, when the screen has left for good. Requests and timers end here.
    virtual void didLeave() {}
    // Asked when the customer swipes back. No: the screen slides into its place again.
    virtual bool mayGoBack() { return true; }
    virtual void willMoveToParent(const Ref<ViewController>& parent) {}
    virtual void didMoveToParent(const Ref<ViewController>& parent) {}
    virtual bool hidesStatusBar() const { return false; }
    // The child that stands for a container: it decides about the status bar.
    virtual Ref<ViewController> frontChild() const { return nullptr; }
    // It loads, or could not: what she sees gives way to what comes.
    virtual bool isWaiting() { return false; }

    // Turning. The three steps pass themselves on to the children; the root alone is asked the two questions.
    virtual void willRotate(bool toLandscape, double seconds);
    // Inside the animation, when the views have their new sizes.
    virtual void willAnimateRotation(bool toLandscape, double seconds);
    virtual void didRotate();
    virtual bool mayRotate() const { return true; }
    virtual int orientations() const;

protected:
    // A plain view as large as the screen.
    virtual Ref<View> loadView();
    // No: the container calls beginAppearance() and endAppearance() of its children itself.
    virtual bool forwardsAppearance() const { return true; }
    // Another container has taken the child, or it has removed itself.
    virtual void didRemoveChild(const Ref<ViewController>& child) {}

private:
    friend class NavigationController;
    friend class Presentation;
    friend class Window;

    enum class Appearance { Disappeared, Appearing, Appeared, Disappearing };

    virtual void passAppearanceOn();
    void followAppearanceOf(const ViewController& container);
    void link(const Ref<ViewController>& child);
    void unlink();
    void detach();
    void beginStay();
    void leave();
    void barItemsChanged();
    Ref<ViewController> outermost() const;

    Ref<View> view_;
    Weak<ViewController> parent_;
    QList<Ref<ViewController>> children_;
    Ref<ViewController> presented_;
    Weak<ViewController> presenter_;
    // The lowest screen of a chain knows the presenting or dismissing that runs in it.
    Weak<Steps> presenting_;
    BarItems barItems_;
    QString restorationIdentifier_;
    Appearance appearance_ = Appearance::Disappeared;
    Transition transition_ = Transition::SlideUp;
    bool appearsAnimated_ = false;
    bool isStaying_ = false;
    bool fillsScreen_ = true;
    bool hidesSystemBar_ = false;
};
