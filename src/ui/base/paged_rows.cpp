/*
 * Keeps a list's records and its view in step while pages are loaded, refreshed, edited or fetched
 * ahead. A first page goes from askFirstPage() to takeFirstPage(), which replaces the rows; a
 * later one goes from fetchAhead() to takeNextPage(), which appends it or keeps it in rowsAhead_
 * until showPageAhead(). Incoming rows pass unlistedAmong(), which weighs them against the listed
 * rows and the removals since the last start. Records change before the view is told, and
 * didChangeRows() comes last.
 */
#include "ui/base/paged_rows.h"

#include "app/core/notify.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/base/load_failed_view.h"
#include "user/session_renewal.h"

PagedRows::Request PagedRows::pagesOf(KelbViewController& screen, const QString& path, const Json& params) {
    return {&screen, [&screen, path, params](int page, const KQCloud::Finish& finish) {
                return screen.httpGet(path, Json(params).set("page", page), finish);
            }};
}

PagedRows::PagedRows(ListView& list, KelbViewController& screen, Request request)
    : list_(list), screen_(&screen), pages_(make<PagedList>(request)) {
    // Attached even without a request, because updateEmptyView() reads it unconditionally. It
    // stays clear until a reply or setRows() tells whether the list is empty.
    EmptyView::attach(&list, &screen)->setAlpha(0);
    if (!request) return;
    EndlessScroll::attach(&list, {&list, [this] { loadNextPage(); }});
    KQUIHandler::customInfiniteScrollingView(&list);
    // A list whose first page failed or was never asked for is not loaded by a login;
    // ensureFirstPage() still does that.
    Notifications::observe(Notify::userLogined, &list, [this] {
        if (hasFirstPage_ && rows_->isEmpty()) refresh();
    });
}

PagedRows::~PagedRows() = default;

Ref<KelbViewController> PagedRows::screen() const {
    return screen_.ref();
}

void PagedRows::useNoDatasView() {
    showEmpty = [this](bool isShown) {
        isShown ? KQUIHandler::drawNoDatas(&list_) : KQUIHandler::removeNoDatas(&list_);
    };
}

void PagedRows::enablePull() {
    PullToRefresh::attach(&list_, {&list_, [this] { refresh(Wait::Unseen); }});
}

void PagedRows::removeFooter() {
    if (const auto footer = EndlessScroll::of(&list_)) footer->removeFromSuperview();
}

void PagedRows::followPublished() {
    Notifications::observe(Notify::published, &list_, [this] {
        // The flag outlives this call when she is further down, so that a later scroll to the top
        // refreshes. Asking for any first page clears it.
        lacksPublished_ = true;
        showPublishedAtTop();
    });
    list_.onOffset.add(rows_.get(), [this] { showPublishedAtTop(); });
}

void PagedRows::showPublishedAtTop() {
    const bool isAtTop = list_.contentOffset().y() <= list_.minOffset().y();
    if (lacksPublished_ && hasFirstPage_ && isAtTop) refresh(Wait::Unseen);
}

void PagedRows::enableFetchingAhead(double nearEnd) {
    nearEnd_ = nearEnd;
    list_.onOffset.add(pages_.get(), [this] { showPageAheadNearEnd(); });
}

void PagedRows::loadFirstPage(Wait wait) {
    // Makes takeFirstPage() drop the former rows even if the reply failed; refresh() leaves the
    // flag alone and so keeps them.
    isOutdated_ = true;
    askFirstPage(wait, wait == Wait::Pull);
}

void PagedRows::ensureFirstPage(Wait wait) {
    if (!hasFirstPage_ && !isLoading()) loadFirstPage(wait);
}

void PagedRows::refresh(Wait wait) {
    askFirstPage(wait, true);
}

