#pragma once

#include "toolkit/view/view.h"

class KelbViewController;
class SpaceBoard;

// A page of a SpaceBoard. It replaces the operations that it needs.
class RudiroSuperSpace : public View {
public:
    enum class Reason { DraggedBack = 1, DraggedForward, Chosen };

    using View::View;

    // These three are called when the page is added. With its order a page moves itself to its place.
    virtual void setController(const Weak<KelbViewController>& screen) {}
    virtual void setOrder(int order) {}
    virtual void setBoard(const Weak<SpaceBoard>& board) {}

    virtual int getOrder() const { return 0; }
    // The title of its tab.
    virtual QString getSpaceName() const { return ""; }
    // Each time before it may come into sight.
    virtual void willDisplayInBoard(Reason reason) {}
};
