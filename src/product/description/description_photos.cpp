#include "product/description/description_photos.h"

#include "app/core/i_context.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "toolkit/controls/web_view.h"
#include "toolkit/view/navigation_controller.h"

void DescriptionPhotos::showPhotoViewer(const QStringList& urls, const QString& tapped) {
    if (urls.isEmpty()) return;
    urls_ = urls;
    current_ = int(urls.contains(tapped) ? urls.indexOf(tapped) : std::min<qsizetype>(current_, urls.size() - 1));
    const PhotoBrowser::Options options{
        .firstIndex = current_, .showsArrows = true, .alwaysShowsControls = source_ == Source::WebPage};
    const auto browser = make<NavigationController>(make<PhotoBrowser>(this, options));
    browser->setTransition(ViewController::Transition::CrossDissolve);
    IContext::getCtx()->rootNavController->present(browser);
}

bool DescriptionPhotos::takeImageTap(WebView& page, const QUrl& url) {
    if (!url.scheme().startsWith(u"appimageclick")) return false;
    const QString tapped = QString(url.toEncoded()).section(':', 1);
    const auto show = [this, tapped](const Json& all) {
        showPhotoViewer(all.toText().split(',', Qt::SkipEmptyParts), tapped);
    };
    page.run("appGetAllPageImages()", {this, show});
    return true;
}

DescriptionPhotos::Photo DescriptionPhotos::photoAt(PhotoBrowser& browser, int index) {
    if (source_ == Source::WebPage) return thumbnailAt(browser, index);
    return {TextUtil::fixUrlEncode4ImageUrl(KQImgHandler::replaceThumbImgToOrigin(urls_.value(index)))};
}

DescriptionPhotos::Photo DescriptionPhotos::thumbnailAt(PhotoBrowser&, int index) {
    return {TextUtil::fixUrlEncode4ImageUrl(urls_.value(index))};
}
