// The fields of a product, as cards, rows, cart items and order items carry them.

#include "app/util/text_util.h"
#include "platform/text/format.h"
#include "platform/text/html.h"

QString Json::kq_productId() const {
    return (*this)["products_id"].toText();
}

QString Json::kq_productSku() const {
    return (*this)["products_model"].toText();
}

// A name that starts with "&" first loses each "&nbsp;" in it, since unescaping would turn those
// into no-break spaces: "&nbsp;Red dress" gives "Red dress". Other names are unescaped as they
// come.
QString Json::kq_productName() const {
    QString name = (*this)["products_name"].toText();
    return Html::unescape(name.startsWith(u'&') ? name.remove("&nbsp;") : name);
}

QString Json::kq_productImageUrl() const {
    return TextUtil::fixUrlEncode4ImageUrl((*this)["image_url"].toText().replace("view//", "view/"));
}

QString Json::kq_productPriceFinal() const {
    return safeString("format_final_price");
}

QString Json::kq_productPriceSrc() const {
    return safeString("format_products_price");
}

QString Json::kq_productPriceOriginal() const {
    return safeString("format_original_price");
}

float Json::kq_finalPriceFloat() const {
    return floatValueForKey("final_price");
}

QString Json::kq_productPriceUsd() const {
    return (*this)["final_price_usd"].toText();
}

// Always two decimals, so "12.5" becomes "12.50"; kq_productPriceUsd() gives the text as the shop
// sent it.
QString Json::kq_productPriceUsdFormatted() const {
    return safeFloatTwoKeyPath("final_price_usd");
}

int Json::kq_discount() const {
    return safeIntKeyPath("discount");
}

QString Json::kq_prod_cate_id() const {
    return safeString("cate_id");
}

// The bool from safeBool() comes out as 1 or 0.
float Json::kq_isSelected() const {
    return safeBool("selected");
}

// Joins id, dollar price and name, as in "ID42 $12.50 Red dress". Without any data it is empty,
// not a line of bare labels.
QString Json::kq_ga_productName() const {
    return isNothing() ? "" : format("ID%@ $%@ %@", kq_productId(), kq_productPriceUsdFormatted(), kq_productName());
}
