#pragma once

#include <optional>

#include "platform/json/json.h"

class QDateTime;
class QSizeF;

// The small stores of the device (user defaults, marks, keychain), digests and facts about the device. Any thread.
class EXUtil {
public:
    enum class Resolution { PhoneUnscaled = 1, PhoneSmall, PhoneTall, PadUnscaled, PadScaled };
    enum class Connection { None = 0, WiFi = 1, Mobile = 3 };

    // "" for nothing, a number as its text; a list or dictionary stays. For a QString use `value.toText()`.
    static Json safeString(const Json& value);
    static QString stripPattern(const QString& pattern, const QString& input);
    static QString stripNonDigits(const QString& text);
    // A character set for decodeText().
    static QString getEncoding(const QString& name);

    // User defaults: as a text, as they are, and a record as its toJson().
    static QString getVal(const QString& key);
    static void setKey(const QString& key, const Json& value);
    static Json getVals(const QString& key);
    static void setKeyWithVals(const QString& key, const Json& value);
    static Json getModelVals(const QString& key) { return getVals(key); }
    static void setKeyWithValModels(const QString& key, const Json& stored) { setKeyWithVals(key, stored); }
    static void delKey(const QString& key);

    // Counters of uses. Each of the first three counts the use that it answers yes for.
    static bool isFirstTimeUse(const QString& key);
    static bool isTwoTimeUse(const QString& key);
    static bool isThreeTimeUse(const QString& key);
    // Always no.
    static bool increaseTimeUse(const QString& key);
    static bool isTimeUse(const QString& key, int maxTime);

    // Marks of a day, in local time.
    static QString forDate(const QDateTime& date);
    static bool isDayTaskDone(const QString& key);
    static bool isDayTaskDoneThenSetDone(const QString& key);
    // Yes once a day.
    static bool isMoreThanOneDay(const QString& key);
    // Whether an advert with this rule is shown. Asking spends the rules "everyday" and "once…".
    static bool isShowPopAD(const Json& rule);

    // The keychain, whose marks outlive a reinstall.
    static bool isHasKeyChain(const QString& name);
    static void setKeyChainMark(const QString& name);
    static std::optional<QString> getKeyChainValue(const QString& name);
    static void setKeyChainValue(const QString& name, const QString& value);
    // Yes once; in debug runs always.
    static bool isKeyChainFirst(const QString& name);
    static void resetKeyChain();

    static QString md5HexDigest(const QString& text);
    static QString hmacForSecret(const QString& secret, const QString& data);
    static QString getRandomStr();

    // The device: ex_util_device.cpp
    static bool isRetina();
    // The shop lays a pad out as a phone wherever it asks this; `Device` knows the real kind.
    static bool isPad() { return false; }
    static QSizeF screenSizeOrientationIndependent();
    static Resolution currentResolution();
    static QString deviceName();
    static bool isChineseLocal();
    static Connection getConnectionType();
    static QString getIPAddress();
    static bool isIp(const QString& text);
    static QString getCachePath();
    static void playSound(const QString& name, const QString& type);

    // A database file of the documents folder, on a connection of its own: not while the app's queue writes to it.
    static bool checkColumnExists(const QString& fileName, const QString& table, const QString& column);
    static bool alterDB(const QString& fileName, const QString& table, const QString& column, const QString& type);
};
