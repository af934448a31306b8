#pragma once

#include <QImage>

class Drawing;

// The first view shows the whole product, the second its middle from near by, the third its other side.
QImage drawProduct(const Drawing& drawing, int view, QSize size);
QImage drawIcon(const Drawing& drawing, int side);
// Of a top category. It has no ground, so that it keeps its shape when the app tints it.
QImage drawTile(const Drawing& drawing, int side);

// Where a shirt is measured: across the chest, across the waist and from top to bottom, with these three names.
QImage drawSizeGuide(const QStringList& names);
QImage drawBadge(const QString& word);
QImage drawAvatar(const QString& initial);
QImage drawBrand(const QString& name);
// Pale, so that dark letters can stand on it.
QImage drawBrandCover(const QString& name);

// Null for a name that data/banners.json lacks.
QImage drawBanner(const QString& name, const QString& language, QSize size);
