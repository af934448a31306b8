/*
 * Drives tables and collections through scrolling, data changes, taps and swipes, and reads back
 * which rows they show. The rows come from a delegate that counts the sizes asked and the cells
 * made and notes the tapped rows, so the tests can judge both a result and its cost. Data and list
 * must change in step: a change that does not fit the data is written to the journal and answered
 * with a reload.
 */
#include "platform/core/journal.h"
#include "tests/support/scroll_test.h"
#include "toolkit/text/text_field.h"
#include "toolkit/view/button.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Lists : public ScrollTest {
protected:
    // Rows are 50 high, so this is the middle of the given row while the list is not scrolled.
    static QPointF onRow(int row) { return {100, listFrame.y() + 50 * row + 25}; }
    static qsizetype misfits() { return Journal::entries("list").size(); }

    const Ref<NumberedRows> data = make<NumberedRows>(20);
};

TEST_F(Lists, AThousandRowsCostSizesNotCells) {
    const auto many = make<NumberedRows>(1000);
    const auto table = addTable(many);
    // 160 steps of 310 end at 49600, where the last 400 of 50000 points show rows 992 to 999. A
    // row's size is asked once and then kept, and cells that leave at the top serve again at the
    // bottom, so little more than a screenful is made.
    for (int y = 0; y <= 49600; y += 310) {
        table->setContentOffset({0, double(y)});
        table->layoutIfNeeded();
    }
    EXPECT_EQ(shownRows(table), "992 993 994 995 996 997 998 999");
    EXPECT_EQ(many->sizesAsked, 1000);
    EXPECT_LE(many->cellsMade, 12);
}

TEST_F(Lists, AReusedCellIsPreparedAndHasItsNewFrameBeforeItIsFilled) {
    struct Marked : Cell {
        using Cell::Cell;
        void prepareForReuse() override { setTag(-1); }
    };
    struct Rising : NumberedRows {
        using NumberedRows::NumberedRows;
        double rowHeight(TableView&, IndexPath path) override { return 100 + path.row; }
        Ref<Cell> rowCell(TableView& table, IndexPath path) override {
            const auto cell = table.dequeue<Marked>("Marked", path);
            // The row's own height must already be set here, though the cell may come from a row
            // of another height.
            EXPECT_EQ(cell->content()->height(), 100 + path.row);
            // A new cell has tag 0 and a prepared one -1. A 1 would be left from the last filling
            // and show that the preparation was skipped.
            EXPECT_LE(cell->tag(), 0);
            reused += cell->tag() < 0;
            cell->setTag(1);
            return cell;
        }
        int reused = 0;
    };
    const auto rising = make<Rising>(30);
    const auto table = window->addSubview(make<TableView>(listFrame));
    table->registerCell<Marked>("Marked");
    table->setDelegate(rising);
    table->layoutIfNeeded();
    table->scrollToRow(20, ScrollPosition::Top, false);
    table->layoutIfNeeded();
    EXPECT_GT(rising->reused, 3);
}

TEST_F(Lists, AppendingCountsFromWhatIsShownAndAsksOnlyNewSizes) {
    const auto table = addTable(data);
    table->setContentOffset({0, 600});
    data->rows->appendRows(NumberedRows::numbers(20, 5));
    // The data have 25 rows now, but the list has not been told and stays at 20. The later call
    // with ten rows takes in these 5 as well and asks 15 sizes besides the first 20.
    EXPECT_EQ(table->count(), 20);

    table->appendDatas(data->rows, Json::list());
    EXPECT_EQ(table->count(), 20);
    table->appendDatas(data->rows, NumberedRows::numbers(25, 10));
    EXPECT_EQ(table->count(), 35);
    EXPECT_EQ(data->sizesAsked, 35);
    EXPECT_EQ(table->contentOffset().y(), 600);
    EXPECT_EQ(misfits(), 0);
}

