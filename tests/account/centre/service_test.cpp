/*
 * Takes a customer through the ways to reach the service: the contact form, the help centre, the
 * newsletter choices and the live chat. The form tests compare what was typed with the request
 * that the shop received. The chat is a single view kept in the context, which outlives the
 * screens: ChatMinus shrinks it to an icon, and openChat brings the same conversation back. Its
 * page is real web content, so the tests run scripts in it and wait with eventually where a fixed
 * step of the clock may not be enough.
 */
#include "account/service/chat_view_controller.h"
#include "account/service/contact_us_view_controller.h"
#include "account/service/unsubscribe_view_controller.h"
#include "app/core/notify.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "tests/account/centre/account_test.h"
#include "toolkit/text/text_input.h"
#include "user/session_renewal.h"
#include "user/user_handler.h"

namespace {

using Service = AccountTest;

TEST_F(Service, AMessageAboutAnOrderCarriesTheOrderAndTheDevice) {
    startAsMia();
    const QString send = "/index.php?com=setting&t=contactUs";
    app.open<ContactUsViewController>(Json::parse(R"({"orders_id": "77", "track_number": "T9", "format_total": "$31.50",
        "ship_total": "$4.20", "items": [{"products_id": "1001", "products_name": "Lamp", "products_quantity": 3}],
        "status_historys": [{"status": "2", "date": "May 5", "time": "10:15"},
                            {"status": "22", "date": "May 6", "time": "09:30"}]})"));
    // Blanks alone do not count as a message. Typing adds to what is there, so the text sent below
    // begins with these two blanks, while the blank added to the mail address is cut off.
    app.type("ContactMessage", "  ");
    EXPECT_TRUE(app.seesPart("For a question about an order"));
    tap(text("SUBMIT"));
    EXPECT_TRUE(app.sees(text("ERRMSG.CONTACT.NEEDALL")));
    app.type("ContactMessage", "Where?");
    app.type("ContactMail", " ");
    shop.reply(send, refusal("Try later"));
    tap(text("SUBMIT"));
    EXPECT_TRUE(app.sees("Try later"));
    shop.recover();
    // Read after the refused attempt, so that the 3 points taken off belong to the accepted
    // message alone.
    const int score = user().userValues;
    // With the answer held back, leaving has to be confirmed. The question must vanish by itself
    // once the answer is there.
    shop.hold(send);
    tap(text("SUBMIT"));
    app.swipeBack();
    EXPECT_TRUE(app.sees(text("CONTROL.LEAVE.PAGE")));
    shop.recover();
    clock.advance(1);
    EXPECT_FALSE(app.sees(text("CONTROL.LEAVE.PAGE")));

    const DemoRequest sent = shop.requests(send).last();
    EXPECT_EQ(sent.param("title"), "About order 77");
    EXPECT_EQ(sent.param("email"), DemoCustomer::demoEmail);
    // Status 2 is written as a word, while 22 has none and is sent as its number. The comparison
    // stops before the model number, as the details of the device follow there.
    EXPECT_EQ(sent.param("msg").section("\nModel number: ", 0, 0),
              "  Where?\n\n\n----- Order Info -----\nID1001 Lamp x 3\n\nProcessing - May 5 10:15\n22 - May 6 09:30\n\n"
              "TrackNo:T9\n\nTotal:$31.50\nShipFee:$4.20");
    EXPECT_TRUE(sent.param("msg").endsWith("Connection method: Network_WIFI"));
    EXPECT_EQ(user().userValues, score - 3);
    app.keepPicture("contact-thanks");
    tap(text("LABEL.CONTACT.SHOP"));
    EXPECT_EQ(screenName(), "HomeViewController");

    app.open<ContactUsViewController>();
    for (const char* field : {"ContactTopic", "ContactMessage"}) app.type(field, "hello");
    // This time she confirms that she leaves while the message is on its way, and must still be
    // told that it has arrived.
    shop.hold(send);
    tap(text("SUBMIT"));
    app.tap("TopBackBtn");
    tap(text("OK"));
    shop.recover();
    EXPECT_TRUE(app.sees(text("LABEL.CONTACT.DONE"))) << "also when she has left";
}

TEST_F(Service, TheHelpCentreLeadsToItsPagesAndToAFormThatWantsARealAddress) {
    startAsMia();
    // An address of this kind is not filled into the form, unlike the one in the order test, so
    // she has to type one, and "hello" is refused as an address.
    user().usermail = "7001@auto.shop.example";
    open("HelpCenterViewController");
    tap("Mobile Phones");
    EXPECT_TRUE(app.web().text().contains("A phone that fails"));
    back();
    tap("Contact Us");
    EXPECT_EQ(app.find<TextInput>("ContactMail")->text(), "");
    for (const char* field : {"ContactTopic", "ContactMessage", "ContactMail"}) app.type(field, "hello");
    tap(text("SUBMIT"));
    EXPECT_TRUE(app.sees(text("ERRMSG.CONTACT.MAILINVAL")));
    tap("+44 20 7946 0123");
    tap(text("OK"));
    EXPECT_EQ(kits.asked("otherApps.open").last()["address"].toText(), "tel:+442079460123");
}

TEST_F(Service, EachNewsletterButtonSendsItsOwnChoiceForTheAddressInTheLink) {
    const auto sent = [&] { return shop.requests("unsubscribe", "sub").last(); };
    // An empty address is sent as empty. In the others %40 becomes @ but %41 stays as it is, and
    // originUrl repeats the link without any change.
    for (const auto& [query, address] : {std::pair("inp_3=&a=1", ""),
                                         {"a=1&inp_3=a%41@b.com", "a%41@b.com"},
                                         {"inp_3=mia%40b.com&a=1", "mia@b.com"}}) {
        const QString link = QString("https://www.shop.example/unsubscribe.php?") + query;
        app.open<UnsubscribeViewController>(link);
        tap("SaveLanguage");
        EXPECT_EQ(sent().param("email"), address);
        EXPECT_EQ(sent().param("originUrl"), link);
    }
    EXPECT_TRUE(app.sees("Your choice is saved."));
    clock.advance(6);
    app.keepPicture("newsletter");
    tap("Panish");
    tap("SaveLanguage");
    EXPECT_EQ(sent().param("type") + " " + sent().param("elanguage"), "language Panish");
    tap("Weekly Deals(Please keep me informed of the hottest deals every week.)");
    tap("Order/Account Notice(Please keep me informed of my latest order/account status.)");
    tap("SaveFrequency");
    EXPECT_EQ(sent().param("order"), "Order/Account Notice");
    // Each button sends its own fields: the language saved a moment ago must not travel with the
    // frequency.
    EXPECT_FALSE(sent().has("weekly") || sent().has("special") || sent().has("elanguage"));
    tap("I don't like the design of the newsletter.");
    tap(text("LABEL.UNSUBSCRIBE"));
    EXPECT_EQ(sent().param("type") + " " + sent().param("unsubscribe_num"), "unsubscribe 3");
}

class Chat : public AccountTest {
protected:
    static Ref<ChatViewController> chat() { return IContext::getCtx()->chatView; }
    // Also while it is an icon.
    static void run(const QString& script) {
        // Looks for the page directly below the chat view. Without an open chat there is nothing
        // to ask for subviews, so a test has to open it first.
        for (const Ref<View>& view : chat()->subviews())
            if (const auto page = view.as<WebView>()) page->run(script);
    }
    void openChat(const QString& orderId = {}) {
        RouteHandler::openLiveChatView({}, orderId);
        clock.advance(2.5);
    }
    DemoRequest asked() { return shop.requests("/licence/5190237/open_chat.cgi").last(); }
    QString orderField() { return app.web().run("document.getElementById('container_3_3').value").toText(); }
};

TEST_F(Chat, OnlyAHighLevelHasItsOwnGroupAndOnlyACustomerAName) {
    startAsMia();
    user().nickname = "Mia & Co";
    // Level 3 gets group 4 although a channel is set, and level 4 gets its own channel 7. Without
    // a login the group is 4 again and the name is empty. The & in the nickname must reach the
    // shop as part of the name.
    for (const auto& [isLogined, level, channel, expected] :
         {std::tuple(true, 3, 7, "4 Mia & Co"), {true, 4, 7, "7 Mia & Co"}, {false, 4, 0, "4 "}}) {
        user().isLogined = isLogined;
        user().vipLevel = level;
        user().vipChatChannel = channel;
        openChat();
        EXPECT_EQ(asked().param("groups") + " " + asked().param("name"), expected);
        EXPECT_EQ(asked().header("Referer"), "http://m.shop.example/?chat=IosApp");
        // Closed in each round, so that the next one asks for the page again with the changed
        // user.
        tap("ChatClose");
        clock.advance(1);
        EXPECT_FALSE(chat());
    }
}

TEST_F(Chat, ALogoutClosesItButNotASessionThatTheShopEnds) {
    const auto translation = [] { return IContext::getCtx()->translateView; };
    startAsMia();
    openChat();
    RouteHandler::openTranslateView("Hallo");
    shop.endSessions();
    // With the login refused the session cannot be renewed, so she really is logged out here. The
    // chat and the translation stay all the same, until forceLogout is posted.
    shop.reply(UserHandler::loginPath, refusal("Wrong password"));
    SessionRenewal::check();
    app.settle();
    ASSERT_FALSE(user().isLogined);
    EXPECT_TRUE(chat() && translation());
    shop.recover();
    logIn();
    EXPECT_TRUE(chat() && translation());
    Notifications::post(Notify::forceLogout);
    clock.advance(2);
    EXPECT_FALSE(chat() || translation());
}

TEST_F(Chat, ItsPageOpensAnotherAppForATapOnly) {
    app.start();
    openChat();
    run("document.body.innerHTML = '<a id=call href=tel:123>Call</a>'");
    // A click made by script must not leave the app. The same link opens the other app once it is
    // tapped.
    app.web().click("#call");
    EXPECT_TRUE(kits.asked("otherApps.open").isEmpty());
    app.web().tap("#call");
    EXPECT_TRUE(eventually([&] { return kits.asked("otherApps.open").size() == 1; }));
}

TEST_F(Chat, AnOrderIdReachesTheFormAsTextAndTheButtonsFollowTheConversation) {
    app.open<ContactUsViewController>(Json{{"orders_id", "77"}});
    tap(text("CHAT.NOW"));
    clock.advance(3);
    EXPECT_EQ(asked().header("Referer"),
              "http://m.shop.example/index.php?com=customer&t=orderInfo&orders_id=77&chat=IosApp");
    EXPECT_EQ(orderField(), "77");
    // The quote would end a script string if the id were pasted into one, and the rest would empty
    // the page. The field must show the whole id as plain text instead.
    Notifications::post(Notify::copiedOrderId, QString("8'; document.body.remove(); '"));
    EXPECT_EQ(orderField(), "8'; document.body.remove(); '");
    EXPECT_FALSE(app.find("ChatClose"));
    app.keepPicture("chat");
    // The end of a conversation replaces the minus button with the close button, and a new start
    // swaps them back.
    app.web().click("#start");
    app.web().click("#end");
    clock.advance(3);
    EXPECT_TRUE(app.find("ChatClose") && !app.find("ChatMinus"));
    app.web().click("#start-again");
    clock.advance(3);
    EXPECT_TRUE(app.find("ChatMinus") && !app.find("ChatClose"));
}

TEST_F(Chat, ItsFormNamesTheOrderFromWhichSheHasComeLast) {
    const QString page = "/licence/5190237/open_chat.cgi";
    app.start();
    // The page is held back while she comes from order 77 and then from 78, so the form has to
    // remember the later id until it has loaded. For 79 the form is already there and is changed
    // at once.
    shop.hold(page);
    for (const char* order : {"77", "78"}) {
        openChat(order);
        tap("ChatMinus");
        clock.advance(1);
    }
    shop.recover();
    EXPECT_TRUE(eventually([&] { return clock.advance(1), orderField() == u"78"; }));
    openChat("79");
    EXPECT_EQ(orderField(), "79");
}

TEST_F(Chat, TheIconCountsNewMessagesAndOnlyItCanBeDragged) {
    app.start();
    openChat();
    app.web().click("#start");
    const QRectF full = chat()->frame();
    tap("ChatMinus");
    EXPECT_EQ(chat()->frame(), QRectF(10, 567, 44, 44));
    run("say('One'); say('Two')");
    clock.advance(3);
    EXPECT_EQ(app.find("ChatBadge")->shownText(), "2");
    app.keepPicture("chat-icon");
    app.drag("ChatMax", {100, -200});
    const QRectF dragged = chat()->frame();
    EXPECT_GT(dragged.x(), 50);

    // Opening the chat clears the count, so the third message below shows 1 and not 3. The full
    // view ignores the drag, and the icon returns to the place it was dragged to.
    openChat();
    app.dragFrom({150, 40}, {60, 90});
    EXPECT_EQ(chat()->frame(), full);
    tap("ChatMinus");
    clock.advance(3);
    EXPECT_EQ(chat()->frame(), dragged);
    EXPECT_FALSE(app.find("ChatBadge"));
    run("say('Three')");
    clock.advance(3);
    EXPECT_EQ(app.find("ChatBadge")->shownText(), "1");
}

TEST_F(Chat, TheConversationIsStillThereAfterALinkThatOpensAWindow) {
    app.start();
    openChat();
    app.web().click("#start");
    run("document.body.insertAdjacentHTML('afterbegin', '<a id=terms target=_blank "
        "href=/licence/5190237/terms>Terms</a>"
        " <a id=help target=_blank href=https://www.shop.example/help/index.html>Help</a>')");
    for (const char* link : {"#terms", "#help"}) {
        SCOPED_TRACE(link);
        app.web().tap(link);
        // The first link leaves the chat open, so it is made an icon by hand. After the second one
        // it has to shrink by itself.
        if (link == QString("#terms")) tap("ChatMinus");
        EXPECT_TRUE(eventually([&] { return clock.advance(1), chat()->width() == 44; }));
        clock.advance(3);
        EXPECT_FALSE(app.find("ChatBadge"));
        IContext::getCtx()->rootNavController->popToRoot(false);
        openChat();
        // Both links were put in by script, so their text would be gone if the page had been
        // loaded again.
        EXPECT_TRUE(app.web().text().contains("Terms Help"));
    }
}

TEST_F(Chat, AfterItsPageHasCrashedItSaysSoAndCanBeginAnew) {
    app.start({.userDefaults = {{UserKey::language, "ar-AR"}}});
    openChat();
    const auto offersReload = [&] { return clock.advance(1), bool(app.sees(text("RELOAD"))); };
    // The page crashes once in full view and once as an icon, where she finds out on opening it. A
    // failed reload must offer another one, and the start button proves that a fresh page came.
    for (const bool isIcon : {false, true}) {
        SCOPED_TRACE(isIcon);
        app.web().click("#start");
        if (isIcon) tap("ChatMinus");
        app.web().crash();
        clock.advance(3);
        if (isIcon) openChat();
        EXPECT_TRUE(eventually(offersReload));
        EXPECT_TRUE(app.find("ChatClose"));
        app.keepPicture("chat-crashed");
        shop.drop("/licence/5190237/open_chat.cgi");
        tap(text("RELOAD"));
        EXPECT_TRUE(eventually(offersReload));
        shop.recover();
        tap(text("RELOAD"));
        EXPECT_TRUE(app.web().run("!!document.getElementById('start')").toBool());
    }
}

TEST_F(Chat, TheConversationStaysWhenALinkOrFormThatOpensAWindowFails) {
    app.start();
    openChat();
    app.web().click("#start");
    const QString page = "/licence/5190237/terms";
    shop.drop(page);
    for (const char* opener :
         {"<a id=open target=_blank href=%1>Terms</a>",
          "<form method=post target=_blank action=%1><button id=open>Mail it to me</button></form>"}) {
        // scriptText makes a script string of the markup. Both openers use the id open, so the
        // first is removed at the end of its pass, or the second tap would hit it again.
        run("document.body.insertAdjacentHTML('afterbegin', " + WebView::scriptText(QString(opener).arg(page)) + ")");
        app.web().tap("#open");
        clock.advance(1);
        EXPECT_FALSE(app.sees(text("RELOAD"))) << opener;
        run("document.getElementById('open').remove()");
    }
}

TEST_F(Chat, OnlyTheServicesOwnPagesLoadInIt) {
    app.start();
    openChat();
    // The host decides: the chat's own host stays inside, but a sister host opens the web screen,
    // and so does a bank whose address merely mentions the chat's host in its query. A product
    // link leads to the app's product screen.
    for (const auto& [address, screen] : {std::pair("https://chat.livechat.example/licence/5190237/rate", "Home"),
                                          {"https://www.shop.example/headphones-p-1001.html", "ProdDetailNew"},
                                          {"https://files.livechat.example/5190237/photo.jpg", "Web"},
                                          {"https://pay.bank.example/?from=chat.livechat.example", "Web"}}) {
        run(QString("location.href = '%1'").arg(address));
        // Nothing changes on the screen when the page stays in the chat, so that case waits for
        // the request instead.
        if (screen != QString("Home"))
            EXPECT_TRUE(eventually([&] { return screenName() != u"HomeViewController"; }));
        else
            EXPECT_TRUE(eventually([&] { return shop.requests("/licence/5190237/rate").count() == 1; }));
        clock.advance(2);
        EXPECT_EQ(screenName(), screen + QString("ViewController"));
        EXPECT_EQ(chat()->width() == 44, screen != QString("Home")) << address;
        IContext::getCtx()->rootNavController->popToRoot(false);
        openChat();
    }
}

}  // namespace
