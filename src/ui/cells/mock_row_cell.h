#pragma once

#include "ui/cells/mock_cell.h"

// Related links among rows, side by side in as many lines as they need.
class MockRowCell : public MockCell {
public:
    static constexpr auto reuseId = "MockRow";
    static double heightFor(const Json& item, double cellWidth);

    using MockCell::MockCell;

protected:
    void addToRightContainer(const Json& links, View& container) override;

private:
    static QList<Ref<Label>> placedLabels(const Json& links, double cellWidth);
};
