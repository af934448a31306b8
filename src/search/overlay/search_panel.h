#pragma once

#include "platform/json/json.h"
#include "ui/widgets/multi_pan_gen_scroll_view.h"

class CateNode;
struct SearchMatches;

// What stands under the search bar: hot words, tiles of categories and brands, and the history or the suggestions.
class SearchPanel : public MultiPanGenScrollView {
public:
    explicit SearchPanel(QRectF frame);

    void drawHotWords(const QStringList& words);
    // All that is below the hot words.
    void drawSearchView(const SearchMatches& matches, const QStringList& words, bool isHistory);

    Callback<void(const QString& word)> onHotWord, onSuggestWord;
    Callback<void(const QString& cateId)> onCate;
    Callback<void(const Json& brand)> onBrand;
    Callback<> onClearHistory, onDrag;

private:
    void drawCates(const SearchMatches& matches);
    Ref<View> cateTile(const CateNode& node, const QString& picture);
    Ref<View> brandTile(const Json& brand);
    void drawTitle(const QString& title);
    void drawWordRow(const QString& word);
    void drawClearButton();
    Ref<View> addRow(double height);

    Ref<View> hotWordScoller_;
    Ref<View> rows_;
};
