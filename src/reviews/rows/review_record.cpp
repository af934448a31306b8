/*
 * Turns the fields of a review or film into values that can be shown, choosing between the several
 * names that a field may have and undoing HTML escapes.
 */
#include "reviews/rows/review_record.h"

#include "app/net/kq_img_handler.h"
#include "app/util/first_text.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/device/device.h"
#include "platform/text/html.h"
#include "routing/web/kq_text_handler.h"

// Unescapes first, so that an @ sent as an entity is found too.
QString ReviewRecord::publicName(const QString& name) {
    return KelbString::cutCharIfHas(Html::unescape(name), "@");
}

QList<ReviewPhoto> ReviewRecord::photosIn(const Json& images) {
    QList<ReviewPhoto> photos;
    for (const Json& image : images.toList()) {
        // Each address stands in for the other when one is missing; entries that are not
        // dictionaries are skipped.
        const ReviewRecord photo{image};
        if (image.isDict())
            photos.append(
                {photo.firstOf({"image_url", "large_image_url"}), photo.firstOf({"large_image_url", "image_url"})});
    }
    return photos;
}

int ReviewRecord::fontSize() {
    return Device::current().isPad() ? 16 : 14;
}

QString ReviewRecord::firstOf(std::initializer_list<const char*> keys) const {
    return firstText(json, keys);
}

QString ReviewRecord::reply() const {
    const QString sent = json.safeString("reviews_reply_text");
    if (sent.isEmpty()) return sent;
    const QString text = KQTextHandler::unescapeHtml(sent);
    // The first unescaping may bring out escaped tags. Once these are removed, a second one
    // resolves what was escaped twice: &amp;amp; became &amp; and now becomes &.
    return text.contains('<') ? KQTextHandler::unescapeHtml(TextUtil::killHtmlTags(text)) : text;
}

// A code in the record wins; the film's address is scanned for one when there is none.
QString ReviewRecord::videoCode() const {
    const QString code = firstOf({"vcode"});
    return code.isEmpty() ? KQImgHandler::scanURLVCode(json.safeString("video_url")) : code;
}
