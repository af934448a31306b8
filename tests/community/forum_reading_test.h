/*
 * Base for tests that read the forum: titles of known demo posts, and steps to tap by text key, go
 * back, look up a stored post and count a list's rows. Both navigation steps advance the clock by
 * one second, so screens and messages can follow the tap.
 */
#pragma once

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "demo/records/customers.h"
#include "demo/records/forum.h"
#include "tests/support/shopper_test.h"
#include "tests/support/view_search.h"
#include "toolkit/lists/list_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/kq_user.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

class ForumReadingTest : public ShopperTest {
protected:
    static constexpr auto dress = "My new summer dress";
    static constexpr auto battery = "How long does the battery of the H7 really last?";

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
            /* The loop runs to the end, so the last post with this title wins. Without a match an
               empty DemoPost is returned. */
            for (const DemoPost& post : forum.posts())
                if (post.title == title) found = post;
        });
        return found;
    }

    int rowsOf(const QString& list) { return app.find<ListView>(list)->count(); }
};
