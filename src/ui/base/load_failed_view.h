#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

// Says that something could not be loaded, over a button that tries again: in the shop's own words, when it has refused
// to send it.
class LoadFailedView : public View {
public:
    LoadFailedView(QRectF frame, const Callback<>& reload, const Json& failure = {});
};
