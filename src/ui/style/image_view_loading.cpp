#include "ui/view/image_view.h"

void ImageView::layoutSubviews() {
    View::layoutSubviews();
}