void PagedRows::askFirstPage(Wait wait, bool tellsFailure) {
    tellsFailure_ = tellsFailure;
    lacksPublished_ = false;
    // Only changes made from now on can contradict the coming reply. The rows themselves stay
    // until it is there.
    addedIds_.clear();
    removedIds_.clear();
    // Has to come before beginWaiting(): it stops the footer, which Wait::Footer sets spinning.
    restartAfter(0);
    beginWaiting(wait);
    pages_->loadFirst({&list_, [this](const Page& page) { takeFirstPage(page); }});
}

void PagedRows::takeFirstPage(const Page& page) {
    const bool wasOutdated = std::exchange(isOutdated_, false);
    // A failed refresh skips this block, so rows, hasFirstPage_ and shownPage_ stay as they were.
    if (!page.failed() || wasOutdated) {
        hasFirstPage_ = !page.failed();
        shownPage_ = hasFirstPage_ ? page.number : 0;
        resumeAfter_.reset();
        // The reply may lack a row that was removed meanwhile, or not yet.
        if (!removedIds_.isEmpty()) didLoseRow();
        // Rows put first during the wait survive and stay in front. If 9 was put first and the
        // reply has 9, 8, 7, then 9 stays and only 8 and 7 are appended.
        rows_->records.removeIf([this](const Ref<Record>& row) { return !addedIds_.contains(idOf(row->json)); });
        rows_->appendRows(unlistedAmong(rowsIn(page)));
    }
    failure_ = hasFirstPage_ ? std::nullopt : std::optional(page.reply);
    // askFirstPage() had set the paging back to 0. If three pages are still shown after a failed
    // refresh, the footer goes on with page 4.
    if (page.failed()) restartAfter(shownPage_);
    // A guest's list is empty too.
    if (hasFirstPage_ && rows_->isEmpty()) SessionRenewal::check();
    list_.reload();
    endWaiting();
    didChangeRows();
    // Comes after didChangeRows(), which decides whether the load-failed view shows. Where it
    // does, a toast would say the same twice.
    if (std::exchange(tellsFailure_, false) && page.failed() && !loadFailed_) AlertUtils::error(page.reply.errorMsg());
    onPage(page);
    if (nearEnd_ && !page.failed()) fetchAhead();
}

void PagedRows::loadNextPage() {
    if (rowsAhead_.count() > 0) return showPageAhead();
    // Also turns a page that is already being fetched ahead into one that is shown on arrival.
    isNextPageAwaited_ = true;
    fetchAhead();
}

void PagedRows::fetchAhead() {
    // Waits while a load is under way, since a reset would drop that request.
    if (resumeAfter_ && !isLoading()) pages_->reset(*std::exchange(resumeAfter_, std::nullopt));
    pages_->loadNext({&list_, [this](const Page& page) { takeNextPage(page); }});
}

void PagedRows::takeNextPage(Page page) {
    page.isAhead = !std::exchange(isNextPageAwaited_, false);
    page.isFirst = !hasFirstPage_;
    stopFooter();
    // After a failed first page or clearRows() the footer brings the first page, which has to
    // replace rows and set the loaded state.
    if (page.isFirst && !page.failed()) return takeFirstPage(page);
    if (page.failed() && !page.isAhead && tellsFailedNextPage) AlertUtils::error(page.reply.errorMsg());

    const Json rows = rowsIn(page);
    // A failed page counts as empty here too. If page 4 brings nothing, the paging goes back to 3
    // and the next fetch asks for 4 again.
    if (rows.count() == 0 && asksEmptyPageAgain) pages_->reset(page.number - 1);
    if (page.isAhead) {
        // shownPage_ does not move yet. With page 2 shown and 3 kept, a refresh drops 3, and if it
        // fails the paging restarts after 2, so 3 is fetched again.
        rowsAhead_.appendAll(unlistedAmong(rows));
    } else {
        shownPage_ = pages_->page();
        appendRows(rows);
    }
    onPage(page);

    // An empty page ends the fetching ahead; otherwise each reply could start the next request
    // without end.
    if (!nearEnd_ || rows.count() == 0) return;
    if (!page.isAhead) return fetchAhead();
    // A list that does not fill the screen cannot be scrolled to ask for more.
    if (list_.contentSize().height() <= list_.height()) showPageAheadNearEnd();
}

