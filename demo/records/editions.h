#pragma once

#include "demo/records/product.h"

// How many models data/products.json describes.
int modelCount();

// The product at a place of the catalogue: all models once, then again in their next colour, at another price and
// with another word after the name, and so on. The same place always gives the same product.
DemoProduct productAt(int place);

constexpr int firstProductId = 1001;
