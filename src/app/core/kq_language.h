#pragma once

#include <QString>

// The texts of the current language, by key. Until one is set that is the device's. Any thread.
class KQLanguage {
public:
    // A language key such as "pt-BR" or "jp-JP".
    static void setLanguage(const QString& languageKey);

    // A key that the table lacks reads "en-KEY"; a language without a table has no texts at all.
    static QString get(const QString& key);
    static QString get(const QString& key, const QString& alternative);
    static QString getColon(const QString& key) { return get(key) + u':'; }
    static QString getQuestion(const QString& key) { return get(key) + u'?'; }
    // The variant for several lines, where the table has one.
    static QString getMLine(const QString& key);
};
