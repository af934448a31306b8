#include "catalog/list/category_prods_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/filter/cate_screening_view.h"
#include "catalog/list/related_links.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/x_smart_cate.h"
#include "platform/core/main_queue.h"
#include "platform/core/notifications.h"
#include "platform/core/record.h"
#include "platform/kits/deep_link_kit.h"
#include "search/search_handler.h"
#include "toolkit/controls/progress_overlay.h"
#include "toolkit/controls/share_sheet.h"
#include "toolkit/view/animation.h"
#include "toolkit/view/navigation_controller.h"
#include "toolkit/view/text_field.h"

CategoryProdsViewController::CategoryProdsViewController(const Ref<CateNode>& node)
    : CategoryProdsViewController(node->nodeId) {}

CategoryProdsViewController::CategoryProdsViewController(const Ref<XSmartCate>& smartCate)
    : CategoryProdsViewController(smartCate->cateId) {}

CategoryProdsViewController::CategoryProdsViewController(const QString& target, ListMode mode)
    : query_{.mode = mode},
      cateNewestModel_(make<CateNewestModel>()),
      pages_(make<PagedList>(PagedList::Request(this, &CategoryProdsViewController::requestPage))),
      datas_(make<RecordList>()),
      relatedLinks_(make<RelatedLinks>()) {
    if (mode == ListMode::Search)
        query_.keyword = TextUtil::urlDecode(target);
    else
        query_.cateId = target;
    if (mode == ListMode::Category) restoreSavedStyle();
}

CategoryProdsViewController::~CategoryProdsViewController() = default;

void CategoryProdsViewController::restoreSavedStyle() {
    cateStyle_ = CateHandler::getCateStyle(query_.cateId);
    initListStyle = cateStyle_->listType;
    query_.warehouse = cateStyle_->warehouse;
    query_.sort = cateStyle_->sortType;
}

void CategoryProdsViewController::setDeepLinkOrderAndFilterJsons(const QStringList& parts) {
    query_.sort = int(Json(parts.value(2)).toInt());
    if (parts.size() > 3) query_.filterJson = TextUtil::urlDecode(parts[3]);
}

void CategoryProdsViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    analyPage_ = query_.mode == ListMode::Category ? "Product_List" : "Product_Search";
    KQAnalytics::logEvent(analyPage_);
    if (isInitByRestoration()) return;

    Notifications::observe(Notify::cateFilterReload, this,
                           [this](const Ref<CateNewestModel>& model) { filtrateSourceModel(model); });
    cateNewestModel_->filterJson = query_.filterJson;
    if (query_.isFilterable()) {
        drawHeader();
        cateNewestModel_->lastSelectWarehouse = std::max(query_.warehouse, 0);
    }
    initTopNavi();
    showPageLoading();
    loadFirstPage(Start::Opening);
}

void CategoryProdsViewController::filtrateSourceModel(const Ref<CateNewestModel>& model) {
    if (!model) return;
    cateNewestModel_ = model;
    if (isDrawn() && !isGone()) refreshLocal();
}

void CategoryProdsViewController::refreshLocal() {
    // First, because the emptied list scrolls to its end and would take the page that was fetched ahead.
    cacheNextPageRows_ = {};
    removeBanners();
    datas_->clear();
    if (collectView_) {
        collectView_->reload();
        collectView_->setContentOffset({0, 0});
    }

    const int formerWarehouse = query_.warehouse;
    query_.takeChoices(*cateNewestModel_);
    if (query_.warehouse != formerWarehouse) updateTopLogoByWarehouse();
    if (TextUtil::isNotEmpty(cateNewestModel_->cateName)) searchField_->setText(cateNewestModel_->cateName);

    if (screeningView_) screeningView_->setUserInteraction(false);
    showNoDatas(false);
    hideHud();
    showPageLoading();
    loadFirstPage(Start::NewChoices);
}

void CategoryProdsViewController::reloadCardListPageWithSearchKey(const QString& keyword) {
    retarget(ListMode::Search, "", keyword);
}

void CategoryProdsViewController::reloadCardListPageWithCateId(const QString& cateId) {
    retarget(ListMode::Category, cateId, "");
}

void CategoryProdsViewController::retarget(ListMode mode, const QString& cateId, const QString& keyword) {
    query_.mode = mode;
    query_.cateId = cateId;
    query_.keyword = keyword;
    query_.filterJson.clear();

    // Otherwise the next change of order would lead back to the former category.
    const Ref<CateNode> node = CateHandler::getCate(cateId);
    cateNewestModel_->chooseCategory(cateId, node ? node->name : QString());
    cateNewestModel_->clearAttributes();
    if (!isDrawn()) return;

    searchField_->setText(mode == ListMode::Search ? keyword : cateNewestModel_->cateName);
    hideHud();
    hud_ = showHUD();
    loadFirstPage(Start::NewTarget);
}

void CategoryProdsViewController::doBackPrev() {
    ctx->session->lastPopViewControllerClass = className();
    if (screeningView_ && screeningView_->getCateSelectorShowing()) return screeningView_->hideCateSelector();
    ctx->rootNavController->pop();
}

void CategoryProdsViewController::tapQuickSearch() {
    searchField_->superview()->setBackground(QColor::fromRgbF(1, 1, 1, 0.2f));
    MainQueue::after(0.3, this,
                     [this] { animate(1.0, [&] { searchField_->superview()->setBackground(Qt::transparent); }); });
    cateNewestModel_->cateName.clear();
    ctx->searchHandler->showButSearchNotJump();
}

void CategoryProdsViewController::backToTop() {
    if (collectView_) collectView_->scrollTo({0, 0}, true);
}

void CategoryProdsViewController::lockContainer() {
    if (collectView_) collectView_->setScrollEnabled(false);
}

void CategoryProdsViewController::unlockContainer() {
    if (collectView_) collectView_->setScrollEnabled(true);
}

void CategoryProdsViewController::tapTopRightShare(const Ref<View>& tapped) {
    const Json record = query_.shareRecord(datas_->isEmpty() ? Json() : datas_->at(0)->json);
    const auto share = [this, record, overlay = showHUD(), anchor = weak(tapped)](const KitAnswer& link) {
        overlay->hide();
        if (!link.isDone() || isGone()) return;
        KQAnalytics::logEvent("Product_List", query_.mode == ListMode::Search ? "Share_Search_List" : "Share_List");
        ShareSheet::show({.text = record.safeString("$og_title"),
                          .picture = KQImgHandler::getImageFromCache(record.safeString("$og_image_url")),
                          .address = link.value.toText()},
                         anchor.ref());
    };
    DeepLinkKit::shortLink(record, "cateList", "share", {this, share});
}
