/*
 * Tests what opens over a page: a list of rows to choose from, a sheet sliding up from the bottom,
 * and the menu that a long press on a text brings up. The row tests use a page that acts as
 * delegate and logs what it hears, so the order of events can be compared as one list. Animations
 * run on the test clock; checks made before it moves look at the immediate state, later ones at
 * the settled one. Calls to outside services are read back from a record.
 */
#include "app/core/app_envs.h"
#include "app/core/kq_language.h"
#include "platform/device/device.h"
#include "platform/device/pasteboard.h"
#include "tests/support/context_view_test.h"
#include "tests/support/test_kits.h"
#include "toolkit/controls/floating_field.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/window/status_bar.h"
#include "toolkit/window/window.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/popups/popup_row_selector.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

namespace {

class OrdersPage : public View, public PopupRowSelectorDelegate {
public:
    OrdersPage() : View({0, 0, 375, 667}) {}

    void popupRowSelector(PopupRowSelector&, const Json& item, int index) override {
        // Row, show and hide events share one list, so a test can check their order as well as
        // their content.
        heard.append(format("%i %@", index, QString(item.serialize())));
    }
    QString getMenuName(PopupRowSelector&, const Json& item) override {
        // Gives names such as "Shipped (2)" for items with an id and a count. Items made from
        // plain strings show the string itself.
        return format("%@ (%@)", item["id"].toText(), item["count"].toText());
    }
    // The id lets the selector find the marked item again after a reload, when both its index and
    // its count may have changed.
    Json getMenuId(PopupRowSelector&, const Json& item) override { return item["id"]; }
    void popEventShowSelector(PopupRowSelector&) override { heard.append("show"); }
    void popEventHideSelector(PopupRowSelector&) override { heard.append("hide"); }

    QStringList heard;
};

class RowSelector : public ContextViewTest {
protected:
    Ref<PopupRowSelector> addSelector(const Json& items) {
        const auto page = app.show(make<OrdersPage>());
        // Kept as a weak reference, so the fixture does not prolong the life of the page.
        page_ = page;
        const auto selector = page->addSubview(PopupRowSelector::withMenus(items, 64));
        selector->setDelegate(page);
        return selector;
    }

    // The text that stands in a row with a check mark.
    QString marked() {
        const auto check = app.find(QString(Glyph::check));
        // The mark's parent is the row, and the name must be that row's first child for this to
        // work. Without a mark the result is empty.
        return check ? check->superview()->subviews().first()->shownText() : "";
    }

    static Json status(const char* id, int count) { return {{"id", id}, {"count", count}}; }

