#pragma once

#include "app/core/kq_language.h"
#include "tests/support/shopper_test.h"
#include "tests/support/sight.h"
#include "toolkit/screens/view_controller.h"
#include "user/user_keys.h"

// The whole app in the hands of someone who waits after each tap.
class CustomerTest : public ShopperTest {
protected:
    static QString text(const QString& key) { return KQLanguage::get(key); }

    // With the stand-ins of the outside services, as in the demo.
    void startIn(const QString& language) {
        app.start({.userDefaults = {{UserKey::language, language}}, .settings = {{"kits.standIns", true}}});
    }
    void tap(const Target& what) {
        app.tap(what);
        clock.advance(patience);
    }
    // Beside an open drawer, or beside the filter window.
    void tapEdge(bool isLeft) {
        app.tapAt({isLeft ? 10.0 : 365.0, 400});
        clock.advance(patience);
    }
    QString screenName() { return app.top()->className(); }

    // From the top of the screen.
    template <class T>
    static QList<Ref<T>> inSight() {
        QList<Ref<T>> views;
        for (const Sight::Item& item : Sight().items)
            if (const Ref<T> view = item.view.as<T>(); view && item.isInSight()) views.append(view);
        return views;
    }

    double patience = 1;
};
