#pragma once

#include "app/net/kq_cloud.h"

// Counts the pages of a list and has one request for them under way. Starting anew drops every reply that is still
// to come, also a cached one; a page counts only once it has come, so a failed one is asked for again. A screen
// seldom needs it itself: PagedTable, PagedCollection and PagedProducts stand on it.
//
//     pages_ = make<PagedList>(PagedList::Request(this, [this](int page, const Finish& finish) {
//         return httpGet(path, {{"page", page}}, finish);
//     }));
//     pages_->loadFirst({this, &ParcelsScreen::replaceRows});
//     pages_->loadNext({this, &ParcelsScreen::appendRows});
class PagedList : public Counted {
public:
    struct Page {
        Json rows() const { return reply.rows(); }
        bool failed() const { return reply.isError() || reply.isNothing(); }

        int number = 0;
        // No other page has come since the list started anew.
        bool isFirst = false;
        Json reply;
        // Set by PagedRows: nobody was waiting for it when it came.
        bool isAhead = false;
    };
    // Sends an asynchronous request for a page and answers its handle.
    using Request = Callback<Ref<CloudFuture>(int page, const KQCloud::Finish& finish)>;
    // Also for a page that failed; never for one that was dropped.
    using Done = Callback<void(const Page&)>;

    explicit PagedList(Request request) : request_(request) {}

    // Starts anew and asks for that page.
    void loadFirst(Done done, int number = 1);
    // Asks for the page after the last that came. When it is under way already (fetched ahead), `done` gets it in
    // place of the earlier caller; while the request of loadFirst() is, it waits its turn.
    void loadNext(Done done);
    // Starts anew without asking: the next page is the one after `lastPage`.
    void reset(int lastPage = 0);

    // The last that came.
    int page() const { return page_; }
    bool isLoading() const;

private:
    void send(Done done, bool startsList);
    void take(const Json& reply);

    Request request_;
    int page_ = 0;
    bool hasPage_ = false;
    // Grows with each request and each new start; only a reply of the newest is taken.
    int generation_ = 0;

    Ref<CloudFuture> future_;
    bool startsList_ = false;
    Done done_;
    Done waiting_;
};
