#pragma once

#include "product/page/detail_flow.h"

// How the product would be shipped, with a list of the other methods that unfolds; or that it cannot be.
class DetailShippingFlow : public DetailFlow {
public:
    // Without `showsMethods` it takes room only to say that there are none.
    explicit DetailShippingFlow(bool showsMethods);

    // From a record with "shipmentInfo". What she has chosen stays so while it is offered, and an open list open.
    void drawShipping(const Json& record);

    // The code of the chosen method.
    QString defShip() const { return chosen_.record.safeString("code"); }
    bool isCanNotShip() const { return isCanNotShip_; }

    // After a tap, inside the animation.
    Callback<> onHeightChange;

private:
    struct Method {
        Json record;
        // Its place by price.
        int order = 0;
    };

    void drawCannotShip();
    void drawMethods();
    void fitToList();
    void tapShipping();
    void tapShippingMethod(int row);
    void expandShpping();

    const bool showsMethods_;
    Method chosen_;
    // Empty until she has chosen.
    QString ownChoice_;
    QList<Method> others_;
    bool canChoose_ = false;
    bool isCanNotShip_ = false;
    bool isShippingExpanded_ = false;
    Ref<View> arrow_;
};
