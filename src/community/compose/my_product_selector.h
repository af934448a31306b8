#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

// The row that names the product a post is about. A tap lets the customer pick one of those they bought.
class MyProductSelector : public View {
public:
    // Between two lines of text, together 100 high.
    static Ref<MyProductSelector> addWithCaptions(View& page, double y, const Json& product, const QString& above,
                                                  const QString& below);

    MyProductSelector(const Json& product, QRectF frame);

    Callback<void(const Json& product)> onProdSelected;

private:
    void drawIt();
    void tapSelector();

    Json prodObj_;
};
