#pragma once

#include "toolkit/view/view.h"

// A place is written left to right, and mirrored in its parent where one reads from the right. Unlike rtlToParent(),
// which mirrors the place that a view has, this may be done again and again.

// In the parent's own direction, as the controls stand.
QRectF inReadingDirection(QRectF frame, const View& parent);
// In that of the app, as the shop's screens stand: a view that is older than the language follows it too.
void placeInReadingDirection(View& view, QRectF frame);
