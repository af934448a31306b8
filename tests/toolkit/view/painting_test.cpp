/*
 * Checks what reaches the screen by reading pixels after painting, first for plain views and then
 * for native Qt widgets hosted among them. The tests change views, let PhoneScreen repaint and
 * compare colours, numbers of drawings or whole pictures. Views are placed in points while the
 * painted screen is in pixels, and a test that paints at another device scale calls
 * PhoneScreen::deviceChanged() first. A long random run holds partial repaints against full ones.
 */
#include <QApplication>
#include <QDialog>
#include <QExposeEvent>
#include <QScreen>
#include <QWindow>
#include <numbers>
#include <random>

#include "platform/device/device.h"
#include "platform/queues/main_queue.h"
#include "tests/support/ink.h"
#include "tests/support/platform_test.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"
#include "toolkit/view/host_view.h"
#include "toolkit/view/layer.h"
#include "toolkit/window/phone_screen.h"
#include "toolkit/window/status_bar.h"
#include "toolkit/window/window.h"

namespace {

const QColor red = Qt::red, green = Qt::green, blue = Qt::blue, white = Qt::white;

// Paints an ellipse that is larger than itself.
class Blot : public View {
public:
    using View::setBoundsOrigin;
    using View::View;

    int drawings = 0;

protected:
    void draw(QPainter& painter) override {
        ++drawings;
        // The pen is 4 wide and lies half outside the outline, so without clipping 2 points of ink
        // would fall beyond the edges.
        painter.setPen(QPen(Qt::black, 4));
        painter.drawEllipse(QRectF({}, size()));
    }
};

// Gives the largest gap in any colour byte, from 0 to 255; pictures of different size count as
// entirely different. Equal rows are skipped whole, which keeps repeated comparisons quick.
int largestDifference(const QImage& a, const QImage& b) {
    const QImage first = a.convertToFormat(QImage::Format_RGB32), second = b.convertToFormat(QImage::Format_RGB32);
    if (first.size() != second.size()) return 255;
    int largest = 0;
    for (int y = 0; y < first.height(); ++y) {
        const uchar *one = first.constScanLine(y), *other = second.constScanLine(y);
        if (!memcmp(one, other, first.bytesPerLine())) continue;
        for (int i = 0; i < first.bytesPerLine(); ++i) largest = std::max(largest, std::abs(one[i] - other[i]));
    }
    return largest;
}

class Painting : public PlatformTest {
protected:
    Painting() {
        window->setBackground(white);
        window->show();
        StatusBar::setHidden(true);
    }

    template <class T = View>
    static Ref<T> add(const Ref<View>& parent, QRectF frame, QColor color = {}) {
        const auto view = parent->addSubview(make<T>(frame));
        view->setBackground(color);
        return view;
    }

    // Takes points and reads the pixel at scale 2, painting pending changes first. It does not fit
    // a test that sets another scale.
    static QColor at(int x, int y) { return PhoneScreen::paintChanges().pixelColor(2 * x, 2 * y); }

