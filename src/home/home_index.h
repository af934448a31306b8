#pragma once

#include "app/net/banner.h"
#include "platform/core/ref.h"
#include "platform/json/json.h"

// The shop's index data, and what of them outlives a reply that lacks it. Main thread.
struct HomeIndex : Counted {
    Json json;
    QList<Banner> banners;
    Json superdeals;
    Json preorders;
    QString appStoreVersionStr;
};
