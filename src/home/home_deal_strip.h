#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

// A titled grid of promoted products on the home screen. It is as wide as the screen and as high as its products.
class HomeDealStrip : public View {
public:
    void init() override;

    // Nothing is animated.
    virtual void updateProds(const Json& products, bool animated);

protected:
    struct Kind {
        // The strip's name in statistics.
        QString name;
        QString titleKey;
        // The class of the screen with the whole list.
        QString listScreen;
    };
    static constexpr double margin = 8;

    HomeDealStrip(const Kind& kind, const Json& products);

    // Adds what the kind of deal says about a product, and answers the line for the place under the price.
    virtual Ref<Label> drawDetails(View& cell, const Json& product) = 0;

private:
    void drawIt();
    void drawHeader();
    void drawProduct(const Json& product, QRectF frame);
    void tapHeader();
    void tapProduct(const Json& product);

    const Kind kind_;
    Json products_;
    Ref<View> container_;
};
