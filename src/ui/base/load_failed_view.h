#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

// Says that something could not be loaded, over a button. It grows where the frame is too low for them.
class LoadFailedView : public View {
public:
    // The button tries again. What the shop has refused to send, it has refused in its own words.
    LoadFailedView(QRectF frame, const Callback<>& reload, const Json& failure = {});
    // For what must not be loaded again just like that.
    LoadFailedView(QRectF frame, const QString& message, const QString& button, const Callback<>& action);
};
