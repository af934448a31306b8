#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

class Image;
class View;
class ViewController;
class WishGroup;

// Shares one thing: a product, a group of wishes, or a campaign that the shop describes. A channel that does not suit
// the thing does nothing. Its maker holds it: a share that is still being prepared ends with it.
class ShareHandler : public Counted {
public:
    explicit ShareHandler(const Json& product) : product_(product) {}
    static Ref<ShareHandler> withWishlistGroup(const Ref<WishGroup>& group, const Json& products);
    static Ref<ShareHandler> withFBServerConfig(const QString& eventKey);

    // Products, groups and campaigns. The screen may be absent.
    void shareToFacebook(const Ref<ViewController>& screen);
    // Products and groups.
    void shareToWhatsApp();
    // The picture may be empty. On a pad the sheet points at the touched view.
    void shareBySys(const Image& image, const Ref<View>& touchFromView);
    // Products only.
    void shareByEmail();

private:
    enum class Area { Product, WishGroup, Campaign };

    // Answers the short link or, without one, the product's own address.
    void asyncProdRouteURL(const QString& channel, const Callback<void(const QString& link)>& onFetched);
    void shareGroupBySys(const Ref<View>& touchFromView);

    Area area_ = Area::Product;
    Json product_;
    Ref<WishGroup> group_;
    Json groupProducts_;
    QString eventKey_;
};
