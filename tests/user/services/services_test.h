#pragma once

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/ex_util.h"
#include "demo/records/customers.h"
#include "tests/support/shopper_test.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/window/window.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

// The app on its home screen, with or without the demo customer's stored login.
class ServicesTest : public ShopperTest {
protected:
    static QString text(const QString& key) { return KQLanguage::get(key); }
    static KQUser& user() { return *IContext::getCtx()->user; }
    static QString secret(const QString& name) { return EXUtil::getKeyChainValue(name).value_or(""); }

    // Also starts again.
    void start(const StartOptions& options = {}) {
        std::exchange(hasStarted_, true) ? app.restart(options) : app.start(options);
        clock.advance(3);
    }
    void startAsCustomer(const StartOptions& options = {}) {
        storeLogin();
        start(options);
    }

    // An overlay still waits for something.
    static bool isLocked(const Ref<View>& view = Window::app()) {
        const auto overlay = view.as<ProgressOverlay>();
        if (overlay && overlay->isShown() && overlay->mode() != ProgressOverlay::Mode::Text) return true;
        return std::ranges::any_of(view->subviews(), [](const Ref<View>& child) { return isLocked(child); });
    }
    static QStringList askedFor(const QString& call, const QString& argument) {
        QStringList values;
        for (const Json& arguments : TestKits::asked(call)) values.append(arguments[argument].toText());
        return values;
    }
    // "+" for each subscription and "-" for each cancellation of a topic since the journal was cleared.
    static QString topicChanges() {
        QString changes;
        for (const QString& call : Journal::calls("push"))
            changes += call == u"subscribe" ? "+" : call == u"unsubscribe" ? "-" : "";
        return changes;
    }

private:
    bool hasStarted_ = false;
};
