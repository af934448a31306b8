/*
 * Gives the search tests a started app, the ways into the overlay and a reading of the resulting
 * list. openOverlay() first returns to the home screen, and search() builds on it, so each search
 * begins from a stack of one screen.
 */
#pragma once

#include "app/core/i_context.h"
#include "catalog/list/category_prods_view_controller.h"
#include "platform/device/device.h"
#include "search/search_handler.h"
#include "tests/support/app_test.h"
#include "tests/support/cut_off_texts.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/rotation.h"
#include "user/user_keys.h"

// The app on its home screen, and the customer's ways into the search overlay.
class SearchTest : public AppTest {
protected:
    void start(const QString& language = "en-GB") {
        app.restart({.device = [](Device& device) { device.hasFedMicrophone = true; },
                     .userDefaults = {{UserKey::language, language}}});
    }

    void startPad() {
        app.restart({.device = [](Device& device) {
            device.kind = Device::Kind::Pad;
            device.portraitSize = {768, 1024};
        }});
    }

    void turn(bool toLandscape) {
        // ASSERT leaves just this function when the turn fails; the calling test carries on.
        ASSERT_TRUE(turnDevice(toLandscape));
        clock.advance(1);
    }

    static Ref<SearchHandler> overlay() { return IContext::getCtx()->searchHandler; }
    static Ref<NavigationController> stack() { return IContext::getCtx()->rootNavController; }

    // With an empty field, over the home screen.
    void openOverlay() {
        app.waitForScreens();
        stack()->popToRoot(false);
        app.settle();
        // The keyword is cleared before show(), because show() fills the field with it.
        overlay()->setLastKeyWord("");
        overlay()->show();
    }

    void search(const QString& text) {
        openOverlay();
        app.type("Search.field", text + '\n');
        app.waitForScreens();
    }

    // The keyword of the one product list above the home screen.
    QString listedKeyword() {
        app.waitForScreens();
        // The check comes before the request is read, so an old request cannot pass for a search
        // that led elsewhere.
        if (!app.top<CategoryProdsViewController>() || stack()->screens().size() != 2) return "(no single list)";
        return shop.requests("search", "getSearchData").last().param("keyword");
    }
};
