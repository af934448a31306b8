/*
 * Adds the pieces that rows share to a view that the caller passes: author, stars, copyable text,
 * thumbnails and a film's still. Frames are in that view's coordinates, and those of author and
 * stars are fixed, so the caller must lay out its own contents around them. No state is kept
 * between calls; what a later tap needs is captured when the thumbnail is made.
 */
#include "reviews/rows/review_parts.h"

#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "reviews/rows/review_record.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/widgets/customer_avatar.h"
#include "ui/widgets/star_view.h"

namespace {

void tapReviewImg(View* view, const QList<ReviewPhoto>& photos, int index) {
    showReviewPhotos(*view->controller(), photos, {.firstIndex = index, .showsArrows = true});
}

}  // namespace

// The name passes through publicName here, so a caller may hand it over as the shop sent it. The
// date's frame ends at 50, which the rows' layout counts on.
void ReviewParts::addAuthor(View& row, const Author& author, const char* nameStyle, const char* dateStyle) {
    row.addSubview(make<CustomerAvatar>(author.avatar));
    row.addLabel(QRectF(55, 10, 150, 20), nameStyle, ReviewRecord::publicName(author.name));
    row.addLabel(QRectF(55, 30, 130, 20), dateStyle, author.date);
}

void ReviewParts::addStars(View& row, float rating) {
    row.addSubview(make<StarView>(QRectF(-20, 50, 100, 30)))->setPoints(rating, -1);
}

Ref<Label> ReviewParts::addText(View& row, QRectF frame, const Font& font, QColor color, const QString& text) {
    const auto label = row.addSubview(make<Label>(frame));
    label->setFont(font);
    label->setColor(color);
    label->setLines(0);
    label->setText(text);
    label->attachLongTapCopyEvt();
    return label;
}

void ReviewParts::addThumbnail(View& box, QPointF place, const QString& address, const QList<ReviewPhoto>& photos,
                               int index) {
    const auto thumbnail = box.addSubview(
        make<ImageView>(QRectF(place, QSizeF(thumbnailSide, thumbnailSide)), Image(), ContentMode::Fill));
    thumbnail->setIdentifier(format("ReviewPhoto%i", index));
    thumbnail->setCornerRadius(2);
    thumbnail->setClips(true);

    // Copies the list, so a tap does not depend on the caller's photos still being there.
    const auto open = [view = thumbnail.get(), photos, index] { tapReviewImg(view, photos, index); };
    // The tap is attached here and not at once, so the placeholder does not react while the
    // picture loads. A result without an image gets the tap too.
    const auto loaded = [view = thumbnail.get(), open](const ImageView::Loaded& result) {
        if (!result.image) view->setImage(Image::named("no-image"));
        view->onTap(view, open);
    };
    // The thumbnail is named as the callback's owner because both lambdas hold it as a bare
    // pointer.
    thumbnail->load(TextUtil::fixUrlEncode4ImageUrl(address), Image::named("phimg.png"), {thumbnail.get(), loaded});
}

void ReviewParts::addStill(View& row, QRectF frame, const QString& videoCode, const QString& event) {
    const auto still = row.addSubview(make<ImageView>(frame));
    still->setIdentifier("ReviewFilm");
    still->setImageWithURL(TextUtil::fixUrlEncode(KQImgHandler::getYoutubeClipImage(videoCode)), {},
                           {.retryFailed = true}, {}, SpinnerStyle::Gray);
    still->addPlayIcon(videoCode, true, event);
}
