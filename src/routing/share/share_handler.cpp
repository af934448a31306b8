/*
 * Sends a product, a wish group or a campaign out through Facebook, WhatsApp, the system sheet or
 * mail. The two factories set area_ and fill the members that belong to it; a handler made
 * straight from a product keeps the default area. Each channel branches on area_ first, so group_
 * is read for a group only. A product takes a longer way: asyncProdRouteURL() asks for a short
 * link, and the channel goes on in the callback with the link it gets.
 */
#include "routing/share/share_handler.h"

#include <QUrl>

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_img_handler.h"
#include "app/util/app_utils.h"
#include "app/util/text_util.h"
#include "home/wishes/wish_group.h"
#include "platform/device/other_apps.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/net/images.h"
#include "platform/text/format.h"
#include "routing/share/facebook_share.h"
#include "routing/share/share_links.h"
#include "toolkit/overlays/mail_composer.h"
#include "toolkit/overlays/share_sheet.h"
#include "toolkit/screens/view_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "user/kq_user.h"

namespace {

// Bounds what one share downloads and combines: of 12 products the first 10 give pictures.
constexpr int mostGroupPictures = 10;
constexpr double groupPictureWidth = 320;

void sendToWhatsApp(const QString& name, const QString& link, const QString& label) {
    // Name and link are encoded together, as an "&" or "#" in either would otherwise end the text
    // parameter early: "Tea & Co" becomes "Tea%20%26%20Co".
    OtherApps::open("whatsapp://send?text=" + QUrl::toPercentEncoding(name + u' ' + link));
    KQAnalytics::logEvent("Share", label);
}

QString mailBody(const Json& product, const QString& link) {
    // The attributes below stand in single quotes, which toHtmlEscaped() leaves as they are, so
    // "Men's" would end one. The quote is replaced last: done earlier, the "&" of "&#39;" would
    // itself be escaped and the reader would see the code.
    const auto escaped = [](const QString& text) { return text.toHtmlEscaped().replace(u'\'', "&#39;"); };
    const QString picture = TextUtil::fixUrlEncode(KQImgHandler::changeImgSizeKey(product["image_url"], "grid"));
    return format("<img src='%@' /><br><br><a href='%@'>%@</a>", escaped(picture), escaped(link),
                  escaped(product.kq_productName()));
}

// Of a mail that was only handed to the mail program nothing is known, so nothing is said.
void tellMailResult(MailComposer::Result result) {
    using enum MailComposer::Result;
    if (result == Saved) AlertUtils::ok(KQLanguage::get("MAIL.SAVED"));
    if (result == Failed) AlertUtils::error(KQLanguage::get("MAIL.FAIL"));
    if (result == Other) AlertUtils::ok(KQLanguage::get("MAIL.NOT.SENT"));
    // Saved, Failed and Other end here, so only a mail that was sent counts as a share in the
    // analytics.
    if (result != Sent) return;
    AlertUtils::ok(KQLanguage::get("MAIL.SENT"));
    KQAnalytics::logEvent("Share", "Product_Mail");
}

// An empty list of products gives an empty list of addresses, which shareGroupBySys() takes as a
// sign not to wait.
QStringList firstPictures(const Json& products) {
    QStringList urls;
    for (int index = 0; index < std::min<int>(products.count(), mostGroupPictures); ++index)
        urls.append(TextUtil::fixUrlEncode4ImageUrl(products.at(index).safeString("image_url")));
    return urls;
}

// Of those that have reached the cache.
Image stackedPictures(const QStringList& urls) {
    // A picture that is not in the cache is left out and the others keep their order. With none at
    // all the result is an empty Image, and the sheet is shown with that.
    QList<Image> pictures;
    for (const QString& url : urls)
        if (const Image picture = KQImgHandler::getImageFromCache(url)) pictures.append(picture);
    return pictures.isEmpty() ? Image() : KQImgHandler::combineImagesToOne(pictures, groupPictureWidth);
}

}  // namespace

// The product stays an empty Json. That works because every channel looks at area_ before it reads
// product_.
Ref<ShareHandler> ShareHandler::withWishlistGroup(const Ref<WishGroup>& group, const Json& products) {
    const auto handler = make<ShareHandler>(Json());
    handler->area_ = Area::WishGroup;
    handler->group_ = group;
    handler->groupProducts_ = products;
    return handler;
}

