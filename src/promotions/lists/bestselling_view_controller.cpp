/*
 * Shows bestselling or trending products as a paged list, the trend flag choosing both the title
 * and the request path. The category header and the list share `cateId_`: a choice in the header
 * stores the new value and starts the list over, and askPage() reads it anew for each request, so
 * later pages follow the choice too.
 */
#include "promotions/lists/bestselling_view_controller.h"

#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "app/net/cloud_future.h"
#include "catalog/header/cate_header_view.h"
#include "toolkit/text/label.h"

BestsellingViewController::BestsellingViewController(const QString& cateId, bool isTrendMode)
    : cateId_(cateId), isTrendMode_(isTrendMode) {}

BestsellingViewController::~BestsellingViewController() = default;

void BestsellingViewController::viewDidLoad() {
    PromotionScreen::viewDidLoad();
    setNaviTitle(KQLanguage::get(isTrendMode_ ? "TITLE.TRENDING" : "LABEL.BRAND.HOT.SALE"));
    cateHeader_ = make<CateHeaderView>(this, true, initListStyle);
    cateHeader_->onGoCate = {this, &BestsellingViewController::goCate};
    addRightMenu(KQLanguage::get("LABEL.BESTSELLING.CATE"), [this] { cateHeader_->activeCateSelector(); });
    addProducts({this, &BestsellingViewController::askPage});
    addStickBar("Bestselling");
    // Comes after addProducts(), because loadList() works on the rows that it registers.
    loadList();
}

void BestsellingViewController::doBackPrev() {
    cateHeader_->isCateSelectorShowing() ? cateHeader_->hideCateSelector() : PromotionScreen::doBackPrev();
}

Ref<CloudFuture> BestsellingViewController::askPage(int page, const Finish& finish) {
    return httpGet(Assumed::path(isTrendMode_ ? "trends" : "bestsellers"), {{"cate_id", cateId_}, {"page", page}},
                   finish);
}

void BestsellingViewController::goCate(const QString& cateId) {
    // Stored before the reload, since askPage() takes the category from here.
    cateId_ = cateId;
    removeNoNetwork();
    reloadList();
}
