#include "routing/share/share_handler.h"

#include "platform/core/json.h"
#include "platform/core/pending.h"
#include "routing/open_pending_screen.h"

ShareHandler::ShareHandler(const Json& product) {
    PENDING("ShareHandler::ShareHandler");
}

void ShareHandler::shareToFacebook(const Ref<ViewController>& screen) {
    PENDING("ShareHandler::shareToFacebook");
}

void ShareHandler::shareToWhatsApp(const Ref<ViewController>& screen) {
    PENDING("ShareHandler::shareToWhatsApp");
    openPendingScreen("Share");
}

void ShareHandler::shareByEmail(const Ref<ViewController>& screen) {
    PENDING("ShareHandler::shareByEmail");
    openPendingScreen("Share");
}

void ShareHandler::shareBySys(const Ref<ViewController>& screen, const Image& image, const Ref<View>& touchFromView) {
    PENDING("ShareHandler::shareBySys");
    openPendingScreen("Share");
}

Ref<ShareHandler> ShareHandler::withFBServerConfig(const QString& config) {
    return PENDING("ShareHandler::withFBServerConfig"), make<ShareHandler>(Json());
}

Ref<ShareHandler> ShareHandler::withWishlistGroup(const Ref<WishGroup>& group, const Json& products) {
    return PENDING("ShareHandler::withWishlistGroup"), make<ShareHandler>(Json());
}
