#pragma once

#include <optional>

#include "platform/json/json.h"

class TextScanner;

// Finds and removes tags in HTML that may be broken or partial, and reads and writes the parameters of addresses.
// Selectors are explained in tag_selector.h. Any thread.
//
// A tag is a dictionary of its attributes by lower-case name, with "tagStartLoc" and "tagEndLoc" and, where the
// selector asks for them, "innerText", "parentElement" and the controls of a form under "#els".
class HtmlUtil {
public:
    // A list in the order of the opening tags.
    static Json getTags(const QString& selector, const QString& html);
    static Json getTags(const QString& selector, TextScanner& scanner, bool firstOnly);
    // Absent when there is none.
    static Json getTag(const QString& selector, const QString& html);
    static Json getTag(const QString& selector, TextScanner& scanner);
    // The attributes from the scanner's position to the ">" at `tagEnd`.
    static Json parseTag(TextScanner& scanner, qsizetype tagEnd);

    static QString killTag(const QString& html, const QString& selector);
    static QString killLinkNoInnerText(const QString& html);
    // These keep the pictures that were inside.
    static QString killLink(const QString& html, const QString& selector);
    static QString killLinkNoHref(const QString& html, const QString& selector);

    // Names ignore case; values are neither decoded nor encoded.
    static QString getUrlParam(const QString& url, const QString& name);
    // The key is the name with "&" or "?" in front.
    static QString getUrlParamCore(const QString& url, const QString& key);
    // No value removes the parameter.
    static QString setUrlParam(const QString& url, const QString& name, const std::optional<QString>& value);

    static QStringList parseJsInlineParams(const QString& call);
    // Writes out comma-separated templates with "{1..3}", "{d:yyyyMMdd}" and "{now}".
    static QStringList formatUrls(const QString& templates);
    // Percent escapes as bytes of UTF-16; a null text when they are none.
    static QString decodeURL(const QString& text);
};
