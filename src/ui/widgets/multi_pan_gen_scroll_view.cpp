#include "ui/widgets/multi_pan_gen_scroll_view.h"

#include "toolkit/view/gestures.h"

MultiPanGenScrollView::MultiPanGenScrollView(QRectF frame) : ScrollView(frame) {
    pan()->setDelegate(this);
}
