#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

// Asks the app store for the newest version of the app and offers the update.
class AYCheckManager : public Counted {
public:
    AYCheckManager();
    static Ref<AYCheckManager> sharedCheckManager();

    // The completion comes as soon as the store has answered, before anything is shown.
    void checkAppStoreVersionCompletion(const Callback<>& completion = {});
    // Offers the remembered store version, unless it is the installed one.
    void compareWithCurrentVersion();
    void openAPPStore();
    void productViewControllerDidFinish();

    // Yes only when the installed version is newer than the store's.
    static bool isEqualByCompareLastVersion(const QString& storeVersion, const QString& installedVersion);
    // "1.2.3" is 1.23.
    static double floatForVersion(const QString& version);

    bool openAPPStoreInsideAPP = false;
    // Empty: the default store.
    QString countryAbbreviation;
    QString alertTitle;
    // Empty: "Cancel" and "Update" in the language of the moment.
    QString nextTimeTitle;
    QString confimTitle;
    // Empty: no such button.
    QString skipVersionTitle;

private:
    void takeStoreRecord(const Json& record);
    void tellOutcome(const QString& storeVersion);
};
