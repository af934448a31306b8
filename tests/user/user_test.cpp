/*
 * Checks how credentials are encrypted, how the shop's replies fill the user's profile, and when
 * the automatic login asks the shop at all. What must outlast a run is written to the keychain or
 * the user defaults before a restart, and the new run is then examined. Logins started on a worker
 * queue need the main thread to settle before their result can be compared.
 */
#include "app/core/notify.h"
#include "app/net/rsa.h"
#include "demo/records/customers.h"
#include "demo/records/secrets.h"
#include "platform/core/notifications.h"
#include "platform/kits/rating_kit.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/store/keychain.h"
#include "platform/store/resources.h"
#include "platform/store/user_defaults.h"
#include "tests/support/context_test.h"
#include "tests/support/rsa_owner.h"
#include "user/kq_user.h"
#include "user/user_handler.h"

namespace {

class User : public ContextTest {
protected:
    static KQUser& user() { return *ctx()->user; }

    void restartWithLogin(const QString& mail, const QString& secret, const QString& type = "") {
        Keychain::set("KelbrinCom", "usermail", mail);
        Keychain::set("KelbrinCom", "userpass", secret);
        UserDefaults::set("logintype", type);
        restart();
    }

    const Json vipReply = {{"userid", 7},
                           {"email", "old@shop.example"},
                           {"nickname", "Old"},
                           {"points", "40"},
                           {"ds_user", "1"},
                           {"ws_user", "2"},
                           {"level_info", {{"level", 3}, {"level_name", "Gold"}, {"vip_chat_channel", 9}}}};
};

TEST_F(User, CredentialsTravelInOneBlockThatOnlyTheShopReads) {
    const RSA rsa;
    const QString longest(116, u'x');
    EXPECT_EQ(decrypted(rsa.encryptToString(longest)), longest);
    // 172 characters are what Base64 makes of a 128 byte block: 43 groups of 4.
    EXPECT_EQ(rsa.encryptToString(longest).size(), 172);
    EXPECT_NE(rsa.encryptToString("same"), rsa.encryptToString("same"));
    EXPECT_EQ(rsa.encryptToString(longest + u'x'), "");

    // A block is as long as the key of the shop's certificate.
    for (const auto& [bits, most] : {std::pair(2048, 244), std::pair(4096, 500)}) {
        // The limit is the key's length in bytes less 12: 2048 bits are 256 bytes and leave 244,
        // 4096 bits are 512 and leave 500. One byte more must give an empty result, not a cut
        // text.
        const RsaOwner owner(bits);
        Resources::replace("public_key.der", owner.certificate());
        const QByteArray secret(most, 's');
        EXPECT_EQ(owner.decrypt(RSA().encryptWithData(secret)), secret) << bits;
        EXPECT_EQ(RSA().encryptWithData(secret + 's'), "") << bits;
        EXPECT_TRUE(!RSA().isTooLong(secret) && RSA().isTooLong(secret + 's')) << bits;
    }

    // Stopping the clock at a known second makes the time field of the texts below predictable.
    clock.set(QDateTime::fromSecsSinceEpoch(1500000000));
    EXPECT_EQ(RSA::credentialText("a@b.example", "100%@"), "a@b.example|||100%@|||1500000000");
    EXPECT_TRUE(RSA::rewardText("ID", 5, 2, 100)
                    .contains(QRegularExpression(R"(^ID\|{3}\d+\|{3}5\|{3}1500000000\|{3}2\|{3}100$)")));
    EXPECT_TRUE(RSA::rewardText("ID", 5, 3, 100).startsWith("ID-"));
}

// Fields missing from a later reply are emptied, so the mail and the VIP mark go, but a missing
// level_info leaves level 3 as it was. The address changes what its query names, with %20 read as
// a space.
TEST_F(User, ALaterReplyOverwritesTheProfileButKeepsTheVipLevel) {
    user().fetchProperties(vipReply);
    EXPECT_EQ(user().userId.get(), "7");
    EXPECT_TRUE(user().isDropshipUser && user().isVipUser);
    EXPECT_FALSE(user().isWholeSaler);

    user().fetchProperties({{"userid", 7}});
    EXPECT_EQ(user().usermail, "");
    EXPECT_FALSE(user().isVipUser);
    EXPECT_EQ(user().vipLevel, 3);

    user().updateVIPData("http://m.shop.example/vip?level_name=Star&to_be_member=20%20more&current_kq_credits=8");
    EXPECT_EQ(user().vipLevel, 3);
    EXPECT_EQ(user().levelName, "Star");
    EXPECT_EQ(user().toBeMember, "20 more");
    EXPECT_EQ(user().currentKqCredits, 8);
}

TEST_F(User, ANewCustomerInheritsNothingFromTheOneWhoLoggedOut) {
    user().fetchProperties(vipReply);
    user().logout();
    EXPECT_EQ(user().usermail, "old@shop.example");

    // Set after the logout, so this count belongs to the guest and must survive the signup that
    // clears the former customer's data.
    user().shopcartNum = 2;
    user().fetchPropertiesOnSignup({{"userid", "8"}}, "new@shop.example");
    EXPECT_TRUE(user().isLogined);
    EXPECT_EQ(user().usermail, "new@shop.example");
    EXPECT_EQ(user().nickname, "");
    EXPECT_EQ(user().userPoints, 0);
    EXPECT_EQ(user().vipChatChannel, 0);
    EXPECT_EQ(user().shopcartNum, 2) << "The guest's cart becomes the customer's.";
    EXPECT_FALSE(user().isDropshipUser);
}

TEST_F(User, ALogoutForgetsThePasswordAndKeepsAConfirmationPending) {
    restartWithLogin("a@shop.example", "secret");
    EXPECT_FALSE(user().isNotAutoLogin);
    user().emailConfirmEncrypt = "token";
    user().logout();
    EXPECT_TRUE(user().isWebEmailConfirm);

    restart();
    EXPECT_TRUE(user().isNotAutoLogin);
    EXPECT_EQ(user().usermail, "a@shop.example");
    EXPECT_EQ(user().userPwd, "");
}

// The expected order shows that the call on the worker returns after the login was announced on
// the main thread, with the nickname already filled in. An announcement on the wrong thread would
// add "worker" instead.
TEST_F(User, AWorkerWaitsWhileTheMainThreadTakesTheAutomaticLogin) {
    restartWithLogin(DemoCustomer::demoEmail, DemoCustomer::demoPassword);
    QStringList steps;
    Notifications::observe(Notify::userLogined,
                           [&] { steps << (MainQueue::isCurrent() ? user().nickname : "worker"); });
    GlobalQueue::post([&] {
        UserHandler::autoLogin(true);
        steps << "returned";
    });
    settle();

    EXPECT_EQ(steps, QStringList({"Mia", "returned"}));
    EXPECT_EQ(shop.requests("login", "loginV2").last().params.keys(), QStringList({"com", "t", "data", "UseHttps"}));
}

TEST_F(User, TheStoredLoginDecidesWhatIsAsked) {
    // An empty call means that no request may go out. That holds for a missing password, for two
    // of the login types and for 120 characters, which exceed the 116 that fit into one block. The
    // wrong password is sent, but does not log in.
    const struct {
        QString secret, type, call;
        bool logsIn;
    } cases[] = {{"", "", "", false},
                 {"123", "facebook", "", false},
                 {"123", "vk", "", false},
                 {QString(120, u'x'), "", "", false},
                 {"wrong", "", "loginV2", false},
                 {"123", "google", "thirdPartyLogin", true}};
    for (const auto& [secret, type, call, logsIn] : cases) {
        SCOPED_TRACE((secret + type).toStdString());
        restartWithLogin("ben@shop.example", secret, type);
        // Requests pile up over the cases, so those made before this point are skipped. If none
        // follows, value(0) gives a default whose parameter matches the empty call.
        const qsizetype before = shop.requests("/index.php?com=login").count();
        GlobalQueue::post([] { UserHandler::autoLogin(true); });
        settle();

        const auto asked = shop.requests("/index.php?com=login").mid(before);
        EXPECT_EQ(asked.value(0).param("t"), call);
        EXPECT_EQ(user().isLogined.load(), logsIn);
    }
}

TEST_F(User, NothingIsSentWithoutAUsableCertificate) {
    restartWithLogin(DemoCustomer::demoEmail, DemoCustomer::demoPassword);
    Resources::replace("public_key.der", "broken");
    UserHandler::autoLogin(true);
    EXPECT_EQ(shop.requests("login", "loginV2").count(), 0);
}

// The score may fall below zero: 7 - 10 = -3. After ten uses, two ratings of 1 give -1, and a
// bonus of 2 makes it 1. Paid twice, the bonus would give 3.
TEST_F(User, TheScoreOutlivesTheRunAndEarnsItsBonusOnce) {
    Keychain::set("KelbrinCom", "userValues", "7");
    UserHandler::rateUserValue(-10);
    EXPECT_EQ(Keychain::get("KelbrinCom", "userValues"), "-3");

    restart();
    while (RatingKit::useCount() < 10) RatingKit::countUse();
    UserHandler::rateUserValue(1);
    UserHandler::rateUserValue(1);
    EXPECT_EQ(user().userValues, 1);
}

}  // namespace
