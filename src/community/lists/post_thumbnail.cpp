/*
 * Fills the square at the start of a post's row with a picture, a film's still or the name of a
 * forum. Whichever is asked for, clear() runs first, so a cell that is used again drops the load,
 * the image and the subviews of its earlier post.
 */
#include "community/lists/post_thumbnail.h"

#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

// The box is made here but joins the view in showForumName; box_ keeps it alive each time clear()
// takes it out.
PostThumbnail::PostThumbnail() : ImageView(QRectF(10, 10, side, side)), box_(make<View>(QRectF(0, 0, side, side))) {
    setIdentifier("PostThumbnail");
    setMode(ContentMode::Fill);
    box_->setBackground(ShopLook::page);
    box_->border(Decoration::hairline(), Decoration::hairlineColor, 2);
    name_ = box_->addLabel({5, 5, 55, 55}, "10,#000000,center,line4");
}

void PostThumbnail::showPicture(const QString& encodedUrl) {
    clear();
    if (!encodedUrl.isEmpty()) setImageWithURL(encodedUrl, {}, {.retryFailed = true}, {}, SpinnerStyle::Gray);
}

void PostThumbnail::showFilm(const QString& videoId) {
    showPicture(videoId.isEmpty() ? QString() : TextUtil::fixUrlEncode(KQImgHandler::getYoutubeClipImage(videoId)));
    // Must follow showPicture, whose clear() would remove the icon again.
    addPlayIcon(videoId, !videoId.isEmpty(), "Video Play From BBS");
}

void PostThumbnail::showForumName(const QString& name) {
    clear();
    name_->setText(name);
    if (!name.isEmpty()) addSubview(box_);
}

void PostThumbnail::clear() {
    // Stops the load before the image is emptied, so that a late picture does not land on the next
    // post.
    cancelLoad();
    setImage({});
    removeActivityIndicator();
    removeAllSubviews();
}
