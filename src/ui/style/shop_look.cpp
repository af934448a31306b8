/*
 * Looks a name up in a fixed table by exact comparison, so that "Accent" gives an invalid colour.
 */
#include "ui/style/shop_look.h"

QColor ShopLook::named(QStringView name) {
    static constexpr std::pair<const char16_t*, QColor> colors[] = {
        {u"accent", accent}, {u"ink", ink},   {u"soft", soft}, {u"quiet", quiet},
        {u"faint", faint},   {u"rule", rule}, {u"page", page}};
    for (const auto& [known, color] : colors)
        if (name == QStringView(known)) return color;
    return {};
}
