/*
 * Keeps secret texts as one dictionary in memory and mirrors it to the secret store as a single
 * serialized entry. A thread of its own reads that entry at the start; callers wait under one
 * mutex until the read has ended or patience has run out, then work on the memory alone. A change
 * marks the content unsaved and starts a chain of writes unless one is running. Once a read or
 * write has failed, changes stay in memory and start no more writes.
 */
#include "platform/store/keychain.h"

#include <condition_variable>

#include "platform/core/journal.h"
#include "platform/core/per_app.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/queues/runtime.h"
#include "platform/queues/service_thread.h"
#include "platform/store/secret_store.h"

namespace {

using Seconds = std::chrono::duration<double>;
using Moment = std::chrono::time_point<std::chrono::steady_clock, Seconds>;
using Status = SecretStore::Status;
// Changes the content: a dictionary of services, each a dictionary of texts by account.
using Change = Callback<void(Json&)>;

constexpr char contentEntry[] = "keychain";
// An entry of its own, so that the trial can't overwrite the content.
constexpr char trialEntry[] = "keychain-trial";
// The exit takes less than a second, whatever the store does.
constexpr Seconds waitForLastRead{0.2};
constexpr Seconds waitForLastWrite{0.6};

class Vault {
public:
    Vault() {
        Runtime::onClose([this] { hurry(); });
        thread_.post([this] { read(false); });
    }

    ~Vault() {
        std::unique_lock lock(mutex_);
        changed_.wait_for(lock, waitForLastWrite, [this] { return !isSaving_; });
    }

    Json content() {
        const std::unique_lock lock = lockWhenRead();
        return content_;
    }

    void apply(const Change& change) {
        const std::unique_lock lock = lockWhenRead();
        const Json before = content_;
        change(content_);
        if (stage_ == Stage::Missing || content_ == before) return;
        isUnsaved_ = true;
        // A running chain picks up isUnsaved_ by itself: three changes during one write cost one
        // more write, not three.
        if (!std::exchange(isSaving_, true)) thread_.post([this] { save(); });
    }

private:
    enum class Stage { Reading, Open, Missing };

    std::unique_lock<std::mutex> lockWhenRead() {
        std::unique_lock lock(mutex_);
        // hurry() may bring the deadline forward during the wait, so it is read anew after each
        // wake-up.
        while (stage_ == Stage::Reading && std::chrono::steady_clock::now() < endOfPatience_)
            changed_.wait_until(lock, Moment(endOfPatience_));
        if (stage_ == Stage::Reading) giveUp();
        return lock;
    }

    void hurry() {
        const std::lock_guard lock(mutex_);
        endOfPatience_ = std::min<Moment>(endOfPatience_, std::chrono::steady_clock::now() + waitForLastRead);
        changed_.notify_all();
    }

    // A locked store answers "not found" like an empty one, and writing the content then would destroy what it holds.
    void read(bool isOpen) {
        store_->read(contentEntry, [=, this](Status status, const QString& text) {
            status == Status::NotFound && !isOpen ? tryToWrite() : didRead(status, text);
        });
    }

    // The desktop asks for the password once more. A store that takes an entry is open.
    void tryToWrite() {
        // What the lock hid can be found now, so the entry is read again; a second "not found" is
        // believed. A first run thus goes: not found, trial written, not found, open.
        store_->write(trialEntry, "1", [this](bool written) { written ? read(true) : didRead(Status::Failed, ""); });
    }

    void didRead(Status status, const QString& text) {
        const std::lock_guard lock(mutex_);
        // An answer after the patience has ended comes too late: the content in memory may have
        // been changed and must not be replaced.
        if (stage_ != Stage::Reading) return;
        if (status == Status::Failed) return giveUp();
        stage_ = Stage::Open;
        content_ = Json::parse(text).toDict();
        changed_.notify_all();
    }

    void save() {
        std::unique_lock lock(mutex_);
        // Cleared before the write, so that a change made meanwhile sets it again and the next
        // save() writes that too.
        if (std::exchange(isUnsaved_, false)) {
            const QString text = QString::fromUtf8(content_.serialize());
            // A store may call back from inside write(), as MemorySecretStore does, and save()
            // locks the mutex again.
            lock.unlock();
            store_->write(contentEntry, text, [this](bool written) { written ? save() : refused(); });
        } else {
            isSaving_ = false;
            changed_.notify_all();
        }
    }

    void refused() {
        const std::lock_guard lock(mutex_);
        giveUp();
    }

    // Call with mutex_ held. Nothing leads back from Missing, so content that could not be read is
    // not overwritten later.
    void giveUp() {
        stage_ = Stage::Missing;
        isSaving_ = false;
        changed_.notify_all();
        log("The desktop's secret store is not available: the log-in lasts for this run only.");
    }

    const std::shared_ptr<SecretStore> store_ = SecretStore::current();
    // Reads store_, which has to be declared before it.
    Moment endOfPatience_ = std::chrono::steady_clock::now() + Seconds(store_->patience());
    std::mutex mutex_;
    std::condition_variable changed_;
    Stage stage_ = Stage::Reading;
    Json content_ = Json::dict();
    bool isUnsaved_ = false;
    bool isSaving_ = false;
    // Last, so that it ends before what its jobs use.
    ServiceThread thread_{"keychain"};
};

PerApp<Vault> vault;

// remove() passes an empty Json as the text. A service left without accounts gets one too, not an
// empty dictionary.
void put(const QString& service, const QString& account, const Json& text) {
    vault->apply([=](Json& content) {
        const Json accounts = content[service].toDict().set(account, text);
        content.set(service, accounts.count() > 0 ? accounts : Json());
    });
}

}  // namespace

void Keychain::open(const Callback<>& done) {
    *vault;
    // content() may block until the read has ended, and the main thread must not wait for that.
    GlobalQueue::post([done] {
        vault->content();
        MainQueue::post(done);
    });
}

std::optional<QString> Keychain::get(const QString& service, const QString& account) {
    const Json text = vault->content()[service][account];
    return text.isText() ? std::optional(text.toText()) : std::nullopt;
}

void Keychain::set(const QString& service, const QString& account, const QString& text) {
    put(service, account, text);
}

void Keychain::remove(const QString& service, const QString& account) {
    put(service, account, {});
}

void Keychain::removeAll() {
    vault->apply([](Json& content) { content = Json::dict(); });
}

QList<Keychain::Account> Keychain::accounts() {
    QList<Account> found;
    for (const auto& [service, texts] : vault->content().entries())
        for (const QString& name : texts.keys()) found.append({service, name});
    return found;
}
