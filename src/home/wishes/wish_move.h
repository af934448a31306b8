#pragma once

#include "home/wishes/wish_batch.h"

// Asks which other wish list the products are to go into, and has the shop move them there.
void moveWishes(const Ref<WishBatch>& batch);
