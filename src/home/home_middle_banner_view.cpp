/*
 * Shows one promotion: the constructor starts the download of the picture, and showPicture builds
 * the content when it arrives, sets the height and reports it through middleBannerLoadSuccess.
 * Until then, or without a picture, there is nothing to tap.
 */
#include "home/home_middle_banner_view.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "platform/core/ratio.h"
#include "routing/route_handler.h"
#include "toolkit/pictures/image_view.h"

HomeMiddleBannerView::HomeMiddleBannerView(const Json& middleBanner)
    : View({0, 0, double(IContext::getCtx()->envs->screenWidth), 0}), middlesDic_(middleBanner) {
    setIdentifier("MiddleBanner");
    drawIt();
}

void HomeMiddleBannerView::drawIt() {
    if (!TextUtil::isDictionaryNoNULL(middlesDic_)) return;
    KQImgHandler::downImg(middlesDic_.safeString("banner_image"), {this, &HomeMiddleBannerView::showPicture});
}

void HomeMiddleBannerView::showPicture(const Image& picture) {
    if (!picture) return;
    const auto spacer = addSubview(make<View>(QRectF(0, 0, width(), 10)));
    spacer->setCss("#f7f7f7");
    spacer->addLineUpDown();

    // The picture keeps its proportions: at a width of 375, one of 750 by 300 becomes 150 high,
    // which with the spacer makes 160.
    const double pictureHeight = width() * ratio(picture.size().height(), picture.size().width(), 0);
    const auto shown = addSubview(make<ImageView>(QRectF(0, spacer->bottom(), width(), pictureHeight), picture));
    shown->setClips(true);
    setHeight(shown->bottom());

    onTap(this, &HomeMiddleBannerView::activityTap);
    middleBannerLoadSuccess(height());
}

void HomeMiddleBannerView::activityTap() {
    const Link link = Link::ofShop(middlesDic_.safeString("url"));
    // canHandelURLByString does the opening itself where it can, so the web view is just the
    // fallback.
    if (TextUtil::isNotEmpty(link.text()) && !RouteHandler::canHandelURLByString(link))
        RouteHandler::openWebViewUrl(link);
}
