#pragma once

#include "platform/core/ref.h"

class Json;
class ViewController;

// Shares one thing through one channel.
class ShareHandler : public Counted {
public:
    explicit ShareHandler(const Json& product);

    void shareToFacebook(const Ref<ViewController>& screen);
};
