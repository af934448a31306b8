#pragma once

#include <QString>

class Json;
class QUrl;

// Opens the screen that an address or a tap asks for.
class RouteHandler {
public:
    // Yes when the address was handled.
    static bool canHandelURL(const QUrl& url);
    static bool canHandelURLByString(const QString& url);

    static void goShopcart();
    // The tap of a mask that is only there to swallow taps.
    static void doNothingMask() {}

    static void openProdDetailFromJson(const Json& product);
};
