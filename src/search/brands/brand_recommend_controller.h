#pragma once

#include "search/brands/brand_menu_list_screen.h"

// The trending products of all brands, by category and in two orders.
class BrandRecommendController : public BrandMenuListScreen {
public:
    static constexpr auto hottest = "1";

    BrandRecommendController();
};
