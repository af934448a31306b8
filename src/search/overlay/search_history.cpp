#include "search/overlay/search_history.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/store/cache_handler.h"
#include "app/util/text_util.h"

namespace {

constexpr auto storeKey = "searchHistory";
constexpr int mostWords = 11;

}  // namespace

SearchHistory::SearchHistory() {
    const Json stored = IContext::getCtx()->cacheHandler->get(storeKey);
    for (const Json& word : stored)
        if (word.isText()) words_.append(word.toText());
    if (stored.isNothing()) store();
    Notifications::observe(Notify::searchKeyAdd, this, [this](const QString& key) { onNotifySearchKeyAdd(key); });
}

void SearchHistory::onNotifySearchKeyAdd(const QString& key) {
    if (TextUtil::isEmpty(key)) return;
    if (key == clearingKey) {
        words_.clear();
    } else {
        words_.removeOne(key);
        words_ = QStringList{key} + words_.mid(0, mostWords - 1);
    }
    store();
}

void SearchHistory::store() const {
    Json list = Json::list();
    for (const QString& word : words_) list.append(word);
    IContext::getCtx()->cacheHandler->save(storeKey, list);
}
