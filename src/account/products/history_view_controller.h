#pragma once

#include "ui/base/kelb_view_controller.h"

class ListStickBar;
class PagedProducts;

// The products viewed on this device, the latest first.
class HistoryViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void backToTop() override;

private:
    Ref<PagedProducts> list_;
    Ref<ListStickBar> stickBar_;
};
