/*
 * Finds name, price and time by their separators and returns the text unchanged if one is out of
 * place.
 */
#include "checkout/shipping/shipment_handler.h"

#include "app/core/kq_language.h"
#include "platform/text/format.h"
#include "ui/drawer/rtl_helper.h"

QString ShipmentHandler::translateHtmlColorForShipment(const QString& text) {
    const QString opening = text.indexOf(u" (") > 0 ? " (" : "(";
    const qsizetype nameEnd = text.indexOf(opening);
    const qsizetype priceStart = nameEnd + opening.size();
    const qsizetype priceEnd = text.indexOf(u'&');
    // "Express ($5&3 days)" has nameEnd 7, priceStart 9 and priceEnd 11. A missing & gives -1, and
    // one at the very end would leave no time to cut the bracket from.
    if (nameEnd <= 0 || priceEnd < priceStart || priceEnd == text.size() - 1) return text;

    const QString price = text.sliced(priceStart, priceEnd - priceStart);
    const bool isFree = price.contains(u"Free") || price.trimmed() == KQLanguage::get("FREE.SHIPPING");
    return format("%@<br><font color='%@' size='14'>%@</font><font color='#9ba0a6'>&%@</font>", text.first(nameEnd),
                  isFree ? "#5abf41" : "#f23d1f", price,
                  RTLHelper::timeAfterPrice(text.sliced(priceEnd + 1).chopped(1)));
}
