#pragma once

#include "app/core/i_context.h"
#include "demo/records/customers.h"
#include "platform/device/application.h"
#include "platform/store/keychain.h"
#include "tests/support/shopper_test.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/user_keys.h"

inline const QString site = "http://www.shop.example";

class LinksTest : public ShopperTest {
protected:
    static IContext& ctx() { return *IContext::getCtx(); }

    // The classes of the screens above the home screen, once they have arrived.
    QString opened() {
        app.waitForScreens();
        QStringList names;
        for (const Ref<ViewController>& screen : ctx().rootNavController->screens().mid(1))
            names.append(screen->className());
        return names.join(' ');
    }
    QString follow(const QString& address) {
        Application::open({.address = address});
        return opened();
    }
    void goHome() {
        ctx().rootNavController->popToRoot(false);
        app.waitForScreens();
    }
    // All that has gone to the visit statistics, the remote log and the crash reporter.
    QString reported() {
        clock.advance(30);
        QString text;
        for (const DemoRequest& report : shop.requests("/?com=record&t=visit") + shop.requests("/gelf"))
            text += report.url.toString() + report.body + '\n';
        for (const Journal::Entry& entry : Journal::entries("crash")) text += entry.arguments.serialize();
        return text;
    }
};
