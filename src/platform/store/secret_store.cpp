/*
 * Passes entries to the desktop's secret store through QtKeychain jobs, or keeps them in a map. A
 * desktop read first pings the service on the session bus, and silence fails the read without a
 * job; a write starts its job at once. Job and ping end in signals, so their thread needs a
 * running event loop, whereas the map calls back before read() or write() returns.
 */
#include "platform/store/secret_store.h"

#include <qt6keychain/keychain.h>

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>

#include "platform/core/shared.h"

namespace {

constexpr int mostMillisecondsToAnswer = 5000;

class DesktopSecretStore : public SecretStore {
public:
    void read(const QString& entry, Callback<void(Status, const QString&)> completion) override {
        whenItAnswers([=](bool answers) {
            if (!answers) return completion(Status::Failed, {});
            auto* job = new QKeychain::ReadPasswordJob(QCoreApplication::applicationName());
            // The result is taken while finished() is handled, as the job deletes itself
            // afterwards.
            start(job, entry, [job, completion] { completion(statusOf(job->error()), job->textData()); });
        });
    }

    void write(const QString& entry, const QString& text, Callback<void(bool)> completion) override {
        auto* job = new QKeychain::WritePasswordJob(QCoreApplication::applicationName());
        job->setTextData(text);
        start(job, entry, [job, completion] { completion(job->error() == QKeychain::NoError); });
    }

private:
    static Status statusOf(QKeychain::Error error) {
        if (error == QKeychain::NoError) return Status::Found;
        // Only a plain "not found" may pass for an empty store; a refusal or a missing service is
        // a failure.
        return error == QKeychain::EntryNotFound ? Status::NotFound : Status::Failed;
    }

    // A job waits 25 seconds for each answer of a store that hangs. One that waits for her password does answer this.
    static void whenItAnswers(const Callback<void(bool)>& goOn) {
        const QDBusConnection bus = QDBusConnection::sessionBus();
        // It would not even tell of a failure.
        if (!bus.isConnected()) return goOn(true);
        const auto ping = QDBusMessage::createMethodCall("org.freedesktop.secrets", "/org/freedesktop/secrets",
                                                         "org.freedesktop.DBus.Peer", "Ping");
        auto* answer = new QDBusPendingCallWatcher(bus.asyncCall(ping, mostMillisecondsToAnswer));
        QObject::connect(answer, &QDBusPendingCallWatcher::finished, answer, [answer, goOn] {
            answer->deleteLater();
            // Other errors, such as an unknown service, come without the long wait, and the job is
            // left to report them.
            goOn(answer->error().type() != QDBusError::NoReply);
        });
    }

    static void start(QKeychain::Job* job, const QString& entry, const Callback<>& finished) {
        job->setKey(entry);
        // Where there is no secret store the job is to fail, not to keep the text unencrypted in a
        // settings file.
        job->setInsecureFallback(false);
        QObject::connect(job, &QKeychain::Job::finished, job, [finished] { finished(); });
        job->start();
    }
};

// Made at first use, so it doesn't depend on the order in which static objects are set up.
Shared<std::shared_ptr<SecretStore>>& chosenStore() {
    static Shared<std::shared_ptr<SecretStore>> store;
    return store;
}

}  // namespace

std::shared_ptr<SecretStore> SecretStore::current() {
    const std::shared_ptr<SecretStore> chosen = chosenStore();
    return chosen ? chosen : std::make_shared<DesktopSecretStore>();
}

void SecretStore::setCurrent(std::shared_ptr<SecretStore> store) {
    chosenStore() = std::move(store);
}

void MemorySecretStore::read(const QString& entry, Callback<void(Status, const QString&)> completion) {
    completion(entries.contains(entry) ? Status::Found : Status::NotFound, entries.value(entry));
}

void MemorySecretStore::write(const QString& entry, const QString& text, Callback<void(bool)> completion) {
    entries[entry] = text;
    completion(true);
}
