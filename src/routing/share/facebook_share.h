#pragma once

#include <QString>

#include "platform/core/ref.h"

class ViewController;

// A post on Facebook and what follows from it, also when the screen, which may be absent, has gone by then.
class FacebookShare {
public:
    // Earns points.
    static void product(const QString& productId, const QString& link, const Ref<ViewController>& screen);
    static void wishGroup(const QString& groupLink, const Ref<ViewController>& screen);
    // The shop names the link, whom to tell of the post, and the page that follows it.
    static void campaign(const QString& eventKey, const Ref<ViewController>& screen);
};
