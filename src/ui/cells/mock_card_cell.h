#pragma once

#include "ui/cells/mock_cell.h"

// Related links in the grid, one under the other.
class MockCardCell : public MockCell {
public:
    static constexpr auto reuseId = "MockCard";
    static double heightFor(const Json& item);

    using MockCell::MockCell;

protected:
    void addToRightContainer(const Json& links, View& container) override;
};
