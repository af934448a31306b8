#pragma once

#include <QSize>

#include "demo/request.h"

// Where the pictures lie that the shop draws.

// `path` as DemoProduct::picturePath() gives it. The sizes are "grid", "view", "large" and "wap360".
QString pictureAddress(const DemoCall& request, const QString& path, const QString& size = "view");
// In pixels; empty for a size that the shop does not keep.
QSize pictureSize(const QString& size, bool isTall);

// A banner of data/banners.json ("tech", "home", "fashion", "outdoor", "toys", "beauty", "deals", "warehouse-eu",
// "warehouse-us") in the language of the request, laid out for any size in pixels.
QString bannerAddress(const DemoCall& request, const QString& name, QSize size = {750, 300});

// One of data/art in a colour of data/features.json, on a round ground: ("gift", "red").
QString iconAddress(const DemoCall& request, const QString& drawing, const QString& colour);

// The names are those of chest, waist and length.
QString sizeGuideAddress(const DemoCall& request, const QStringList& names);
QString badgeAddress(const DemoCall& request, const QString& word);
QString avatarAddress(const DemoCall& request, const QString& nickname);
