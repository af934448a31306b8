#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

// The latest news of a parcel. When the shop explains its state, a tap unfolds that; what is pinned below follows.
class TrackSummary : public View {
public:
    TrackSummary(QRectF frame, const Json& tracking);

private:
    Ref<View> addHtml(QRectF frame, const char* style, const QString& html);
    void tapLastView();

    double closedHeight_ = 0, openHeight_ = 0;
    Ref<View> lead_;
};
