/*
 * Checks the layout, line, button, image and animation helpers against exact frames and colours.
 * Each test gets a fresh box of 200 by 44, which the helpers resize, draw lines on or animate. The
 * animation tests start effects on top of each other and then advance the clock, because an effect
 * that remembered a halfway state as its origin would leave the view changed for good.
 */
#include "ui/widgets/ui_util.h"

#include "platform/device/device.h"
#include "platform/store/resources.h"
#include "tests/support/context_view_test.h"

namespace {

class ViewFactories : public ContextViewTest {
protected:
    const Ref<View> box = make<View>(QRectF(0, 0, 200, 44));
};

TEST_F(ViewFactories, HeightsComeFromTheLastChildNotTheLowest) {
    // Without children the height is the padding alone.
    UIUtil::resetViewHeightAddMorePad(box, 8);
    EXPECT_EQ(box->height(), 8);
    box->addSubview(make<View>(QRectF(0, 100, 10, 20.5)))->setAlpha(0);
    const auto last = box->addSubview(make<View>(QRectF(0, 0, 10, 30)));
    // The last child ends at 30, which beats the minimum of 25. The first child reaches down to
    // 120.5 but is not consulted.
    UIUtil::resetViewHeightCompareToHeight(box, 25);
    EXPECT_EQ(box->height(), 30);
    // Stacks the children in order from the top: 0 to 20.5, then 20.5 to 50.5. The transparent
    // child takes its room like any other.
    UIUtil::resetChildViewsHeight(box);
    EXPECT_EQ(last->y(), 20.5);
    EXPECT_EQ(box->height(), 50.5);
}

TEST_F(ViewFactories, LinesAreAsThinAsTheScreenAllows) {
    EXPECT_EQ(UIUtil::addLine(box)->frame(), QRectF(0, 44, 200, 0.5));
    // Arguments after the view are y, left inset and right inset, so the width is 200 - 15 - 5 =
    // 180. Without them the line lies just below the box, at y 44.
    EXPECT_EQ(UIUtil::addLine(box, 10, 15, 5)->frame(), QRectF(15, 10, 180, 0.5));
    Device::current().scale = 1;
    // At scale 1 a pixel is a whole point, and the inner line stays within the box at 44 - 1 = 43.
    EXPECT_EQ(UIUtil::addLineInner(box)->frame(), QRectF(0, 43, 200, 1));
    for (const auto& line : box->subviews()) EXPECT_EQ(line->tag(), -22);
}

TEST_F(ViewFactories, TheButtonIsCentredOnWholePoints) {
    // Centring in a width of 375 gives (375 - 200) / 2 = 87.5, which is cut to 87 to keep the
    // edges sharp.
    EXPECT_EQ(UIUtil::createWidthBtn("Pay", 5, 200)->frame(), QRectF(87, 5, 200, 40));
    const auto button = UIUtil::createFullWidthBtn("Pay", 5);
    EXPECT_EQ(button->frame(), QRectF(10, 5, 355, 40));
    EXPECT_EQ(button->background(), QColor(0xfc6700));
    EXPECT_TRUE(button->userInteraction());
}

TEST_F(ViewFactories, ARetinaPictureHalvesABitmapButNotADrawing) {
    Device::current().scale = 1;
    // Exactly 70 by 46 pixels. They become 35 by 23 points even on a screen of scale 1, so the
    // halving does not depend on the device.
    Resources::replace("flag.png", Image::filled(Qt::red, {70, 46}).resized({70, 46}, 1).png());
    EXPECT_EQ(UIUtil::retinaImage("flag").size(), QSizeF(35, 23));
    EXPECT_EQ(UIUtil::retinaImage("player").size(), QSizeF(33, 33));
    EXPECT_FALSE(UIUtil::retinaImage("missing"));
}

TEST_F(ViewFactories, PressesThatOverlapEndOnTheFirstFrame) {
    app.show(box);
    const QRectF before = box->frame();
    UIUtil::aniClick(box);
    EXPECT_EQ(box->frame(), before.adjusted(-2, -2, 2, 2));
    clock.advance(0.05);
    UIUtil::aniClick(box);
    UIUtil::aniVDown(box);
    // The second press grows the already grown frame to 4 on each side, and aniVDown moves it down
    // by 3: -4 + 3 = -1 and 4 + 3 = 7. The end must nevertheless be the frame from before the
    // first press.
    EXPECT_EQ(box->frame(), before.adjusted(-4, -1, 4, 7));
    UIUtil::flipH(box);
    clock.advance(1);
    EXPECT_EQ(box->frame(), before);
    EXPECT_TRUE(box->transform().isIdentity());
}

TEST_F(ViewFactories, FlashesThatOverlapEndOnTheColoursFromBeforeTheFirst) {
    using Start = void (*)(const Ref<Label>&);
    const Start flashes[] = {
        [](const Ref<Label>& label) { UIUtil::aniTextColor(label, Qt::red); },
        [](const Ref<Label>& label) { label->popTextColorTwice(Qt::red); },
        [](const Ref<Label>& label) { label->popBackgroundColor(Qt::red, 0.2); },
        [](const Ref<Label>& label) { label->tinyBackgroundColor(); },
    };
    for (const Start& flash : flashes) {
        const auto label = make<Label>();
        // The second colour on the same label shows that the colour remembered by the first round
        // is dropped once its flash is over.
        for (const QColor color : {Qt::blue, Qt::green}) {
            // The loop must take the flashes by reference, since the index in the trace is the
            // distance of this element from the start of the array.
            SCOPED_TRACE(&flash - flashes);
            label->setCss({14, color, color});
            // The first two pauses are short so that the next flash starts inside the previous
            // one; 3 seconds let the last one finish.
            for (const double pause : {0.1, 0.15, 3.0}) {
                flash(label);
                clock.advance(pause);
            }
            EXPECT_EQ(label->color(), color);
            EXPECT_EQ(label->background(), color);
        }
    }
}

TEST_F(ViewFactories, AFlashGivesTheTextItsColourBackButLeavesTheBackgroundClear) {
    const auto label = make<Label>();
    label->setCss("12,red,#ffffff");
    UIUtil::aniBg(label);
    UIUtil::hightLightOrangle(label);
    clock.advance(0.3);
    // The white background is not restored, while the text is still orange at this point and turns
    // red again by 0.5 seconds.
    EXPECT_EQ(label->background(), Qt::transparent);
    EXPECT_EQ(label->color(), QColor(0xfc6700));
    clock.advance(0.2);
    EXPECT_EQ(label->color(), Qt::red);
}

}  // namespace
