#pragma once

#include "ui/base/place_of_post.h"

class PagedTable;

// The customer's own posts in the forum.
class MyReviewsViewController : public PlaceOfPost {
public:
    void viewDidLoad() override;

private:
    void doPostNew();
    void onNotifyCommuntityTopicAdded();

    Ref<PagedTable> table_;
};
