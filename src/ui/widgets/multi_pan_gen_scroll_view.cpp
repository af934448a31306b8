/*
 * Makes itself its pan's delegate, so shouldRunTogether() gets asked.
 */
#include "ui/widgets/multi_pan_gen_scroll_view.h"

#include "toolkit/touch/gestures.h"

MultiPanGenScrollView::MultiPanGenScrollView(QRectF frame) : ScrollView(frame) {
    pan()->setDelegate(this);
}
