#pragma once

#include <QSet>

#include "platform/json/record.h"
#include "toolkit/lists/list_view.h"
#include "ui/base/paged_list.h"

class KelbViewController;
class LoadFailedView;
class ProgressOverlay;

// What PagedTable, PagedCollection and PagedProducts share: the rows, the footer that asks for more, the pull, the
// signs of waiting and the empty view. A screen gives a request and a cell, and sets the fields where it differs:
//
//     const auto request = PagedRows::pagesOf(*this, "/index.php?com=parcel&t=getList");
//     list_ = containerView()->addSubview(make<PagedTable>(containerView()->bounds(), *this, request));
//     list_->setCell<ParcelCell>([](ParcelCell& cell, const Ref<Record>& row) { cell.show(row->json); });
//     list_->onSelect = {this, &ParcelsScreen::openParcel};
//     list_->enablePull();
//     list_->loadFirstPage(PagedRows::Wait::PageLoading);
//
// The rules, once for all lists:
// - Replies of an older load are dropped.
// - A failed page is asked for again; a failed first page leaves the list not loaded.
// - A failed refresh keeps the rows and says so.
// - Rows and view never disagree: the rows stay until those that replace them are there, and change only through here.
// - Where a removed row makes the later ones move up a page, they are not missed. That takes `idOf`.
// - The empty view follows the rows, and does not show while a first page is awaited.
// - Where a failed first page has left the list not loaded, it says so and offers to try again.
// - An empty list may be a guest's: the shop is asked whether it still knows her, and a login loads the list anew.
// A screen with tabs has one list for each, and calls ensureFirstPage() on the one it shows.
class PagedRows {
public:
    using Page = PagedList::Page;
    using Request = PagedList::Request;
    // What the customer sees until the first page has come.
    enum class Wait { Unseen, PageLoading, Hud, Pull, Footer };

    // GET through the screen, with "page" beside the parameters. Parameters that change need a Request of their own.
    static Request pagesOf(KelbViewController& screen, const QString& path, const Json& params = Json::dict());

    // ---- Reading a reply

    // The rows of a reply that did not fail; without it `reply.rows()`.
    Callback<Json(const Json& reply)> rowsOf;
    // Which of them are listed; without it all dictionaries.
    Callback<bool(const Json& row)> isWanted;
    // With it no id is listed twice, a late page does not undo putFirst() or removeRowWithId(), and after a removal the
    // last page is asked for once more.
    Callback<QString(const Json& row)> idOf;
    // Yes: a further page for which rowsOf() answers nothing does not count, and is asked for again.
    bool asksEmptyPageAgain = false;
    // Whether the error shows as a toast. After a refresh that keeps the rows it always does.
    bool tellsFailedNextPage = false;
    // After each reply, also a failed one, with the rows in place: for what stands beside them in `page.reply`.
    PagedList::Done onPage;

    // ---- Showing

    // For one kind of cell, made with its frame. Several kinds are registered by hand and chosen in `cellFor`.
    template <class T>
    void setCell(const Callback<void(T& cell, const Ref<Record>& row)>& fill) {
        list_.registerCell<T>("Row");
        cellFor = [this, fill](const Ref<Record>& row, IndexPath path) {
            const Ref<T> cell = list_.dequeue<T>("Row", path);
            fill(*cell, row);
            return cell;
        };
    }
    Callback<Ref<Cell>(const Ref<Record>& row, IndexPath path)> cellFor;
    Callback<void(const Ref<Record>& row)> onSelect;
    // After each change of the rows: for a bar or a count that follows them.
    Callback<> onRowsChange;
    // An empty list shows the screen's emptyTitle() and emptyImage(), unless this shows and hides something else, or
    // nothing.
    Callback<void(bool isShown)> showEmpty;
    // Has `showEmpty` draw the no-data view of KQUIHandler in the list.
    void useNoDatasView();

    // ---- Loading

