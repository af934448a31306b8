/*
 * Exercises the small label classes: texts that follow the app language, a label sized by its
 * text, one that lights up under a finger, and one with padding. The fixture changes the language
 * in three steps, ending with the notification that makes living labels read their text again. The
 * remaining tests compare frames, background colours and the drawn area.
 */
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/category_group.h"
#include "platform/core/notifications.h"
#include "platform/store/resources.h"
#include "tests/support/context_view_test.h"
#include "tests/support/ink.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/touch/touch.h"
#include "ui/labels/a_label.h"
#include "ui/labels/kelb_hover_label.h"
#include "ui/labels/kelb_label.h"
#include "ui/labels/padding_label.h"

namespace {

class SmallLabels : public ContextViewTest {
protected:
    static void changeLanguage(const QString& key) {
        KQLanguage::setLanguage(key);
        CateHandler::initLangCateByKey(key);
        // Posted last, because the labels fetch their text on this notification and would
        // otherwise still find the old language or the old category names.
        Notifications::post(Notify::languageChange);
    }
};

TEST_F(SmallLabels, AKeyIsTranslatedAgainInTheVariantThatWasOnceAskedFor) {
    // The German texts are replaced by two known entries, one of them the multi-line variant of
    // the same key.
    Resources::replace("de.lproj.json", Json({{"A", "eins"}, {"A.MLINE", "ei\nns"}}).serialize());
    const auto single = make<KelbLabel>(), multiple = make<KelbLabel>(), blank = make<KelbLabel>();
    single->setLangableText("A");
    multiple->setMLineLangableText("B");
    // The plain setter comes second and changes the key to A, but the label still picks A.MLINE:
    // having once asked for the multi-line variant, it keeps it.
    multiple->setLangableText("A");
    blank->setLangableText("");
    changeLanguage("de-DE");
    EXPECT_EQ(single->text(), "eins");
    EXPECT_EQ(multiple->text(), "ei\nns");
    EXPECT_EQ(blank->text(), "");
}

TEST_F(SmallLabels, ACategorysNameFollowsTheLanguageAndWinsOverAKey) {
    // Stops here if the categories cannot be loaded, since taking the first key of an empty map
    // would fail.
    ASSERT_TRUE(CateHandler::initLangCateByKey("en-GB"));
    const QString id = CateHandler::kelbCates()->map.keys().first();
    const auto label = make<KelbLabel>();
    label->setLangableCateNameText(id);
    const QString english = label->text();
    // The key is set after the category, and still the category name is the one shown once the
    // language changes.
    label->setLangableText("A");
    changeLanguage("ru-RU");
    EXPECT_EQ(label->text(), CateHandler::kelbCates()->getCateName(id));
    EXPECT_NE(label->text(), english);
    label->setLangableCateNameText("no such id");
    EXPECT_EQ(label->text(), "");
}

TEST_F(SmallLabels, ALabelIsAsWideAsItsTextUpToTheScreen) {
    EXPECT_EQ(make<ALabel>("Sold out", 10, 5)->frame(), QRectF(10, 5, textSize("Sold out", Font(12)).width(), 20));
    // Thirty copies are far wider than the screen. The width is held to a range because it depends
    // on where the text breaks.
    EXPECT_THAT(make<ALabel>(QString("Sold out ").repeated(30), 0, 0)->width(),
                testing::AllOf(testing::Gt(320), testing::Le(375)));
}

TEST_F(SmallLabels, AHoverLabelIsClearAgainAfterATapAndAfterAScroll) {
    const auto list = app.show(make<ScrollView>(QRectF(0, 0, 375, 300)));
    // The content is taller than the list, so the drag below can really scroll.
    list->setContentSize({375, 900});
    const auto label = list->addSubview(make<KelbHoverLabel>(QRectF(0, 100, 375, 40)));
    label->setCss("12,black,#ffffff,interaction");
    app.tap(label);
    EXPECT_EQ(label->background(), Qt::transparent);
    // Called directly to hold the finger down, because a tap would end the highlight before it
    // could be checked.
    label->touchesBegan({});
    EXPECT_EQ(label->background(), QColor(0xf3f3f3));
    app.drag(label, {0, -60});
    EXPECT_EQ(label->background(), Qt::transparent);
}

TEST_F(SmallLabels, APaddedTextKeepsAwayFromTheEdges) {
    const auto label = make<PaddingLabel>(QMarginsF(10, 5, 10, 5), QRectF());
    label->setText("Sale");
    label->sizeToFit();
    // The margins add 10 on the left and right and 5 above and below, hence 20 and 10.
    EXPECT_EQ(label->size(), textSize("Sale", label->font()) + QSizeF(20, 10));
    // The size alone would not show where the text stands, so the drawn pixels must also lie
    // inside the margins.
    EXPECT_TRUE(label->bounds().adjusted(10, 5, -10, -5).contains(inkRect(label->picture(2))));
    app.show(label);
    app.keepPicture("padded");
}

}  // namespace
