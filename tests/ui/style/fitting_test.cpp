#include "platform/device/device.h"
#include "tests/support/view_test.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/text/label.h"

namespace {

class Fitting : public ViewTest {
protected:
    Ref<View> add(QRectF frame) { return parent->addSubview(make<View>(frame)); }

    Ref<Label> addLabel(const QString& text, double width, double fontSize = 14) {
        const auto label = parent->addSubview(make<Label>(QRectF(10, 0, width, 20)));
        label->setFont(Font(fontSize));
        label->setText(text);
        return label;
    }

    const Ref<View> parent = make<View>(QRectF(0, 0, 320, 500));
};

TEST_F(Fitting, StackingSkipsTransparentChildrenAndStandsOnWholePoints) {
    add({0, 9, 10, 20.7})->setHidden(true);
    const auto skipped = add({0, 99, 10, 30}), last = add({0, 0, 10, 40});
    skipped->setAlpha(0);
    parent->reorderSubviews();
    EXPECT_EQ(skipped->y(), 99);
    EXPECT_EQ(last->y(), 20);
    EXPECT_EQ(parent->height(), 60);
    parent->reorderSubviews(10);
    EXPECT_EQ(last->y(), 30);
    EXPECT_EQ(parent->height(), 80);

    const auto scroller = make<ScrollView>(QRectF(0, 0, 320, 50));
    scroller->addSubview(parent);
    scroller->reorderScrollerSubviews();
    EXPECT_EQ(scroller->contentSize(), QSizeF(320, 80));
    EXPECT_EQ(scroller->height(), 50);
}

TEST_F(Fitting, StackingFromATagMovesOnlyWhatComesAfterIt) {
    const auto before = add({0, 5, 10, 10}), fixed = add({0, 50, 10, 10}), after = add({0, 0, 10, 10});
    parent->reorderSubviewsFromTag(-1);
    EXPECT_EQ(parent->height(), 0);
    fixed->setTag(-1);
    parent->reorderSubviewsFromTag(-1);
    EXPECT_THAT((QList{before->y(), fixed->y(), after->y(), parent->height()}), testing::ElementsAre(5, 50, 60, 70));
}

TEST_F(Fitting, ThePinnedLineFollowsTheHeightAndCountsOnlyWithAPadding) {
    add({0, 0, 50, 70});
    add({0, 0, 40, 30});
    parent->addLineToBottomPinned();
    parent->resizeHightToFitSubviews(5);
    EXPECT_EQ(parent->height(), 505);
    parent->resizeHightToFitSubviews();
    parent->layoutIfNeeded();
    EXPECT_EQ(parent->height(), 70);
    EXPECT_EQ(parent->lastSubviewBottom(), 70);

    parent->removeChildByTag(-23);
    parent->resizeWidthToFitSubviews(5);
    EXPECT_EQ(parent->width(), 60);
    EXPECT_EQ(parent->lastSubviewOnY(), parent->subviews().first());
}

TEST_F(Fitting, RowsBreakWhereTheNextViewAndItsSpacingWouldNotFit) {
    parent->setWidth(120);
    QList<Ref<View>> views;
    for (int i = 0; i < 3; ++i) views << make<View>(QRectF(0, 0, 40, 20));
    EXPECT_EQ(parent->deployByRow(views, 30, 10), 70);
    EXPECT_EQ(views[1]->origin(), QPointF(60, 10));
    EXPECT_EQ(views[2]->origin(), QPointF(10, 40));
}

TEST_F(Fitting, CentringSwapsTheParentsSidesInLandscape) {
    const auto view = add({0, 0, 20, 40});
    view->centerToParent();
    EXPECT_EQ(view->origin(), QPointF(150, 230));
    Device::current().orientation = Device::Orientation::Landscape;
    view->centerToParent();
    EXPECT_EQ(view->origin(), QPointF(240, 140));
}

TEST_F(Fitting, PinnedViewsFollowTheOneAboveThem) {
    const auto head = parent->addSubviewWithFlowLayout(40, 5);
    const auto row = add({0, 0, 0, 30});
    row->pinToViewBottom(nullptr, 10, 15, 25, 0);
    const auto rest = add({});
    rest->pinToViewBottom(row, 0, 0, 0, View::heightToBottom);
    const auto corner = add({});
    corner->pinToSuperviewBottomBottomMargin(8, 12, 50, 20);

    head->setAutoLayoutHeight(100);
    parent->layoutIfNeeded();
    EXPECT_EQ(head->frame(), QRectF(0, 5, 320, 100));
    EXPECT_EQ(row->frame(), QRectF(15, 115, 280, 30));
    EXPECT_EQ(rest->frame(), QRectF(0, 145, 320, 355));
    EXPECT_EQ(corner->frame(), QRectF(8, 468, 50, 20));
}

TEST_F(Fitting, AFittedLabelShowsItsWholeTextInEveryScript) {
    const Callback<void(Label&)> fittings[] = {
        [](Label& label) { label.autoMaxWidth(300); },
        [](Label& label) { label.autoLayoutRightMaxWidth(300, 0); },
        [](Label& label) { label.floatAtParentRightWithMargin(10, 0); },
        [](Label& label) { label.autoFontSize(300, 0); },
        [](Label& label) { label.fitWidth(); },
        [](Label& label) { label.setWidth(label.currentTextWidth()); },
        [](Label& label) { label.setLines(0), label.setWidth(60.9), label.setHeight(label.autoHeight()); },
    };
    for (const QString text : {"US$ 1,299.99 off", "Kostenloser Versand", "送料無料でお届け", "الشحن مجاني اليوم"})
        for (const auto& fit : fittings) {
            const auto label = addLabel(text, 20, 13);
            fit(*label);
            EXPECT_FALSE(label->isCutOff()) << qPrintable(text) << " fitting " << &fit - fittings;
        }
}

TEST_F(Fitting, PaddedLabelsKeepTheirRightEdge) {
    const auto label = addLabel("OK", 200);
    const int text = label->currentTextWidth();
    EXPECT_EQ(label->getFontMaxLeftPosX() + text, label->getFontMaxRightPosX());
    EXPECT_EQ(label->autoLayoutRightMaxWidth(150, 6), text);
    EXPECT_EQ(label->frame(), QRectF(210 - text - 6, 0, text + 6, 20));
    label->floatAtParentRightWithMarginNew(15, 4);
    EXPECT_EQ(label->frame(), QRectF(305 - text - 8, 0, text + 8, 20));
    EXPECT_EQ(label->autoMaxWidth(150, 10), text + 20);
}

TEST_F(Fitting, ABlankLabelStaysAsItIs) {
    const auto label = addLabel(" ", 80);
    EXPECT_EQ(label->autoMaxWidth(150, 10), 100);
    EXPECT_EQ(label->autoHeight(), 20);
    EXPECT_EQ(label->autoFontSize(10, 5), 0);
    EXPECT_EQ(label->getFontMaxLeftPosX(), 80);
    label->floatAtParentRightWithMargin(10, 0);
    label->autoBoldFontSize();
    EXPECT_EQ(label->frame(), QRectF(10, 0, 80, 20));
    EXPECT_EQ(label->font(), Font(14));
}

TEST_F(Fitting, AFontShrinksAsFarAsNeededAndNoFurther) {
    for (const QString text : {"Add to the cart", "أضف إلى عربة التسوق", "カートに追加する"})
        for (const int size : {14, 13, 10}) {
            const auto label = addLabel(text, textSize(text, Font(size)).width());
            label->autoFontSize();
            EXPECT_EQ(label->font().size(), size) << qPrintable(text);
            EXPECT_FALSE(label->isCutOff());
        }
}

TEST_F(Fitting, AHopelessTextEndsAtTheSmallestSize) {
    const auto label = addLabel("Far too long for its place", 30, 5);
    label->autoFontSize();
    EXPECT_EQ(label->font(), Font(7));
    label->autoFontSizeFix(30, 20);
    EXPECT_EQ(label->font(), Font(9));
    label->setFont(Font(14));
    label->autoBoldFontSize();
    EXPECT_EQ(label->font(), Font::bold(9));
}

}  // namespace
