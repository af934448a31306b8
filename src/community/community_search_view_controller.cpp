/*
 * Sends the search text to the forum's search and shows the posts found as a paged list, whose
 * first page is loaded as soon as the screen is built.
 */
#include "community/community_search_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "community/lists/post_lists.h"

void CommunitySearchViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(search_);

    const auto request =
        PagedRows::pagesOf(*this, "/index.php?com=forum&t=search", {{"fk", search_}, {"action", "search"}});
    const auto table = containerView()->addSubview(PostLists::rows(containerView()->bounds(), *this, request));
    table->setIdentifier("FoundPosts");
    table->tellsFailedNextPage = true;
    // An empty handler, so this screen adds nothing of its own when no post is found.
    table->showEmpty = [](bool) {};
    table->loadFirstPage(PagedRows::Wait::PageLoading);
}