Ref<ShareHandler> ShareHandler::withFBServerConfig(const QString& eventKey) {
    const auto handler = make<ShareHandler>(Json());
    handler->area_ = Area::Campaign;
    handler->eventKey_ = eventKey;
    return handler;
}

// The check for the app comes before the choice of area, so without Facebook all three kinds end
// in the same message and no short link is asked for.
void ShareHandler::shareToFacebook(const Ref<ViewController>& screen) {
    if (!AppUtils::isFacebookInstalled()) {
        AlertUtils::error(KQLanguage::get("ERRMSG.SHARE.NOFACEBOOK"));
        return;
    }
    if (area_ == Area::WishGroup) return FacebookShare::wishGroup(group_->shareURL, screen);
    if (area_ == Area::Campaign) return FacebookShare::campaign(eventKey_, screen);
    // The screen is held weakly, so waiting for the link does not keep a closed screen alive.
    asyncProdRouteURL("facebook", {this, [this, from = Weak<ViewController>(screen)](const QString& link) {
                                       FacebookShare::product(product_.kq_productId(), link, from.ref());
                                   }});
}

void ShareHandler::shareToWhatsApp() {
    // A group has its own link and goes out at once. The next line then ends the call for a group
    // as well as for a campaign.
    if (area_ == Area::WishGroup) sendToWhatsApp(group_->name, group_->shareURL, "Wishlist_Whatsapp");
    if (area_ != Area::Product) return;
    const auto send = [this](const QString& link) {
        sendToWhatsApp(product_.kq_productName(), link, "Product_Whatsapp");
    };
    asyncProdRouteURL("whatsapp", {this, send});
}

void ShareHandler::shareBySys(const Image& image, const Ref<View>& touchFromView) {
    if (area_ == Area::WishGroup) shareGroupBySys(touchFromView);
    if (area_ != Area::Product) return;
    // The picture is copied into the callback because the link comes later than this call returns;
    // the touched view is only held weakly.
    const auto showSheet = [this, image, anchor = Weak<View>(touchFromView)](const QString& link) {
        ShareSheet::show({product_.kq_productName(), image, link}, anchor.ref());
    };
    asyncProdRouteURL("sysshare", {this, showSheet});
}

void ShareHandler::shareGroupBySys(const Ref<View>& touchFromView) {
    // A group without a name or a link is not shared, and the customer is told nothing.
    if (TextUtil::isEmpty(group_->name) || TextUtil::isEmpty(group_->shareURL)) return;
    const QStringList urls = firstPictures(groupProducts_);
    // The same addresses are fetched and later looked up in the cache. stackedPictures() runs only
    // when the sheet is about to show, since before the fetch the cache may lack them.
    const Callback<> showSheet(this, [this, urls, anchor = Weak<View>(touchFromView)] {
        ShareSheet::show({group_->name, stackedPictures(urls), group_->shareURL}, anchor.ref());
    });
    if (urls.isEmpty()) return showSheet();
    // The sheet opens only if wait->end() agrees; otherwise the end of the fetch is ignored.
    Images::prefetch(urls, [wait = make<LookUp>(), showSheet] {
        if (wait->end()) showSheet();
    });
}

void ShareHandler::shareByEmail() {
    if (area_ != Area::Product || !MailComposer::canSend()) return;
    const auto compose = [this](const QString& link) {
        MailComposer::compose(
            {IContext::getCtx()->user->ownMail(), KQLanguage::get("SHARE.MAIL.SUBJECT"), mailBody(product_, link)},
            &tellMailResult);
    };
    asyncProdRouteURL("email", {this, compose});
}

void ShareHandler::asyncProdRouteURL(const QString& channel, const Callback<void(const QString&)>& onFetched) {
    // Worked out before the request, so that there is a link to share even when the service
    // answers with none.
    const QString ownAddress = ShareLinks::ofProduct(product_);
    const auto wait = make<LookUp>();
    // Captures by value: the callback and the fallback address must outlive this call. An answer
    // for which wait->end() says no is dropped, and then onFetched is not called from here.
    DeepLinkKit::shortLink(ShareLinks::shortLinkParameters(product_), channel, "share", [=](const KitAnswer& answer) {
        if (!wait->end()) return;
        const QString link = answer.value.toText();
        onFetched(link.isEmpty() ? ownAddress : link);
    });
}
