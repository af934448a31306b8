/*
 * Decides which of the supported languages the app uses and keeps its key. At startup `startupKey`
 * picks the stored key or derives one from the device, and `setLanguageKey` admits it only if the
 * table has it. The lookups all go through `languages`, and English stands in where nothing
 * matches.
 */
#include "user/language/language_handler.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/device/device.h"
#include "platform/store/user_defaults.h"
#include "user/user_keys.h"

namespace {

struct Language {
    const char* key;
    const char* name;
    const char* progress;
};

constexpr Language languages[] = {
    {"en-GB", "English", "Setting Language..."},
    {"ru-RU", "Русский", "Установка языка ..."},
    {"es-ES", "Español", "Ajuste del idioma ..."},
    {"it-IT", "Italiano", "Impostazione della lingua ..."},
    {"fr-FR", "Français", "Réglage de la langue ..."},
    {"pt-BR", "Português", "Definir Idioma ..."},
    {"de-DE", "Deutsch", "Sprache wird eingestellt ..."},
    {"jp-JP", "日本語", "言語を設定します..."},
    {"nl-NL", "Nederlands", "Taal instellen..."},
    {"ar-AR", "العربية", "وضع اللغة ..."},
    {"tr-TR", "Türkçe", "Dil Ayarları..."},
};
constexpr const Language& english = languages[0];
constexpr auto systemLanguagesKey = "AppleLanguages";

PerApp<Shared<QString>> currentKey;

const Language& languageOf(const QString& key) {
    const auto found = std::ranges::find(languages, key, &Language::key);
    return found == std::end(languages) ? english : *found;
}

// "pt-BR" gives "pt"; a tag without a hyphen comes back whole.
QString codeOf(const QString& tag) {
    return tag.section(u'-', 0, 0);
}

// The first language whose code occurs anywhere in the text.
QString keyFor(const QString& code) {
    for (const Language& language : languages)
        if (code.contains(codeOf(language.key))) return language.key;
    return english.key;
}

// A UI test takes its language from the system setting and stores nothing. Otherwise a valid
// stored key wins, and a missing or unknown one is replaced by the device's language, which is
// stored for the next start.
QString startupKey() {
    if (IContext::getCtx()->ENVS_AUTO_UI_TEST) return LanguageHandler::getAppUseLanguage();
    const QString stored = UserDefaults::get(UserKey::language).toText();
    if (LanguageHandler::isLanguageKey(stored)) return stored;

    const QString key = LanguageHandler::getDeviceLanguage();
    UserDefaults::set(UserKey::language, key);
    return key;
}

}  // namespace

void LanguageHandler::initOnStartup() {
    setLanguageKey(startupKey());
    // Reads the key back instead of reusing the argument, because `setLanguageKey` ignores a key
    // that is not in the table.
    KQLanguage::setLanguage(languageKey());
}

QString LanguageHandler::languageKey() {
    return currentKey->get();
}

// The key becomes part of file names, and links can bring any text.
void LanguageHandler::setLanguageKey(const QString& key) {
    if (!isLanguageKey(key)) return;
    *currentKey = key;
    if (const IContext* context = IContext::getCtx()) context->envs->initAppCookies();
}

void LanguageHandler::setSystemLanguage(const QString& key) {
    const QString code = codeOf(key);
    if (!code.isEmpty()) UserDefaults::set(systemLanguagesKey, Json::list({code}));
}

QString LanguageHandler::getAppUseLanguage() {
    for (const QString& preferred : UserDefaults::get(systemLanguagesKey).toTexts()) {
        const QString key = keyFor(codeOf(preferred));
        // `keyFor` answers English for an unknown code, so the codes are compared to tell a match
        // from that fallback. With "zh" and "fr" preferred, "zh" yields "en-GB" and is passed
        // over, and "fr" yields "fr-FR".
        if (codeOf(key) == codeOf(preferred)) return key;
    }
    return english.key;
}

QString LanguageHandler::getDeviceLanguage() {
    // Devices call Japanese "ja"; the shop calls it "jp".
    return keyFor(codeOf(Device::current().languages.value(0)).toLower().replace("ja", "jp"));
}

QStringList LanguageHandler::getLanguageKeys() {
    QStringList keys;
    for (const Language& language : languages) keys.append(language.key);
    return keys;
}

bool LanguageHandler::isLanguageKey(const QString& key) {
    // An unknown key gets the English entry, whose key differs from it, so the comparison fails;
    // "en-GB" itself passes.
    return key == languageOf(key).key;
}

QString LanguageHandler::getLanguageDesc(const QString& key) {
    return languageOf(key).name;
}

QString LanguageHandler::getSettingLanguageDesc(const QString& key) {
    return languageOf(key).progress;
}
