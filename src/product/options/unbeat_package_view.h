#pragma once

#include <QHash>
#include <optional>

#include "toolkit/view/view.h"

class AccessoryRow;

// The accessories that can be bought along with a product, each with a check box. It sizes and mirrors itself.
// On the product page a row opens the accessory's own page; in add-cart mode it does not.
class UnbeatPackageView : public View {
public:
    explicit UnbeatPackageView(const Json& node, bool isAddCartMode = false);

    // Draws afresh. What she has ticked or unticked stays so; of the rest, ticked is what setCheckedAttrIds() named, or
    // without it what the shop binds to the product.
    void updateAccNode(const Json& node);

    QStringList getCheckedAttrIds() const { return ofChecked("accesory_prodcuts_attr_id"); }
    QStringList getCheckedAttrImgs() const { return ofChecked("small_image"); }
    void setCheckedAttrIds(const QStringList& ids);

private:
    QStringList ofChecked(const char* key) const;

    bool isAddCartMode_;
    QList<Ref<AccessoryRow>> rows_;
    std::optional<QStringList> parentCheckedAttrIds_;
    // Of those that she has tapped, by id.
    QHash<QString, bool> ownTicks_;
};
