#pragma once

#include <gtest/gtest.h>

#include <source_location>

#include "tests/support/printers.h"

// One row of a table for functions that answer a text. A failure names the row's line.
struct TextCase {
    TextCase(QString actual, QString expected, std::source_location place = std::source_location::current())
        : actual(std::move(actual)), expected(std::move(expected)), place(place) {}

    QString actual;
    QString expected;
    std::source_location place;
};

inline void expectTexts(std::initializer_list<TextCase> cases) {
    for (const TextCase& row : cases) {
        const testing::ScopedTrace trace(row.place.file_name(), row.place.line(), "this row");
        EXPECT_EQ(row.actual, row.expected);
    }
}