TEST_F(Lists, RowsComeAndGoInDataAndListTogetherAndTheSelectionFollowsItsRow) {
    const auto table = addTable(data);
    table->select(2);
    table->appendDataToHeader(data->rows, make<Record>(Json(99)));
    // A null record is ignored, and so is row 50 beyond the end. With 99 in front, index 5 is the
    // row with 4, and the selected 2 has moved to index 3.
    table->appendDataToHeader(data->rows, nullptr);
    table->deleteItemsAtIndexPath(5, data->rows);
    table->deleteItemsAtIndexPath(50, data->rows);
    EXPECT_EQ(shownRows(table), "99 0 1 2 3 5 6 7");
    EXPECT_EQ(table->selectedRow(), IndexPath(3));
    EXPECT_EQ(misfits(), 0);
}

TEST_F(Lists, ABatchCountsRemovalsInTheOldListAndArrivalsInTheNew) {
    const auto few = make<NumberedRows>(5);
    const auto list = addCollection(few, make<Waterfall>());
    const auto movedCell = list->cellAt(4);
    // Deleting, reloading and the start of a move count in the old list, inserting and the end of
    // a move in the new one. From 0 1 2 3 4 go 0 and 2, 4 comes to the front, 70 takes index 2 and
    // the old 3 turns into 30. Sizes are asked for the last two alone, and the moved row keeps its
    // cell.
    list->batch([&] {
        list->deleteItems({0, 2});
        list->moveItem(4, 0);
        list->insertItems({2});
        list->reloadItems({3});
        few->rows->records = make<RecordList>(Json::parse("[4, 1, 70, 30]"))->records;
    });
    EXPECT_EQ(shownRows(list), "4 1 70 30");
    EXPECT_EQ(list->cellAt(0), movedCell);
    EXPECT_EQ(few->sizesAsked, 5 + 2);
    EXPECT_EQ(misfits(), 0);
}

TEST_F(Lists, ChangesThatDoNotFitAreNotedAndTheListReloads) {
    const auto table = addTable(data);
    // The first four leave the data untouched, so the announced change has nothing behind it; the
    // last one adds a record but gives an impossible index.
    const Callback<> wrongChanges[] = {
        [&] { table->insertRows({3}); },
        [&] { table->deleteRows({3}); },
        [&] { table->reloadRows({77}); },
        [&] { table->deleteSection(0); },
        [&] { data->rows->append(make<Record>()), table->insertRows({-1}); },
    };
    for (const auto& change : wrongChanges) {
        const auto before = misfits();
        change();
        EXPECT_EQ(misfits(), before + 1);
        EXPECT_EQ(table->count(), data->rows->count());
    }
}

TEST_F(Lists, DataThatShrankUnderTheListMakeItReloadBeforeARowIsAskedForOrTapped) {
    const auto table = addTable(data);
    data->rows->records.resize(10);
    table->setContentOffset({0, 600});
    // Ten rows are 500 high and the list shows 400, so the offset of 600 is brought back to 100.
    EXPECT_EQ(shownRows(table), "2 3 4 5 6 7 8 9");

    data->rows->records.resize(2);
    // The finger meets a cell whose row is gone from the data. The list must notice this before it
    // reports the tap.
    app.tapAt(onRow(6));
    EXPECT_THAT(data->tapped, IsEmpty());
    EXPECT_EQ(shownRows(table), "0 1");
}

TEST_F(Lists, AnAnimatedChangeEndsWithEveryRowInPlace) {
    const auto table = addTable(data);
    data->rows->removeAt(1);
    table->deleteRows({1}, RowAnimation::Fade);
    data->rows->insert(3, make<Record>(Json(50)));
    table->insertRows({3}, RowAnimation::Bottom);
    clock.advance(1);
    EXPECT_EQ(shownRows(table), "0 2 3 50 4 5 6 7");
    for (const auto& cell : table->visibleCells()) {
        EXPECT_EQ(shownFrame(cell), table->frameOf(*table->pathOf(cell)));
        EXPECT_EQ(cell->alpha(), 1);
    }
    EXPECT_THAT(table->layers(), IsEmpty());
}

