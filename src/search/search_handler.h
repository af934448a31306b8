#pragma once

#include <QStringList>

#include "platform/core/ref.h"
#include "platform/json/json.h"

class CloudFuture;
class HotWords;
class SearchBar;
class SearchDispatch;
class SearchHistory;
class SearchPanel;
class View;
class VoiceBar;

// The search overlay that every screen can open. It lies over the whole root stack and lasts for the run.
class SearchHandler : public Counted {
public:
    SearchHandler();
    ~SearchHandler() override;

    // Each of these closes an overlay that is open.
    void show();
    // A search then reloads the product list on top instead of opening another.
    void showButSearchNotJump();
    void showWithPlaceHolder(const QString& placeholder);
    void hide();
    bool isSearchActive() const { return isSearchActive_; }
    // After a pad was turned. An open overlay stays open, with its text.
    void fitToScreen();
    // Takes the keyboard down.
    void tapMask();

    // It fills the field at the next opening.
    void setLastKeyWord(const QString& keyword) { lastCheckedWord_ = keyword; }

private:
    void showCore(bool staysOnList, const QString& placeholder = {});
    void build();
    void buildBar();
    void buildPanel(double height);
    void buildVoiceBar();
    void dropViews();

    void keyChangeEvt();
    void askSuggestions(const QString& text);
    void showSuggestions();
    void showSearchHistory();
    void updateHotWords();

    void textFieldShouldReturn();
    void tapHotWord(const QString& word);
    void tapSuggestWord(const QString& word);
    void tapClearSearchHistory();
    void tapCateBox(const QString& cateId);
    void tapCateBoxBrand(const Json& brand);
    void goSearch();

    const Ref<SearchHistory> searchHistory_;
    const Ref<HotWords> hotWords_;
    const Ref<SearchDispatch> dispatch_;
    QString lastCheckedWord_;
    Ref<CloudFuture> searchFuture_;
    // The word that was last asked about since the opening, and the answer once it is there.
    QString suggestedWord_;
    Json suggestions_;
    bool isSearchActive_ = false;

    // Nothing until the first opening, and again after a change of language or of the screen's size.
    Ref<View> maskView_;
    Ref<SearchBar> searchView_;
    Ref<SearchPanel> suggestView_;
    // Only on phones.
    Ref<VoiceBar> voiceBar_;
};
