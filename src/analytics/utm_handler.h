#pragma once

#include "platform/json/json.h"

// The campaign that brought the customer. Its values live in the user defaults, under the names that they have in
// links, and read as "" until one is saved. Any thread.
class UtmHandler {
public:
    static QString source();
    static void saveSource(const QString& value);
    static QString campaign();
    static void saveCampaign(const QString& value);
    static QString design();
    static void saveDesign(const QString& value);
    static QString medium();
    static void saveMedium(const QString& value);
    static QString term();
    static void saveTerm(const QString& value);
    static QString utmid();
    static void saveUtmId(const QString& value);

    // An empty or missing value leaves the stored one.
    static void saveQueryUtms(const Json& params);
    static void saveQueryUtmsByUrl(const QString& url);

    // For a link that the customer shares: the stored values, with "ios-share" as the campaign.
    static QString appendUtmToUrl(const QString& url);
    static void printUtms();
};
