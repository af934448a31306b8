#include "platform/core/journal.h"
#include "tests/support/context_view_test.h"
#include "tests/support/ink.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/media/video_player.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/style/extended_hit_button.h"

namespace {

class Decorations : public ContextViewTest {
protected:
    Ref<View> showRow(double height = 44) { return app.show(make<View>(QRectF(0, 100, 375, height))); }
};

TEST_F(Decorations, RightButtonsLineUpFromTheEdgeAndTakeTheirTaps) {
    const auto bar = showRow();
    int taps = 0;
    const auto first = bar->addRightButton("Cancel");
    const auto second = bar->addRightButton("Pay now", [&] { ++taps; });
    EXPECT_EQ(first->right(), 365);
    EXPECT_EQ(second->right(), first->x() - 10);
    EXPECT_EQ(second->width(), second->currentTextWidth() + 20);
    app.tap("Cancel");
    app.tap("Pay now");
    EXPECT_EQ(taps, 1);
}

TEST_F(Decorations, TheLinesBesideACentredTextLeaveItFree) {
    const auto page = showRow();
    page->addLineWithCenterText(0, "Saved for later", "14,#333333,fitWidth20,center", 30);
    const auto parts = page->subviews().first()->subviews();
    ASSERT_EQ(parts.size(), 3);
    EXPECT_EQ(parts[0]->centerX(), 187.5);
    EXPECT_EQ(parts[1]->frame(), QRectF(0, 15, parts[0]->x(), 0.5));
    EXPECT_EQ(parts[2]->frame(), QRectF(parts[0]->right(), 15, parts[0]->x(), 0.5));
}

TEST_F(Decorations, AMaskSwallowsTapsBelowItsMarginUntilItIsRemoved) {
    const auto page = showRow(200);
    int taps = 0;
    page->onTap([&] { ++taps; });
    EXPECT_TRUE(page->addSpinWithMask(Qt::white, 64)->isSpinning());
    app.tapAt({100, 250});
    EXPECT_EQ(taps, 0);
    app.tapAt({100, 130});
    EXPECT_EQ(taps, 1);
    page->removeSpin();
    app.tapAt({100, 250});
    EXPECT_EQ(taps, 2);
}

TEST_F(Decorations, SpinnersStackButTheLoadingSpinnerDoesNot) {
    const auto row = showRow();
    const auto hiddenBefore = row->addLineDown();
    hiddenBefore->setAlpha(0);
    row->addSpinAndHideSubs();
    row->addSpin();
    row->removeSpin();
    EXPECT_TRUE(row->isHasRunningSpin());
    row->removeSpinAndShowSubs();
    EXPECT_FALSE(row->isHasRunningSpin());
    EXPECT_EQ(hiddenBefore->alpha(), 1);

    hiddenBefore->showLoadingSpin(true);
    row->showLoadingSpin(true);
    row->showLoadingSpin(true);
    EXPECT_EQ(row->subviews().size(), 2);
    row->showLoadingSpin(false);
    row->showLoadingSpin(false);
    EXPECT_EQ(row->subviews().size(), 1);
    EXPECT_EQ(hiddenBefore->subviews().size(), 1);
}

TEST_F(Decorations, TheLoaderFillsFromTheLeft) {
    const auto box = make<View>(QRectF(0, 0, 40, 40));
    box->addLoading();
    box->updateProgress(200, 100);
    box->updateProgress(std::nan(""));
    box->updateProgress(-1, 100);
    EXPECT_EQ(inkRect(box->picture(2), QColor(0xfd5200)).right(), 20);
    box->addLoading();
    box->removeLoading();
    EXPECT_TRUE(box->subviews().isEmpty());
}

TEST_F(Decorations, OnlyAPlayableThumbnailWithAVideoOpensThePlayer) {
    const auto screen = make<ViewController>();
    ctx()->rootNavController = app.show(make<NavigationController>(screen));
    const auto tapThumbnail = [&](const QString& videoId, bool playable) {
        const auto thumbnail = screen->view()->addSubview(make<Label>(QRectF(0, 100, 120, 90)));
        thumbnail->addPlayIcon(videoId, playable, "Review_Video");
        app.tapAt(thumbnail->convert(thumbnail->bounds().center()));
        thumbnail->removeFromSuperview();
        clock.advance(1);
        return bool(app.top<VideoPlayer>());
    };
    const auto isLogged = [] {
        return std::ranges::any_of(Journal::entries(), [](const Journal::Entry& entry) {
            return entry.arguments.serialize().contains("Review_Video");
        });
    };
    EXPECT_FALSE(tapThumbnail("abc", false));
    EXPECT_FALSE(tapThumbnail("", true));
    EXPECT_FALSE(isLogged());
    EXPECT_TRUE(tapThumbnail("abc", true));
    EXPECT_TRUE(isLogged());
}

TEST_F(Decorations, AnExtendedButtonTakesTapsAroundIt) {
    const auto button = showRow(200)->addSubview(ExtendedHitButton::extendedHitButton());
    button->setFrame({100, 100, 20, 20});
    int taps = 0;
    button->onTap([&] { ++taps; });
    app.tapAt({160, 210});
    EXPECT_EQ(taps, 0);
    app.tapAt({150, 210});
    EXPECT_EQ(taps, 1);
}

using PopAnimations = Decorations;

TEST_F(PopAnimations, CompletionsComeOnceTheViewHasArrived) {
    const auto panel = showRow();
    const QRectF goal(20, 300, 100, 100);
    int completions = 0;
    panel->popFrame(goal, [&] { completions += panel->frame() == goal; });
    panel->popAlphaHide([&] { completions += panel->alpha() == 0; });
    clock.advance(1);
    EXPECT_EQ(completions, 2);
}

TEST_F(PopAnimations, FlashesAndPressesEndAsTheViewWas) {
    const auto plain = showRow(), white = showRow();
    white->setBackground(Qt::white);
    plain->popBackgroundColor(Qt::red, 0.25);
    white->tinyBackgroundColor();
    plain->popAniClickDown(white);
    clock.advance(0.25);
    EXPECT_EQ(plain->background().rgba(), QColor(Qt::red).rgba());
    EXPECT_EQ(white->background(), QColor(0xf7f7f7));
    EXPECT_DOUBLE_EQ(white->transform().scaleY, 0.95);
    EXPECT_TRUE(plain->transform().isIdentity());
    clock.advance(1);
    EXPECT_EQ(plain->background().alpha(), 0);
    EXPECT_EQ(white->background(), Qt::white);
    EXPECT_TRUE(white->transform().isIdentity());
}

TEST_F(PopAnimations, ATextFlashesTwiceWithAPause) {
    const auto label = app.show(make<Label>());
    label->popTextColorTwice(Qt::red);
    const std::pair<double, int> redAfter[] = {{0.2, 255}, {0.21, 0}, {0.28, 0}, {0.21, 255}, {0.25, 0}, {0.45, 0}};
    for (const auto& [seconds, red] : redAfter) {
        clock.advance(seconds);
        EXPECT_NEAR(label->color().red(), red, 5);
    }
}

TEST_F(PopAnimations, AShakeDiesDownAndLeavesTheFrame) {
    const auto gift = showRow();
    gift->shakeXWithOffset(10, 0.5, 5, 3);
    for (const double x : {-10.0, 5.0, -2.5, 1.25, -0.625}) {
        EXPECT_NEAR(shownFrame(gift).x(), x, 0.01);
        clock.advance(1);
    }
    gift->shakeXWithOffset(0, 0.5, 1, 3);
    clock.advance(0.5);
    EXPECT_EQ(shownFrame(gift), QRectF(0, 100, 375, 44));
}

}  // namespace
