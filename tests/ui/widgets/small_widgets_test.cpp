/*
 * Checks small controls, avatars and the rotating notice strip by their pixels, texts and
 * callbacks. Widgets are shown through the test app, and time passes when the test advances the
 * clock or lets pending work settle, so animations and timers can be inspected at exact moments.
 * Avatar tests take their pictures from the test shop, whose reply for a path has to be registered
 * before the view asks for it. Notice tests share a strip of three notices that has already made
 * its first change.
 */
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "platform/core/notifications.h"
#include "product/options/sel_view.h"
#include "tests/support/context_view_test.h"
#include "tests/support/ink.h"
#include "ui/labels/kq_label_scroll_view.h"
#include "ui/style/decoration.h"
#include "ui/widgets/avatar_view.h"
#include "ui/widgets/check_box.h"
#include "ui/widgets/clickable_indicator.h"
#include "ui/widgets/customer_avatar.h"
#include "ui/widgets/expanded_icon.h"
#include "ui/widgets/kelb_page_control.h"

namespace {

const QColor orange("#ff6600");

using SmallWidgets = ContextViewTest;

TEST_F(SmallWidgets, ACheckBoxFlipsAsTheFingerComesDownAndIsSilentWhenSet) {
    const auto box = app.show(make<CheckBox>(QRectF(20, 20, 40, 40)));
    QList<bool> told;
    box->onChange = [&](bool on) { told.append(on); };
    // The finger comes down on the box and leaves it by 200 points. The box still flips, because
    // it acts on the touch down and does not wait for a release inside.
    app.drag(box, {200, 0});
    EXPECT_FALSE(inkRect(box->picture(1), orange).isEmpty());
    app.tap(box);
    EXPECT_TRUE(inkRect(box->picture(1), orange).isEmpty());
    // setOn is silent, while setOnAndFireCallback reports even though the box is already on. Hence
    // three reports: the drag, the tap and this last call.
    box->setOn(true);
    box->setOnAndFireCallback(true);
    EXPECT_EQ(told, QList({true, false, true}));

    const auto green = app.show(CheckBox::withFrameGreen({80, 20, 24, 24}));
    app.tap(green);
    EXPECT_FALSE(inkRect(green->picture(1), "#5abf41").isEmpty());
}

TEST_F(SmallWidgets, IndicatorsShowTheirState) {
    const auto bars = app.show(make<ExpandedIcon>(QRectF(20, 20, 28, 20), true));
    // One flat bar, centred in 28 by 20: (28 - 14) / 2 = 7 and (20 - 2) / 2 = 9.
    EXPECT_EQ(inkRect(bars->picture(1)), QRectF(7, 9, 14, 2));
    bars->setExpandState(false);
    // The bars move apart in an animation; after 0.3 seconds they cover y 4 to 16, still centred
    // on 10.
    clock.advance(0.3);
    EXPECT_EQ(inkRect(bars->picture(1)), QRectF(7, 4, 14, 12));

    app.show(make<ClickableIndicator>(QRectF(60, 20, 20, 20)))->setExtended(true);
    EXPECT_TRUE(app.sees(Glyph::angleUp));

    const auto dots = app.show(make<KelbPageControl>(QRectF(100, 20, 100, 20)));
    dots->setCount(3);
    // Pages count from 0, so page 2 of three lights the last dot.
    dots->setCurrentPage(2);
    const QRectF lit = inkRect(dots->picture(2), orange);
    EXPECT_TRUE(dots->subviews().last()->frame().contains(lit));
    app.keepPicture("indicators");
}

TEST_F(SmallWidgets, EachDrawsSomethingBeforeAnybodyHasTouchedIt) {
    const Ref<View> widgets[] = {make<CheckBox>(QRectF(20, 60, 40, 40)), CheckBox::withFrameGreen({110, 68, 24, 24}),
                                 make<CustomerAvatar>(QRectF(150, 60, 35, 35), ""),
                                 make<AvatarView>(QRectF(200, 40, 70, 70), ""), make<SelView>(QRectF(290, 60, 41, 31))};
    // The x of the widget names the failing one, which works because each has a different x.
    for (const Ref<View>& widget : widgets)
        EXPECT_FALSE(inkRect(app.show(widget)->picture(2)).isEmpty()) << widget->x();
    app.show(make<KQLabelScrollView>(Json::list(
                 {{{"image", "icn_checked"}, {"content", "Kostenloser Versand für alle Bestellungen bis Sonntag"}}})))
        ->setY(120);
    clock.advance(1);
    EXPECT_TRUE(app.seesPart("Kostenloser Versand"));
    app.keepPicture("small");
}

class Avatars : public ContextViewTest {
protected:
    // Registers a red picture for the path and returns its address. Calling it again for the same
    // path replaces a failure set in between, which the retry below depends on.
    QString portrait(const QString& path) {
        shop.replyWith(path, {"image/png", Image::filled(Qt::red, {8, 8}).png()});
        return shop.address("images", path);
    }

