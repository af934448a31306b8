#pragma once

#include "toolkit/view/view.h"

class TextView;

// The parts that several forms of the forum share.
namespace FormParts {

// A field of several lines in a frame, which is its parent.
Ref<TextView> addTextBox(View& page, double y, double height, const QString& placeholder);
// The tile that adds a photo or a film; a caption stands beside it.
Ref<View> addMediaTile(View& page, QPointF place, const QString& caption);

}  // namespace FormParts
