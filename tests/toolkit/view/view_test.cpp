/*
 * Checks the view tree, its layout, its geometry and the order of windows. Each test builds a
 * small tree under `root` or under a window of its own and compares the outcome with numbers that
 * follow from the frames. Layout, and work that another thread hands over, come later, so such
 * tests call settle() or layoutIfNeeded() before they look. A probe takes the place of a plain
 * view where a test must hear a hook or the end of the object.
 */
#include <numbers>

#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "tests/support/platform_test.h"
#include "toolkit/view/layer.h"
#include "toolkit/window/window.h"

namespace {

using testing::ElementsAre;

class Views : public PlatformTest {
protected:
    static Ref<View> add(const Ref<View>& parent, QRectF frame = {}, int tag = 0) {
        const auto view = parent->addSubview(make<View>(frame));
        view->setTag(tag);
        return view;
    }

    static QList<int> tagsIn(const Ref<View>& parent) {
        QList<int> tags;
        for (const Ref<View>& child : parent->subviews()) tags.append(child->tag());
        return tags;
    }

    const Ref<View> root = make<View>(QRectF(0, 0, 100, 200));
};

class Probe : public View {
public:
    using View::setBoundsOrigin;
    using View::View;
    // Called here, while the callbacks still exist. Several tests leave some of them unset, so an
    // empty one must bear the call.
    ~Probe() override { onDestroy(); }

