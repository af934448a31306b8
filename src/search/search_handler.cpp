/*
 * Runs the search overlay: it opens over the root stack, turns typing into suggestions and passes
 * the chosen word to the dispatcher. The views are built at the first opening and only made
 * transparent by hide, so they serve again until dropViews lets them go. Bar, panel and voice bar
 * call back into the handlers wired up while building. These share lastCheckedWord_, which fills
 * the field at the next opening, and the pair of suggestedWord_ and suggestions_, which must
 * belong together.
 */
#include "search/search_handler.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/cloud_future.h"
#include "app/net/kq_cloud.h"
#include "app/util/text_util.h"
#include "platform/queues/main_queue.h"
#include "search/brands/brand_prods_view_controller.h"
#include "search/overlay/hot_words.h"
#include "search/overlay/search_bar.h"
#include "search/overlay/search_dispatch.h"
#include "search/overlay/search_history.h"
#include "search/overlay/search_matches.h"
#include "search/overlay/search_panel.h"
#include "search/voice/voice_bar.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/drawer/drawer_controller.h"

namespace {

// Seconds for which the text must stay the same before suggestions are looked up.
constexpr double typingPause = 0.2;

void setDrawerGestures(int mask) {
    const Ref<ViewController> stack = IContext::getCtx()->rootNavController;
    // Does nothing while there is no root stack or no drawer around it.
    if (const auto drawer = stack ? stack->drawerController() : nullptr) drawer->setOpenDrawerGestureModeMask(mask);
}

}  // namespace

SearchHandler::SearchHandler()
    : searchHistory_(make<SearchHistory>()), hotWords_(make<HotWords>()), dispatch_(make<SearchDispatch>()) {
    hotWords_->onChange = {this, &SearchHandler::updateHotWords};
    // Whatever the dispatcher opens takes the overlay away through this, which is why tapCateBox
    // and goSearch don't hide it themselves.
    dispatch_->willOpen = {this, &SearchHandler::hide};
    // The texts were fetched when the views were built, so the next opening has to build them
    // anew.
    Notifications::observe(Notify::languageChange, this, [this] { dropViews(); });
}

SearchHandler::~SearchHandler() = default;

void SearchHandler::show() {
    showCore(false);
}

void SearchHandler::showButSearchNotJump() {
    showCore(true);
}

void SearchHandler::showWithPlaceHolder(const QString& placeholder) {
    showCore(false, placeholder);
}

void SearchHandler::showCore(bool staysOnList, const QString& placeholder) {
    dispatch_->isSearchFoundLocal = staysOnList;
    // The show methods work as a switch: a second call while the overlay is open closes it.
    if (isSearchActive_) return hide();
    isSearchActive_ = true;
    // An answer still on its way from the last opening no longer matches and is dropped, and the
    // same word can be asked about again.
    suggestedWord_.clear();
    setDrawerGestures(DrawerController::OpenNever);
    hotWords_->load(lastCheckedWord_);

    if (!maskView_) build();
    IContext::getCtx()->rootNavController->view()->addSubview(maskView_);
    maskView_->setAlpha(1);
    searchView_->setPlaceholder(placeholder);
    searchView_->setText(lastCheckedWord_);
    searchView_->focusAll();
    // Draws the hot words that are there already; those that load later come in through onChange.
    updateHotWords();
    showSearchHistory();
}

void SearchHandler::hide() {
    // Several paths can end in here for one closing, such as a search that hides through willOpen
    // before textFieldShouldReturn hides again. Clearing the flag first lets only one of them do
    // the work.
    if (!std::exchange(isSearchActive_, false)) return;
    setDrawerGestures(DrawerController::OpenByPanOnCenter);
    if (voiceBar_) voiceBar_->forgetRecording();
    maskView_->endEditing();
    maskView_->setAlpha(0);
}

void SearchHandler::fitToScreen() {
    const bool wasOpen = isSearchActive_;
    // The text and the open state are read before dropViews, which closes the overlay and lets go
    // of the field.
    if (wasOpen) lastCheckedWord_ = searchView_->text();
    dropViews();
    if (!wasOpen) return;
    showCore(dispatch_->isSearchFoundLocal);
    // She goes on with the word.
    searchView_->setText(lastCheckedWord_);
}

void SearchHandler::tapMask() {
    if (searchView_) searchView_->endEditing();
}

void SearchHandler::build() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    maskView_ = make<View>(QRectF(0, 0, envs.screenWidth, envs.screenHeight));
    maskView_->setBackground(QColor::fromRgbF(0, 0, 0, 0.3));
    buildBar();
    // The panel ends above the voice bar where there is one, so that the last rows aren't covered
    // by it.
    buildPanel(envs.screenHeightNoNavBar - (VoiceBar::isOffered() ? VoiceBar::barHeight : 0));
    if (VoiceBar::isOffered()) buildVoiceBar();
}

void SearchHandler::buildBar() {
    searchView_ = maskView_->addSubview(make<SearchBar>(maskView_->width()));
    searchView_->onChange = {this, &SearchHandler::keyChangeEvt};
    searchView_->onSearch = {this, &SearchHandler::textFieldShouldReturn};
    searchView_->onCancel = {this, &SearchHandler::hide};
}

