#pragma once

#include <gmock/gmock.h>

#include <QDateTime>
#include <memory>

#include "tests/support/printers.h"

class MemorySecretStore;
class QTemporaryDir;

// Runs until nothing is queued or running on any thread. After a real minute the test fails with what is still busy.
void settle();

// The hand that moves the standing clock.
class TestClock {
public:
    // From one due time to the next, settling before, between and after.
    void advance(double seconds);
    // The date alone: no timer comes nearer.
    void set(const QDateTime& date);
};

// The ground of every test: folders and secrets of its own, a clock that stands at startDate(), seeded chance.
// At the end the app is closed, and objects that are still alive fail the test. That is looked at after the members
// of a derived fixture have gone, so these may hold references.
class PlatformTest : public testing::Test {
public:
    // Wednesday, 15 March 2017, 12:00 in UTC, which is the time zone of the tests.
    static QDateTime startDate();

protected:
    PlatformTest();
    ~PlatformTest() override;

    // Calls closeApp(). A test may do so too: what follows is a new run on the same folders and secrets.
    void TearDown() override;

    // The folder that holds all the app's folders.
    QString rootFolder() const;

    TestClock clock;
    const std::shared_ptr<MemorySecretStore> secretStore;

private:
    const std::unique_ptr<QTemporaryDir> root_;
    const QStringList aliveBefore_;
};