    void enablePull();
    // For a list that comes whole in one reply.
    void removeFooter();
    // For a list with the newest first of what customers write: what she has published while she was elsewhere shows
    // once she is at the top, so that nothing that she reads moves.
    void followPublished();
    // From now on one page is fetched before it is needed, and shown that many points before the end.
    void enableFetchingAhead(double nearEnd);
    // May add to such a page just before it shows.
    Callback<Json(const Json& rows)> willShowPageAhead;

    // For the opening and for a new filter or keyword. If it fails the former rows go, since they answer another
    // question.
    void loadFirstPage(Wait wait = Wait::Unseen);
    // Unless a first page has come or is on its way.
    void ensureFirstPage(Wait wait = Wait::Unseen);
    // The same list again, as after a pull.
    void refresh(Wait wait = Wait::Pull);
    // What the footer does.
    void loadNextPage();
    void fetchAhead();
    bool hasFirstPage() const { return hasFirstPage_; }
    bool isLoading() const { return pages_->isLoading(); }

    // ---- The rows

    // To read. Whoever changes a record calls redrawRow().
    Ref<RecordList> rows() const { return rows_; }
    // -1 when it is not listed. Letter case does not count.
    int indexOfId(const QString& id) const;
    // Rows that the screen has already, in place of a load; the footer goes on after `lastPage`.
    void setRows(const Json& rows, int lastPage = 1);
    // Also drops what is on its way; the list is not loaded then.
    void clearRows();
    void appendRows(const Json& rows);
    // A row whose id is listed already moves there.
    void putFirst(const Json& row);
    void removeRow(int index);
    void removeRowWithId(const QString& id);
    void redrawRow(int index);
    // The shop no longer counts a row that stays listed here; removeRow() says so by itself.
    void didLoseRow();

protected:
    // Without a request it is a list of what setRows() gives, and has no footer.
    PagedRows(ListView& list, KelbViewController& screen, Request request);
    virtual ~PagedRows();

    Ref<KelbViewController> screen() const;
    virtual bool isRow(const Json& candidate) const { return candidate.isDict(); }
    virtual void showInserted(int index) = 0;
    virtual void showRemoved(int index) = 0;
    virtual void showChanged(int index) = 0;
    virtual void showMovedFirst(int index) = 0;

private:
    void askFirstPage(Wait wait, bool tellsFailure);
    void showPublishedAtTop();
    void takeFirstPage(const Page& page);
    void takeNextPage(Page page);
    void showPageAhead();
    void showPageAheadNearEnd();
    Json rowsIn(const Page& page) const;
    Json unlistedAmong(const Json& candidates) const;
    void restartAfter(int page);
    void beginWaiting(Wait wait);
    void endWaiting();
    void stopFooter();
    void didChangeRows();
    void updateEmptyView();
    void showLoadFailed(bool isShown);

    ListView& list_;
    const Weak<KelbViewController> screen_;
    const Ref<PagedList> pages_;
    const Ref<RecordList> rows_ = make<RecordList>();

    // The last page among the rows.
    int shownPage_ = 0;
    bool hasFirstPage_ = false;
    // The rows belong to a former filter or keyword.
    bool isOutdated_ = false;
    bool tellsFailure_ = false;
    bool lacksPublished_ = false;
    // The page after which to go on, once rows have moved up.
    std::optional<int> resumeAfter_;
    // Since the first page was asked for: a reply may be older than these changes.
    QSet<QString> addedIds_, removedIds_;

    std::optional<double> nearEnd_;
    Json rowsAhead_;
    // The next page is shown when it comes, not kept for later.
    bool isNextPageAwaited_ = false;

    bool isEmptinessKnown_ = false;
    bool showsEmpty_ = false;
    // What came in place of the first page.
    std::optional<Json> failure_;
    Ref<LoadFailedView> loadFailed_;
    bool showsPageLoading_ = false;
    Ref<ProgressOverlay> hud_;
};
