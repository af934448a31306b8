/*
 * Checks how the application starts, hands over to a running copy, moves between foreground and
 * background, and deals with permissions, device ids and other apps. A launch reports to a
 * delegate that notes what it hears in one list, so the tests can compare the order of events.
 * Outside services are scripted through the test kits, and settle() lets their answers arrive.
 * closeApp() ends a run while the fixture lives on, which shows what outlasts a restart.
 */
#include "platform/device/application.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QThread>
#include <QWindow>
#include <barrier>
#include <future>

#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/device/only_copy.h"
#include "platform/device/other_apps.h"
#include "platform/device/permission.h"
#include "platform/store/folders.h"
#include "platform/store/whole_file.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_kits.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Delegate : ApplicationDelegate {
    void didLaunch(const LaunchOptions& options) override { heard << "launch " + options.address; }
    void didBecomeActive() override { heard << "active"; }
    void didEnterBackground() override { heard << "background"; }
    bool continueActivity(const Activity& activity) override {
        return heard << "activity " + activity.webAddress, true;
    }
    void didRegisterForPush(const QByteArray& token) override { heard << "token " + token; }
    void didFailToRegisterForPush(const QString& error) override { heard << error; }

    QStringList heard;
};

class TheApplication : public PlatformTest {
protected:
    // The file is named after the hex form of its content, so different contents never overwrite
    // each other. QFile flushes and closes it on return, before anyone reads the path.
    QString fileWith(const QByteArray& content) {
        QFile file(rootFolder() + "/" + content.toHex());
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(content);
        return file.fileName();
    }

    TestKits kits;
    // Held by the fixture, so one list covers several launches within a test.
    Ref<Delegate> delegate = make<Delegate>();
};

using TheDevice = TheApplication;

}  // namespace

TEST_F(TheApplication, AnAppAddressComesWithTheLaunchAndAWebAddressAfterIt) {
    Application::launch(delegate, {.address = "shop://cart"});
    closeApp();
    Application::launch(delegate, {.address = "https://m.shop.example/p"});
    // A web address is kept out of the launch options, hence the bare "launch ", and follows as an
    // activity before the app becomes active.
    EXPECT_THAT(delegate->heard,
                ElementsAre("launch shop://cart", "active", "launch ", "activity https://m.shop.example/p", "active"));
}

TEST_F(TheApplication, ReadsItsLaunchFromTheCommandLineOrSaysWhyNot) {
    QString error;
    const auto options = LaunchOptions::fromArguments(
        {"app", "--picture", "a.png", "--push", fileWith(R"({"t":"c"})"), "--open", "shop://cart"}, error);
    ASSERT_TRUE(options);
    EXPECT_EQ(options->push["t"], "c");
    EXPECT_EQ(options->address, "shop://cart");
    // The option ends at the first equals sign; the later one belongs to the address.
    EXPECT_EQ(LaunchOptions::fromArguments({"app", "--open=shop://p?id=1"}, error)->address, "shop://p?id=1");

    // The push file has to hold a JSON object, so a list such as [1] is refused, just like a file
    // that does not exist.
    const QStringList wrong[] = {
        {"--open"}, {"--open", "--push"}, {"--push", rootFolder() + "/none"}, {"--push", fileWith("[1]")}};
    for (const QStringList& arguments : wrong) {
        // Without this, the message of the previous case could pass for one of this case.
        error.clear();
        EXPECT_FALSE(LaunchOptions::fromArguments(arguments, error)) << qPrintable(arguments.join(' '));
        EXPECT_NE(error, "");
    }
}

TEST_F(TheApplication, ASecondStartHandsItsLinkToTheFirstThroughAFolderOfTheUserAlone) {
    OnlyCopy first;
    LaunchOptions heard;
    first.onLaterStart = [&](const LaunchOptions& options) { heard = options; };
    // The line break inside the value must survive the trip between the two copies.
    const LaunchOptions sent{.push = {{"t", "two\nlines"}}, .address = "kelbrin://cart"};
    // handOver() blocks until the first copy has taken the options, so it runs on a thread of its
    // own while this one plays the first copy.
    auto second = std::async(std::launch::async, [&] { return OnlyCopy().handOver(sent); });
    // Of two starts at the same moment the first may not have its socket yet.
    EXPECT_EQ(second.wait_for(std::chrono::milliseconds(50)), std::future_status::timeout);
    ASSERT_TRUE(first.claim());
    // The first copy receives the options through this thread's event loop. Waiting without
    // processing events would leave both sides stuck.
    while (second.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready)
        QCoreApplication::processEvents();
    EXPECT_TRUE(second.get());
    EXPECT_EQ(heard.address, sent.address);
    EXPECT_EQ(heard.push, sent.push);
    // Without the execute bit on a folder, the group and other users cannot reach anything inside
    // it.
    for (const QString& folder : {Folders::running(), Folders::caches(), Folders::settings()})
        EXPECT_FALSE(QFile::permissions(folder) & (QFile::ExeGroup | QFile::ExeOther)) << qPrintable(folder);
}

