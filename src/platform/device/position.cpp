/*
 * Finds the position once the permission is given. `locate` asks the desktop's service if it is
 * within reach and no script answers the question, else the kit. Questions to the desktop gather
 * in `Locator`, which makes one request and gives all who wait the same outcome: a position, an
 * error or the end of the time limit.
 */
#include "platform/device/position.h"

#include <QGeoPositionInfoSource>

#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/device/permission.h"
#include "platform/kits/kit.h"
#include "platform/queues/main_queue.h"

namespace {

constexpr auto askCall = "position.ask";
constexpr auto unknown = "The position is not known.";
constexpr double timeLimit = 15;

// One question to the desktop's position service, shared by all who ask meanwhile.
class Locator {
public:
    // Null where Qt finds no position service; `ask` then answers at once.
    Locator() : source_(QGeoPositionInfoSource::createDefaultSource(nullptr)) {
        if (!source_) return;
        QObject::connect(source_.get(), &QGeoPositionInfoSource::errorOccurred, [this] { finish({}); });
        QObject::connect(source_.get(), &QGeoPositionInfoSource::positionUpdated, [this](const QGeoPositionInfo& info) {
            finish(Position{info.coordinate().latitude(), info.coordinate().longitude()});
        });
    }

    void ask(const Position::Completion& completion) {
        if (!source_) return completion({}, unknown);
        waiting_.append(completion);
        // An active limit means that a request is under way, so this asker only joins the list.
        if (timeLimit_.isActive()) return;
        // Set before the request: an error that came during `requestUpdate()` would otherwise find
        // no limit to cancel, and the one set afterwards would hold up later askers.
        timeLimit_ = MainQueue::after(timeLimit, [this] { finish({}); });
        source_->requestUpdate();
    }

private:
    void finish(const std::optional<Position>& position) {
        timeLimit_.cancel();
        // The list is emptied and the limit cancelled before the first call, so a completion may
        // ask again and starts a new request.
        for (const auto& completion : std::exchange(waiting_, {})) completion(position, position ? "" : unknown);
    }

    QList<Position::Completion> waiting_;
    Timer timeLimit_;
    std::unique_ptr<QGeoPositionInfoSource> source_;
};

PerApp<Locator> locator;

void locate(const Position::Completion& completion) {
    Kit::note(askCall);
    if (Device::current().reachesDesktop && !Kit::isScripted(askCall)) return locator->ask(completion);
    Kit::answerLater(askCall, [completion](const KitAnswer& answer) {
        // An answer that neither succeeded nor failed has no error text of its own.
        if (!answer.isDone()) return completion({}, answer.isFailed() ? answer.error : unknown);
        completion(Position{answer.value["latitude"].toFloat(), answer.value["longitude"].toFloat()}, {});
    });
}

}  // namespace

void Position::ask(const Completion& completion) {
    Permission::ask(Permission::Kind::Position, [completion](bool allowed) {
        if (!allowed) return completion({}, "The app may not ask for the position.");
        locate(completion);
    });
}

void Position::place(const Position& position, const Callback<void(const Json&)>& completion) {
    Kit::ask("position.place", {{"latitude", position.latitude}, {"longitude", position.longitude}},
             [completion](const KitAnswer& answer) { completion(answer.value); });
}
