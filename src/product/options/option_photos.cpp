/*
 * Puts a photo browser with this object as its delegate into a navigation controller, and fades
 * that in over the given screen.
 */
#include "product/options/option_photos.h"

#include "toolkit/view/navigation_controller.h"

void OptionPhotos::presentFrom(ViewController& screen, const PhotoBrowser::Options& options) {
    const auto navigation = make<NavigationController>(make<PhotoBrowser>(Ref(this), options));
    navigation->setTransition(ViewController::Transition::CrossDissolve);
    screen.present(navigation);
}
