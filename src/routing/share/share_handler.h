#pragma once

#include <QString>

#include "platform/core/ref.h"

class Image;
class Json;
class View;
class ViewController;
class WishGroup;

// Shares one thing through one channel.
class ShareHandler : public Counted {
public:
    explicit ShareHandler(const Json& product);
    static Ref<ShareHandler> withWishlistGroup(const Ref<WishGroup>& group, const Json& products);
    static Ref<ShareHandler> withFBServerConfig(const QString& config);

    void shareToFacebook(const Ref<ViewController>& screen);
    void shareToWhatsApp(const Ref<ViewController>& screen);
    void shareByEmail(const Ref<ViewController>& screen);
    // The picture may be empty. On a pad the sheet points at the touched view.
    void shareBySys(const Ref<ViewController>& screen, const Image& image, const Ref<View>& touchFromView);
};
