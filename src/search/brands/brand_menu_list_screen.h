#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_list.h"

class BarFader;
class PagedProducts;

// Products of brands in pages, under a bar with a menu of categories and one of orders. The bar comes with the first
// products, and its categories are those of that reply.
class BrandMenuListScreen : public KelbViewController {
public:
    // The sort code of "new arrivals first".
    static constexpr auto newest = "2";

    QString sortType() const { return chosen_.sortType; }

    void viewDidLoad() override;

protected:
    struct Variant {
        QString titleKey;
        QString path;
        // Beside category, order, language and page.
        Json params = Json::dict();
        QString hottestSort;
        // No: the menus mark no row until the customer picks one.
        bool marksAtFirst = false;
    };

    BrandMenuListScreen(const Variant& variant, const QString& sortType);
    ~BrandMenuListScreen() override;

private:
    struct Choice {
        QString cateId;
        QString sortType;
    };

    Ref<CloudFuture> askPage(int page, const Finish& finish);
    void takePage(const PagedList::Page& page);
    void drawIt(const Json& categories);
    void reloadPage();

    const Variant variant_;
    // They differ after a reload has failed: the products that stay go on with pages of their own kind.
    Choice chosen_, shown_;
    Ref<PagedProducts> list_;
    Ref<BarFader> barFader_;
};