TEST_F(TheApplication, AStartDuringTheClosingOfAnotherWaitsForItsEnd) {
    // Owned by pointer so that the test can choose the moment at which this copy ends.
    auto closing = std::make_unique<OnlyCopy>();
    ASSERT_TRUE(closing->claim());
    OnlyCopy next;
    EXPECT_FALSE(next.claim());
    auto isTaken = std::async(std::launch::async, [&] { return next.handOver({.address = "kelbrin://cart"}); });
    // The hand-over must stay undecided for as long as the closing copy exists, even though events
    // are processed in between.
    for (int turn = 0; turn < 10; ++turn) {
        EXPECT_EQ(isTaken.wait_for(std::chrono::milliseconds(5)), std::future_status::timeout);
        QCoreApplication::processEvents();
    }
    closing.reset();
    // False means that nobody took the link, so the waiting copy may claim the place and go on
    // itself.
    EXPECT_FALSE(isTaken.get());
    EXPECT_TRUE(next.claim());
    EXPECT_FALSE(OnlyCopy().claim());
}

TEST_F(TheApplication, OnlyALivingCopyKeepsItFromStarting) {
    const QString lock = Folders::running() + "/lock";
    // The rows build on each other. The second does nothing because the turn before it has just
    // left a lock behind, and the last puts a folder where the lock file belongs, so it has to
    // stay last.
    const std::pair<const char*, std::function<void()>> leftBehind[] = {
        {"nothing", [] {}},
        {"the lock of a copy that ended", [] {}},
        {"an empty lock", [&] { WholeFile::write(lock, ""); }},
        {"a garbled lock", [&] { WholeFile::write(lock, "\x01\n\xff"); }},
        {"no way to a lock", [&] { QFile::remove(lock), QDir().mkpath(lock); }},
    };
    for (const auto& [what, leave] : leftBehind) {
        leave();
        OnlyCopy first;
        EXPECT_TRUE(first.claim()) << what;
        EXPECT_FALSE(OnlyCopy().claim()) << what;
    }
}

TEST_F(TheApplication, OfSeveralStartsAtTheSameMomentOneRunsWhetherOrNotThereAreLocks) {
    const QString lock = Folders::running() + "/lock";
    for (int turn = 0; turn < 20; ++turn) {
        // From turn 10 on a folder blocks the path of the lock file, so the remaining ten turns
        // must find a single winner without it.
        if (turn == 10) QFile::remove(lock), QDir().mkpath(lock);
        constexpr int count = 4;
        // The barrier is passed twice. The first wait makes the claims start together; the second
        // keeps each copy alive until all four have claimed. Otherwise the winner could end early,
        // a later claim would succeed too, and the count would be 2.
        std::barrier together(count);
        std::atomic<int> running = 0;
        std::vector<std::unique_ptr<QThread>> starts;
        for (int start = 0; start < count; ++start) {
            starts.emplace_back(QThread::create([&] {
                OnlyCopy copy;
                together.arrive_and_wait();
                running += copy.claim();
                together.arrive_and_wait();
            }));
            starts.back()->start();
        }
        // The threads use locals of this turn by reference, so they must end before the turn does.
        for (const auto& start : starts) start->wait();
        ASSERT_EQ(running, 1) << turn;
    }
}

TEST_F(TheApplication, GoesToTheBackgroundWithItsWindowOnce) {
    // The notifications go into the delegate's list, which shows their order relative to the
    // delegate's own calls.
    for (const char* name : {Application::didEnterBackground, Application::willEnterForeground})
        Notifications::observe(name, [this, name] { delegate->heard << name; });
    QWindow window;
    Application::follow(&window);
    window.show();
    Application::launch(delegate);
    delegate->heard.clear();

    // Minimizing and hiding both take the window away, but together they count as one move to the
    // background.
    window.showMinimized();
    window.hide();
    EXPECT_EQ(Application::state(), Application::State::Background);
    window.showNormal();
    EXPECT_EQ(Application::state(), Application::State::Active);
    EXPECT_THAT(delegate->heard,
                ElementsAre("background", Application::didEnterBackground, Application::willEnterForeground, "active"));
}