    Callback<> onLayout, onWindow, onDestroy;

protected:
    void layoutSubviews() override { onLayout(); }
    void didMoveToWindow() override { onWindow(); }
};

TEST_F(Views, ChildrenKeepTheOrderAskedForAndLayersAreNotAmongThem) {
    const auto line = root->addLayer(make<Layer>(QRectF(), "line"));
    line->setTag(9);
    const auto one = add(root, {}, 1), two = add(root, {}, 2), three = add(root, {}, 3);
    root->addSubview(one);
    EXPECT_THAT(tagsIn(root), ElementsAre(2, 3, 1));
    // The place is counted without the moved view and without the layer: 3, 1 becomes 3, 2, 1.
    root->insertSubview(two, 1);
    EXPECT_THAT(tagsIn(root), ElementsAre(3, 2, 1));
    root->insertBelow(three, one);
    EXPECT_THAT(tagsIn(root), ElementsAre(2, 3, 1));
    root->insertAbove(one, two);
    EXPECT_THAT(tagsIn(root), ElementsAre(2, 1, 3));
    // Gives 3, 2, 1, and the next line takes 2 away. A view cannot go into its own descendant, and
    // an empty reference adds nothing, so 3, 1 remain.
    root->sendToBack(three);
    one->addSubview(two);
    two->addSubview(root);
    root->addSubview(Ref<View>());
    EXPECT_THAT(tagsIn(root), ElementsAre(3, 1));
    EXPECT_EQ(two->superview(), one);
    EXPECT_FALSE(root->superview());
    EXPECT_FALSE(root->viewWithTag(9));
    root->removeAllSubviews();
    EXPECT_EQ(root->layer("line"), line);
}

TEST_F(Views, ATagIsSearchedDepthFirst) {
    // The grandchild hangs under the first child and is met before the second child.
    // childWithTag() looks at direct children alone.
    const auto deep = add(add(root), {}, -5);
    const auto shallow = add(root, {}, -5);
    EXPECT_EQ(root->viewWithTag(-5), deep);
    EXPECT_EQ(root->childWithTag(-5), shallow);
    EXPECT_EQ(root->viewWithTag(0), root);
}

TEST_F(Views, ASubtreeHearsOnlyOfARealChangeOfWindow) {
    const auto window = make<Window>();
    const auto probe = root->addSubview(make<Probe>());
    QList<bool> heard;
    probe->onWindow = [&] { heard.append(bool(probe->window())); };
    window->addSubview(root);
    // Another parent in the same window is no change, so nothing is heard between the two entries.
    add(window)->addSubview(root);
    root->removeFromSuperview();
    EXPECT_THAT(heard, ElementsAre(true, false));
}

TEST_F(Views, AViewDroppedByAWorkerDiesOnTheMainThread) {
    std::optional<bool> diedOnMain;
    Ref<Probe> probe = make<Probe>();
    probe->onDestroy = [&] { diedOnMain = MainQueue::isCurrent(); };
    const auto child = add(probe);
    GlobalQueue::post([&probe] { probe = nullptr; });
    settle();
    EXPECT_EQ(diedOnMain, true);
    EXPECT_FALSE(child->superview());
}

TEST_F(Views, AViewThatRemovesItselfInItsLayoutOutlivesTheCall) {
    QStringList steps;
    // A plain pointer, so that the tree holds the sole reference and the layout pass has to keep
    // the view alive.
    Probe* const probe = root->addSubview(make<Probe>()).get();
    probe->onDestroy = [&] { steps << "destroyed"; };
    probe->onLayout = [&] {
        probe->removeFromSuperview();
        steps << "laid out";
    };
    root->layoutIfNeeded();
    EXPECT_EQ(steps, QStringList({"laid out", "destroyed"}));
}

TEST_F(Views, LayoutRunsOnceAfterAChangeOfSizeAndNotAfterAMove) {
    const auto window = make<Window>();
    const auto probe = add(window)->addSubview(make<Probe>());
    window->show();
    settle();
    int layouts = 0;
    probe->onLayout = [&] { ++layouts; };
    probe->setX(5);
    settle();
    EXPECT_EQ(layouts, 0);
    probe->setWidth(5);
    probe->setHeight(5);
    EXPECT_EQ(layouts, 0);
    settle();
    EXPECT_EQ(layouts, 1);
}

TEST_F(Views, FlexiblePartsShareAChangeInProportion) {
    // The parent grows by 100 and 200. With flexible margins of 10 and 30 the left one gets 100 *
    // 10 / 40 = 25, hence 35; above it is 200 * 20 / 100 = 40, hence 60.
    const std::pair<int, QRectF> cases[] = {
        {0, {10, 20, 60, 100}},
        {FlexibleSize, {10, 20, 160, 300}},
        {FlexibleLeft | FlexibleTop, {110, 220, 60, 100}},
        {FlexibleMargins, {35, 60, 60, 100}},
        {FlexibleMargins | FlexibleSize, {20, 40, 120, 200}},
    };
    for (const auto& [flags, expected] : cases) {
        const auto parent = make<View>(root->frame());
        const auto child = add(parent, {10, 20, 60, 100});
        child->setAutoresizing(flags);
        parent->setSize({200, 400});
        EXPECT_EQ(child->frame(), expected) << flags;
    }
}

TEST_F(Views, PinnedViewsFollowTheirSiblingAndTheirParent) {
    const auto upper = add(root, {0, 10, 50, 20}), lower = add(root, {0, 0, 30, 5}), filling = add(root);
    lower->pin(Edge::Top, upper, Edge::Bottom, 99);
    // A second pin of the same edge replaces the first: 10 + 20 + 4 = 34. From the right it is 100
    // - 10 - 30 = 60.
    lower->pin(Edge::Top, upper, Edge::Bottom, 4);
    lower->pin(Edge::Right, root, Edge::Right, -10);
    filling->pinEdges({1, 2, 3, 4});
    EXPECT_EQ(lower->frame(), QRectF(60, 34, 30, 5));

    upper->pinHeight(50);
    EXPECT_EQ(lower->y(), 64);
    root->setWidth(200);
    root->layoutIfNeeded();
    EXPECT_EQ(lower->x(), 160);
    EXPECT_EQ(filling->frame(), QRectF(1, 2, 196, 194));
}

TEST_F(Views, PointsAreConvertedThroughOffsetsAndTransforms) {
    root->setY(80);
    const auto scrolled = root->addSubview(make<Probe>(QRectF(10, 10, 80, 80)));
    scrolled->setBoundsOrigin({0, 30});
    const auto turned = add(scrolled, {0, 40, 20, 10});
    turned->setTransform(Transform::turned(std::numbers::pi));
    EXPECT_EQ(turned->frame(), QRectF(0, 40, 20, 10));
    // Half a turn about the centre puts its origin at (20, 50) in the parent. Less the scrolled 30
    // and plus the parent's (10, 10), that is (30, 30).
    EXPECT_EQ(turned->convert(QPointF(0, 0)), QPointF(30, 30));
    EXPECT_EQ(turned->convertFrom(QPointF(30, 30)), QPointF(0, 0));

    const auto window = make<Window>(), panel = make<Window>(QRectF(0, 100, 50, 50));
    window->addSubview(root);
    EXPECT_EQ(turned->convert(QPointF(0, 0)), QPointF(30, 110));
    EXPECT_EQ(turned->convert(QPointF(0, 0), panel), QPointF(30, 10));
}

TEST_F(Views, WindowsAreOrderedByLevelThenByShowing) {
    const auto app = make<Window>(), alert = make<Window>(Window::Kind::Alert);
    const auto high = make<Window>(), panel = make<Window>();
    high->setLevel(1);
    app->makeKeyAndVisible();
    for (const auto& window : {alert, high, panel}) window->show();
    EXPECT_THAT(Window::stack(), ElementsAre(app, panel, high, alert));
    // An alert lies above the others but counts neither as the top window nor, further down, as
    // the key one.
    EXPECT_EQ(Window::top(), high);
    EXPECT_EQ(Window::key(), app);

    panel->makeKeyAndVisible();
    alert->makeKeyAndVisible();
    EXPECT_EQ(Window::key(), panel);
    EXPECT_EQ(Window::app(), app);
    panel->hide();
    EXPECT_EQ(Window::key(), app);
}

}  // namespace
