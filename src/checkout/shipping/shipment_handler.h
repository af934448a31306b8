#pragma once

#include <QString>

class ShipmentHandler {
public:
    // "Name (price&delivery time)" as HTML: the name, and below it the price in green or red and the time in grey.
    // A text of any other form stays as it is.
    static QString translateHtmlColorForShipment(const QString& text);
};
