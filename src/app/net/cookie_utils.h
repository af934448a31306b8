#pragma once

#include "platform/json/json.h"

// The app's own use of the cookies that requests and web pages share. Any thread.
class CookieUtils {
public:
    // For a month, on the address's host; one that begins with a dot reaches all below it.
    static void setCookie(const QString& url, const QString& name, const QString& value);

    // Values by name, without the empty ones.
    static Json getCookies();
    // Lines of "name=value". The values of these names are decoded; any other may be the login session and reads "•••".
    static QString getCookieValues(const QStringList& readableNames);

    static void deleteCookieWithName(const QString& name, const QString& url);
    static void clearAllSiteCookies(const QString& url);
    static void clearCookiesOfOtherSites();

    // Names and domains. A value can be the login session, so none goes to the console.
    static void printCookieValues();

    // While https is on, no cookie of the shop travels over plain http, whoever asks.
    static void followHttpsSwitch(bool isHttpsOn);
};
