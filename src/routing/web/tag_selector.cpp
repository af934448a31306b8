/*
 * Splits a selector at ">" into name, attributes and value, then cuts the marks out of the first
 * two parts. Each cut shortens the text that the next one sees, so their order is part of the
 * syntax.
 */
#include "routing/web/tag_selector.h"

namespace {

// Cuts the text before the first mark and answers what stood after it.
std::optional<QString> cutOff(QString& text, QChar mark) {
    const qsizetype found = text.indexOf(mark);
    if (found < 0) return std::nullopt;
    const QString tail = text.mid(found + 1);
    text.truncate(found);
    return tail;
}

TagSelector::Parent parentOf(QString group, const QString& end) {
    const bool isRequired = group.contains(u'}');
    if (isRequired) group.chop(1);
    const bool isAnywhere = group.startsWith(u'*');
    return {group.mid(isAnywhere ? 1 : 0), isRequired, isAnywhere, end};
}

}  // namespace

TagSelector::TagSelector(const QString& selector) {
    const QStringList parts = selector.split(u'>');

    name = parts.first();
    // "@a{*div}+x" wants the content of a link and a required div anywhere before it, whose
    // opening tag ends in "x>".
    const QString parentEnd = cutOff(name, u'+').value_or("");
    if (const std::optional<QString> group = cutOff(name, u'{')) parent = parentOf(*group, parentEnd);
    if (name.startsWith(u'/')) content = Content::Text;
    if (name.startsWith(u'@') || name.startsWith(u':')) content = Content::Html;
    if (content != Content::None) name.remove(0, 1);

    attributes = parts.value(1);
    excluded = cutOff(attributes, u'!').value_or("").split(u',', Qt::SkipEmptyParts);
    // The "!" part is already gone, so "href`More!ad" wants "More" and excludes "ad".
    innerText = cutOff(attributes, u'`').value_or("").replace("&gt;", ">");
    if (parts.size() > 2) value = parts[2];
}

QString TagSelector::opening() const {
    return '<' + name + (name.startsWith(u'a') || name.startsWith(u"img") ? " " : "");
}