    Weak<OrdersPage> page_;
};

TEST_F(RowSelector, NeedsAListWithItems) {
    // Nothing, an empty list, a bare string and a single object are refused with a null result, so
    // a caller has to test it before use.
    for (const Json& items : {Json(), Json::list(), Json("All"), status("All", 1)})
        EXPECT_FALSE(PopupRowSelector::withMenus(items, 64));
}

TEST_F(RowSelector, ARowIsReportedAndStaysMarkedWhileTheMaskOnlyCloses) {
    const auto selector = addSelector(Json::list({"All", "Paid", "Shipped"}));
    // Indexes start at 0, so 2 is "Shipped". This choice is not reported: the list of events at
    // the end begins with "show".
    selector->setDefaultSelected(2);
    selector->showHide();
    clock.advance(0.3);
    // The selector fills the page below its top of 64: 667 less 64 is 603. Three rows of 45 give
    // the 135 checked next.
    EXPECT_EQ(selector->frame(), QRectF(0, 64, 375, 603));
    EXPECT_EQ(app.find("SelectorRows")->height(), 135);
    EXPECT_EQ(marked(), "Shipped");

    app.tap("Paid");
    // The selector counts as closed from the moment of the tap, although its fading takes until
    // the clock has moved on.
    EXPECT_FALSE(selector->isShowing());
    clock.advance(0.3);
    EXPECT_EQ(selector->alpha(), 0);

    selector->showHide();
    EXPECT_EQ(marked(), "Paid");
    EXPECT_EQ(app.find<Label>("Paid")->color(), UIUtil::appOrange);
    EXPECT_NE(app.find<Label>("Shipped")->color(), UIUtil::appOrange);
    app.tap("SelectorMask");
    // The second "show" is followed by "hide" alone, because the mask closes the list without
    // choosing a row.
    EXPECT_EQ(page_->heard, QStringList({"show", R"(1 {"name":"Paid"})", "hide", "show", "hide"}));
}

TEST_F(RowSelector, ALongListShowsPartOfTheNinthRowBelowItsAnchorAndScrolls) {
    const auto page = app.show(make<OrdersPage>());
    const auto anchor = page->addSubview(make<View>(QRectF(0, 64, 375, 40)));
    const auto selector =
        page->addSubview(PopupRowSelector::withMenus(QString("a b c d e f g h i j").split(' '), anchor));
    selector->setDelegate(page);
    selector->show();
    // The list hangs below the anchor, whose bottom edge is at 64 plus 40.
    EXPECT_EQ(selector->y(), 104);
    // Eight rows of 45 make 360, and the other 20 let the ninth row peek out as a hint that the
    // list scrolls.
    EXPECT_EQ(app.find("SelectorRows")->height(), 380);
    app.tap("j");
    // Entry 0 is "show", so the chosen row is entry 1.
    EXPECT_EQ(page->heard.value(1), R"(9 {"name":"j"})");
}

TEST_F(RowSelector, OpenedAgainWhileItClosesItStaysInSight) {
    const auto selector = addSelector(Json::list({"All"}));
    selector->show();
    selector->hide();
    // Short enough that the closing animation is still running when the selector is shown again.
    // Its end, which falls into the following second, must not hide the reopened list.
    clock.advance(0.1);
    selector->show();
    clock.advance(1);
    EXPECT_TRUE(app.sees("All"));
}

TEST_F(RowSelector, TheMarkFollowsItsItemThroughAReload) {
    const auto selector = addSelector(Json::list({status("All", 4), status("Paid", 1), status("Shipped", 3)}));
    selector->setDefaultSelected(2);
    selector->show();
    clock.advance(0.3);

    selector->reloadMenusSource(Json::list({status("All", 2), status("Shipped", 2)}));
    // "Shipped" moves from index 2 to 1 and its count from 3 to 2, yet it keeps the mark. Going by
    // index would leave no mark, and comparing whole items would not find it.
    EXPECT_EQ(marked(), "Shipped (2)");
    EXPECT_EQ(app.find("SelectorRows")->height(), 90);

    selector->reloadMenusSource(Json::list({status("All", 1), status("Returned", 1)}));
    // Once the marked item is gone, the mark does not pass to a neighbour.
    EXPECT_EQ(marked(), "");
    app.tap("Returned (1)");
    EXPECT_EQ(page_->heard.value(1), R"(1 {"id":"Returned","count":1})");
}

TEST_F(RowSelector, ALongNameKeepsClearOfTheMarkInBothDirections) {
    const QList<std::pair<QString, QString>> cases = {
        {"de-DE", "Bezahlt und zur Abholung durch den Paketdienst vorbereitet"},
        {"ar-AR", "تم الدفع والطلب جاهز لاستلامه من قبل شركة الشحن في أقرب وقت ممكن إن أمكن"},
    };
    for (const auto& [language, name] : cases) {
        restartIn(language);
        addSelector(Json::list({name, KQLanguage::get("DONE"), "支払い済み"}))->show();
        clock.advance(0.3);
        const QRectF check = app.find(QString(Glyph::check))->frame();
        // Both frames are relative to their parent, so the comparison holds for a mark and a name
        // in the same row. No default was chosen here, and a mark is still found.
        EXPECT_FALSE(check.intersects(app.find(name)->frame()));
        // The mark stands near the left edge in Arabic and far from it in German.
        EXPECT_EQ(check.x() < 100, language == u"ar-AR");
        app.keepPicture("selector-" + language);
    }
}

using BottomSheet = ContextViewTest;

TEST_F(BottomSheet, RefusesASecondOneOnlyWhileItSlidesIn) {
    app.show(make<ViewController>());
    const auto first = PopWinHandler::popFromBottom(make<ViewController>(), 300);
    ASSERT_TRUE(first);
    // The first sheet is still moving, as the clock has not advanced, so the second request gets a
    // null result.
    EXPECT_FALSE(PopWinHandler::popFromBottom(make<ViewController>(), 200));
    clock.advance(1);
    // A sheet of 300 on a screen of 667 has its top at 367.
    EXPECT_EQ(first->content()->view()->convert(QRectF(0, 0, 375, 300)), QRectF(0, 367, 375, 300));

    const auto second = PopWinHandler::popFromBottom(make<ViewController>(), 200);
    ASSERT_TRUE(second);
    second->close(false);
    clock.advance(1);
    // The flag is down after the second sheet has closed, although the first is still open behind
    // it. It therefore does not tell whether a sheet is on the screen.
    EXPECT_FALSE(ctx()->envs->isHasPop);

    // This point lies above the sheet's top of 367, so the tap lands outside and closes it.
    app.tapAt({100, 100});
    EXPECT_FALSE(first->isOpen());
    clock.advance(1);
}

TEST_F(BottomSheet, TheCarefulOneMeetsTheBottomWithAndWithoutStatusBar) {
    app.show(make<ViewController>());
    for (const bool isHidden : {false, true}) {
        // Set before the sheet is made, so that its position is worked out for this state of the
        // bar.
        StatusBar::setHidden(isHidden);
        const auto sheet = PopWinHandler::popFromBottomCareStatusBar(make<ViewController>(), 300);
        clock.advance(1);
        EXPECT_EQ(sheet->content()->view()->absBottom(), 667) << isHidden;
        sheet->close(false);
        // The closing has to finish before the next pass opens another sheet.
        clock.advance(1);
    }
}

TEST_F(BottomSheet, AFormInItRisesAboveTheKeyboardAndReturnsToTheBottom) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        restartIn(language);
        // Set again after each restart and before typing, because the expected rise of the sheet
        // rests on this height.
        Device::current().screenKeyboardHeight = 260;
        app.show(make<ViewController>());
        const auto screen = make<ViewController>();
        PopWinHandler::popFromBottom(screen, 120);
        // The content is added after the sheet was opened; the sheet's height is the 120 passed in
        // and not taken from its children.
        const auto field = UIUtil::insertFloatTextFieldFullWidth(KQLanguage::get("SEARCH"), screen->view(), 10);
        screen->view()->addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("DONE"), 70));
        clock.advance(1);
        app.keepPicture("sheet-" + language);

        app.type(field, KQLanguage::get("OPEN.LINK"));
        clock.advance(1);
        // The sheet moves up by the height of the keyboard, so its bottom edge comes to 407.
        EXPECT_EQ(screen->view()->absBottom(), 667 - 260);
        app.keepPicture("sheet-typing-" + language);

        field->blur();
        // Losing the focus starts the way back, which also takes time.
        clock.advance(1);
        EXPECT_EQ(screen->view()->absBottom(), 667);
    }
}

