#pragma once

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "demo/records/customers.h"
#include "demo/records/forum.h"
#include "tests/support/app_test.h"
#include "toolkit/view/list_view.h"
#include "toolkit/view/navigation_controller.h"
#include "user/kq_user.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

class ForumReadingTest : public AppTest {
protected:
    static constexpr auto dress = "My new summer dress";
    static constexpr auto battery = "How long does the battery of the H7 really last?";

    void logIn() {
        IContext::getCtx()->user->usermail = DemoCustomer::demoEmail;
        IContext::getCtx()->user->userPwd = DemoCustomer::demoPassword;
        UserHandler::autoLogin(false);
        app.settle();
    }

    void logInOnScreen() {
        app.type("LoginMail", DemoCustomer::demoEmail);
        app.type("LoginPass", DemoCustomer::demoPassword);
        app.tap("LoginSubmit");
        clock.advance(3);
    }

    void tapText(const char* key) {
        app.tap(KQLanguage::get(key));
        clock.advance(1);
    }

    void goBack() {
        app.tap("TopBackBtn");
        clock.advance(1);
    }

    DemoPost postTitled(const QString& title) {
        DemoPost found;
        shop.withState<DemoForum>([&](DemoForum& forum) {
            for (const DemoPost& post : forum.posts())
                if (post.title == title) found = post;
        });
        return found;
    }

    int rowsOf(const QString& list) { return app.find<ListView>(list)->count(); }

    static Ref<View> partOf(const Ref<View>& view, const QString& identifier) {
        if (view->identifier() == identifier) return view;
        for (const Ref<View>& child : view->subviews())
            if (const Ref<View> found = partOf(child, identifier)) return found;
        return nullptr;
    }
};