void PagedRows::showPageAhead() {
    const Json rows = std::exchange(rowsAhead_, {});
    shownPage_ = pages_->page();
    stopFooter();
    // Filtered once more, since a kept row may have been put first or removed in the meantime.
    appendRows(rows);
    fetchAhead();
}

void PagedRows::showPageAheadNearEnd() {
    // Needs nearEnd_ to be set. With a content height of 2000, a visible bottom at 1700 and
    // nearEnd_ at 400, the 300 left are fewer than 400 and the page shows.
    if (rowsAhead_.count() == 0 || list_.contentSize().height() - list_.bounds().bottom() >= *nearEnd_) return;
    if (willShowPageAhead) rowsAhead_ = willShowPageAhead(rowsAhead_);
    showPageAhead();
}

Json PagedRows::rowsIn(const Page& page) const {
    if (page.failed()) return Json::list();
    return rowsOf ? rowsOf(page.reply) : page.rows();
}

Json PagedRows::unlistedAmong(const Json& candidates) const {
    QSet<QString> known = removedIds_;
    for (const Ref<Record>& row : rows_->records) known.insert(idOf(row->json));

    Json unlisted = Json::list();
    for (const Json& row : candidates) {
        if (!isRow(row) || (isWanted && !isWanted(row))) continue;
        const QString id = idOf(row);
        if (id.isEmpty() || !known.contains(id)) unlisted.append(row);
        // Also catches an id that comes twice among the candidates. Rows with an empty id are
        // never taken for duplicates.
        known.insert(id);
    }
    return unlisted;
}

int PagedRows::indexOfId(const QString& id) const {
    for (int index = 0; !id.isEmpty() && index < rows_->count(); ++index)
        if (idOf(rows_->at(index)->json).compare(id, Qt::CaseInsensitive) == 0) return index;
    return -1;
}

void PagedRows::setRows(const Json& rows, int lastPage) {
    addedIds_.clear();
    removedIds_.clear();
    // Drops a load under way, whose reply would have ended the waiting; endWaiting() below does it
    // instead.
    restartAfter(shownPage_ = lastPage);
    hasFirstPage_ = lastPage > 0;
    isOutdated_ = tellsFailure_ = false;
    failure_.reset();
    resumeAfter_.reset();
    // Must precede unlistedAmong(), which would otherwise leave out given rows that are listed
    // already.
    rows_->clear();
    rows_->appendRows(unlistedAmong(rows));
    list_.reload();
    endWaiting();
    didChangeRows();
}

void PagedRows::clearRows() {
    setRows({}, 0);
}

void PagedRows::appendRows(const Json& rows) {
    const Json unlisted = unlistedAmong(rows);
    if (unlisted.count() == 0) return;
    const int first = rows_->count();
    list_.batch([&] {
        rows_->appendRows(unlisted);
        for (int index = first; index < rows_->count(); ++index) showInserted(index);
    });
    didChangeRows();
}

void PagedRows::putFirst(const Json& row) {
    const QString id = idOf(row);
    // Noted even when the row is listed, so that a first page on its way does not drop it.
    if (!id.isEmpty()) addedIds_.insert(id);
    removedIds_.remove(id);
    const int index = indexOfId(id);
    if (index == 0) return;
    if (index < 0) {
        rows_->insert(0, make<Record>(row));
        showInserted(0);
    } else {
        // The listed record moves as it is; the content of the given row is not taken over.
        rows_->records.move(index, 0);
        showMovedFirst(index);
    }
    didChangeRows();
}

void PagedRows::removeRow(int index) {
    const Ref<Record> row = rows_->at(index);
    if (!row) return;
    removedIds_.insert(idOf(row->json));
    didLoseRow();
    rows_->removeAt(index);
    showRemoved(index);
    didChangeRows();
}

