#pragma once

#include "toolkit/lists/cell.h"

// An entry between the products of a list: labels that lead to related categories, searches and filtered lists.
class MockCell : public Cell {
public:
    using Cell::Cell;

    void setMockItem(const Json& item);

protected:
    static constexpr int labelHeight = 40;

    static Ref<Label> makeLabel(const Json& link, QRectF frame);
    virtual void addToRightContainer(const Json& links, View& container) = 0;
    void addLabel(const Ref<Label>& label, View& container);

private:
    void tapMockLabel(Recognizer& tap);
};
