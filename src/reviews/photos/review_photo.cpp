/*
 * Converts customers' photos into the pictures of the toolkit's list browser, repairing their
 * addresses on the way, and opens it over the presenter.
 */
#include "reviews/photos/review_photo.h"

#include "app/util/text_util.h"
#include "toolkit/media/photo_list_browser.h"

void showReviewPhotos(ViewController& presenter, const QList<ReviewPhoto>& photos,
                      const PhotoBrowser::Options& options) {
    QList<PhotoListBrowser::Picture> pictures;
    // The large address goes first here, the reverse of the order in ReviewPhoto.
    for (const ReviewPhoto& photo : photos)
        pictures.append({TextUtil::fixUrlEncode4ImageUrl(photo.large), TextUtil::fixUrlEncode4ImageUrl(photo.small)});
    PhotoListBrowser::show(presenter, pictures, options);
}
