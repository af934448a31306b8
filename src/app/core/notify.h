#pragma once

#include "platform/core/notifications.h"

class CateNewestModel;
class TemporaryFile;
class View;
class WishBatch;
struct ChosenCountry;
struct ChosenZone;

// A heart announces the whole product, a removed wish group only ids.
class ProductOrId : public Payload {
public:
    explicit ProductOrId(const Payload& productOrId) : Payload(productOrId) {}

    bool isBareId() const { return json().isText(); }
    QString id() const { return isBareId() ? json().toText() : json().kq_productId(); }
};

// Where the home screen is to go: to the entry of a MenuKey, or to one group of the wish list.
class MenuKeyOrWishGroup : public Payload {
public:
    explicit MenuKeyOrWishGroup(const Payload& keyOrGroup) : Payload(keyOrGroup) {}

    QString key() const { return json().toText(); }
};

// The app's notifications and what each carries: `Notifications::post(Notify::cartNumChanged)`.
struct Notify {
    static constexpr Notification<> app100{"notify.app.100"};
    // The reply.
    static constexpr Notification<Json> cartAddressChange{"notity.cart.address.change"};
    static constexpr Notification<> cartNumChanged{"notify.cart.num.changed"};
    // The added item, or nothing.
    static constexpr Notification<Json> cartProdsDirty{"notify.cart.prods.dirty"};
    static constexpr Notification<> cartProdsReload{"notify.cart.prods.reload"};
    // The reply.
    static constexpr Notification<Json> cartProdsState{"notify.cart.prods.state"};
    static constexpr Notification<Ref<CateNewestModel>> cateFilterReload{"notify.cate.filter.reload"};
    static constexpr Notification<MenuKeyOrWishGroup> centerNavTo{"notify.center.nav.to"};
    // The reply.
    static constexpr Notification<Json> codChoose{"notify.cod.choose"};
    // The words.
    static constexpr Notification<QString> communityFilterSearchKey{"notify.communtity.filter.search.key"};
    // The value.
    static constexpr Notification<Json> communityFilterValueSelect{"notify.communtity.filter.value.select"};
    // The index.
    static constexpr Notification<Json> communityTabChange{"notify.communtity.tab.change"};
    static constexpr Notification<> communityTopicAdded{"notify.communtity.topic.added"};
    static constexpr Notification<QString> copiedOrderId{"notify.copyed.order.id"};
    static constexpr Notification<Ref<ChosenCountry>> countrySelected{"notify.country.selected"};
    // The result of the exchange.
    static constexpr Notification<Json> couponPointsChange{"notify.coupon.points.change"};
    // The coupon.
    static constexpr Notification<Json> couponSelected{"notify.coupon.selected"};
    static constexpr Notification<> couponUnselected{"notify.coupon.unselected"};
    static constexpr Notification<> currencyChange{"notify.currency.change"};
    // Somebody logs in while the app still holds what the last customer had open.
    static constexpr Notification<> customerChange{"notify.customer.change"};
    static constexpr Notification<> devPropsChange{"notify.dev.props.change"};
    // The post's `PostId::key()`.
    static constexpr Notification<QString> digHappened{"notify.dig.happended"};
    // The id of the product.
    static constexpr Notification<QString> discussRefresh{"notify.discuss.refresh"};
    static constexpr Notification<> drawLeftMenus{"notify.draw.left.menus"};
    // "1" left, "2" right.
    static constexpr Notification<QString> drawerSideChange{"notify.drawer.side.change"};
    // The address.
    static constexpr Notification<QString> facebookShareRes{"notify.facebook.share.res"};
    static constexpr Notification<> forceLogout{"notify.force.logout"};
    static constexpr Notification<> goAddr{"notify.go.addr"};
    // The product.
    static constexpr Notification<Json> historyProdAdded{"notify.history.prod.added"};
    // "name" and "photo".
    static constexpr Notification<Json> invitedByUserFirstOpen{"notify.invited.by.user.first.open"};
    static constexpr Notification<> languageChange{"notify.language.change"};
    // "1" or "0".
    static constexpr Notification<QString> leftMenuShowed{"notify.leftmenu.showed"};
    // "LeftMax" or "LeftDefault".
    static constexpr Notification<QString> mmController{"notify.mmcontroller"};
    // The menu entry.
    static constexpr Notification<Json> navDeepLink{"notify.nav.deep.link"};
    // The order's id.
    static constexpr Notification<QString> orderChanged{"notify.order.changed"};
    // The order.
    static constexpr Notification<Json> orderDelete{"notify.order.delete"};
    static constexpr Notification<> orderListReload{"notify.order.list.reload"};
    static constexpr Notification<> placeOrderFail{"notify.place.order.fail"};
    // The record.
    static constexpr Notification<Json> placeOrderState{"notify.place.order.state"};
    // The pay result.
    static constexpr Notification<Json> placeOrderSuccess{"notify.place.order.success"};
    // The value's label.
    static constexpr Notification<Ref<View>> poaSelected{"poa.selected"};
    static constexpr Notification<> productPoaChanged{"notify.product.poa.changed"};
    // The link.
    static constexpr Notification<Ref<View>> productSizeChartClick{"notify.product.size.chart.click"};
    // The picture.
    static constexpr Notification<QString> productSwipeImgChange{"notify.product.swipe.img.change"};
    // The item.
    static constexpr Notification<Json> quickAddCart{"notify.quick.add.cart"};
    // What customers write has grown by a post, a reply or a review of hers. Its lists show that without moving.
    static constexpr Notification<> published{"notify.published"};
    static constexpr Notification<> rateMe{"notify.rate.me"};
    static constexpr Notification<> redrawIndex{"notify.redraw.index"};
    // The row, of which the cart id counts.
    static constexpr Notification<Json> refreshCartCell{"notify.refresh.cart.cell"};
    static constexpr Notification<> reloadIndex{"notify.reload.index"};
    // The post's `PostId::key()`.
    static constexpr Notification<QString> replyHappened{"notify.reply.happended"};
    // "1" or "0".
    static constexpr Notification<QString> rightWishShowed{"notify.rightwish.showed"};
    static constexpr Notification<> rudiroRefresh{"notify.rudiro.refresh"};
    static constexpr Notification<> saveLaterMoved{"notify.save.later.moved"};
    static constexpr Notification<> scanBarCode{"notify.scan.bar.code"};
    // The words.
    static constexpr Notification<QString> searchKeyAdd{"notify.search.key.add"};
    static constexpr Notification<> shopCartAddressChange{"notity.shop.cart.address.change"};
    // The item.
    static constexpr Notification<Json> shopcartAddCartDone{"notify.shopcart.add.cart.done"};
    static constexpr Notification<> userAutoLoginFinish{"notify.user.auto.login.finish"};
    static constexpr Notification<> userAutoLogining{"notify.user.auto.logining"};
    static constexpr Notification<Image> userAvatarPhotoChange{"notify.user.avatar.photo.change"};
    static constexpr Notification<> userInfoUpdate{"notify.user.info.update"};
    // The reply, or nothing.
    static constexpr Notification<Json> userLogined{"notify.user.logined"};
    static constexpr Notification<> userLoginedByUserClick{"notify.user.logined.by.user.click"};
    static constexpr Notification<> userLogout{"notify.user.logout"};
    static constexpr Notification<Image> userPhotoImageUpload{"notify.user.photo.image.upload"};
    static constexpr Notification<> userPointsUpdate{"notify.user.points.update"};
    static constexpr Notification<Ref<TemporaryFile>> videoRecordDone{"notify.video.record.done"};
    // The product.
    static constexpr Notification<Json> wishAddPriceAlert{"notify.wish.add.price.alert"};
    static constexpr Notification<Ref<WishBatch>> wishEdit{"notify.wish.edit"};
    static constexpr Notification<> wishGroupChange{"notify.wish.group.change"};
    static constexpr Notification<> wishGroupReload{"notify.wish.group.reload"};
    // The product.
    static constexpr Notification<Json> wishProductAdded{"notify.wish.product.added"};
    static constexpr Notification<ProductOrId> wishProductRemoved{"notify.wish.product.removed"};
    // The id of the product.
    static constexpr Notification<QString> wishProductReset{"notify.wish.product.reset"};
    // The product.
    static constexpr Notification<Json> wishRemovePriceAlert{"notify.wish.remove.price.alert"};
    static constexpr Notification<> youtubeCreateChannelDone{"notify.youtube.create.channel.done"};
    static constexpr Notification<Ref<ChosenZone>> zoneSelected{"notify.zone.selected"};
};
