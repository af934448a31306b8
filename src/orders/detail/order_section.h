#pragma once

#include "toolkit/view/view.h"

// A block of the order page: a title, rows from top to bottom, and a grey band.
class OrderSection : public View {
public:
    explicit OrderSection(const QString& titleKey);

    // A quiet heading, for a block without a title.
    static void addFlowSubject(View& flow, const QString& subject);

protected:
    struct Row {
        Ref<Label> caption, value;
    };

    // The caption is the key's text. What is too long for its side takes more lines; nothing is cut off.
    Row addRow(const QString& key, const QString& value, QColor color = {0x3d, 0x46, 0x4a}, bool isBold = false);
    // Mirrors the rows and takes its height.
    void finish();

    // Where the next row goes.
    double nextY = 60;
};
