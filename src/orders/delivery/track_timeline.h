#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/scroll_view.h"

// What has happened to a parcel, as dots on a line; the first event stands out.
class TrackTimeline : public ScrollView {
public:
    TrackTimeline(double width, const Json& events);

private:
    // Answers where it ends.
    double addEvent(View& sheet, const Json& event, double y, bool isFirst);
};
