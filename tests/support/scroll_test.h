/*
 * Sets up a list in a window and moves a simulated finger over it while the test's clock supplies
 * the time. NumberedRows feeds tables and collections from the same records and notes the sizes
 * asked for, the cells made and the rows tapped, so a test can check both what is shown and how
 * much work it took. The finger's speed follows from the distance covered while the clock
 * advances.
 */
#pragma once

#include "platform/json/record.h"
#include "tests/support/view_test.h"
#include "toolkit/lists/collection_view.h"
#include "toolkit/lists/table_view.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/touches.h"
#include "toolkit/window/window.h"

// Serves numbered rows to a table or a collection, and counts what it is asked.
class NumberedRows : public Counted, public TableViewDelegate, public CollectionViewDelegate {
public:
    // numbers(3, 2) gives 3 and 4; a count of 0 gives an empty list.
    static Json numbers(int from, int count) {
        Json list = Json::list();
        for (int number = from; number < from + count; ++number) list.append(number);
        return list;
    }

    explicit NumberedRows(int count) : rows(make<RecordList>(numbers(0, count))) {}

    int rowCount(TableView&, int) override { return rows->count(); }
    // The comma counts the question first and then returns the height.
    double rowHeight(TableView&, IndexPath) override { return ++sizesAsked, size.height(); }
    Ref<Cell> rowCell(TableView& table, IndexPath path) override { return cell(table, path); }
    bool willSelectRow(TableView&, IndexPath) override { return allowsSelection; }
    void didSelectRow(TableView&, IndexPath path) override { tapped.append(path.row); }

    int itemCount(CollectionView&) override { return rows->count(); }
    QSizeF itemSize(CollectionView&, int) override { return ++sizesAsked, size; }
    Ref<Cell> itemCell(CollectionView& list, int index) override { return cell(list, index); }
    void didSelectItem(CollectionView&, int index) override { tapped.append(index); }

    const Ref<RecordList> rows;
    QSizeF size{100, 50};
    bool allowsSelection = true;
    int sizesAsked = 0;
    int cellsMade = 0;
    QList<int> tapped;

private:
    // Only cells that could not be dequeued are counted, so cellsMade shows how well cells are
    // reused. The text is set in both cases, because a reused cell may still carry another row's
    // number.
    Ref<Cell> cell(ListView& list, IndexPath path) {
        auto cell = list.dequeue("Row", path);
        if (!cell) {
            cell = make<Cell>();
            ++cellsMade;
        }
        cell->textLabel()->setText(QString::number(rows->at(path.row)->json.toInt()));
        return cell;
    }
};

// A window, and a finger whose speed the test decides.
class ScrollTest : public ViewTest {
protected:
    static constexpr QRectF listFrame{0, 100, 300, 400};
    // The centre of listFrame: 0 + 300 / 2 and 100 + 400 / 2.
    static constexpr QPointF middle{150, 300};

    ScrollTest() { window->makeKeyAndVisible(); }

    Ref<TableView> addTable(const Ref<NumberedRows>& rows) {
        const auto table = window->addSubview(make<TableView>(listFrame));
        table->setDelegate(rows);
        // Lays out at once, so the test can look at the rows without waiting for a frame.
        window->layoutIfNeeded();
        return table;
    }

    Ref<CollectionView> addCollection(const Ref<NumberedRows>& rows, const Ref<CollectionLayout>& layout) {
        const auto list = window->addSubview(make<CollectionView>(listFrame, layout));
        list->setDelegate(rows);
        window->layoutIfNeeded();
        return list;
    }

    // The finger stays down.
    void slide(QPointF by, QPointF from = middle) {
        window->layoutIfNeeded();
        Touches::press(from);
        // Eight equal steps of 0.01 seconds: sliding by 200 points moves 25 at a time, which is
        // 2500 points a second. finger_ keeps the last place for lift().
        for (int step = 1; step <= 8; ++step) {
            clock.advance(0.01);
            Touches::move(finger_ = from + by * step / 8);
        }
    }
    void lift() { Touches::release(finger_); }
    void flick(QPointF by, QPointF from = middle) {
        slide(by, from);
        // No time passes between the last move and the release, so the finger leaves at full
        // speed.
        lift();
    }
    // Without speed; the content has come to rest afterwards.
    void drag(QPointF by, QPointF from = middle) {
        app.dragFrom(from, by);
        clock.advance(1);
    }

    // The texts of the visible cells with blanks between them, such as "0 1 2".
    static QString shownRows(const Ref<ListView>& list) {
        QStringList texts;
        for (const auto& cell : list->visibleCells()) texts.append(cell->textLabel()->text());
        return texts.join(' ');
    }

    const Ref<Window> window = make<Window>();

private:
    QPointF finger_;
};
