#pragma once

#include "platform/core/ref.h"
#include "platform/json/json.h"

class Image;
class View;
class ViewController;

// The app as a whole and its surroundings: network, version, other apps, the caches folder.
class AppUtils {
public:
    // "Network_NONE", "Network_WIFI", "Network_MOBILE", "Network_4G", "Network_3G" or "Network_2G".
    static QString networkingStates();
    static QString appVersion();
    static QString appBuild();

    // Set "lang", and "currency", in the parameters of a request.
    static void appendLangCurrency(Json& params);
    static void appendLanguage(Json& params);
    static QString collectSpecialChars() { return ""; }

    static void openAppInStore();
    static void openSystemAppSetting();
    static bool isFacebookInstalled();
    static bool isWhatsAppInstalled();
    static bool isGPlusInstalled();
    static bool isEnablePush();
    static bool isCanMakeApplePay();

    // The root of the key window, or the last of the screens presented over it.
    static Ref<ViewController> getTopMostController();
    static Image takeSnapshot(const Ref<View>& view);

    static bool isFileExistsInBundle(const QString& fileName);
    static bool isPNGExistsInBundle(const QString& name);
    static QString applicationDocumentsDirectory();
    // Both leave the key-value caches out.
    static qint64 cacheFolderSize();
    static void cleanCache();

    // Their names, not their values.
    static void printAllKeyChains();
};
