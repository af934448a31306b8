#include "search/brands/brand_recommend_controller.h"

#include "toolkit/screens/screen_registry.h"

SCREEN(BrandRecommendController);

BrandRecommendController::BrandRecommendController()
    : BrandMenuListScreen({.titleKey = "LABEL.TITLE.RECOMMENDATION",
                           .path = "/cdn.html?com=brands&t=getBrandsTrending",
                           .hottestSort = hottest},
                          hottest) {}
