#pragma once

#include "platform/core/callback.h"

class Json;
class ViewController;
struct LaunchOptions;

// The log-in with Facebook, and the start of its kit.
class FacebookHandler {
public:
    static void initOnStartup(const LaunchOptions& options);
    static void login(const Callback<>& completion, const Ref<ViewController>& screen);
    static void webShareFacebook(const Json& parameters);
};
