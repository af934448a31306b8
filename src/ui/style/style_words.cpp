/*
 * Reads numbers and colours out of style words and applies the words that views and labels share.
 * apply() answers false for a word it does not know, and the caller can then try its own. A number
 * that is missing or unreadable counts as 0.
 */
#include "ui/style/style_words.h"

#include "app/util/kelb_color.h"
#include "app/util/kelb_string.h"
#include "platform/text/text_scanner.h"
#include "toolkit/view/view.h"
#include "ui/style/shop_look.h"

namespace {

TextScanner scannerAfter(const QString& word, qsizetype skipped) {
    TextScanner scanner(word);
    scanner.setPosition(skipped);
    return scanner;
}

void applyBorder(View& view, QString word) {
    // "{#eeeeee:1}" becomes "#eeeeee" and "1", the colour and the width. Anything but two parts
    // sets no border, though apply() still counts the word as known.
    const QStringList parts = word.remove(u'{').remove(u'}').split(u':');
    if (parts.size() == 2) view.setBorder(StyleWords::floatIn(parts[1]), StyleWords::hexColor(parts[0]));
}

}  // namespace

int StyleWords::intIn(const QString& word, qsizetype skipped) {
    return int(scannerAfter(word, skipped).readInt().value_or(0));
}

double StyleWords::floatIn(const QString& word, qsizetype skipped) {
    return scannerAfter(word, skipped).readFloat().value_or(0);
}

QColor StyleWords::color(const QString& word) {
    return word.startsWith(u'#') ? hexColor(word) : KelbColor::colorByName(word);
}

QColor StyleWords::hexColor(const QString& word) {
    // The shop's names go first, without the "#"; whatever is not among them is read as
    // hexadecimal.
    const QColor named = ShopLook::named(QStringView(word).mid(1));
    return named.isValid() ? named : KelbColor::fromHex(word);
}

void StyleWords::applyNumber(View& view, int number) {
    if (number < 1) return view.setTag(number);
    view.setCornerRadius(number);
    // Without clipping, the contents would stick out of the rounded corners.
    view.setClips(true);
}

bool StyleWords::apply(View& view, const QString& word) {
    if (KelbString::isNumber(word))
        applyNumber(view, intIn(word));
    else if (word.startsWith(u"hide"))
        view.setAlpha(0);
    else if (word.startsWith(u'{'))
        applyBorder(view, word);
    else
        return false;
    return true;
}
