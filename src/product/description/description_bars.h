#pragma once

#include "toolkit/view/view.h"

class Json;
class WebView;

// What floats over the description page, and fades in and out as the page scrolls.
class DescriptionBar : public View {
protected:
    DescriptionBar(QRectF frame, const Ref<WebView>& page, double fadeSeconds);

    virtual bool belongsInSight(const WebView& page) const = 0;
    // A fade that runs is finished first.
    void followPage();
    Ref<WebView> page() const { return page_.ref(); }

private:
    Weak<WebView> page_;
    double fadeSeconds_;
    bool isFading_ = false;
};

// The round button back to the top.
class DetailWebDescBackTopView : public DescriptionBar {
public:
    explicit DetailWebDescBackTopView(const Ref<WebView>& page);

    void tapDescBackTop();

private:
    bool belongsInSight(const WebView& page) const override;
};

// The button that saves the product, at the end of the page.
class DetailDescBottomActionView : public DescriptionBar {
public:
    static constexpr int bottomHeight = 56;

    DetailDescBottomActionView(const Ref<WebView>& page, const Json& product);

    void setDescViewHasFullLoaded();

private:
    bool belongsInSight(const WebView& page) const override;

    bool isOuterWebPageFullLoaded_ = false;
};
