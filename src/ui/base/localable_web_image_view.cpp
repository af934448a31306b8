/*
 * Sets a picture from the app or from the web and remembers it in srcImg_, so that a colour can be
 * put on, held back or taken off.
 */
#include "ui/base/localable_web_image_view.h"

#include "app/util/text_util.h"

void LocalableWebImageView::setLocalableUrl(const QString& url) {
    const QString address = TextUtil::fixUrlEncode4ImageUrl(url);
    const Image own = Image::named(QUrl(address).fileName());
    if (!own) return setImageWithURL(address, Completion(this, &LocalableWebImageView::didLoad), SpinnerStyle::Gray);
    // An earlier web load that still runs could otherwise replace the app's own picture later.
    cancelLoad();
    removeActivityIndicator();
    setImage(own);
    didLoad({.image = own});
}

void LocalableWebImageView::didLoad(const Loaded& loaded) {
    srcImg_ = loaded.image;
    // Emptied even when no picture came, so the colour does not carry over to the next load.
    const QColor waiting = std::exchange(deferColor_, {});
    if (srcImg_ && waiting.isValid()) setTint(waiting);
}

void LocalableWebImageView::setHightLightColor(QColor color) {
    if (srcImg_)
        setTint(color);
    else
        deferColor_ = color;
}

void LocalableWebImageView::resetSrcImage() {
    deferColor_ = QColor();
    setTint({});
    if (srcImg_) setImage(srcImg_);
}
