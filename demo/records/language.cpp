/*
 * Picks the language of a request and finds texts in it, with English as the last resort. The
 * table is read both ways: languageOf() goes from the app's key to the short code, languageKeyOf()
 * from the code to the key.
 */
#include "demo/records/language.h"

#include "demo/records/files.h"

namespace {

const QHash<QString, QString> keys{{"en", "en-GB"}, {"ru", "ru-RU"}, {"es", "es-ES"}, {"it", "it-IT"},
                                   {"fr", "fr-FR"}, {"pt", "pt-BR"}, {"de", "de-DE"}, {"ja", "jp-JP"},
                                   {"nl", "nl-NL"}, {"ar", "ar-AR"}, {"tr", "tr-TR"}};

}  // namespace

QString languageOf(const DemoRequest& request) {
    // "jp-JP" gives "ja", while "ja" itself is no value of the table and falls through to the next
    // choice.
    return keys.key(request.param("lang"), keys.key(request.language(), "en"));
}

QString inLanguage(const Json& texts, const QString& language) {
    return texts[texts.has(language) ? language : QString("en")].toText();
}

QString inLanguage(const Json& texts, const DemoRequest& request) {
    return inLanguage(texts, languageOf(request));
}

QString translated(const QString& english, const DemoRequest& request) {
    static const Json phrases = demoJson("phrases.json");
    const QString text = inLanguage(phrases[english], request);
    return text.isEmpty() ? english : text;
}

QString languageKeyOf(const QString& language) {
    return keys.value(language, keys["en"]);
}