class TextMenu : public ContextViewTest {
protected:
    // The type can be replaced, so the same setup also serves an HTML label.
    template <class T = Label>
    Ref<T> addLabel(const QString& text) {
        const auto label = app.show(make<T>(QRectF(10, 300, 355, 40)));
        label->setText(text);
        label->attachLongTapCopyEvt();
        return label;
    }

    void choose(const Ref<Label>& label, const char* key) {
        // The menu needs a press of about a second: 1.1 opens it, while the 0.9 tried in the first
        // test does not.
        app.longPress(label, 1.1);
        clock.advance(0.5);
        app.tap(KQLanguage::get(key));
        // Gives the chosen action and the closing menu time to finish before the caller looks at
        // the result.
        clock.advance(0.5);
    }

    static QStringList values(const QString& call, const char* key) {
        QStringList found;
        // Collects one argument from each recorded call of that name, in the order of the record,
        // so tests can compare what was sent out.
        for (const Json& arguments : TestKits::asked(call)) found.append(arguments[key].toText());
        return found;
    }
};

TEST_F(TextMenu, OpensOnceAfterASecondAndCopiesTheTextAsItIsRead) {
    const auto label = addLabel<HtmlLabel>({});
    label->setHtml("<b>Bright</b> &amp; small<br>for two");
    app.longPress(label, 0.9);
    EXPECT_FALSE(app.find("PopupMenu"));

    const int score = ctx()->user->userValues;
    choose(label, "COPY");
    // What is copied is the text as read: tags are gone, the entity has become a plain ampersand
    // and the break a new line.
    EXPECT_EQ(Pasteboard::text(), "Bright & small\nfor two");
    EXPECT_TRUE(app.sees("Done"));
    EXPECT_FALSE(app.find("PopupMenu"));
    EXPECT_EQ(ctx()->user->userValues, score + 1);
    EXPECT_TRUE(values("facebook.logEvent", "name").contains("Popup_Text_Menu Copy"));
}

