#pragma once

#include "demo/request.h"

// "en", "de", "ja" …: what the parameter "lang" asks for, else the app's cookie, else English.
QString languageOf(const DemoRequest& request);

// Of {"en": "Red", "de": "Rot"} the text in that language, else the English one.
QString inLanguage(const Json& texts, const QString& language);
QString inLanguage(const Json& texts, const DemoRequest& request);

// An English text in the language of the request, as far as data/phrases.json has it.
QString translated(const QString& english, const DemoRequest& request);

// The name of a language in the app's files: "jp-JP" for "ja".
QString languageKeyOf(const QString& language);
