#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

// One promotion as wide as the home screen. It has no height until its picture has come.
class HomeMiddleBannerView : public View {
public:
    explicit HomeMiddleBannerView(const Json& middleBanner);

    Callback<void(double height)> middleBannerLoadSuccess;

private:
    void drawIt();
    void showPicture(const Image& picture);
    void activityTap();

    const Json middlesDic_;
};
