/*
 * Keeps the pages of one web view as a stack, each in a pane of its own within a stacked layout.
 * The end of `pages_` is the front, to which commands go, while the layout's current pane is what
 * she sees; the two differ until show() is called for a new window. Pages ask the view through
 * ask(), which needs its answer at once, and send it news through tell(), which is posted. The
 * watch reports taps to tapped(), and takeTap() uses up the latest. Closing a window hands the
 * answer it was owed to the page below.
 */
#include "toolkit/web_engine/page_windows.h"

#include <QWebEngineNewWindowRequest>
#include <QWebEngineSettings>
#include <QWebEngineView>

#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "toolkit/text/text_input.h"
#include "toolkit/web/page_alerts.h"
#include "toolkit/web_engine/engine_page.h"
#include "toolkit/web_engine/web_engine.h"

namespace {

constexpr double secondsToUseATap = 3;

}  // namespace

PageWindows& PageWindows::open(WebView& view) {
    WebEngine& engine = view.isForPayment_ ? WebEngine::ofPayments() : WebEngine::current();
    engine.followLanguage();
    return *new PageWindows(view, engine);
}

PageWindows::PageWindows(WebView& view, WebEngine& engine)
    : engine_(engine), view_(&view), layers_(*new QStackedLayout(this)), alerts_(make<PageAlerts>()) {
    engine.add(*this);
    watch_.onTap = [this] { tapped(); };
    watch_.onPaint = [this] { onPaint(); };
    onPaint.add(&view, &WebView::didPaint);

    EnginePage& page = addPage(view, nullptr);
    // Has to come before show(), which may look for the last page of the list.
    pages_.append(&page);
    show(page);
    // Wakes the page, seen or not. Until one is awake the engine takes no cookies.
    page.runJavaScript("0");
}

EnginePage& PageWindows::addPage(WebView& view, const EnginePage* opener) {
    // A window shares the profile of its opener, and so its cookies and log-ins.
    auto* pane = new QWebEngineView(opener ? opener->profile() : &engine_.profile(), this);
    // With Qt 6.11 an unseen page hears of no other size than its first.
    pane->resize(view.size().toSize());
    pane->setContextMenuPolicy(Qt::NoContextMenu);
    auto* page = new EnginePage(*this, *pane, opener);
    if (view.background().alpha() == 255) page->setBackgroundColor(view.background());
    watch_.add(*pane);
    pane->setPage(page);
    layers_.addWidget(pane);
    const Callback<> measure(&view, [&view] { view.measure(); });
    connect(page, &EnginePage::contentsSizeChanged, this, [measure] { measure(); });
    connect(page, &EnginePage::scrollPositionChanged, this, [measure] { measure(); });
    return *page;
}

WebPage& PageWindows::front() const {
    return *pages_.last();
}

Ref<WebView> PageWindows::view() const {
    // The view may live on with another widget. From then on no page counts as front, ask()
    // refuses each load, tell() drops its news, and open() and close() do nothing.
    const Ref<WebView> view = view_.ref();
    return view && view->widget() == this ? view : nullptr;
}

void PageWindows::tell(const News& news) const {
    const Ref<WebView> view = this->view();
    if (!view) return;
    // The delegate hears of it later, not in the midst of a page's own step, where it might close
    // or replace that page. It is looked up only then, and without one the news lapses.
    MainQueue::post(view.get(), [view = view.get(), news] {
        if (const auto delegate = view->delegate_.hold()) news(*delegate.pointer, *view);
    });
}

bool PageWindows::ask(const EnginePage& page, const QUrl& url, WebNavigation kind, bool isMainFrame, WebWish wish) {
    const Ref<WebView> view = this->view();
    if (!view || !pages_.contains(&page)) return false;
    // Set before the delegate is asked, since shouldLoad() may call awaitAnswer() while it
    // decides. It notes the address for a main frame, but only the kind of navigation for an inner
    // one.
    awaitAnswer_ = {page.answer(), [=, answer = page.answer().get()] {
                        isMainFrame ? answer->await(url) : answer->awaitInFrame(kind);
                    }};
    view->hostLeft_ = isMainFrame ? page.hostOf(page.document().origin) : QString();
    view->isAskedByShop_ = wish != WebWish::Others;
    const auto delegate = view->delegate_.hold();
    // A page under a window leads nowhere else, as a frame.
    return !delegate || delegate->shouldLoad(*view, url, kind, isMainFrame && isFront(page));
}

void PageWindows::fit(Callback<> then) const {
    if (const Ref<WebView> view = this->view()) view->fit(then);
}

bool PageWindows::isInSight() const {
    const Ref<WebView> view = this->view();
    return view && view->isInFront();
}

EnginePage* PageWindows::pageInSight() const {
    for (EnginePage* page : pages_)
        if (isSeen(*page) && isInSight()) return page;
    return nullptr;
}

WebWish PageWindows::wish() const {
    // The smallest value among the pages wins, so the order of WebWish matters here. The first
    // page is passed over until it has a document, and alone it then gives Shops. A window counts
    // even while blank.
    WebWish least = WebWish::Shops;
    for (const EnginePage* page : pages_)
        if (page->hasDocument() || page != pages_.first()) least = std::min(least, page->document().wish());
    return least;
}

