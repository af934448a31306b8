#include <QPainter>

#include "tests/support/context_view_test.h"
#include "tests/support/ink.h"
#include "toolkit/lists/collection_view.h"
#include "toolkit/lists/table_view.h"
#include "toolkit/text/text_field.h"
#include "toolkit/view/button.h"
#include "ui/drawer/rtl_helper.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"

namespace {

class Mirroring : public ContextViewTest {
protected:
    void SetUp() override {
        start("ar-AR");
        RTLHelper::initRTL();
        page = make<View>(QRectF(0, 0, 320, 400));
    }

    static void changeToEnglish() {
        LanguageHandler::setLanguageKey("en-GB");
        RTLHelper::initRTL();
    }

    Ref<View> page;
};

TEST_F(Mirroring, EachKindOfViewIsMirroredInItsOwnWay) {
    const QRectF frame(10, 5, 100, 20);
    const auto label = page->addSubview(make<Label>(frame)), centred = page->addSubview(make<Label>(frame));
    const auto field = page->addSubview(make<TextField>(frame));
    const auto button = page->addSubview(make<Button>(frame));
    const auto arrow = page->addArrow();
    centred->setAlignment(Alignment::Center);
    button->setInsets({10, 5, 30, 5});
    button->rtlLeading(4);

    page->rtlChilds();
    EXPECT_EQ(label->frame(), QRectF(210, 5, 100, 20));
    EXPECT_EQ(label->alignment(), Alignment::Right);
    EXPECT_EQ(centred->alignment(), Alignment::Center);
    EXPECT_EQ(field->alignment(), Alignment::Right);
    EXPECT_EQ(button->insets(), QMarginsF(30, 5, 10, 5));
    EXPECT_EQ(button->x(), 206);
    EXPECT_EQ(arrow->text(), iconGlyph(232));

    label->rtlToParent();
    EXPECT_EQ(label->frame(), frame);
    EXPECT_EQ(label->alignment(), Alignment::Left);
}

TEST_F(Mirroring, GroupsStayInPlaceAndAViewThatArrangesItselfIsOnlyAsked) {
    struct Grid : View, RTLArrange {
        void rtlContents() override { ++asked; }
        int asked = 0;
    };
    const auto grid = page->addSubview(make<Grid>());
    const auto group = page->addSubview(make<View>(QRectF(10, 0, 100, 20)));
    const auto inner = group->addSubview(make<View>(QRectF(0, 0, 30, 20)));
    page->rtlChildsChilds();
    EXPECT_EQ(grid->asked, 1);
    EXPECT_EQ(grid->x(), 0);
    EXPECT_EQ(group->x(), 10);
    EXPECT_EQ(inner->x(), 70);
}

TEST_F(Mirroring, AStripBeginsAtTheRightWithUprightItemsButATableIsOnlyMoved) {
    const auto strip = page->addSubview(make<ScrollView>(QRectF(0, 0, 320, 50)));
    const auto item =
        strip->addSubview(make<View>(QRectF(0, 0, 900, 50)))->addSubview(make<View>(QRectF(0, 0, 80, 50)));
    const auto table = page->addSubview(make<TableView>(QRectF(0, 60, 200, 50)));
    page->rtlChilds();
    EXPECT_NEAR(item->absX(), 240, 0.001);
    EXPECT_NEAR(item->convert(QPointF(0, 0)).y(), 0, 0.001);
    EXPECT_EQ(table->x(), 120);
    EXPECT_TRUE(table->transform().isIdentity());
}

TEST_F(Mirroring, CellsThatACollectionMakesLaterStandUprightToo) {
    struct Source : Counted, CollectionViewDelegate {
        int itemCount(CollectionView&) override { return 2; }
        QSizeF itemSize(CollectionView&, int) override { return {80, 50}; }
        Ref<Cell> itemCell(CollectionView&, int) override { return make<Cell>(); }
    };
    const auto source = make<Source>();
    const auto list = page->addSubview(make<CollectionView>(QRectF(0, 0, 320, 50), make<Strip>()));
    list->rtlToParent();
    list->setDelegate(source);
    list->reload();
    const auto first = list->visibleCells().first();
    EXPECT_NEAR(first->convert(QPointF(0, 0)).x(), 240, 0.001);
}

TEST_F(Mirroring, BackInEnglishNothingIsMirroredButTheUserRemembersArabic) {
    EXPECT_EQ(page->direction(), Direction::RightToLeft);
    changeToEnglish();
    const auto label = page->addSubview(make<Label>(QRectF(10, 5, 100, 20)));
    label->rtlChildsThenSelfRtlToParent();
    label->rtlViewShot();
    EXPECT_EQ(label->x(), 10);
    EXPECT_TRUE(label->transform().isIdentity());
    EXPECT_EQ(label->direction(), Direction::LeftToRight);
    EXPECT_EQ(page->toRtlFrame(label).x(), 210);
    EXPECT_TRUE(ctx()->user->isLastLanguageAR);
}

TEST_F(Mirroring, TheFirstLetterWithADirectionDecidesElseTheApp) {
    const QStringList neutral = {"", "12.5 %", "😀", QChar(0x061c), QChar(0x05ff)};
    for (const bool isArabic : {true, false}) {
        if (!isArabic) changeToEnglish();
        for (const QString text : {"هاتف phone", "😀 שלום", "\U0001E900"}) EXPECT_TRUE(RTLHelper::isRTLString(text));
        for (const QString text : {"12 phones هاتف", "Телефон"}) EXPECT_FALSE(RTLHelper::isRTLString(text));
        for (const QString& text : neutral) EXPECT_EQ(RTLHelper::isRTLString(text), isArabic) << qPrintable(text);
    }
}

TEST_F(Mirroring, AMirroredPictureDrawsItsLeftOnTheRight) {
    const Image picture = Image::draw({10, 4}, 2, [](QPainter& painter) { painter.fillRect(0, 0, 3, 4, Qt::red); });
    page->setSize(picture.size());
    page->setContents(picture.rtl());
    EXPECT_EQ(inkRect(page->picture(2)), QRectF(7, 0, 3, 4));
    EXPECT_FALSE(Image().rtl());
}

}  // namespace
