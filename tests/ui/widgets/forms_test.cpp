/*
 * Checks where the form helpers put text fields, how a mail address is completed, and how the
 * search bar at the top opens, reports and closes. Field positions are compared as exact frames in
 * a right-to-left language or in four languages, so a change of layout shows up as a number.
 * Typing and taps go through the app driver, and a small screen class records the search keys it
 * is handed.
 */
#include "app/core/kq_language.h"
#include "tests/support/context_view_test.h"
#include "toolkit/controls/floating_field.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/style/decoration.h"
#include "ui/widgets/fix_ui_text_field.h"
#include "ui/widgets/kelb_top_search_view.h"
#include "ui/widgets/mail_completion_manager.h"
#include "ui/widgets/ui_util.h"

namespace {

class Forms : public ContextViewTest {
protected:
    Ref<View> showForm() { return app.show(make<View>(QRectF(0, 0, 375, 667))); }
};

TEST_F(Forms, OnlyTheFullWidthSlotMirrorsAndOnlySomeHaveALine) {
    struct Case {
        // The six helpers share this signature, so one loop can call them through a pointer.
        Ref<FloatingField> (*insert)(const QString&, const Ref<View>&, int);
        QRectF frame;
        bool hasLine;
        Alignment alignment = Alignment::Left;
    };
    const Case cases[] = {
        {UIUtil::insertFloatTextFieldFullWidth, {5, 102, 355, 43}, true, Alignment::Right},
        {UIUtil::insertFloatTextFieldFullWidthNoLine, {15, 102, 355, 43}, false},
        {UIUtil::insertFloatTextFieldHalfLeftWidth, {15, 102, 172, 43}, true},
        {UIUtil::insertFloatTextFieldHalfLeftNoLineWidth, {15, 102, 172, 43}, false},
        {UIUtil::insertFloatTextFieldHalfRightWidth, {202, 102, 172, 43}, true},
        {UIUtil::insertFloatTextFieldHalfRightNoLineWidth, {202, 102, 172, 43}, false},
    };
    // The language has to be set before the fields are made, because the full-width slot chooses
    // its x and alignment for it: x is 5 and the text stands right, while the other slots keep
    // their left-to-right values.
    restartIn("ar-AR");
    for (const Case& slot : cases) {
        const auto form = make<View>(QRectF(0, 0, 375, 667));
        const auto field = slot.insert("City", form, 100);
        const auto line = form->childWithTag(ViewTag::hairline);
        EXPECT_EQ(field->frame(), slot.frame);
        EXPECT_EQ(field->alignment(), slot.alignment);
        // Slots without a line give no child here and are compared as 0. With a line, the field
        // begins at 102, two below the requested 100, and its height of 43 puts the line at 145.
        EXPECT_EQ(line ? line->y() : 0, slot.hasLine ? 145 : 0);
    }
}

TEST_F(Forms, RowsAndBoxesPlaceTheirFields) {
    const QList<std::pair<QString, QString>> cases = {
        {"en-GB", "Name"},
        {"de-DE", "Straße, Hausnummer und weitere Angaben zur Lieferanschrift"},
        {"jp-JP", "メールアドレス"},
        {"ar-AR", "عنوان الشارع"}};
    // The expected frames are the same for each language, so neither a long placeholder nor a
    // right-to-left script may move a field.
    for (const auto& [language, holder] : cases) {
        restartIn(language);
        const auto form = showForm();
        const auto rows = UIUtil::drawGridRows(20, 4, 50, form, 0);
        // Fields sit inside rows, so their bounds are converted before they are compared; the rows
        // begin at y 10 and follow every 50.
        const auto onForm = [](const Ref<View>& field) { return field->convert(field->bounds()); };
        EXPECT_EQ(onForm(UIUtil::insertTextFieldToRow("ic_small_search", holder, rows[0])), QRectF(70, 10, 285, 50));
        EXPECT_EQ(onForm(UIUtil::insertTextFieldToRow(12, 25, holder, rows[1])), QRectF(70, 60, 285, 50));
        // The icon is the row's first child. In a row 50 high, an icon of 25 would be centred at
        // 12.5, and 12 is expected.
        EXPECT_EQ(rows[1]->subviews().first()->frame(), QRectF(12, 12, 25, 25));
        EXPECT_EQ(onForm(UIUtil::insertTextFieldToRow(holder, rows[2])), QRectF(30, 110, 315, 50));
        // A floating field begins 5 below its slot and is 5 shorter, leaving its bottom edge in
        // place: the row at 160 gives 165 and 45. The same shift turns 265 into 270 further down.
        EXPECT_EQ(onForm(UIUtil::insertFloatTextFieldToRow(holder, rows[3])), QRectF(30, 165, 315, 45));
        EXPECT_EQ(onForm(UIUtil::insertTextFieldToRow(holder, form, 220)), QRectF(20, 220, 335, 35));
        const auto boxed = UIUtil::insertFloatTextFieldToRow(holder, form, 265);
        EXPECT_EQ(onForm(boxed), QRectF(20, 270, 335, 40));

        boxed->setText(holder);
        UIUtil::insertFloatTextFieldFullWidth(holder, form, 320)->setText(holder);
        UIUtil::insertFloatTextFieldHalfLeftWidth(holder, form, 365)->setText(holder);
        // This field stays empty, so the picture shows a resting placeholder next to filled
        // fields.
        UIUtil::insertFloatTextFieldHalfRightWidth(holder, form, 365);
        clock.advance(1);
        app.keepPicture("form-" + language);
    }
}

TEST_F(Forms, AnAddressIsCompletedOnlyWhileItsDomainHasNoDot) {
    struct Case {
        QString typed, ending;
        bool ignoresCase = true;
    };
    // The result is just the missing ending: "ya" gets "hoo.com", and one more letter, "yan",
    // switches to "dex.ru". A dot before the at sign does no harm, but a dot after it or a second
    // at sign stops the completion.
    const Case cases[] = {
        {"", ""},
        {"ann", ""},
        {"ann@", "gmail.com"},
        {"ann.lee@h", "otmail.com"},
        {"ann@ya", "hoo.com"},
        {"ann@yan", "dex.ru"},
        {"ann@YA", "hoo.com"},
        {"ann@YA", "", false},
        {"ann@gmail.", ""},
        {"ann@b@g", ""},
        {"ann@zzz", ""},
    };
    const auto field = make<CompletingField>();
    for (const auto& [typed, ending, ignoresCase] : cases)
        EXPECT_EQ(MailCompletionManager::sharedManager()->completion(*field, typed, ignoresCase), ending)
            << qPrintable(typed);
}

TEST_F(Forms, TheMailRowTakesTheOfferedDomainOnReturn) {
    const auto row = UIUtil::drawGridRows(20, 1, 50, showForm(), 0).first();
    const auto field = UIUtil::insertMailTextFieldToRow("ic_small_search", "E-mail", row);
    // The line break acts as the return key, which accepts the offered "look.com" after "out".
    app.type(field, "ann@out\n");
    EXPECT_EQ(field->text(), "ann@outlook.com");
}

class SearchedScreen : public KelbViewController {
public:
    void viewDidLoad() override {
        KelbViewController::viewDidLoad();
        search = make<KelbTopSearchView>(this);
        search->drawIt();
        list = view()->addSubview(make<View>(QRectF(0, 114, 375, 553)));
    }
    // The search view reports to the controller it was made with; recording the keys makes an
    // unwanted report visible.
    void onSearchKey(const QString& key) override { keys.append(key); }

