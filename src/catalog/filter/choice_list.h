#pragma once

#include "toolkit/view/view.h"

// The sort orders or the warehouses as rows, of which the chosen one is orange and ticked.
class ChoiceList : public View {
public:
    // The first `count` of ListSort.
    static Ref<ChoiceList> sortOrders(int count, int chosen, QSizeF rowSize);
    // A row for each code of ListWarehouse. An unknown code gives an empty row that stands for all warehouses.
    static Ref<ChoiceList> warehouses(const QStringList& codes, int chosen, QSizeF rowSize);
    // The same with another word: "EU Direct".
    static Ref<ChoiceList> warehousesCalled(const QString& word, const QStringList& codes, int chosen, QSizeF rowSize);

    enum class Kind { SortOrders, Warehouses };
    struct Row {
        int index = 0;
        QString text;
        QString flagImage;
    };
    ChoiceList(Kind kind, const QList<Row>& rows, int chosen, QSizeF rowSize);

    // With the index of the order or the warehouse, once the tick has moved there.
    Callback<void(int index)> onChoose;

private:
    void drawRows(int chosen);
    void drawSortOrder(View& line, const Row& row, bool isChosen);
    void drawWarehouse(View& line, const Row& row, bool isChosen);

    Kind kind_;
    QList<Row> rows_;
    QSizeF rowSize_;
};
