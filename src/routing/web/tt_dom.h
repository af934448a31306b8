#pragma once

#include <QList>
#include <QString>
#include <variant>

// The pieces of a product description.

struct TTText {
    // It may still hold links and "<strong>".
    QString text;
};

struct TTImg {
    QString url;
};

// An embedded film.
struct TTFlash {
    QString url;
};

struct TTTDCell {
    QString text;
    double maxColumnWidth = 0;
};

struct TTTRRow {
    // Without the first cell, which stands in the frozen column.
    double getTotalWidth() const;

    QList<TTTDCell> cells;
};

struct TTTable {
    // A whole page for a web view.
    QString srcTableHTML;

    // What TinyTable draws. Splitting a description leaves these empty.
    QList<TTTRRow> rows;
    QList<TTTDCell> firstColumnCells;
    double firstColumnMaxWidth = 0;
};

using TTDom = std::variant<TTText, TTImg, TTFlash, TTTable>;

inline double TTTRRow::getTotalWidth() const {
    double total = 0;
    for (const TTTDCell& cell : cells.mid(1)) total += cell.maxColumnWidth;
    return total;
}