    Ref<KelbTopSearchView> search;
    Ref<View> list;
    QStringList keys;
};

using TopSearch = ContextViewTest;

TEST_F(TopSearch, OnlyTheSearchKeyHandsTheTextOver) {
    const auto screen = app.show(make<SearchedScreen>());
    const auto field = app.find<TextField>("TopSearchField");
    EXPECT_EQ(field->placeholder(), KQLanguage::get("SEARCH"));
    // An empty search is reported too, as an empty key.
    app.type(field, "\n");
    app.type(field, "4711\n");
    EXPECT_FALSE(app.sees("Cancel"));

    // Both ways of closing end the editing without reporting a key, yet they keep the text. That
    // is why the two zeros typed here end up behind 4711.
    for (const char* closer : {"TopSearchMask", "Cancel"}) {
        app.type(field, "0");
        app.tap(closer);
        EXPECT_FALSE(field->isEditing());
        EXPECT_FALSE(app.sees("Cancel"));
    }
    EXPECT_EQ(screen->keys, QStringList({"", "4711"}));
    EXPECT_EQ(field->text(), "471100");
    screen->search->clearSearchKey();
    EXPECT_EQ(field->text(), "");
}

TEST_F(TopSearch, TheBoxMakesRoomForCancelAtTheEndOfTheLine) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        restartIn(language);
        const auto screen = app.show(make<SearchedScreen>());
        const auto field = app.find("TopSearchField");
        const auto box = field->superview();
        screen->search->showSearchBar();
        // The bar opens with a movement, so the frames are read after it has ended.
        clock.advance(0.3);
        const auto cancel = app.find<Label>(KQLanguage::get("CANCEL"));
        // The box gives up 70 of its 355 to the cancel label. In Arabic it also starts 70 further
        // right, at 80, so its right edge stays at 365 and the room opens on the left.
        EXPECT_EQ(box->frame(), QRectF(language == u"ar-AR" ? 80 : 10, 10, 285, 29));
        EXPECT_FALSE(box->frame().intersects(cancel->frame()));
        EXPECT_FALSE(cancel->isCutOff());
        EXPECT_FALSE(field->frame().intersects(box->subviews().first()->frame()));
        app.keepPicture("search-" + language);

        screen->search->hide();
        // Hiding restores the full box at once; the clock is not moved before this check.
        EXPECT_EQ(box->frame(), QRectF(10, 10, 355, 29));
        EXPECT_FALSE(field->frame().intersects(box->subviews().first()->frame()));
    }
}

}  // namespace
