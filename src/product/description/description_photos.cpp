/*
 * Turns a tap on a picture of a description into the full-screen browser. From a web page the tap
 * arrives as an address: takeImageTap() claims it, asks the page for its list of pictures, and the
 * browser opens once that answer has come. Descriptions drawn by the app call showPhotoViewer()
 * with their own list.
 */
#include "product/description/description_photos.h"

#include "app/core/i_context.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "routing/web/web_pages.h"
#include "toolkit/media/photo_list_browser.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/web/web_view.h"

void DescriptionPhotos::showPhotoViewer(const QStringList& urls, const QString& tapped) {
    if (urls.isEmpty()) return;
    // The remembered place is cut to the list at hand: 7 remembered, with 3 pictures now, gives 2.
    current_ = int(urls.contains(tapped) ? urls.indexOf(tapped) : std::min<qsizetype>(current_, urls.size() - 1));
    const bool isWebPage = source_ == Source::WebPage;
    QList<PhotoListBrowser::Picture> pictures;
    for (const QString& url : urls) {
        const QString large = isWebPage ? url : KQImgHandler::replaceThumbImgToOrigin(url);
        pictures.append({TextUtil::fixUrlEncode4ImageUrl(large), TextUtil::fixUrlEncode4ImageUrl(url)});
    }
    PhotoListBrowser::show(*IContext::getCtx()->rootNavController, pictures,
                           {.firstIndex = current_, .showsArrows = true, .alwaysShowsControls = isWebPage});
}

bool DescriptionPhotos::takeImageTap(WebView& page, const QUrl& url) {
    if (!url.scheme().startsWith(u"appimageclick")) return false;
    // Another site's page could lay its own over her checkout, and its frame open these again and again.
    const bool isMeant = WebPages::isShopPage(page.url()) && (page.isAskedByShop() || page.takeTap());
    // A refused tap is still claimed, so the web view does not try to load its address.
    if (!isMeant) return true;
    // Everything after the first colon is the picture's address, further colons included.
    const QString tapped = QString(url.toEncoded()).section(':', 1);
    const auto show = [this, tapped](const Json& all) {
        showPhotoViewer(all.toText().split(',', Qt::SkipEmptyParts), tapped);
    };
    page.run("appGetAllPageImages()", {this, show});
    return true;
}
