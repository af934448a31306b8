#pragma once

#include "checkout/page/place_order_segment_view.h"

// The cart lines that cannot be ordered as they are, each with links to change it, remove it or choose another
// address. It begins folded, and has no height while there are none.
class PlaceOrderErrorItem : public PlaceOrderSegmentView {
public:
    void drawIt() override;

    bool isHasErrProds() const { return record().hasInvalidItems(); }
    bool isValidate() const { return !isHasErrProds(); }

private:
    void onNewPlaceOrderJson() override;
    void updateTitleCount(int count);
    void drawErrProd(const Json& product);
    void foldOrUnfold();
    void tapHeader();

    void followLink(const Json& product, const QString& target);
    void doEdit(const Json& product);
    void openSelector(const Json& details, const Json& cartLine);
    void doRemove(const QString& cartId);

    Ref<View> header_, contents_, band_;
    Ref<Label> title_, arrow_;
    bool isClosed_ = true;
};
