#pragma once

#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "tests/support/context_view_test.h"
#include "tests/support/test_kits.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/drawer/rtl_helper.h"

// An empty screen of the shop, in the place of the home screen, with the shipped categories.
class CateSelectorTest : public ContextViewTest {
protected:
    void SetUp() override { startIn("en-GB"); }

    void startIn(const QString& language) {
        screen = nullptr;
        ctx() ? restart(language) : start(language);
        RTLHelper::initRTL();
        CateHandler::initLangCateByKey(language);
        SmartCateHandler::initSmartCatesJson(SmartCateHandler::shippedVersion, language);
        ctx()->rootViewController = screen = make<KelbViewController>();
        ctx()->rootNavController = app.show(make<NavigationController>(screen));
    }

    // Until the selector has opened, or has closed and faded.
    void rest() { clock.advance(3); }

    template <class T = ViewController>
    Ref<T> pushed() {
        const auto top = app.top();
        return top == screen ? nullptr : top.as<T>();
    }

    Ref<KelbViewController> screen;
};