    const Ref<Window> window = make<Window>();
};

TEST_F(Painting, ChildrenOutsideAreDrawnUnlessTheParentClips) {
    const auto parent = add(window, {10, 10, 50, 0});
    add(parent, {0, 20, 10, 10}, red);
    EXPECT_EQ(at(15, 35), red);
    parent->setClips(true);
    EXPECT_EQ(at(15, 35), white);
}

TEST_F(Painting, CornersRoundTheChildrenOnlyWithClipping) {
    add(window, {0, 0, 100, 100}, green);
    // The corner's centre is at 30, 30. The point 11, 11 is 27 away from it, beyond the radius of
    // 20, so the child shows there until it is clipped; 20, 20 is 14 away and stays red.
    const auto card = add(window, {10, 10, 60, 60}, blue);
    card->setCornerRadius(20);
    card->setBorder(2, Qt::black);
    add(card, {0, 0, 60, 30}, red);
    EXPECT_EQ(at(11, 11), red);
    EXPECT_EQ(at(68, 68), green);
    EXPECT_EQ(at(40, 11), QColor(Qt::black));
    card->setClips(true);
    EXPECT_EQ(at(11, 11), green);
    EXPECT_EQ(at(20, 20), red);
}

TEST_F(Painting, APatternRepeatsInPointsFromTheViewsCornerUntilAColourReplacesIt) {
    const auto view = add(window, {13, 10, 100, 20});
    view->setBackgroundPattern(Image::draw({10, 5}, 2, [&](QPainter& painter) {
        painter.fillRect(0, 0, 5, 5, red);
        painter.fillRect(5, 0, 5, 5, blue);
    }));
    // Tiles are 10 points wide from the view's left edge at 13: 45 is 32 from it, 2 into a tile,
    // hence red, and 50 is 7 into it, hence blue. Counted from the window, 45 would be blue.
    EXPECT_EQ(at(45, 25), red);
    EXPECT_EQ(at(50, 25), blue);
    EXPECT_EQ(at(115, 25), white);
    view->setBackground({});
    EXPECT_EQ(at(45, 25), white);
}

TEST_F(Painting, ContentsLieAsTheirModeSays) {
    // The picture is 20 × 10 in a view of 40 × 40. Fit doubles it, Fill makes it four times as
    // large and lets it hang over by 20 at either side. A given size replaces the picture's own: 6
    // × 8 in the middle starts at 100 + 17, 100 + 16.
    const struct {
        ContentMode mode;
        QSizeF size;
        QRectF covered;
    } cases[] = {
        {ContentMode::Stretch, {}, {100, 100, 40, 40}},  {ContentMode::Fit, {}, {100, 110, 40, 20}},
        {ContentMode::Fill, {}, {80, 100, 80, 40}},      {ContentMode::Center, {}, {110, 115, 20, 10}},
        {ContentMode::Center, {6, 8}, {117, 116, 6, 8}},
    };
    const auto view = add(window, {100, 100, 40, 40}, green);
    for (const auto& [mode, size, covered] : cases) {
        view->setContents(Image::filled(red, {20, 10}), mode, size);
        EXPECT_EQ(inkRect(Image(PhoneScreen::paintChanges().copy(), 2), red), covered);
    }
}

TEST_F(Painting, ASubtreeFadesAsOne) {
    const auto group = add(window, window->bounds(), blue);
    add(group, {0, 0, 20, window->height()}, red);
    group->setAlpha(0.5);
    // Red over blue is joined first and then faded over white, which keeps red at 255. If the two
    // were faded one by one, blue would shine through and red would fall to about 191.
    EXPECT_EQ(at(10, 10).red(), 255);
    EXPECT_NEAR(at(10, 10).blue(), 128, 2);

    // So large a view is faded in several bands.
    const QImage screen = PhoneScreen::paintChanges();
    for (int y = 0; y < screen.height(); ++y) ASSERT_EQ(screen.pixel(20, y), screen.pixel(20, 20)) << y;
}

TEST_F(Painting, ZPositionComesBeforeTheOrderOfChildrenAndLayers) {
    const auto first = add(window, {0, 0, 30, 10}, red);
    window->addLayer(make<Layer>(QRectF(0, 0, 20, 10)))->setBackground(green);
    add(window, {0, 0, 10, 10}, blue);
    EXPECT_EQ(at(5, 5), blue);
    EXPECT_EQ(at(15, 5), green);
    first->setZPosition(std::numeric_limits<float>::max());
    EXPECT_EQ(at(5, 5), red);
}

TEST_F(Painting, TransformsMoveTheSubtreeAboutTheAnchor) {
    const auto view = add(window, {100, 100, 40, 40});
    add(view, {0, 0, 10, 10}, red);
    // The anchor is the middle at 120, 120, and the red square's middle lies 15 left of it and 15
    // above. A half turn takes it to 135, 135; turning by 60° about the upright axis halves the
    // distance across, so it lies at 112.5.
    const std::pair<Transform, QPoint> cases[] = {
        {Transform::flipped(), {135, 105}},      {Transform::turned(std::numbers::pi / 2), {135, 105}},
        {Transform::scaled(2, 2), {90, 90}},     {Transform::turned(std::numbers::pi), {135, 135}},
        {Transform::shifted(0, 50), {105, 155}}, {{.angleY = std::numbers::pi / 3}, {112, 105}},
    };
    for (const auto& [transform, place] : cases) {
        view->setTransform(transform);
        EXPECT_EQ(at(place.x(), place.y()), red) << place.x() << ' ' << place.y();
        EXPECT_EQ(at(105, 105), white);
    }
}

TEST_F(Painting, AShadowFallsOutsideUnlessTheViewClips) {
    const auto view = add(window, {50, 50, 40, 40}, red);
    // The shadow reaches from 60 to 100 downwards and the view hides it as far as 90, which leaves
    // a strip of 10 to see.
    view->setShadow({.offset = {0, 10}, .radius = 2, .opacity = 1});
    EXPECT_LT(at(70, 94).red(), 30);
    EXPECT_EQ(at(70, 48), white);
    EXPECT_EQ(at(70, 85), red);
    view->setClips(true);
    EXPECT_EQ(at(70, 94), white);
}

TEST_F(Painting, AShadowGrowsWithItsAnimatedPath) {
    QPainterPath narrow, wide;
    narrow.addRect(0, 0, 20, 20);
    wide.addRect(0, 0, 220, 20);
    const auto view = add(window, {10, 10, 20, 20}, green);
    view->setShadow({.offset = {0, 30}, .radius = 0, .opacity = 1, .color = blue});
    // The final path is set beforehand, and the animation is told where to start. Halfway the
    // width is (20 + 220) / 2 = 120, so from 10 the shadow reaches 130, between the two points
    // tested.
    view->setShadowPath(wide);
    animateShadowPath(view, "grow", narrow, {.seconds = 1, .curve = Curve::Linear});
    clock.advance(0.5);
    EXPECT_EQ(at(120, 50), blue);
    EXPECT_EQ(at(140, 50), white);
    clock.advance(0.5);
    EXPECT_EQ(at(220, 50), blue);
}

TEST_F(Painting, ADrawingEndsAtItsBoundsAlsoAtAFractionalScale) {
    Device::current().scale = 1.5;
    Device::current().portraitSize = {80, 80};
    PhoneScreen::deviceChanged();
    const auto blot = add<Blot>(window, {});
    for (int pixel = 10; pixel < 60; ++pixel) {
        // Dividing by 1.5 gives a view of exactly 31 × 31 pixels at whole pixels, although its
        // frame has fractions in points. Once that square is painted over, a byte other than 255
        // is ink outside the bounds.
        blot->setFrame({pixel / 1.5, pixel / 1.5, 31 / 1.5, 31 / 1.5});
        QImage around = PhoneScreen::paintChanges().copy();
        EXPECT_EQ(around.pixelColor(pixel, pixel + 15), Qt::black) << pixel;
        QPainter(&around).fillRect(pixel, pixel, 31, 31, white);
        EXPECT_EQ(std::count(around.constBits(), around.constBits() + around.sizeInBytes(), 255), around.sizeInBytes())
            << pixel;
    }
}

TEST_F(Painting, OnlyWhatChangedAndCanBeSeenIsDrawnAgain) {
    const auto far = add<Blot>(window, {200, 400, 20, 20});
    const auto unseen = add<Blot>(add(window, {0, 0, 50, 50}), {0, 0, 20, 20});
    unseen->superview()->setAlpha(0.01);
    const auto cell = add(window, {0, 0, 50, 50});
    const auto kept = add<Blot>(cell, {0, 0, 20, 20});
    cell->setKeepsPicture(true);
    PhoneScreen::paintChanges();
    // A kept picture is moved as it is, even by a fraction of a point, so the view inside is not
    // drawn again.
    cell->setY(7.3);
    PhoneScreen::paintChanges();
    EXPECT_EQ(far->drawings, 1);
    EXPECT_EQ(unseen->drawings, 0);
    EXPECT_EQ(kept->drawings, 1);
    kept->setNeedsDisplay();
    PhoneScreen::paintChanges();
    EXPECT_EQ(kept->drawings, 2);
}

TEST_F(Painting, AKeptPictureIsDrawnAgainOnlyWhereItChangedAlsoOutOfSight) {
    const auto cell = add(window, {0, 0, 100, 600}, green);
    const auto steady = add<Blot>(cell, {0, 0, 20, 20});
    const auto mark = add(cell, {40, 500, 20, 20}, red);
    cell->setKeepsPicture(true);
    EXPECT_EQ(at(50, 510), red);
    cell->setY(400);
    PhoneScreen::paintChanges();
    // The mark moves inside the kept picture while it is far below, at 400 + 500. The change must
    // be remembered until the cell comes back, with the old place cleared as well.
    mark->setY(550);
    PhoneScreen::paintChanges();
    cell->setY(0);
    EXPECT_EQ(at(50, 510), green);
    EXPECT_EQ(at(50, 560), red);
    EXPECT_EQ(steady->drawings, 1);
}

// The window's own scale is 1: at that its pixels are painted directly, at another through a canvas.
TEST_F(Painting, TheWindowKeepsNoTraceOfWhatQtHadPaintedBetweenTwoUpdates) {
    const auto view = add(window, {0, 0, 40, 40}, red);
    QWidget& native = PhoneScreen::open();
    for (const double scale : {1, 2}) {
        Device::current().scale = scale;
        PhoneScreen::deviceChanged();
        view->setY(0);
        settle();
        view->setY(100);
        // Qt paints by itself here, while the move to 100 is still waiting. sendEvent() delivers
        // at once, so this falls between the two updates, and what it may leave at 100 must be
        // gone after the move to 200.
        native.update();
        QExposeEvent uncovered(native.rect());
        QApplication::sendEvent(native.windowHandle(), &uncovered);
        view->setY(200);
        settle();
        const QImage seen = native.screen()->grabWindow(native.winId()).toImage();
        EXPECT_EQ(seen.pixelColor(20, 20), white) << scale;
        EXPECT_EQ(seen.pixelColor(20, 120), white) << scale;
        EXPECT_EQ(seen.pixelColor(20, 220), red) << scale;
    }
}

// Then Qt tells only that the display has another size in points, or only that letters have.
TEST_F(Painting, TheWindowFollowsAChangedScaleOfItsDisplay) {
    QScreen* const display = PhoneScreen::open().screen();
    const std::function<void()> news[] = {
        [&] { Q_EMIT display->geometryChanged(display->geometry()); },
        [&] { Q_EMIT display->logicalDotsPerInchChanged(display->logicalDotsPerInch()); },
    };
    for (const auto& tell : news) {
        // A scale is set by hand, and each signal alone must bring the display's own one back.
        Device::current().scale = 1.25;
        tell();
        EXPECT_EQ(Device::current().scale, display->devicePixelRatio());
    }
}

TEST_F(Painting, APartialRepaintEqualsAFullOne) {
    Device::current().portraitSize = {160, 160};
    PhoneScreen::deviceChanged();
    // A fixed seed gives the same run each time, so a reported step can be repeated.
    std::mt19937 chance(7);
    const auto below = [&](int limit) { return int(chance() % limit); };
    const auto someFrame = [&] {
        // Thirds of a point make edges fall between pixels at scale 2, and frames may start
        // outside the screen or be empty.
        return QRectF(below(300) / 3.0 - 15, below(300) / 3.0 - 15, below(270) / 3.0, below(90));
    };
    const auto someColor = [&] { return QColor(below(256), below(256), below(256), below(3) ? 255 : 120); };
    QList<Ref<Blot>> views;
    const auto someParent = [&] {
        return views.isEmpty() || !below(3) ? Ref<View>(window) : Ref<View>(views[below(views.size())]);
    };
    while (views.size() < 14) views.append(add<Blot>(someParent(), someFrame(), someColor()));

    for (int step = 0; step < 400; ++step) {
        const Ref<Blot> view = views[below(views.size())];
        const int kind = below(14);
        const auto change = [&] {
            switch (kind) {
                case 0: return view->setFrame(someFrame());
                case 1: return view->setOrigin(someFrame().topLeft());
                case 2: return view->setBackground(below(4) ? someColor() : QColor());
                case 3: return view->setAlpha(below(2) ? 1 : below(3) / 3.0);
                case 4: return view->setHidden(!below(4));
                case 5: return view->setClips(below(2));
                case 6: return view->setCornerRadius(below(20));
                case 7: return view->setBorder(below(4), someColor());
                case 8: return view->setShadow({.offset = {4, 6}, .opacity = below(2) * 0.8});
                case 9: return view->setZPosition(below(3));
                case 10: return view->setBoundsOrigin({0, below(60) / 3.0});
                case 11: return view->setKeepsPicture(below(2)), view->setNeedsDisplay();
                case 12:
                    return view->setTransform(below(2)   ? Transform()
                                              : below(2) ? Transform::flipped()
                                                         : Transform::turned(0.4));
                // The parent may be the view itself or lie inside it, so impossible moves are
                // tried as well.
                default: return someParent()->addSubview(view.get());
            }
        };
        // An animation lasts 0.05 s and a step 0.02 s, so later changes meet ones that are still
        // running.
        below(4) ? change() : animate(0.05, change);
        clock.advance(0.02);
        const QImage partial = PhoneScreen::paintChanges().copy();
        for (const auto& each : views) each->setNeedsDisplay();
        ASSERT_LE(largestDifference(partial, PhoneScreen::picture(2).pixels()), 12)
            << "step " << step << ", kind " << kind;
        // Otherwise the next step would paint all anew, whatever it changes.
        PhoneScreen::paintChanges();
    }
}

class Hosting : public Painting {
protected:
    Hosting() {
        widget->setAutoFillBackground(true);
        widget->setPalette(QPalette(red, red));
        host->setWidget(widget);
        settle();
    }

