#pragma once

#include "toolkit/pictures/image.h"

struct DecodedImage;

// The picture of a decoded file. It measures as the file does, also when it was decoded with fewer pixels.
Image imageOf(const DecodedImage& decoded, double scale = 1);
