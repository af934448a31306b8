#pragma once

// On a payment page of the shop's site the customer can change the currency; the site keeps that in a cookie.
class CookieSynchronousHandler {
public:
    // Takes that currency over into the app, when it is another one of the list. Main thread.
    static void SetCookieLocalCurrency();
};
