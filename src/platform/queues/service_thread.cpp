/*
 * Feeds jobs to a thread's event loop as queued calls on an object that lives there, each with a
 * Busy token, the first of them telling Rendezvous which queue the thread serves.
 */
#include "platform/queues/service_thread.h"

#include <QThread>

#include "platform/queues/busy.h"
#include "platform/queues/runtime.h"

ServiceThread::ServiceThread(const char* name)
    : name_(name), thread_(std::make_unique<QThread>()), context_(new QObject) {
    thread_->setObjectName(name);
    context_->moveToThread(thread_.get());
    QObject::connect(thread_.get(), &QThread::finished, context_, &QObject::deleteLater);
    thread_->start();
    post([this] { Rendezvous::enterQueue(this); });
}

ServiceThread::~ServiceThread() {
    // Queued behind the earlier jobs, so that they run before the loop ends.
    post([this] { thread_->quit(); });
    thread_->wait();
}

void ServiceThread::post(Callback<> job) {
    struct Job {
        // Declared before `run` and so destroyed after it: a ticket dropped with the job ends its
        // wait while the token is still held.
        Busy busy;
        Callback<> run;
    };
    QMetaObject::invokeMethod(
        context_, [queued = Job{Busy(name_), job}] { queued.run(); }, Qt::QueuedConnection);
}

void ServiceThread::wait(Callback<> job) {
    if (isCurrent()) return job();
    Rendezvous meeting;
    post(meeting.around(job));
    meeting.wait(this);
}

bool ServiceThread::isCurrent() const {
    return QThread::currentThread() == thread_.get();
}
