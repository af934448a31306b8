#pragma once

#include "app/net/shop_change.h"
#include "toolkit/view/view.h"

class CartInputs;

// What the blocks of the one-page cart remember from one drawing to the next.
struct CartVisit {
    // What the shop has removed during this visit, by cart id.
    Json deletedProds = Json::dict();
    QString lastRemovedProdCartId;
    QString lastSavedProdCartId;
    // Marked in one drawing only.
    QString lastEditAttrsCartId;
    // Of the removed product that is being bought again.
    QString lastTapBuyCartId;
};

// What the blocks ask of the one-page cart.
class CartPageDelegate {
public:
    using Finish = Callback<void(const Json& reply)>;
    enum class Wait { UnderHUD, InBackground };

    virtual ~CartPageDelegate() = default;

    virtual CartVisit& visit() = 0;
    virtual CartInputs& inputs() = 0;

    // The ends of a request that changes the cart. Nothing can be paid until the reply, which goes to `onReply` first;
    // then the page is redrawn from it, or shows its error. After a lost one it loads the cart.
    virtual ChangeEnds actionThenRedraw(const Finish& onReply = {}, Wait wait = Wait::UnderHUD) = 0;
    // The shop's yes to a change that another screen has sent.
    virtual void onCartJsonUpdate(const Json& reply) = 0;
    virtual void reloadShopcartWithHUD() = 0;
    virtual void changeToAddress(const QString& addressId, const QString& countryId) = 0;
    // Prices the cart for that country; without one it is only fetched again.
    virtual void changeToCountryId(const QString& countryId) = 0;

    // After a block has changed its height.
    virtual void reorderFlows() = 0;
    virtual void resetContainer() = 0;
    virtual void removeContainerFromFlows(const Ref<View>& flow) = 0;

    // Yes: the keyboard was up and closes now, and that is all that the tap does.
    virtual bool isKeyboardMasking() = 0;
    virtual void tapProdDetail(const Json& product) = 0;
};
