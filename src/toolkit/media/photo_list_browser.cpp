/*
 * Feeds the photo browser from a list that does not change: show wraps the pictures in a source,
 * which answers the browser's questions by index, and presents the browser.
 */
#include "toolkit/media/photo_list_browser.h"

#include "toolkit/screens/navigation_controller.h"

class PhotoListBrowser::Source : public Counted, public PhotoBrowserDelegate {
public:
    explicit Source(const QList<Picture>& pictures) : pictures_(pictures) {}

    int photoCount(PhotoBrowser&) override { return int(pictures_.size()); }
    Photo photoAt(PhotoBrowser&, int index) override { return {pictures_[index].address, pictures_[index].caption}; }
    // The small picture travels as the address, and its caption stays empty.
    Photo thumbnailAt(PhotoBrowser&, int index) override { return {pictures_[index].thumbnail}; }

private:
    const QList<Picture> pictures_;
};

// The base is built before source_ is set, so until then it is the caller's reference that keeps
// the source alive.
PhotoListBrowser::PhotoListBrowser(const Ref<Source>& source, const Options& options)
    : PhotoBrowser(source, options), source_(source) {}

void PhotoListBrowser::show(ViewController& presenter, const QList<Picture>& pictures, const Options& options) {
    const auto stack = make<NavigationController>(make<PhotoListBrowser>(make<Source>(pictures), options));
    stack->setTransition(Transition::CrossDissolve);
    presenter.present(stack);
}
