#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_rows.h"

class PagedTable;

// The shop's notices to the customer, in groups under their time. One is swiped away; a bar removes them all.
class MessageNotifyViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;

private:
    void drawIt();
    void drawButtonView();
    void reloadTableView();
    void drawPrompt();
    void tapCloseLater();

    Ref<CloudFuture> askPage(int page, const Finish& finish);
    void didLoadPage(const PagedRows::Page& page);
    void removeNotice(IndexPath path);
    void removeAllNotify();

    Ref<PagedTable> tableView_;
    // Seen exactly while there are notices.
    Ref<Label> removeAll_;
    Ref<View> popWin_;
    int lastPage_ = 0;
};