TEST_F(Lists, ATapSelectsTheRowUnlessAButtonInItTakesIt) {
    const auto table = addTable(data);
    const auto content = table->cellAt(1)->content();
    int buttonTaps = 0;
    content->addSubview(make<Button>(QRectF(200, 0, 50, 50)))->onTap([&] { ++buttonTaps; });
    content->addSubview(make<View>(QRectF(250, 0, 50, 50)))->onTap([&] { ++buttonTaps; });
    // This view has no tap handler and lies where the row is tapped later, so it must let the tap
    // through.
    content->addSubview(make<View>(QRectF(0, 0, 200, 50)));

    app.tapAt({225, onRow(1).y()});
    app.tapAt({275, onRow(1).y()});
    drag({0, 40}, onRow(1));
    drag({60, 0}, onRow(1));
    EXPECT_EQ(buttonTaps, 2);
    EXPECT_THAT(data->tapped, IsEmpty());

    app.tapAt(onRow(1));
    app.tapAt(onRow(2));
    EXPECT_THAT(data->tapped, ElementsAre(1, 2));
    EXPECT_FALSE(table->cellAt(1)->selected());
    EXPECT_TRUE(table->cellAt(2)->selected());
}

TEST_F(Lists, AFieldThatIsSwitchedOffLeavesTheTapToItsRow) {
    const auto field = addTable(data)->cellAt(1)->content()->addSubview(make<TextField>(QRectF(0, 0, 200, 50)));
    app.tapAt(onRow(1));
    EXPECT_THAT(data->tapped, IsEmpty());
    field->setEnabled(false);
    app.tapAt(onRow(1));
    EXPECT_THAT(data->tapped, ElementsAre(1));
}

TEST_F(Lists, AFieldThatLosesItsRowMayReloadTheListAsItEnds) {
    for (const bool byScrolling : {true, false}) {
        const auto rows = make<NumberedRows>(100);
        const auto table = addTable(rows);
        const auto field = table->cellAt(0)->content()->addSubview(make<TextField>(QRectF(0, 0, 200, 50)));
        // The field ends while the list is taking its cell away, and the handler then shortens the
        // data and reloads that same list. The inner reload must win: three cells and nothing left
        // over from the outer change.
        field->onEnd = [&] {
            while (rows->rows->count() > 3) rows->rows->removeAt(3);
            table->reload();
        };
        field->focus();
        byScrolling ? table->setContentOffset({0, 2000}) : table->reload();
        EXPECT_EQ(shownRows(table), "0 1 2");
        EXPECT_EQ(table->subviews().size(), 3);
    }
}

TEST_F(Lists, ARefusedTapAndAReloadDropTheSelection) {
    const auto table = addTable(data);
    app.tapAt(onRow(2));
    // A refused tap is not reported, yet it still clears the earlier selection.
    data->allowsSelection = false;
    app.tapAt(onRow(2));
    EXPECT_FALSE(table->selectedRow());
    EXPECT_THAT(data->tapped, ElementsAre(2));

    table->select(2);
    table->reload();
    EXPECT_FALSE(table->selectedRow());
    for (const auto& cell : table->visibleCells()) EXPECT_FALSE(cell->selected());
}

TEST_F(Lists, PlainSectionHeadersStickUntilTheNextPushesThemAndGroupedOnesScroll) {
    struct Sections : NumberedRows {
        using NumberedRows::NumberedRows;
        int sectionCount(TableView&) override { return 3; }
        Ref<View> sectionHeader(TableView&, int section) override {
            const auto header = make<View>(QRectF(0, 0, 0, 30));
            header->setTag(section + 1);
            return header;
        }
    };
    const auto sections = make<Sections>(10);
    // A section is 30 + 10 × 50 = 530 high. At offset 50 the plain header has room and sticks to
    // the top edge. At 520 the next header starts at 530, so the first must end there and stands
    // at 500.
    const struct {
        TableView::Kind kind;
        double offset, headerY;
    } cases[] = {
        {TableView::Kind::Plain, 50, 50}, {TableView::Kind::Plain, 520, 500}, {TableView::Kind::Grouped, 50, 0}};
    for (const auto& each : cases) {
        const auto table = make<TableView>(listFrame, each.kind);
        table->setDelegate(sections);
        table->setContentOffset({0, each.offset});
        table->layoutIfNeeded();
        EXPECT_EQ(table->viewWithTag(1)->y(), each.headerY);
        EXPECT_EQ(table->frameOf({1, 0}).y(), 560);
    }
}

