#pragma once

#include <QList>

#include "app/net/banner.h"

// The top banners of the index data, followed by those of the newsletter. Data without "banners" keep the former ones.
QList<Banner> homeBanners(const Json& indexData, const QList<Banner>& former);

// Begins the action of a banner that shows one product; the id follows.
inline constexpr QLatin1String productBannerPrefix("product:");
