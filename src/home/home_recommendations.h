#pragma once

#include "ui/base/paged_list.h"

class IContext;
class KelbViewController;
class PagedProducts;
class ProgressOverlay;
class View;

// The home screen's endless list. It counts its pages itself, because they are a stream that never starts again with
// the list: it goes on after a redraw, after a tap on the title, and in the next run.
class HomeRecommendations : public Counted {
public:
    HomeRecommendations(KelbViewController& home, int listStyle);
    ~HomeRecommendations() override;

    // Begins with the products that the last run kept, or without any with the shop's first page.
    void initRecommentDatas(const Json& stored);

    // A new list for the same products, below the header.
    void initCollectionContainer(const Ref<View>& header);
    void removeCollectionContainer();
    Ref<PagedProducts> list() const { return list_; }
    int listStyle() const { return listStyle_; }
    void onListChange(int style);
    Callback<void(double offset)> onScroll;

    // Other products in place of those that are listed: behind an overlay, or in a list that is emptied first.
    void tapTabRecommend();
    void replaceProducts();
    // From the first page on, for another customer.
    void reloadFlowDatas();
    // For a new language or currency.
    void dropPagesAhead();
    // Keeps a few products, once the list is back at its top.
    void refreshRecommends();
    void onNotifyEnterBackground();

private:
    Ref<PagedProducts> makeList();
    void scrollViewDidScroll(QPointF offset);
    void followScrolling();

    Ref<CloudFuture> getFlowDatas(int page, const KQCloud::Finish& finish);
    Json receivedRows(const PagedList::Page& page);
    void getNextPageInBackground();
    void loadNextPage();
    void takeNextPage(const PagedList::Page& page);
    void takeTabPage(const PagedList::Page& page);
    // No when there is none.
    bool showPrefetchedPage();
    void appendDatasToUICollection(const Json& rows);
    void restartPagesAfter(int page);
    void stopWaitingForPage();

    IContext* const ctx;
    const Weak<KelbViewController> home_;
    int listStyle_;
    // It holds the products also while it is not on the screen.
    Ref<PagedProducts> list_;

    const Ref<PagedList> pages_;
    const QString currentFlowId_;
    Json cacheNextPageDatas_;
    // The page that was asked for last, and the number of requests so far.
    int page_ = 0;
    int nextCount_ = 0;
    // The page under way is shown when it comes, not kept for later.
    bool isPageAwaited_ = false;
    Ref<ProgressOverlay> globalHud_;
};
