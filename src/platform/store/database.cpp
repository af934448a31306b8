#include "platform/store/database.h"

#include <QFileInfo>

#include "platform/core/notifications.h"
#include "platform/queues/service_thread.h"
#include "platform/store/whole_file.h"

namespace {

// What the job posted is delivered when it answers yes.
bool runAndThenNotify(ServiceThread& thread, const Callback<bool()>& job) {
    QList<Notifications::Delay::Post> posts;
    bool holds = false;
    thread.wait([&] {
        const Notifications::Delay delay(posts);
        holds = job();
    });
    if (holds)
        for (const auto& [name, payload] : posts) Notifications::post(name, payload);
    return holds;
}

}  // namespace

Database::Database(const QString& path, const QString& first) : thread_(std::make_unique<ServiceThread>("database")) {
    thread_->post([this, path, first] {
        sql_.reset(new Sql(path));
        if (first.isEmpty() || sql_->isSound()) return;
        sql_.reset();
        WholeFile::putAside(path);
        copyFirst(first, path);
        sql_.reset(new Sql(path));
    });
}

Database::~Database() {
    thread_->wait([this] { sql_.reset(); });
}

bool Database::copyFirst(const QString& source, const QString& path) {
    // An empty file is what opening leaves behind after a copy that failed.
    if (QFileInfo(path).size() > 0) return true;
    // Played back into the new file, what another has left would damage it.
    for (const char* log : {"-wal", "-journal"}) WholeFile::putAside(path + log);
    const QByteArray first = WholeFile::read(source);
    return !first.isEmpty() && WholeFile::write(path, first);
}

void Database::run(Callback<void(Sql&)> block) {
    runAndThenNotify(*thread_, [&] {
        block(*sql_);
        return true;
    });
}

bool Database::transaction(Callback<void(Sql&)> block) {
    return runAndThenNotify(*thread_, [&] {
        sql_->beginTransaction();
        block(*sql_);
        return sql_->endTransaction();
    });
}