void SearchHandler::buildPanel(double height) {
    suggestView_ =
        maskView_->addSubview(make<SearchPanel>(QRectF(0, SearchBar::barHeight, maskView_->width(), height)));
    suggestView_->onHotWord = {this, &SearchHandler::tapHotWord};
    suggestView_->onSuggestWord = {this, &SearchHandler::tapSuggestWord};
    suggestView_->onClearHistory = {this, &SearchHandler::tapClearSearchHistory};
    suggestView_->onCate = {this, &SearchHandler::tapCateBox};
    suggestView_->onBrand = {this, &SearchHandler::tapCateBoxBrand};
    suggestView_->onDrag = {this, &SearchHandler::tapMask};
}

void SearchHandler::buildVoiceBar() {
    voiceBar_ = maskView_->addSubview(make<VoiceBar>(maskView_->width()));
    // Bound as a source and not handed over as a list, so the voice bar gets the words of the
    // moment when it asks.
    voiceBar_->hotWords = {hotWords_, &HotWords::words};
    voiceBar_->onHotWord = {this, &SearchHandler::tapHotWord};
    voiceBar_->onRecognized = {dispatch_, &SearchDispatch::goSearchKey};
}

void SearchHandler::dropViews() {
    if (!maskView_) return;
    // Must come before the views are let go, since hide still uses the mask and the voice bar.
    hide();
    std::exchange(maskView_, nullptr)->removeFromSuperview();
    // The empty references are what tapMask, showSuggestions and updateHotWords check before they
    // touch a view.
    searchView_ = nullptr;
    suggestView_ = nullptr;
    voiceBar_ = nullptr;
}

void SearchHandler::keyChangeEvt() {
    const QString text = TextUtil::trim(searchView_->text());
    if (text.isEmpty()) return showSearchHistory();
    // Each change starts its own wait, and only the one whose text still stands goes on. With "s",
    // "sh" and "shoe" typed in quick succession, the first two waits find "shoe" in the field and
    // end there.
    MainQueue::after(typingPause, searchView_.get(), [this, text] {
        if (!isSearchActive_ || TextUtil::trim(searchView_->text()) != text) return;
        // A letter typed and deleted again leads back to the word last asked about. Its answer is
        // drawn from memory, or awaited if it isn't there yet.
        text == suggestedWord_ ? showSuggestions() : askSuggestions(text);
    });
}

void SearchHandler::askSuggestions(const QString& text) {
    if (searchFuture_) searchFuture_->cancel();
    lastCheckedWord_ = suggestedWord_ = text;
    // Otherwise the answer to the former word could be drawn for the new one while the request is
    // under way.
    suggestions_ = {};
    const auto keep = [this, text](const Json& reply) {
        // The customer may have gone on to another word, or opened the overlay afresh, before the
        // answer came.
        if (text != suggestedWord_) return;
        suggestions_ = reply;
        showSuggestions();
        // Lets the same word be asked about again after a failure. It comes after the drawing,
        // because showSuggestions compares the field with this word.
        if (reply.isError()) suggestedWord_.clear();
    };
    searchFuture_ = KQCloud::get("/cdn.html?com=search&t=getSearchKeyword", {{"keyword", text}, {"AutoWeekCache", "1"}},
                                 {this, keep});
}

void SearchHandler::showSuggestions() {
    // Nothing is drawn when the views are gone, when no answer has come yet, or when the field
    // holds another word by now.
    if (!searchView_ || suggestions_.isAbsent() || TextUtil::trim(searchView_->text()) != suggestedWord_) return;
    QStringList words;
    for (const Json& row : suggestions_.rows())
        if (row.isText()) words.append(row.toText());
    suggestView_->drawSearchView(SearchMatches::of(searchView_->text()), words, false);
}

void SearchHandler::showSearchHistory() {
    suggestView_->drawSearchView(SearchMatches::of(searchView_->text()), searchHistory_->words(), true);
}

void SearchHandler::updateHotWords() {
    if (suggestView_) suggestView_->drawHotWords(hotWords_->words());
}

void SearchHandler::textFieldShouldReturn() {
    searchView_->endEditing();
    if (!searchView_->text().isEmpty()) goSearch();
    // The overlay closes in any case, also when the field was empty and nothing was searched.
    hide();
}

void SearchHandler::tapHotWord(const QString& word) {
    KQAnalytics::logEvent("Search", "Hot_Word");
    tapSuggestWord(word);
}

void SearchHandler::tapSuggestWord(const QString& word) {
    searchView_->endEditing();
    // goSearch reads its word from the field, so the tapped word has to be put there first.
    searchView_->setText(word);
    goSearch();
}

void SearchHandler::tapClearSearchHistory() {
    // The history is emptied by a special key, sent with the same notification that otherwise adds
    // a word. The redraw below must come after it.
    Notifications::post(Notify::searchKeyAdd, QString(SearchHistory::clearingKey));
    searchView_->endEditing();
    showSearchHistory();
}

void SearchHandler::tapCateBox(const QString& cateId) {
    KQAnalytics::logEvent("Search", "Category_Match");
    dispatch_->openCate(cateId);
}

void SearchHandler::tapCateBoxBrand(const Json& brand) {
    KQAnalytics::logEvent("Search", "Brand_Logo");
    // This page is opened without the dispatcher, so nothing else would close the overlay.
    hide();
    BrandProdsViewController::open(brand);
}

void SearchHandler::goSearch() {
    const QString text = TextUtil::trim(searchView_->text());
    // A typed text that the dispatcher takes as a command ends here, and is neither remembered nor
    // searched for.
    if (searchView_->isTyped() && dispatch_->runCommand(text)) return;
    // Kept even when empty, so that a cleared field is also empty at the next opening.
    lastCheckedWord_ = text;
    if (!text.isEmpty()) dispatch_->goSearch(text);
}
