#pragma once

#include <QStringList>

// Which of its eleven languages the app speaks. Keys are "en-GB", "jp-JP" and so on. Any thread may read.
class LanguageHandler {
public:
    // The stored choice, else the device's language.
    static void initOnStartup();
    // Empty before the start-up.
    static QString languageKey();
    // Not stored; the app cookies follow. Anything but one of the eleven keys is ignored.
    static void setLanguageKey(const QString& key);
    static void setSystemLanguage(const QString& key);

    static QString getAppUseLanguage();
    static QString getDeviceLanguage();

    // In the order of the picker.
    static QStringList getLanguageKeys();
    static bool isLanguageKey(const QString& key);
    // Both in that language itself: its name, and what is shown while changing to it.
    static QString getLanguageDesc(const QString& key);
    static QString getSettingLanguageDesc(const QString& key);

    static bool isLangEn() { return languageKey() == u"en-GB"; }
    static bool isLangRU() { return languageKey() == u"ru-RU"; }
    static bool isLangES() { return languageKey() == u"es-ES"; }
    static bool isLangIT() { return languageKey() == u"it-IT"; }
    static bool isLangFR() { return languageKey() == u"fr-FR"; }
    static bool isLangPT() { return languageKey() == u"pt-BR"; }
    static bool isLangDE() { return languageKey() == u"de-DE"; }
    static bool isLangJP() { return languageKey() == u"jp-JP"; }
    static bool isLangNL() { return languageKey() == u"nl-NL"; }
    static bool isLangAR() { return languageKey() == u"ar-AR"; }
    static bool isLangTR() { return languageKey() == u"tr-TR"; }
};
