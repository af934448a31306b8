#pragma once

#include "toolkit/screens/view_controller.h"

class EdgePan;
class NavigationBar;
class NavigationStage;

// A stack of screens, of which the top one is shown.
class NavigationController : public ViewController {
public:
    static constexpr double slideSeconds = 0.35;

    explicit NavigationController(const Ref<ViewController>& root = nullptr);
    ~NavigationController() override;
    void init() override;

    // From bottom to top.
    QList<Ref<ViewController>> screens() const { return screens_; }
    Ref<ViewController> top() const;
    // The one below the top.
    Ref<ViewController> backViewController() const;
    // The lowest of its kind.
    template <class T>
    Ref<T> find() const {
        for (const Ref<ViewController>& screen : screens_)
            if (const Ref<T> found = screen.as<T>()) return found;
        return nullptr;
    }

    virtual void push(const Ref<ViewController>& screen, bool animated = true);
    // Answers the popped screen; the last one stays.
    Ref<ViewController> pop(bool animated = true);
    virtual void popTo(const Ref<ViewController>& screen, bool animated = true);
    void popToRoot(bool animated = true);
    void popTwoViewControllersAnimated(bool animated);
    void popThreeViewControllersAnimated(bool animated);
    // Any other change of the stack, such as dropping a screen from its middle.
    void setScreens(const QList<Ref<ViewController>>& screens, bool animated = false);

    // 44 high also when hidden; then it lies wholly above the screens.
    Ref<NavigationBar> navigationBar();
    // Hidden for all screens; otherwise each screen's hidesSystemBar() decides.
    void setBarHidden(bool hidden);

    Ref<EdgePan> edgeBackRecognizer();
    bool fullScreenBack() const { return fullScreenBack_; }
    void setFullScreenBack(bool on) { fullScreenBack_ = on; }

    Ref<ViewController> frontChild() const override { return top(); }

protected:
    // After every finished push and pop, and after the first showing of the root.
    virtual void didShow(const Ref<ViewController>& screen) {}
    // Ends a running push or pop at once, with all its steps.
    void finishChange();

    Ref<View> loadView() override;
    void didRemoveChild(const Ref<ViewController>& child) override;

private:
    friend class ViewController;
    friend class NavigationStage;

    void passAppearanceOn() override;
    void change(const QList<Ref<ViewController>>& screens, bool animated);
    void addHandOver(Steps& steps, const Ref<ViewController>& old, bool animated);
    void drop(const Ref<ViewController>& screen);
    void showTop();
    void updateBar();

    QList<Ref<ViewController>> screens_;
    Ref<NavigationStage> stage_;
    Weak<Steps> change_;
    bool owesFirstDidShow_ = true;
    bool barHidden_ = false;
    bool fullScreenBack_ = true;
};
