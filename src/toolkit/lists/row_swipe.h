#pragma once

#include "toolkit/touch/recognizer.h"

class Cell;
class Pan;
class TableView;

// Lets the customer slide a row of a table aside to reach its delete button.
class RowSwipe : public Counted, public RecognizerDelegate {
public:
    RowSwipe(const Ref<TableView>& table, const QString& title);
    ~RowSwipe() override;

    bool isOpen() const { return bool(cell_); }
    void close(bool animated);

private:
    bool shouldReceiveTouch(Recognizer& recognizer, const Touch& touch) override;
    bool mayBegin() const;
    Ref<Cell> touchedCell() const;
    // How far the finger has gone toward the start of the line.
    double opening(QPointF way) const;
    void follow();
    void begin();
    void reveal(const Ref<Cell>& cell, const Ref<View>& button, double width) const;
    void deleteRow();

    Weak<TableView> table_;
    QString title_;
    double buttonWidth_;
    bool fromLeft_;
    Ref<Pan> pan_;
    Weak<Cell> cell_;
    Ref<View> button_;
};
