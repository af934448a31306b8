/*
 * Opens a full-screen browser over a fixed list of customers' photos. show() wraps the list in a
 * Source, which answers the browser's questions about count, photo and thumbnail, and presents the
 * browser inside a navigation controller with a cross-fade.
 */
#include "reviews/photos/review_photo_browser.h"

#include "app/util/text_util.h"
#include "toolkit/view/navigation_controller.h"

class ReviewPhotoBrowser::Source : public Counted, public PhotoBrowserDelegate {
public:
    explicit Source(const QList<ReviewPhoto>& photos) : photos_(photos) {}

    int photoCount(PhotoBrowser&) override { return int(photos_.size()); }
    Photo photoAt(PhotoBrowser&, int index) override { return {TextUtil::fixUrlEncode4ImageUrl(photos_[index].large)}; }
    Photo thumbnailAt(PhotoBrowser&, int index) override {
        return {TextUtil::fixUrlEncode4ImageUrl(photos_[index].small)};
    }

private:
    // Constant, so the count that the browser was told and the indexes that it asks for stay in
    // agreement.
    const QList<ReviewPhoto> photos_;
};

// The source goes to the base as its delegate and into source_, which keeps it alive as long as
// the browser.
ReviewPhotoBrowser::ReviewPhotoBrowser(const Ref<Source>& source, const Options& options)
    : PhotoBrowser(source, options), source_(source) {}

void ReviewPhotoBrowser::show(ViewController& presenter, const QList<ReviewPhoto>& photos, const Options& options) {
    const auto stack = make<NavigationController>(make<ReviewPhotoBrowser>(make<Source>(photos), options));
    stack->setTransition(Transition::CrossDissolve);
    presenter.present(stack);
}
