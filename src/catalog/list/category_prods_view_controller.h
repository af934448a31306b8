#pragma once

#include "catalog/list/cate_style.h"
#include "catalog/list/prod_list_query.h"
#include "catalog/tree/category_page_view_delegate.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_list.h"

class BarFader;
class CateBanners;
class CateNode;
class CateScreeningView;
class PagedProducts;
class RelatedLinks;
class XSmartCate;

// The paged product list of a category, a search word, the new arrivals or the top sellers.
class CategoryProdsViewController : public KelbViewController, public CategoryPageViewDelegate {
public:
    using ListMode = ProdListQuery::Mode;

    explicit CategoryProdsViewController(const Ref<CateNode>& node);
    explicit CategoryProdsViewController(const Ref<XSmartCate>& smartCate);
    // `target` is the category id; for a search the keyword, which may be URL-encoded; for new arrivals empty.
    explicit CategoryProdsViewController(const QString& target, ListMode mode = ListMode::Category);
    ~CategoryProdsViewController() override;

    QString currentQueryCateId() const { return query_.cateId; }
    ListMode listMode() const { return query_.mode; }
    QString filterJson() const { return query_.filterJson; }
    Ref<CateNewestModel> cateNewestModel() const { return cateNewestModel_; }

    // Before the screen is shown.
    void updateWarehouse(int warehouse) { query_.warehouse = warehouse; }
    void setFilterJson(const QString& filterJson) { query_.filterJson = filterJson; }
    // The parts of "cate-ID-SORT-FILTER" or "search-KEYWORD-SORT".
    void setDeepLinkOrderAndFilterJsons(const QStringList& parts);

    // An open list turns to something else. Only the order stays.
    void reloadCardListPageWithSearchKey(const QString& keyword);
    void reloadCardListPageWithCateId(const QString& cateId);
    void filtrateSourceModel(const Ref<CateNewestModel>& model) override;

    // 0 cards, 1 rows. A category remembers it.
    void changeListStyleTo(int style);
    void tapTopRightShare(const Ref<View>& tapped);

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void viewDidDisappear(bool animated) override;
    void onNotifyRightWishShowed(const QString& shown) override;
    void doBackPrev() override;
    void tapQuickSearch() override;
    void backToTop() override;
    void lockContainer() override;
    void unlockContainer() override;

private:
    using Page = PagedList::Page;
    // Why the list starts anew.
    enum class Start { Opening, NewChoices, NewTarget };

    void restoreSavedStyle();
    // The screen is loaded, and was not left empty by a restoration.
    bool isDrawn() const { return bool(searchField_); }
    void initTopNavi();
    void drawCardList();
    void drawHeader();

    Ref<CloudFuture> getDatas(int page, const Finish& finish);
    void loadFirstPage(Start start);
    void takePage(const Page& page);
    void showFirstPage(const Page& page, Start start);
    void noteWarehouse();
    void trackPage(const Page& page);
    void refreshLocal();
    void dropForeignPriceRange();
    void reloadCardListPage(ListMode mode, const QString& cateId, const QString& keyword);

    void tapListStyle();
    void tapBanner(const Json& banner);
    bool dismissKeyboard();

    ProdListQuery query_;
    QString analyPage_;
    Ref<CateNewestModel> cateNewestModel_;
    // Only a list that was opened for a category has one.
    std::optional<CateStyle> cateStyle_;
    Json lastQueryParams_;
    Start start_ = Start::Opening;
    Ref<RelatedLinks> relatedLinks_;

    Ref<TextField> searchField_;
    Ref<Label> rightIcon_;
    // Hidden until the first reply.
    Ref<PagedProducts> list_;
    // New arrivals and top sellers have none of these.
    Ref<CateScreeningView> screeningView_;
    Ref<BarFader> barFader_;
    Ref<CateBanners> banners_;
};