TEST_F(TextMenu, SharesAnythingButAnEmptyText) {
    const auto label = addLabel("");
    choose(label, "SHARE");
    // With an empty text neither a share sheet nor a leftover menu may be on the screen.
    EXPECT_EQ(app.texts(), QStringList());

    label->setText("A good lamp");
    choose(label, "SHARE");
    EXPECT_TRUE(app.sees("Send by e-mail"));
    // One entry after two attempts shows that the attempt with the empty text was not logged.
    EXPECT_EQ(values("facebook.logEvent", "name").count("Popup_Text_Menu Share"), 1);
}

TEST_F(TextMenu, HandsTheTextToTheTranslation) {
    const int score = ctx()->user->userValues;
    const auto label = addLabel("Eine gute Lampe");
    // The window is handed to the context before the choice, so the translation view finds it when
    // the action runs.
    ctx()->rootWindow = label->window();
    choose(label, "TRANSLATE");
    EXPECT_TRUE(ctx()->translateView);
    // The text reaches the clipboard here as well, not just through the copy item.
    EXPECT_EQ(Pasteboard::text(), "Eine gute Lampe");
    EXPECT_EQ(ctx()->user->userValues, score + 1);
}

TEST_F(TextMenu, OneLinkOpensAtOnceSeveralAreOfferedAndNoneIsNoItem) {
    const auto label = addLabel("See https://a.example/1");
    // With a single address there is nothing to pick, so it is opened at once and no list has to
    // be answered.
    choose(label, "LINKS");
    label->setText("https://b.example/2 or https://c.example/3");
    choose(label, "LINKS");
    EXPECT_TRUE(app.sees("https://b.example/2"));
    app.keepPicture("links");
    app.tap("https://c.example/3");
    clock.advance(0.5);
    // The address that was offered but not tapped must be missing from the record.
    EXPECT_EQ(values("otherApps.open", "address"), QStringList({"https://a.example/1", "https://c.example/3"}));

    label->setText("No address");
    app.longPress(label, 1.1);
    // Finding another item first proves that the menu is open; otherwise the missing links item
    // would mean nothing.
    EXPECT_TRUE(app.find("Translate"));
    EXPECT_FALSE(app.find("Links"));
}

TEST_F(TextMenu, ALinkToAProductOpensItInTheApp) {
    const auto screen = make<ViewController>();
    // The product page is pushed on this controller, so it has to be in the context before the
    // link is chosen.
    ctx()->rootNavController = app.show(make<NavigationController>(screen));
    const auto label = screen->view()->addSubview(make<Label>(QRectF(10, 300, 355, 40)));
    label->setText("As good as " + shop.address("web", "/headphones-p-1001.html"));
    label->attachLongTapCopyEvt();
    choose(label, "LINKS");
    // A new screen on top together with no call to another app shows that the link was handled
    // inside.
    EXPECT_NE(app.top(), screen);
    EXPECT_EQ(values("otherApps.open", "address"), QStringList());
}

TEST_F(TextMenu, StaysOnTheScreenInEveryLanguage) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR", "ru-RU"}) {
        restartIn(language);
        // The text is an address so that the links item appears too and the menu is at its
        // longest.
        app.longPress(addLabel("https://a.example/1"), 1.1);
        clock.advance(0.5);
        for (const char* key : {"COPY", "SHARE", "TRANSLATE", "LINKS"}) EXPECT_TRUE(app.sees(KQLanguage::get(key)));
        app.keepPicture("menu-" + language);
    }
}

}  // namespace
