/*
 * Shares a product, a wish group or a campaign through ShareHandler and checks what leaves the
 * app: addresses handed to other programs, calls to the Facebook kit, requests to the shop and
 * notifications. A kit's or the shop's answer is scripted first, then a share method runs, then
 * the app settles or the clock moves on, because the shares finish later than the call that starts
 * them. The handler has to be held by the test for that time. Repeated isLocked() checks make sure
 * that no waiting overlay is left behind.
 */
#include "app/core/notify.h"
#include "home/wishes/wish_group.h"
#include "platform/store/settings.h"
#include "routing/share/share_handler.h"
#include "tests/support/heard.h"
#include "tests/support/logged_events.h"
#include "tests/support/sight.h"
#include "tests/user/services/services_test.h"
#include "toolkit/pictures/image_view.h"
#include "ui/base/kelb_view_controller.h"

namespace {

constexpr auto pointsPath = "/index.php?com=customer&t=shareGainPoints";
constexpr auto campaignPath = "/index.php?com=share&t=getFbShareInfo";

class Sharing : public ServicesTest {
protected:
    // A customer is needed, since mails go to her own address and points are added to her account.
    void SetUp() override { startAsCustomer(); }

    // The ampersand in the name and the blank and brackets in the picture's address are there to
    // show escaping. The dollar price differs from the formatted euro price, so a mix-up would be
    // seen.
    static Ref<ShareHandler> product(const QString& name = "Tea & Toast") {
        return make<ShareHandler>(Json{{"products_id", 1002},
                                       {"products_name", name},
                                       {"final_price_usd", 12.5},
                                       {"format_final_price", "11,20 €"},
                                       {"image_url", "https://img.shop.example/thumb/view/a (1).jpg"},
                                       {"url", "https://m.shop.example/Tea-p-1002.html"}});
    }
    static Ref<ShareHandler> group(const QString& link, const Json& products = Json::list()) {
        const auto group = make<WishGroup>();
        group->name = "New flat";
        group->shareURL = link;
        return ShareHandler::withWishlistGroup(group, products);
    }
    // Settles first, because a share may still wait for its link. If no program was asked for, the
    // index is -1 and value() gives an empty string, so "" means that nothing was opened.
    QString opened() {
        app.settle();
        return askedFor("otherApps.open", "address").value(kits.asked("otherApps.open").size() - 1);
    }
    // The post's id comes back later as fb_id in the address to which a campaign leads on.
    void post(const Ref<ShareHandler>& handler) {
        kits.answer("facebook.shareLink", {{"postId", "77_1"}});
        handler->shareToFacebook(app.top());
        app.settle();
    }
};

TEST_F(Sharing, AProductTravelsByItsShortLinkOrElseByItsOwnAddress) {
    const auto handler = product();
    kits.answer("deepLink.shortLink", "https://link.example/x?a=1&b");
    handler->shareToWhatsApp();
    // Name and link are both escaped: the "&" of the name becomes %26 and so does the one in the
    // link. Left as it is, either would end the text parameter early.
    EXPECT_EQ(opened(), "whatsapp://send?text=Tea%20%26%20Toast%20https%3A%2F%2Flink.example%2Fx%3Fa%3D1%26b");
    const Json asked = kits.asked("deepLink.shortLink").last();
    const Json parameters = asked["parameters"];
    EXPECT_EQ(asked["channel"].toText(), "whatsapp");
    // Taken from final_price_usd, 12.5, and not from the formatted price in euros.
    EXPECT_EQ(parameters["$og_description"].toText(), "$12.50");
    EXPECT_EQ(parameters["$deeplink_path"].toText(), "prod-1002");
    EXPECT_EQ(parameters["$og_image_url"].toText(), "https://img.shop.example/thumb/view/a%20%281%29.jpg");
    EXPECT_TRUE(parameters["$desktop_url"].toText().startsWith("https://www.shop.example/Tea-p-1002.html?"));

    // No short link is scripted for this second share, so the sheet has to show the product's own
    // address, the same one that the first share sent along as $ios_url.
    handler->shareBySys({}, nullptr);
    clock.advance(1);
    const QString address = parameters["$ios_url"].toText();
    EXPECT_TRUE(address.startsWith("https://m.shop.example/") && address.endsWith("&ios_share=1"))
        << qPrintable(address);
    EXPECT_TRUE(app.sees(address));
    EXPECT_TRUE(app.sees("Tea & Toast"));
    EXPECT_FALSE(isLocked());
}

TEST_F(Sharing, AShareWhoseMakerHasGoneOpensNothingAndLocksNothing) {
    // The only reference held here ends with this statement, while the share still waits for its
    // link. The overlay must go all the same.
    product()->shareByEmail();
    EXPECT_TRUE(isLocked());
    EXPECT_EQ(opened(), "");
    EXPECT_FALSE(isLocked());
}

TEST_F(Sharing, AMailShowsNameAndLinkAsTheyAreAndTellsItsOutcome) {
    const auto handler = product("<b>Tea</b>");
    kits.always("deepLink.shortLink", Json("https://link.example/it's"));
    // When the kit cannot compose the mail, the share falls back to a mailto address, which
    // opened() then finds.
    kits.fail("mail.compose", "No account");
    handler->shareByEmail();
    const QString mail = QUrl::fromPercentEncoding(opened().toUtf8());
    EXPECT_TRUE(mail.startsWith("mailto:mia@shop.example?subject=Share product&")) << qPrintable(mail);
    EXPECT_TRUE(mail.endsWith("<b>Tea</b>\r\nhttps://link.example/it's")) << qPrintable(mail);
    clock.advance(2.8);
    EXPECT_TRUE(app.sees(text("MAIL.FAIL")));

    // Lets the first message disappear, so that the check below speaks of the second mail alone.
    clock.advance(4);
    handler->shareByEmail();
    app.settle();
    EXPECT_FALSE(app.find("Toast")) << "the mail program has it, and tells nothing";

    kits.answer("mail.compose", "sent");
    handler->shareByEmail();
    EXPECT_TRUE(app.sees(text("MAIL.SENT")));
    // Three mails were asked for, yet one event is expected in all.
    EXPECT_EQ(loggedEvents("Share "), QStringList{"Share Product_Mail"});
}

TEST_F(Sharing, APostedProductEarnsPointsOnlyWhenTheShopGivesThem) {
    const auto handler = product();
    const auto heard = make<Heard>(QStringList{Notify::userPointsUpdate.name});
    // A cancelled post must not reach the shop, so no points are asked for.
    kits.cancel("facebook.shareLink");
    handler->shareToFacebook(nullptr);
    app.settle();
    EXPECT_EQ(shop.requests(pointsPath).count(), 0);

    const int score = user().userValues;
    // Holding the answer lets another screen open in between. The points must then be shown on
    // that one.
    shop.hold(pointsPath);
    post(handler);
    app.open<KelbViewController>();
    shop.recover(pointsPath);
    clock.advance(1);
    EXPECT_EQ(shop.requests(pointsPath).last().param("product_id"), "1002");
    EXPECT_TRUE(app.sees("340"));
    EXPECT_EQ(user().userValues, score + 1);
    app.keepPicture("points");
    clock.advance(3);
    EXPECT_FALSE(app.sees("340"));

    // The same product again: the shop's refusal is shown, the balance stays at 340 and no second
    // notification goes out.
    post(handler);
    EXPECT_TRUE(app.seesPart("already"));
    EXPECT_EQ(user().userPoints, 340);
    EXPECT_EQ(heard->names.size(), 1);
    EXPECT_FALSE(isLocked());

    // Without app schemes Facebook counts as not installed. The kit was asked by the cancelled
    // share and two posts, and this fourth attempt adds nothing to the three.
    Settings::set("device.appSchemes", Json::list());
    post(handler);
    EXPECT_TRUE(app.sees(text("ERRMSG.SHARE.NOFACEBOOK")));
    EXPECT_EQ(kits.asked("facebook.shareLink").size(), 3);
}

TEST_F(Sharing, AGroupIsSharedByItsLinkWithAtMostTenPictures) {
    // The campaign is joined with "?" to a link without a query and with "&" to one that has a
    // query. Its last value is iosApp until utm_content is stored.
    const QString campaign = "utm_source=sem&utm_campaign=wishlistshare&utm_medium=facebook&utm_content=";
    post(group("https://m.shop.example/w"));
    EXPECT_TRUE(app.sees(text("MSG.SHARE.DONE")));
    EXUtil::setKey("utm_content", "spring");
    post(group("https://m.shop.example/w?id=4"));
    EXPECT_EQ(askedFor("facebook.shareLink", "address"),
              QStringList({"https://m.shop.example/w?" + campaign + "iosApp",
                           "https://m.shop.example/w?id=4&" + campaign + "spring"}));

    Json products = Json::list();
    for (int index = 0; index < 12; ++index)
        products.append({{"image_url", QString("https://img.shop.example/wish/%1.png").arg(index)}});
    shop.replyWith("/wish/*", DemoReply("image/png", Image::filled(Qt::red, {32, 8}).png()));
    // Comes after the general reply to make an exception of the first picture.
    shop.fail("/wish/0.png", 404);
    // Neither of the next two shares may open anything: one group has no link, and a group with a
    // link is not sent by mail.
    const auto withoutLink = group("", products), handler = group("https://m.shop.example/w", products);
    withoutLink->shareBySys({}, nullptr);
    handler->shareByEmail();
    EXPECT_EQ(opened(), "");
    EXPECT_FALSE(app.find("ShareSheet"));

    handler->shareBySys({}, nullptr);
    clock.advance(1);
    EXPECT_TRUE(app.sees("New flat"));
    EXPECT_EQ(shop.requests("/wish/*").count(), 10);
    QList<QSizeF> sizes;
    for (const Sight::Item& item : Sight().items)
        if (const auto view = item.view.as<ImageView>()) sizes << view->drawnImage().size();
    // Ten of the twelve pictures are asked for and one of them fails. Each of the other nine, 32
    // by 8, is drawn 320 wide and so 80 high, which makes 720 when stacked.
    EXPECT_TRUE(sizes.contains(QSizeF(320, 9 * 80)));
}

TEST_F(Sharing, ACampaignReportsThePostAndLeadsOnAsTheShopSays) {
    const auto heard = make<Heard>(QStringList{Notify::facebookShareRes.name});
    const auto handler = ShareHandler::withFBServerConfig("spring");
    post(handler);
    EXPECT_TRUE(app.sees("You are taking part in the spring draw."));
    shop.reply(campaignPath,
               success({{"link", "https://m.shop.example/a"}, {"redirect_uri", "https://m.shop.example/b"}}));
    post(handler);
    shop.reply(campaignPath, success({{"link", "https://m.shop.example/c"}}));
    post(handler);
    shop.fail(campaignPath, 503);
    post(handler);

    // The first post used the shop's usual campaign link, which mid(1) skips. The fourth never
    // reached Facebook, because the shop failed to give its link.
    EXPECT_EQ(askedFor("facebook.shareLink", "address").mid(1),
              QStringList({"https://m.shop.example/a", "https://m.shop.example/c"}));
    // The third reply names no redirect_uri, so three posts give two payloads. The post's id is
    // joined with "&" where the address already has a query, otherwise with "?".
    ASSERT_EQ(heard->payloads.size(), 2);
    EXPECT_TRUE(heard->payloads[0].json().toText().endsWith("?shared=1&fb_id=77_1"));
    EXPECT_EQ(heard->payloads[1].json().toText(), "https://m.shop.example/b?fb_id=77_1");
    EXPECT_FALSE(isLocked());
}

TEST_F(Sharing, ACampaignLeadsOnAfterTheShopHasHeardOfThePost) {
    const auto heard = make<Heard>(QStringList{Notify::facebookShareRes.name});
    const QString reportPath = "/index.php?com=share&t=fbShared";
    // The report reaches the shop but its answer is lost. The campaign still leads on, though not
    // before the held request has ended.
    shop.cutShort(reportPath);
    shop.hold(reportPath);
    post(ShareHandler::withFBServerConfig("spring"));
    EXPECT_EQ(shop.requests(reportPath).count(), 1);
    EXPECT_EQ(heard->payloads.size(), 0);
    shop.release(reportPath);
    app.settle();
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    EXPECT_EQ(heard->payloads.size(), 1);
}

}  // namespace
