/*
 * Tests the driver `app`, with which tests tap, type, scroll and read the screen. Small views go
 * up through app.show(), their handlers write down what reached them, and a test compares that
 * record, or the driver's own failure message, with what a customer could see and do.
 */
#include <gtest/gtest-spi.h>

#include "tests/support/view_test.h"
#include "toolkit/lists/table_view.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_field.h"
#include "toolkit/view/button.h"

namespace {

struct Rows : Counted, TableViewDelegate {
    int rowCount(TableView&, int) override { return 100; }
    Ref<Cell> rowCell(TableView& table, IndexPath path) override {
        const auto cell = table.dequeue("row", path);
        // A dequeued cell may still hold the label and button of another row, so it is emptied
        // before it is filled.
        cell->content()->removeAllSubviews();
        cell->content()->addSubview(make<Label>(QRectF(0, 0, 200, 44)))->setText(QString("Row %1").arg(path.row));
        const auto button = cell->content()->addSubview(make<Button>(QRectF(250, 0, 120, 44)));
        button->setTitle(QString("Delete %1").arg(path.row));
        button->onTap(this, [this, path] { heard << QString("deleted %1").arg(path.row); });
        return cell;
    }
    void didSelectRow(TableView&, IndexPath path) override { heard << QString("selected %1").arg(path.row); }

    QStringList heard;
};

class TestDriver : public ViewTest {
protected:
    Ref<Label> showLabel(const QString& text, QRectF frame) {
        const auto label = make<Label>(frame);
        label->setText(text);
        label->onTap(View::Action([this, label = label.get()] { tapped << label->y(); }));
        return app.show(label);
    }

    QList<double> tapped;
};

TEST_F(TestDriver, ATapThatACustomerCouldNotMakeFailsTheTestAndSaysWhy) {
    const auto buy = showLabel("Buy", {0, 100, 100, 40});
    // The macro passes when the statement fails exactly once, without ending the test, and the
    // message contains the given text.
    EXPECT_NONFATAL_FAILURE(app.tap("Pay"), "texts:       Buy");
    const auto lock = app.show(make<View>(QRectF(0, 0, 375, 667)));
    lock->setIdentifier("Lock");
    EXPECT_NONFATAL_FAILURE(app.tap("Buy"), "is covered by View \"Lock\"");
    lock->removeFromSuperview();
    buy->setAlpha(0);
    EXPECT_NONFATAL_FAILURE(app.tap(buy), "cannot be seen");
    EXPECT_TRUE(tapped.isEmpty());
}

TEST_F(TestDriver, ItSeesFromTheTopWhatIsNeitherCoveredNorOutside) {
    showLabel("Buy", {0, 300, 100, 40});
    showLabel("Buy", {0, 200, 100, 40});
    showLabel("Title", {0, 100, 100, 40});
    showLabel("Outside", {400, 100, 100, 40});
    showLabel("Covered", {0, 500, 100, 40});
    app.show(make<View>(QRectF(0, 490, 375, 60)))->setBackground(Qt::white);
    EXPECT_EQ(app.texts(), QStringList({"Title", "Buy", "Buy"}));
    EXPECT_FALSE(app.sees("Tit"));
    // Two labels match. The upper one, at y 200, has to get the tap, although it was added later.
    app.tap("Buy");
    EXPECT_EQ(tapped, QList{200.0});
}

TEST_F(TestDriver, ItFindsARowFarDownAndTapsTheButtonInItAlone) {
    const auto rows = make<Rows>();
    const auto table = make<TableView>(QRectF(0, 0, 375, 400));
    table->registerCell<Cell>("row");
    table->setDelegate(rows);
    app.show(table);
    app.tap("Row 70");
    // A tap on the button must not select row 30 as well, or "selected 30" would be heard too.
    app.tap("Delete 30");
    EXPECT_EQ(rows->heard, QStringList({"selected 70", "deleted 30"}));

    app.scrollToEnd(table);
    EXPECT_EQ(table->contentOffset(), table->maxOffset());
    app.tap("Row 99");
    EXPECT_EQ(rows->heard.last(), "selected 99");
}

TEST_F(TestDriver, ItTypesKeyByKeyThroughTheFilter) {
    const auto field = app.show(make<TextField>(QRectF(0, 100, 300, 40)));
    field->setIdentifier("Amount");
    field->shouldChange = [](TextRange, const QString& key) { return key != "x"; };
    // The filter drops "x", which leaves "12". The second call adds "3", deletes it again and adds
    // "4", so the text ends as "124".
    app.type("Amount", "1x2");
    app.type("Amount", "3\b4");
    EXPECT_EQ(field->text(), "124");
}

}  // namespace
