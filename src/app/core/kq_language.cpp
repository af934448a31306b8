/*
 * Answers text lookups from a table in memory, filled from the strings of the language's .lproj
 * folder. Setting a language swaps in a whole new table; a lookup that comes first loads the one
 * for the device's first language. A lookup works on its own copy, so a change of language cannot
 * replace the table under it.
 */
#include "app/core/kq_language.h"

#include <optional>

#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/store/resources.h"
#include "platform/store/user_defaults.h"

namespace {

struct TextTable {
    QString folderKey;
    bool exists = false;
    QHash<QString, QString> texts;
};

PerApp<Shared<std::optional<TextTable>>> chosen;

// The region is dropped unless the folder's name carries one: "pt-BR" gives "pt", "nl-BE" gives
// "nl-NL" and "jp-JP" gives "ja".
QString folderKeyOf(const QString& languageKey) {
    const QString code = languageKey.section('-', 0, 0);
    if (code == "jp") return "ja";
    if (code == "nl") return "nl-NL";
    if (code == "tr") return "tr-TR";
    return code;
}

TextTable load(const QString& languageKey) {
    TextTable table{folderKeyOf(languageKey)};
    const Json strings = Resources::strings(table.folderKey + ".lproj");
    table.exists = strings.isDict();
    for (const auto& [key, text] : strings.entries()) table.texts.insert(key, text.toText());
    return table;
}

TextTable currentTable() {
    return chosen->change([](std::optional<TextTable>& table) {
        if (!table) table = load(UserDefaults::get("AppleLanguages").at(0).toText());
        return *table;
    });
}

}  // namespace

void KQLanguage::setLanguage(const QString& languageKey) {
    *chosen = load(languageKey);
}

QString KQLanguage::get(const QString& key) {
    const TextTable table = currentTable();
    if (const auto text = table.texts.constFind(key); text != table.texts.cend()) return *text;
    return table.exists ? table.folderKey + '-' + key : QString();
}

QString KQLanguage::get(const QString& key, const QString& alternative) {
    return currentTable().texts.value(key, alternative);
}

QString KQLanguage::getMLine(const QString& key) {
    // The plain text is the fallback, so a key with neither entry reads as it does in get.
    return get(key + ".MLINE", get(key));
}
