#pragma once

#include "ui/view/pending_screen.h"

class CateNode;
class XSmartCate;

// The paged product list of a category, a search word, the new arrivals or the top sellers.
class CategoryProdsViewController : public PendingScreen {
public:
    enum class ListMode { Category, Search, NewArrivals, TopSellers };

    explicit CategoryProdsViewController(const Ref<CateNode>& node);
    explicit CategoryProdsViewController(const Ref<XSmartCate>& smartCate);
    // For a search, `cateId` is the keyword.
    explicit CategoryProdsViewController(const QString& cateId, ListMode mode = ListMode::Category);

    QString currentQueryCateId() const { return currentQueryCateId_; }
    ListMode listMode() const { return listMode_; }

    // Before the screen is shown.
    void setFilterJson(const QString& filterJson) { filterJson_ = filterJson; }
    QString filterJson() const { return filterJson_; }

    void reloadCardListPageWithCateId(const QString& cateId);

private:
    QString currentQueryCateId_;
    ListMode listMode_;
    QString filterJson_;
};
