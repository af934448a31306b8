#include "community/community_search_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "community/lists/post_lists.h"
#include "ui/base/alert_utils.h"

void CommunitySearchViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(search_);

    const auto request =
        PagedRows::pagesOf(*this, "/index.php?com=forum&t=search", {{"fk", search_}, {"action", "search"}});
    const auto table = containerView()->addSubview(PostLists::rows(containerView()->bounds(), *this, request));
    table->setIdentifier("FoundPosts");
    table->setAlpha(0);
    table->tellsFailedNextPage = true;
    table->showEmpty = [](bool) {};
    table->onPage = [table = table.get()](const PagedRows::Page& page) {
        if (table->hasFirstPage()) return table->setAlpha(1);
        if (page.failed()) AlertUtils::error("no match datas");
    };
    table->loadFirstPage(PagedRows::Wait::PageLoading);
}
