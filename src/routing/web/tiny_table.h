#pragma once

#include "toolkit/view/view.h"

struct TTTable;

// A table as wide as the screen whose first column stands still while the others scroll sideways.
// It mirrors itself for languages written right to left.
class TinyTable : public View {
public:
    static constexpr double rowHeight = 30;

    explicit TinyTable(const TTTable& table);

private:
    void drawFirstColumn(const TTTable& table);
    void drawOtherColumns(const TTTable& table);
};
