/*
 * Checks how translateHtmlColorForShipment() turns a text such as "Air (US$3.65&7-9 days)" into a
 * name with a coloured price and a grey time below it, and which texts it returns as they are.
 */
#include <gtest/gtest.h>

#include "checkout/shipping/shipment_handler.h"

TEST(ShipmentText, ThePriceIsGreenWhenFreeAndRedOtherwise) {
    const auto coloured = [](const char* colour, const char* price) {
        return QString("Air<br><font color='%1' size='14'>%2</font><font color='#9ba0a6'>&7-9 days</font>")
            .arg(colour, price);
    };
    const QList<std::pair<QString, QString>> cases{
        {"Air (Free shipping&7-9 days)", coloured("#5abf41", "Free shipping")},
        {"Air (US$3.65&7-9 days)", coloured("#f23d1f", "US$3.65")},
        {"Air(US$3.65&7-9 days)", coloured("#f23d1f", "US$3.65")}};
    for (const auto& [text, html] : cases) EXPECT_EQ(ShipmentHandler::translateHtmlColorForShipment(text), html);
}

// The Arabic letter mark, U+061C, keeps the digits after it from being ordered together with the
// price.
TEST(ShipmentText, TheDigitsOfAnArabicTimeAreSetOffFromThePrice) {
    const QString html = ShipmentHandler::translateHtmlColorForShipment("جوي (US$3.65 & 7-9 أيام)");
    EXPECT_TRUE(html.contains(u"&\u061c 7-9 أيام<")) << qPrintable(html);
}

// Name, price, time and closing bracket are all needed, and an ampersand in the name also stops
// the change.
TEST(ShipmentText, AnyOtherFormStays) {
    for (const char* text : {"", "Air", "(US$1&7 days)", "Air (US$1)", "Sea & Air (US$1&7 days)", "Air (US$1&"})
        EXPECT_EQ(ShipmentHandler::translateHtmlColorForShipment(text), text);
}
