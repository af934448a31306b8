/*
 * Runs work and then calls a finish on the main queue. One form posts a single block to a worker;
 * the other starts two jobs and lets a group count them.
 */
#include "app/util/gcd_utils.h"

#include "app/net/kq_cloud.h"
#include "platform/core/journal.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/group.h"
#include "platform/queues/main_queue.h"

namespace {

GCDUtils::Job fetchAndLogHomeData(const QString& label) {
    return [label](const Callback<>& done) {
        KQCloud::get("/index.php?com=index&t=getIndexData", [label, done](const Json& reply) {
            log(label + ':' + reply.serialize());
            done();
        });
    };
}

}  // namespace

void GCDUtils::wait(const Callback<>& work, const Callback<>& finish) {
    GlobalQueue::post(
        [work, finish] {
            work();
            MainQueue::post(finish);
        },
        GlobalQueue::Priority::High);
}

void GCDUtils::wait(const Job& first, const Job& second, const Callback<>& finish) {
    const Group group;
    for (const Job& job : {first, second}) {
        // Entered before the job starts, because a job may call its `done` before it even returns.
        group.enter();
        // The callback keeps its own copy of the group, as this function can return while the jobs
        // still run.
        job([group] { group.leave(); });
    }
    group.whenDone(finish);
}

void GCDUtils::test1() {
    wait(fetchAndLogHomeData("1"), fetchAndLogHomeData("2"), [] { log("every things is done"); });
}
