/*
 * Gives each test its own folders, secrets, clock and random seed, and checks afterwards that
 * nothing of the app has outlived it. Both settle() and TestClock::advance() turn whatever is
 * still busy into a test failure.
 */
#include "tests/support/platform_test.h"

#include <QTemporaryDir>
#include <QTimeZone>

#include "platform/core/per_app.h"
#include "platform/core/random.h"
#include "platform/queues/clock.h"
#include "platform/queues/runtime.h"
#include "platform/store/folders.h"
#include "platform/store/secret_store.h"
#include "toolkit/window/phone_screen.h"

namespace {

void failUnlessEmpty(const char* what, const QStringList& names) {
    QMap<QString, int> counts;
    for (const QString& name : names) ++counts[name];
    QString lines;
    // Equal names share a line: A, B, A becomes "2 x A" and "1 x B".
    for (const auto& [name, count] : counts.asKeyValueRange()) lines += QString("\n  %1 x %2").arg(count).arg(name);
    if (!names.isEmpty()) ADD_FAILURE() << what << lines.toStdString();
}

double secondsOf(const QDateTime& date) {
    return double(date.toMSecsSinceEpoch()) / 1000;
}

}  // namespace

void settle() {
    failUnlessEmpty("The app does not come to rest. Still busy:", Runtime::settle());
}

void TestClock::advance(double seconds) {
    PhoneScreen::skipFrames(
        [seconds] { failUnlessEmpty("The clock cannot go on. Still busy:", StandingClock::advance(seconds)); });
    settle();
}

void TestClock::set(const QDateTime& date) {
    StandingClock::setDate(secondsOf(date));
}

QDateTime PlatformTest::startDate() {
    return {QDate(2017, 3, 15), QTime(12, 0), Qt::UTC};
}

// aliveBefore_ is initialised last and closes a leftover app before it counts, so objects that
// were there already are not blamed on this test.
PlatformTest::PlatformTest()
    : secretStore(std::make_shared<MemorySecretStore>()),
      root_(std::make_unique<QTemporaryDir>()),
      aliveBefore_((closeApp(), Counted::living())) {
    if (!root_->isValid()) qFatal("No folder for the test: %s", qPrintable(root_->errorString()));
    Folders::setRoot(root_->path());
    SecretStore::setCurrent(secretStore);
    StandingClock::stand(secondsOf(startDate()));
    Clock::setTimeZone(QTimeZone::utc());
    Random::setSeed(1);
}

PlatformTest::~PlatformTest() {
    closeApp();
    QStringList alive = Counted::living();
    // Takes away one entry for each earlier object: with one A before and two A now, one A is
    // reported.
    for (const QString& name : aliveBefore_) alive.removeOne(name);
    failUnlessEmpty("Still alive after the app was closed:", alive);
}

void PlatformTest::TearDown() {
    // At this point the derived fixture's members still exist.
    closeApp();
}

QString PlatformTest::rootFolder() const {
    return root_->path();
}