TEST_F(Lists, ASwipeShowsTheDeleteButtonAndATapBesideItOnlyClosesTheRow) {
    const auto table = addTable(data);
    table->setDeleteTitle("Delete");
    table->onDelete = [&](IndexPath path) { table->deleteItemsAtIndexPath(path.row, data->rows); };
    drag({-90, 0}, onRow(2));
    ASSERT_TRUE(table->editing());
    app.tapAt(onRow(4));
    EXPECT_FALSE(table->editing());
    EXPECT_THAT(data->tapped, IsEmpty());

    drag({-90, 0}, onRow(2));
    app.tapAt({280, onRow(2).y()});
    EXPECT_EQ(shownRows(table), "0 1 3 4 5 6 7 8");
    EXPECT_FALSE(table->editing());
    for (const auto& cell : table->visibleCells()) EXPECT_EQ(cell->transform().shiftX, 0);
}

TEST_F(Lists, AHeaderThatGrowsMovesTheItemsAndLeavesTheOffset) {
    const auto layout = make<Waterfall>();
    layout->headerHeight = 100;
    const auto list = addCollection(data, layout);
    list->setContentOffset({0, 80});
    layout->headerHeight = 250;
    list->invalidateLayout();
    EXPECT_EQ(list->contentOffset().y(), 80);
    EXPECT_EQ(list->visibleCells().first()->y(), 250);

    const auto table = addTable(data);
    const auto header = make<View>(QRectF(0, 0, 300, 100));
    table->setHeaderView(header);
    table->setContentOffset({0, 80});
    header->setHeight(250);
    // Handing over the same view again makes the table take in its new height.
    table->setHeaderView(header);
    EXPECT_EQ(table->contentOffset().y(), 80);
    EXPECT_EQ(table->visibleCells().first()->y(), 250);
}

TEST_F(Lists, ATurnedStripTurnsBackTheCellsItMakesLater) {
    const auto strip = addCollection(data, make<Strip>());
    strip->setItemTransform(Transform::flipped());
    // The drag brings in rows whose cells are made after the transform was set.
    drag({-220, 0}, {280, 300});
    EXPECT_EQ(shownRows(strip), "2 3 4");
    for (const auto& cell : strip->visibleCells()) EXPECT_TRUE(cell->transform() == Transform::flipped());
    app.tapAt(middle);
    EXPECT_THAT(data->tapped, ElementsAre(3));
}

TEST_F(Lists, AWaterfallFillsTheShortestColumnTheLeftmostOnATie) {
    const auto layout = make<Waterfall>();
    layout->insets = {10, 5, 10, 5};
    // Two columns of 100 lie at 10 and 120, and items start below the header at 30 + 5. The second
    // column ends first, at 75, so the third item goes there at 85; now both end at 125 and the
    // fourth goes left at 135. It ends at 155, and 5 more lead to the footer at 160.
    const CollectionLayout::Request request{{230, 400}, {{50, 90}, {50, 40}, {50, 40}, {0, 20}}, 30, 8};
    const auto places = layout->place(request);
    EXPECT_THAT(places.items, ElementsAre(QRectF(10, 35, 100, 90), QRectF(120, 35, 100, 40), QRectF(120, 85, 100, 40),
                                          QRectF(10, 135, 100, 20)));
    EXPECT_EQ(places.footer, QRectF(0, 160, 230, 8));
    EXPECT_EQ(places.contentSize, QSizeF(230, 168));

    // 50 × 90 doubles with the width to a height of 180. The last item has no width and so no
    // ratio, and keeps its 20.
    layout->keepsRatio = true;
    EXPECT_EQ(layout->place(request).items.first().height(), 180);
    EXPECT_EQ(layout->place(request).items.last().height(), 20);
}

}  // namespace
