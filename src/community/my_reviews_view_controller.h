#pragma once

#include "ui/base/kelb_view_controller.h"

class PagedTable;

// The customer's own posts in the forum.
class MyReviewsViewController : public KelbViewController {
public:
    void viewDidLoad() override;

private:
    void doPostNew();
    void onNotifyCommuntityTopicAdded();

    Ref<PagedTable> table_;
};
