/*
 * Mirrors a frame within its parent's width for reading from the right. placeInReadingDirection()
 * needs a view that already has a superview.
 */
#include "toolkit/view/reading_direction.h"

namespace {

QRectF directed(QRectF frame, const View& parent, Direction direction) {
    // In a parent 320 wide, a frame from 10 to 110 moves to 210.
    if (direction == Direction::RightToLeft) frame.moveLeft(parent.width() - frame.right());
    return frame;
}

}  // namespace

QRectF inReadingDirection(QRectF frame, const View& parent) {
    return directed(frame, parent, parent.direction());
}

void placeInReadingDirection(View& view, QRectF frame) {
    view.setFrame(directed(frame, *view.superview(), View::defaultDirection()));
}
