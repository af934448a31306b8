#pragma once

#include "toolkit/controls/html_label.h"

// As high as its text. Its links open as web pages.
Ref<HtmlLabel> addLinkedText(View& page, QRectF frame, int fontSize, double lineHeight, const QString& html);
