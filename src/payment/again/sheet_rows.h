#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/scroll_view.h"

struct SheetMethod;

// The payment sheet's rows, one for each method. They scroll only when they are higher than `room`.
class SheetRows : public ScrollView {
public:
    // `tips` are the shop's remarks by code. A code without a row leaves an empty band.
    SheetRows(QRectF room, const QStringList& codes, const Json& tips);

    Callback<void(const SheetMethod&)> onChoose;

private:
    void addRow(double y, const SheetMethod& method, const QString& tip);
};
