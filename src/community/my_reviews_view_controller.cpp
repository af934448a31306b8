/*
 * Lists the customer's own posts and offers the sheet for a new one. viewDidLoad gets its table
 * from PostLists::rows, adds pulling and the view for an empty list, and loads the first page.
 * From then on a notice that a topic was added brings the list back to its top and refreshes it.
 */
#include "community/my_reviews_view_controller.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "community/lists/post_lists.h"
#include "platform/core/notifications.h"
#include "toolkit/screens/screen_registry.h"

SCREEN(MyReviewsViewController);

void MyReviewsViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("LABEL.COMMUNITY.TABMYPOSTS"));
    addRightMenu(KQLanguage::get("ADD"), {this, &MyReviewsViewController::doPostNew});
    Notifications::observe(Notify::communityTopicAdded, this, &MyReviewsViewController::onNotifyCommuntityTopicAdded);

    const auto request = PagedRows::pagesOf(*this, PostLists::myPostsPath, {{"type", ""}, {"fk", ""}});
    table_ = containerView()->addSubview(PostLists::rows(containerView()->bounds(), *this, request));
    table_->setIdentifier("MyPosts");
    table_->insertion = RowAnimation::Bottom;
    table_->useNoDatasView();
    table_->enablePull();
    lookIn(*table_);
    // Comes after the table is fully set up, so that the first rows already find their animation
    // and the view for no data.
    table_->loadFirstPage(PagedRows::Wait::PageLoading);
}

void MyReviewsViewController::doPostNew() {
    PostLists::offerNewPost(view());
}

void MyReviewsViewController::onNotifyCommuntityTopicAdded() {
    table_->setContentOffset({0, 0});
    table_->refresh();
}