TEST_F(TheApplication, OnlyTasksStillOpenAfterALongStayInTheBackgroundExpire) {
    QStringList expired;
    Application::launch(delegate);
    Application::beginBackgroundTask([&] { expired << "open"; });
    // This task is ended at once, so its handler must stay silent however long the app is away.
    Application::endBackgroundTask(Application::beginBackgroundTask([&] { expired << "ended"; }));
    Application::enterBackground();
    // A stay of 170 seconds is too short to expire anything, and the 600 seconds in the foreground
    // do not count. The 600 seconds in the background further down are long enough for the open
    // task.
    clock.advance(170);
    Application::enterForeground();
    clock.advance(600);
    EXPECT_THAT(expired, IsEmpty());
    Application::enterBackground();
    clock.advance(600);
    EXPECT_THAT(expired, ElementsAre("open"));
}

TEST_F(TheApplication, HearsItsPushTokenOrTheFailure) {
    Application::launch(delegate);
    // The token comes as hex: 6162 stands for the two bytes "ab". The two registrations use up the
    // answer and the failure in this order.
    kits.answer("application.registerForPush", "6162");
    kits.fail("application.registerForPush", "offline");
    Application::registerForPush();
    Application::registerForPush();
    settle();
    // Skips the launch and active entries.
    EXPECT_THAT(delegate->heard.mid(2), ElementsAre("token ab", "offline"));
}

TEST_F(TheDevice, APermissionIsAskedOnceAndItsAnswerOutlivesTheRun) {
    QList<bool> answers;
    // The second run would be allowed, but the refusal of the first was kept and is given again,
    // so both answers are false. The script is set in each turn because closeApp() drops it.
    for (const bool customerAllows : {false, true}) {
        kits.answer("permission.camera", customerAllows);
        Permission::ask(Permission::Kind::Camera, [&](bool allowed) { answers << allowed; });
        settle();
        closeApp();
    }
    EXPECT_THAT(answers, ElementsAre(false, false));
    EXPECT_EQ(Permission::state(Permission::Kind::Album), Permission::State::NotAsked);
}

TEST_F(TheDevice, ComparesSystemVersionsAsNumbers) {
    // Compared as text, 10.0 would come before 9.3 and 9.10 before 9.2. A missing part counts as
    // zero, so 9 equals 9.0.
    const std::tuple<const char*, const char*, bool> cases[] = {{"10.0", "9.3", true},
                                                                {"9.3", "10.0", false},
                                                                {"9", "9.0", true},
                                                                {"9.0", "9.1", false},
                                                                {"9.10", "9.2", true}};
    for (const auto& [system, wanted, isAtLeast] : cases) {
        Device::current().systemVersion = system;
        EXPECT_EQ(Device::current().isSystemAtLeast(wanted), isAtLeast) << system << " " << wanted;
    }
}

TEST_F(TheDevice, KeepsItsIdAndTellsNoAdvertisingIdUnlessAllowed) {
    const QString id = Device::current().lastingId();
    closeApp();
    EXPECT_EQ(Device::current().lastingId(), id);
    EXPECT_EQ(Device::current().advertisingId(), "");
    Device::current().isTrackingAllowed = true;
    // The advertising id must differ from the lasting one, or it would give that one away.
    EXPECT_THAT(Device::current().advertisingId(), testing::AllOf(testing::Ne(""), testing::Ne(id)));
}

TEST_F(TheDevice, OpensOnlyHarmlessAddressesAndKnownApps) {
    // The scheme decides, whatever its case. One that is not known is refused, and so is text
    // without a scheme.
    const std::pair<QString, bool> cases[] = {{"https://shop.example", true},
                                              {"MAILTO:a@b.example", true},
                                              {"whatsapp://send?text=a", true},
                                              {OtherApps::storePageAddress(), true},
                                              {OtherApps::settingsPageAddress(), true},
                                              {"file:///bin/sh", false},
                                              {"/bin/sh", false},
                                              {"http", false},
                                              {"smb://host/share", false},
                                              {"gplus://", false},
                                              {"", false}};
    for (const auto& [address, opens] : cases) {
        // Empties the record of calls, so that the count below covers this address alone. A
        // refused address must not even reach the kit.
        Journal::clear();
        EXPECT_EQ(OtherApps::open(address), opens) << qPrintable(address);
        EXPECT_EQ(kits.asked("otherApps.open").size(), opens ? 1 : 0) << qPrintable(address);
    }
}