    // What the customer sees in the Qt window.
    static QImage seen() {
        settle();
        return PhoneScreen::open().grab().toImage();
    }

    // The host takes the widget over and it is deleted after being let go, hence the plain
    // pointer.
    QWidget* const widget = new QWidget;
    const Ref<View> page = add(window, {0, 50, 100, 100}, green);
    const Ref<HostView> host = add<HostView>(page, {20, 20, 200, 60});
};

TEST_F(Hosting, AWidgetStandsBetweenTheViewsAndIsClippedAsItsView) {
    page->setClips(true);
    page->setCornerRadius(10);
    const auto toast = add(window, {40, 80, 20, 200}, QColor(0, 0, 255, 128));
    // The real window and the separately painted picture must agree. The widget would reach to 220
    // but is cut at the page's edge at 100; the half-clear toast gives 127, 0, 128 over red and
    // 127, 127, 255 over white.
    for (const QImage& picture : {seen(), PhoneScreen::picture(1).pixels()}) {
        EXPECT_EQ(picture.pixelColor(10, 100), green);
        EXPECT_EQ(picture.pixelColor(90, 100), red);
        EXPECT_EQ(picture.pixelColor(110, 100), white);
        EXPECT_EQ(picture.pixelColor(0, 50), white);
        EXPECT_EQ(picture.pixelColor(50, 100), QColor(127, 0, 128));
        EXPECT_EQ(picture.pixelColor(50, 200), QColor(127, 127, 255));
    }
    EXPECT_TRUE(host->isLive());
    toast->removeFromSuperview();
    EXPECT_EQ(seen().pixelColor(50, 100), red);
}

// A web page opens its drop-down lists where it was last told to stand.
TEST_F(Hosting, WhatIsInsideAWidgetHearsThatItsViewHasMoved) {
    struct Inner : QWidget {
        using QWidget::QWidget;
        void moveEvent(QMoveEvent*) override { heardAt = mapTo(window(), QPoint()); }
        QPoint heardAt;
    };
    // Inside its parent this widget stays at 0, 0, so Qt alone would send it no move event when
    // the page moves.
    auto* const inner = new Inner(widget);
    page->setY(80);
    settle();
    EXPECT_EQ(inner->heardAt, QPoint(20, 100));
}

// As the web engine asks for a page's confirm() and for its files.
TEST_F(Hosting, AWidgetLivesUntilTheDialogueThatItWaitsForHasEnded) {
    const QPointer<QWidget> waiting = widget;
    // This runs within exec(), whose own event loop works off the queue. The dialogue is a child
    // of the widget but not made with new, so deleting the widget at once would delete the
    // dialogue under the running call.
    MainQueue::post([&] {
        host->setWidget(nullptr);
        page->removeFromSuperview();
    });
    EXPECT_EQ(QDialog(widget).exec(), QDialog::Rejected);
    EXPECT_TRUE(waiting);
    settle();
    EXPECT_FALSE(waiting);
}

TEST_F(Hosting, ItsPictureStandsInWhileAnAncestorMovesOrFades) {
    animate({.seconds = 1, .curve = Curve::Linear}, [&] { page->setY(250); });
    // Halfway the page is at 150 and the host covers 170 to 230, so 200 is red while the old place
    // at 100 is empty again.
    clock.advance(0.5);
    EXPECT_FALSE(host->isLive());
    EXPECT_EQ(seen().pixelColor(50, 200), red);
    EXPECT_EQ(seen().pixelColor(50, 100), white);
    clock.advance(0.5);
    EXPECT_TRUE(host->isLive());
    EXPECT_EQ(widget->mapTo(PhoneScreen::native(), QPoint()), QPoint(20, 270));

    page->setAlpha(0.5);
    // The point lies beyond the page's width of 100 but inside the host: red at half strength over
    // white gives 128. The widget still counts as visible then, and is hidden once the page is
    // wholly clear.
    EXPECT_NEAR(seen().pixelColor(150, 300).green(), 128, 2);
    EXPECT_TRUE(widget->isVisible());
    page->setAlpha(0);
    settle();
    EXPECT_FALSE(widget->isVisible());
}

// Qt smooths dark text bolder on the transparent canvas above a widget.
TEST_F(Hosting, TextIsPaintedAboveAWidgetOnlyWhereTheyTouch) {
    // The host ends at 50 + 20 + 60 = 130, just where the label begins, so they share no pixel and
    // hiding the host must not alter the letters.
    const auto label = add<Label>(window, {0, 130, 100, 20});
    label->setText("Illustration");
    const auto text = [] { return seen().copy(0, 130, 100, 20); };
    const QImage beside = text();
    host->setHidden(true);
    EXPECT_EQ(text(), beside);

    host->setHidden(false);
    host->setFrame({50, 60, 200, 60});
    const QImage half = text();
    // The host now covers the label from 50 on. The left half must stay identical to the pixel,
    // while the right half has its letters over the red.
    EXPECT_EQ(half.copy(0, 0, 50, 20), beside.copy(0, 0, 50, 20));
    EXPECT_EQ(half.pixelColor(99, 0), red);
    EXPECT_GT(inkRect(Image(half.copy(50, 0, 50, 20), 1), Qt::black).width(), 0);
    PhoneScreen::windowsChanged();
    EXPECT_EQ(text(), half);
    host->setFrame({20, 20, 200, 60});
    EXPECT_EQ(text(), beside);
}

}  // namespace
