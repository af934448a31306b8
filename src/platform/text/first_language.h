#pragma once

#include <QString>

// The code of the language in which a text begins ("ru", "ja"), guessed from the script of its first word; "und" when
// that does not tell. Latin letters count as English unless the word has an accent.
QString firstLanguage(const QString& text);