void PagedRows::removeRowWithId(const QString& id) {
    // Noted even when no such row is listed, so that a page still on its way cannot bring it. The
    // index is then -1, for which removeRow() finds no record.
    removedIds_.insert(id);
    removeRow(indexOfId(id));
}

// The next of the shop's rows may have moved onto the last page that came.
void PagedRows::didLoseRow() {
    if (!idOf) return;
    // With page 3 as the last, 2 is noted and the next fetch asks for page 3 again;
    // unlistedAmong() lets through just the rows that moved up. The lowest page noted wins.
    const int before = std::max(0, pages_->page() - 1);
    resumeAfter_ = std::min(before, resumeAfter_.value_or(before));
}

void PagedRows::redrawRow(int index) {
    if (rows_->at(index)) showChanged(index);
}

// Drops the request under way and the page that was fetched ahead.
void PagedRows::restartAfter(int page) {
    pages_->reset(page);
    rowsAhead_ = {};
    isNextPageAwaited_ = false;
    stopFooter();
}

// The signs of an overtaken load stay until this one ends.
void PagedRows::beginWaiting(Wait wait) {
    // Hides both the empty view and the load-failed view while a first page is awaited.
    isEmptinessKnown_ = false;
    updateEmptyView();
    if (wait == Wait::PageLoading && screen_) {
        screen_->showPageLoading();
        showsPageLoading_ = true;
    } else if (wait == Wait::Hud && screen_ && !hud_) {
        hud_ = screen_->showHUD();
    } else if (wait == Wait::Pull || wait == Wait::Footer) {
        const Ref<RefreshControl> pull = PullToRefresh::of(&list_), footer = EndlessScroll::of(&list_);
        if (const Ref<RefreshControl> control = wait == Wait::Pull ? pull : footer) control->spin();
    }
}

void PagedRows::endWaiting() {
    isEmptinessKnown_ = true;
    if (std::exchange(showsPageLoading_, false) && screen_) screen_->removePageLoading();
    if (hud_) std::exchange(hud_, nullptr)->hide();
    if (const auto pull = PullToRefresh::of(&list_)) pull->stop();
    // restartAfter() cleared the flag when the load began, so if it is set, the footer was
    // triggered during the wait and keeps spinning.
    if (!isNextPageAwaited_) stopFooter();
}

void PagedRows::stopFooter() {
    if (const auto footer = EndlessScroll::of(&list_)) footer->stop();
}

void PagedRows::didChangeRows() {
    updateEmptyView();
    onRowsChange();
}

void PagedRows::updateEmptyView() {
    const bool isEmpty = isEmptinessKnown_ && rows_->isEmpty();
    const bool isLost = isEmpty && failure_;
    const bool shows = isEmpty && !isLost;
    EmptyView::of(&list_)->setAlpha(shows && !showEmpty ? 1 : 0);
    // The callback hears only of changes, not of each update.
    if (std::exchange(showsEmpty_, shows) != shows) showEmpty(shows);
    showLoadFailed(isLost);
}

// Rebuilt at each call, since the failure may be another one. If the view ends at 900 and the
// content at 300, 600 are reserved below so that it can be scrolled to.
void PagedRows::showLoadFailed(bool isShown) {
    if (const auto old = std::exchange(loadFailed_, nullptr)) old->removeFromSuperview();
    list_.reserve(pages_.get(), {});
    if (!isShown) return;
    const QRectF belowHeader = EmptyView::of(&list_)->frame();
    const Callback<> reload(&list_, [this] { loadFirstPage(Wait::Hud); });
    loadFailed_ = list_.addSubview(make<LoadFailedView>(belowHeader, reload, *failure_));
    loadFailed_->setTransform(list_.itemTransform());
    // Below a long header it is scrolled to.
    list_.reserve(pages_.get(), {0, 0, 0, std::max(0.0, loadFailed_->bottom() - list_.contentSize().height())});
}
