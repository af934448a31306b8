#pragma once

#include <QImage>

#include "toolkit/view/view.h"

// How far a shadow reaches beyond its shape, in points.
double shadowSpread(const Shadow& shadow);

// The view's shadow, to be stretched over its shadow rectangle. Kept until its shape changes.
const QImage& shadowPictureOf(View& view);