    static QColor middleOf(const Ref<View>& view) { return colorAt(view->picture(1), view->bounds().center()); }
};

TEST_F(Avatars, TheDefaultKeepsItsBorderUntilAPictureArrivesAndAFailureIsTriedAgain) {
    const QString url = portrait("/ann.png");
    // Has to come after portrait(), whose reply it overrides. An empty address and a failed
    // download must look alike: default picture drawn, border kept.
    shop.fail("/ann.png", 404);
    for (const QString& address : {QString(), url}) {
        const auto avatar = app.show(make<CustomerAvatar>(address));
        app.settle();
        EXPECT_TRUE(avatar->drawnImage());
        EXPECT_GT(avatar->borderWidth(), 0);
    }

    // A new view with the address that just failed has to load it, so a failure must not be
    // remembered for that address. The clear corner pixel shows that the loaded picture is cut
    // round.
    const auto avatar = app.show(make<CustomerAvatar>(portrait("/ann.png")));
    app.settle();
    EXPECT_EQ(middleOf(avatar), QColor(Qt::red));
    EXPECT_EQ(colorAt(avatar->picture(1), {1, 1}).alpha(), 0);
    EXPECT_EQ(avatar->borderWidth(), 0);
}

TEST_F(Avatars, TheDownloadEndsWithTheRequestsOfItsScreen) {
    const auto avatar = app.show(make<CustomerAvatar>(""));
    const auto loading = make<CustomerAvatar>(portrait("/ann.png"));
    // Cancels before anything has settled, so the picture must not arrive any more. The first
    // avatar has no address and serves as the reference for the default picture.
    KQCloud::cancelFutures({avatar, loading});
    app.settle();
    EXPECT_EQ(middleOf(loading), middleOf(avatar));
}

TEST_F(Avatars, OnlyTheCustomersOwnFollowsTheirNewPicture) {
    const QRectF frame(0, 0, 60, 60);
    const auto own = app.show(make<AvatarView>(frame, portrait("/ann.png"), true));
    const auto other = app.show(make<AvatarView>(frame, portrait("/bob.png")));
    app.settle();
    // A notification without a picture must leave the current one alone.
    Notifications::post(Notify::userAvatarPhotoChange, {});
    EXPECT_EQ(middleOf(own), QColor(Qt::red));

    // Passing true as the last argument made the first avatar follow this notification; the other
    // one was built without it and keeps its red.
    Notifications::post(Notify::userAvatarPhotoChange, Image::filled(Qt::blue));
    EXPECT_EQ(middleOf(own), QColor(Qt::blue));
    EXPECT_EQ(middleOf(other), QColor(Qt::red));
}

// Counts how often the strip asks to be closed.
class NoticeHost : public Counted, public KQLabelScrollViewDelegate {
public:
    void closeView() override { ++closings; }

    int closings = 0;
};

class NoticeStrip : public ContextViewTest {
protected:
    // After one second the strip has already moved on from A to B, so tests begin with the second
    // notice in sight.
    Ref<KQLabelScrollView> showStrip() {
        const auto strip =
            app.show(make<KQLabelScrollView>(Json::list({{{"content", "A"}}, {{"content", "B"}}, {{"content", "C"}}})));
        clock.advance(1);
        return strip;
    }

    // Joins all visible texts, so comparing with a single letter also proves that no second notice
    // is in sight.
    QString next() {
        clock.advance(5);
        return app.texts().join("");
    }
};

TEST_F(NoticeStrip, GoesRoundOneNoticeEveryFiveSeconds) {
    const auto strip = showStrip();
    EXPECT_TRUE(app.sees("B"));
    // Asking for a timer while one runs must not add a second one, or the strip would change more
    // than once in five seconds and skip letters here.
    strip->addTimer();
    clock.advance(1);
    for (const char* notice : {"C", "A", "B"}) EXPECT_EQ(next(), notice);
}

TEST_F(NoticeStrip, ASingleNoticeStandsStill) {
    app.show(make<KQLabelScrollView>(Json::list({{{"content", "A"}}})));
    const auto notice = app.find("A");
    const QRectF place = notice->convert(notice->bounds());
    // 0.15 seconds would catch a slide under way at the start, and 5 seconds one caused by the
    // regular change.
    for (const double seconds : {0.15, 5.0}) {
        clock.advance(seconds);
        EXPECT_EQ(notice->convert(notice->bounds()), place);
    }
}

TEST_F(NoticeStrip, ClosingANoticeShowsTheOthersFromTheTopAndTheLastTellsTheDelegate) {
    const auto strip = showStrip();
    const auto host = make<NoticeHost>();
    strip->setDelegate(host);
    const QPointF closeButton(350, 25);
    // Closing C starts again at A, closing A leaves B alone, and closing B empties the strip. The
    // delegate hears of that last step and not of the earlier ones.
    EXPECT_EQ(next(), "C");
    app.tapAt(closeButton);
    EXPECT_EQ(app.texts(), QStringList("A"));

    app.tapAt(closeButton);
    EXPECT_EQ(next(), "B");
    EXPECT_EQ(host->closings, 0);
    app.tapAt(closeButton);
    EXPECT_EQ(host->closings, 1);
}

}  // namespace
