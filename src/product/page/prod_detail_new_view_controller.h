#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/renewal.h"

class BackToTopButton;
class DetailBottomBar;
class DetailLoader;
class DetailPredrawView;
class DetailProdDescriptionView;
class DetailPurchase;
class DetailRelatedList;
class DetailShippingFlow;
class DetailTitleBlock;
class DetailTopProdImgsBanner;
class QuickOptionView;
class UnbeatPackageView;
struct ChosenCountry;

// The product page: a stack of blocks, called flows, above the related products, and a bar with the buy button.
// `DetailLoader` fetches the product; `DetailPurchase` knows whether and how it can be bought.
class ProdDetailNewViewController : public KelbViewController {
public:
    explicit ProdDetailNewViewController(const QString& productId);
    // Shows what the card knows before its own requests return, and asks for the warehouse of the list in sight.
    static Ref<ProdDetailNewViewController> withProductCardCell(const Json& card);
    // Before the page loads: 1 asks for the warehouse "UK", 2 for "USA".
    void updateInitWarehouse(int warehouse) { warehouse_ = warehouse == 1 ? "UK" : warehouse == 2 ? "USA" : ""; }

    QString getProdId() const { return productId_; }
    // The ending of the names of this page's notifications.
    QString getUuid() const { return uuid_; }
    // The address of the request for the product's static part.
    QString getMemcacheURL() const;

    // For a block whose height has changed: stacks all of them anew and keeps the scroll position.
    void resetAllHeights();
    // The picture of what was added flies to the page's cart.
    void aniGoodToCart(const QString& imageUrl, const QString& accProdImgs);

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewDidDisappear(bool animated) override;
    void didLeave() override;
    void onNetworkReload() override;
    // The pictures reach up to the status bar; the way back is at the bottom.
    void drawTopNaviBar() override {}

private:
    Ref<ViewController> madeAnew() const;
    void addBackButton();
    void loadDatas();
    void loadAnew();
    void askAgain();
    void failLoading(const Json& failure);

    void drawFullPage(const Json& product);
    void drawFlows();
    void drawProductNames();
    void drawOptions();
    void drawThumbs(const Json& card);
    void drawDetailBottomBar();
    void drawBackToTop();
    void initCollectionContainer();

    void scrollViewDidScroll(QPointF offset);
    void tapQuickTop();
    void onNotifyProdListStyleChange(int style);
    void didSelectLink(const QString& link);
    void refreshStock();
    void followLogin();
    void onNotifyPOAChanged();
    void onNotifyCountryChanged(const Ref<ChosenCountry>& country);
    void takeCountry(const Json& reply);
    void redraw(const Json& product);

    const QString productId_;
    const QString uuid_;
    const Renewal renewal_;
    // The card until the product has come; absent for a page that was opened by its id.
    Json json_;
    // Her choices, which hold when the page loads anew. Empty where they are still the shop's.
    QString warehouse_;
    QStringList chosenValueIds_;
    // They keep theirs, also on the page that takes the place of this one.
    Ref<DetailShippingFlow> shipping_;
    Ref<UnbeatPackageView> accessories_;

    Ref<DetailLoader> loader_;
    Ref<DetailPredrawView> predraw_;
    Ref<View> backButton_;
    Ref<View> flows_;

    // These exist once the product is drawn.
    Ref<DetailTopProdImgsBanner> topProdsImgs_;
    Ref<DetailTitleBlock> title_;
    // Only for a product with options.
    Ref<QuickOptionView> options_;
    Ref<DetailProdDescriptionView> prodDescView_;
    Ref<DetailRelatedList> list_;
    Ref<DetailBottomBar> bottomBar_;
    Ref<BackToTopButton> btnBackTop_;
    Ref<DetailPurchase> purchase_;
};
