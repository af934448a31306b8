#pragma once

#include "toolkit/view/view.h"

class HtmlLabel;
class TextView;

// The parts that several forms of the forum share.
namespace FormParts {

// A field of several lines in a frame, which is its parent.
Ref<TextView> addTextBox(View& page, double y, double height, const QString& placeholder);
// The tile that adds a photo or a film; a caption stands beside it.
Ref<View> addMediaTile(View& page, QPointF place, const QString& caption);
// As high as its text. Its links open as web pages.
Ref<HtmlLabel> addLinkedText(View& page, QRectF frame, int fontSize, double lineHeight, const QString& html);

}  // namespace FormParts
