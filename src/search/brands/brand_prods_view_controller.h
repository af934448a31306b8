#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_list.h"

class ListStickBar;
class PagedProducts;

// The products of one brand, as cards or as rows.
class BrandProdsViewController : public KelbViewController {
public:
    // Takes its title from the first reply.
    explicit BrandProdsViewController(const QString& brandId);
    // With "brand_id" and "name".
    explicit BrandProdsViewController(const Json& brand);
    ~BrandProdsViewController() override;

    // What a tap on a brand's logo does: an entry whose "brand_id" is 0 is only a "link".
    static void open(const Json& brand);

    QString brandId() const { return brandId_; }

    void viewDidLoad() override;
    void backToTop() override;

private:
    Ref<CloudFuture> askPage(int page, const Finish& finish);
    void takePage(const PagedList::Page& page);
    void drawIt();
    void doSwitchListMode();

    QString brandId_;
    std::optional<QString> brandName_;
    Ref<PagedProducts> list_;
    Ref<ListStickBar> stickBar_;
    Ref<Label> lbListMode_;
};
