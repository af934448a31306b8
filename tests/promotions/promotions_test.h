/*
 * Gives the promotion tests their common steps: following links, going home and naming the top
 * screen, with waits for screens in between, and setting or reading the shop's traffic by the
 * names that Assumed::path() resolves.
 */
#pragma once

#include "app/core/i_context.h"
#include "app/net/assumed.h"
#include "demo/routes.h"
#include "platform/device/application.h"
#include "tests/support/app_test.h"
#include "toolkit/screens/navigation_controller.h"

class PromotionsTest : public AppTest {
protected:
    static IContext& ctx() { return *IContext::getCtx(); }

    void follow(const QString& route) {
        Application::open({.address = "kelbrin://" + route});
        app.waitForScreens();
    }
    QString topName() {
        app.waitForScreens();
        return app.top()->className();
    }
    void goHome() {
        ctx().rootNavController->popToRoot(false);
        app.waitForScreens();
    }
    void answer(const QString& pathName, const Json& reply) { shop.reply(Assumed::path(pathName), reply); }
    /* Needs at least one request to that path, since it takes the last. */
    DemoRequest lastAsked(const QString& pathName) { return shop.requests(Assumed::path(pathName)).last(); }
};
