#pragma once

#include "analytics/paced_queue.h"
#include "platform/json/json.h"

// Reports page visits to the shop's statistics service, without the secrets of links. Any thread.
//
//     StatboxTracker::sharedIntance()->trackCall("", className());
class StatboxTracker {
public:
    StatboxTracker();
    static StatboxTracker* sharedIntance();

    // The visited page is the path with its parameters; without a path it is the screen.
    void trackCall(const QString& path, const QString& screen);
    // Level 0 queues the beacon, a higher one posts it at once and waits, a lower one drops it.
    void trackCall(const QString& path, const Json& params, const QString& screen, int level = 0);
    void postAppleSearchADParams(const Json& details);

    // Waits for the request.
    void postData(const Json& record);

private:
    Json visitorFields() const;
    void enqueue(const Json& record);

    const PacedQueue queue_{"statbox.api.poster"};
    const QString appVersion_;
};
