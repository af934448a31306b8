/*
 * Takes the first unbroken run of letters in a text and judges it by the script of its first
 * letter. Latin and Han need a look at the whole word, as several languages share them.
 */
#include "platform/text/first_language.h"

namespace {

bool isKana(QChar character) {
    return character.script() == QChar::Script_Hiragana || character.script() == QChar::Script_Katakana;
}

bool isAscii(QChar character) {
    return character.unicode() < 0x80;
}

}  // namespace

QString firstLanguage(const QString& text) {
    const auto isLetter = [](QChar character) { return character.isLetter(); };
    const auto first = std::ranges::find_if(text, isLetter);
    // Digits and signs before the word are passed over: "12 été!" gives "été", which is "und" for
    // its accents.
    const QStringView word(first, std::find_if_not(first, text.end(), isLetter));
    if (word.isEmpty()) return "und";

    switch (word.front().script()) {
        case QChar::Script_Latin: return std::ranges::all_of(word, isAscii) ? "en" : "und";
        // Japanese words often begin with Han and go on in kana: 食べる is "ja", while 東京 without
        // kana is "zh".
        case QChar::Script_Han: return std::ranges::any_of(word, isKana) ? "ja" : "zh";
        case QChar::Script_Hiragana:
        case QChar::Script_Katakana: return "ja";
        case QChar::Script_Cyrillic: return "ru";
        case QChar::Script_Arabic: return "ar";
        case QChar::Script_Greek: return "el";
        case QChar::Script_Hebrew: return "he";
        case QChar::Script_Hangul: return "ko";
        case QChar::Script_Thai: return "th";
        default: return "und";
    }
}
