#pragma once

#include <QUrl>

// HTML text as the engine can show it. At its base it would have all rights of a page there, or, if that is a file,
// read the whole disk. So it stands at a host of its own, and a `<base>` completes its addresses. Webfonts, another
// SVG's symbols and what a script fetches come from there only as to other sites.
struct PageText {
    // No site can have this name.
    static constexpr auto host = "text.invalid";

    PageText() = default;
    // A page of its base is one that the app has fetched from there.
    PageText(const QString& html, const QUrl& base, bool isPageOfBase);

    // The text travels as an address, and the engine takes none above 2 MB.
    bool isTooLong() const;

    QString html;
    // What the view calls its address. Only a web address counts.
    QUrl base;
    // Where the engine puts it.
    QUrl place;
    // What others are told as its referrer. Nothing when it speaks of referrers itself.
    QUrl referrer;
};
