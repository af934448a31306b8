#pragma once

#include "toolkit/lists/cell.h"

class Json;

// One notice of the message centre: a red title, the product's picture and the text.
class MessageNotifyCell : public Cell {
public:
    using Cell::Cell;

    static double heightFor(const Json& notice, double width);
    void setItemSource(const Json& notice);
};