void PageWindows::freeze(EnginePage& left) const {
    for (EnginePage* page : view() ? QList<EnginePage*>{&left} : pages_) {
        page->setAudioMuted(true);
        // The engine refuses to freeze a page that is visible, so hiding it has to come first.
        page->setVisible(false);
        page->setLifecycleState(QWebEnginePage::LifecycleState::Frozen);
    }
}

bool PageWindows::isFront(const EnginePage& page) const {
    return view() && pages_.last() == &page;
}

bool PageWindows::isSeen(const EnginePage& page) const {
    return layers_.currentWidget() == &page.pane();
}

void PageWindows::show(const EnginePage& page) {
    setFocusProxy(&page.pane());
    layers_.setCurrentWidget(&page.pane());
    // Whoever is typing in a text field of the app keeps the focus there.
    if (isFront(page) && !TextInput::current()) setFocus();
}

// A real one: banks and log-ins report to the page that has opened them. Without a tap, any frame could put its own
// page there.
void PageWindows::open(QWebEngineNewWindowRequest& request, const EnginePage& opener) {
    if (!isFront(opener) || !request.isUserInitiated()) return;
    EnginePage& window = addPage(*view(), &opener);
    const auto indicators = QWebEngineSettings::ShowScrollBars;
    // setIndicators() reaches only the pages that exist when it is called, so a later window takes
    // the setting from its opener.
    window.settings()->setAttribute(indicators, opener.settings()->testAttribute(indicators));
    window.openFor(request);
    // Now it is the front one, though still unseen: a stacked layout keeps its current pane when
    // another is added.
    pages_.append(&window);
}

bool PageWindows::close(const EnginePage& window) {
    const auto index = pages_.indexOf(&window);
    // Minus one is a page that is not in the list, and zero the first page, which is no window.
    if (!view() || index < 1) return false;
    // Has to be read before the removal, after which another page is last. Of pages A, B and C,
    // closing B leaves C in front and in sight, and A takes over what B was owed.
    const bool wasFront = isFront(window);
    EnginePage& closed = *pages_[index];
    closed.cancel();
    pages_.removeAt(index);
    EnginePage& below = *pages_[index - 1];
    if (wasFront) show(below);
    below.answer()->takeOver(*closed.answer());
    WebView::discard(&closed.pane());
    // A window that closes blank, without failure and with no answer owed, passes without news, as
    // the page below has not changed for the view.
    if (wasFront && (closed.hasDocument() || closed.hasFailed() || below.answer()->isOwed())) below.tellAgain();
    return true;
}

EnginePage& PageWindows::leaveIfBlank(EnginePage& page) {
    const auto index = pages_.indexOf(&page);
    if (index < 1 || page.hasDocument()) return page;
    EnginePage& below = *pages_[index - 1];
    close(page);
    return below;
}

bool PageWindows::leaveWindow() {
    // A window that answers a form is not left this way. With no window open, close() answers
    // false.
    return !pages_.last()->answersForm() && close(*pages_.last());
}

void PageWindows::awaitAnswer() {
    awaitAnswer_();
}

bool PageWindows::awaitsAnswer() const {
    return std::ranges::any_of(pages_, [](const EnginePage* page) { return page->answer()->isOwed(); });
}

void PageWindows::readAnswer(WebAnswer answer) {
    pages_.last()->answer()->read(answer);
    // There a form of the pages below is answered.
    if (answer == WebAnswer::Final && pages_.last()->answersForm())
        for (const EnginePage* page : pages_) page->answer()->settle();
}

void PageWindows::tapped() {
    // The watch hears of a tap before the page does, so the time is already there when the page
    // acts on it.
    tappedAt_ = Clock::monotonic();
    pages_.last()->touched();
    alerts_->pageTapped();
    const Ref<WebView> view = this->view();
    if (!view) return;
    // A window for which nothing came lies over the page unseen.
    while (pages_.size() > 1 && !isSeen(*pages_.last()) && !pages_.last()->isUnderWay()) close(*pages_.last());
    // Comes last, so the view hears of the tap once the useless windows are gone from the front.
    view->onPageTap();
}

bool PageWindows::isTapped() const {
    // A tap at 10.0 seconds counts until just before 13.0.
    return tappedAt_ && Clock::monotonic() - *tappedAt_ < secondsToUseATap;
}

bool PageWindows::takeTap() {
    const bool isTapped = this->isTapped();
    // One tap serves once: a second call answers false until she taps again.
    forgetTap();
    return isTapped;
}

void PageWindows::endAlerts() {
    alerts_ = make<PageAlerts>();
}

void PageWindows::setIndicators(bool shown) {
    for (const EnginePage* page : pages_) page->settings()->setAttribute(QWebEngineSettings::ShowScrollBars, shown);
}

void PageWindows::renewCookies() {
    engine_.cookies().renew();
}

QWebEngineProfile* PageWindows::profile() const {
    // Windows take their opener's profile, so the first page speaks for them all.
    return pages_.first()->profile();
}

void PageWindows::setHeld(const QUrl& url, bool held) {
    for (EnginePage* page : pages_) page->setHeld(url, held);
}

void PageWindows::giveWayToNewOne() {
    if (const Ref<WebView> view = this->view()) view->replacePage(pages_.first()->url());
}
