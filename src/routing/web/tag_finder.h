#pragma once

#include "platform/json/json.h"
#include "routing/web/element_contents.h"
#include "routing/web/tag_selector.h"

class TextScanner;

// Walks a text forward and answers the tags that a selector picks, as HtmlUtil describes them.
class TagFinder {
public:
    // Starts the scanner anew.
    TagFinder(const QString& selector, TextScanner& scanner);

    // Absent at the end. Elements inside one that was found are found too.
    Json next();

private:
    // An opening tag: the places of its "<", of the end of its name and of its ">".
    struct Opening {
        qsizetype start;
        qsizetype afterName;
        qsizetype end;
    };

    std::optional<Opening> nextOpening();
    bool skipToName();
    Json match(const Opening& opening);
    Json attributesOf(const Opening& opening);
    // These answer whether the tag still matches.
    bool addContent(Json& tag);
    bool addControls(Json& tag);
    bool addParent(Json& tag, const Opening& opening);

    QString readContent();
    std::optional<Opening> parentOpening(const Json& tag, const Opening& opening) const;

    const TagSelector selector_;
    TextScanner& scanner_;
    const QString html_;
    // Made for the first element whose content is wanted.
    std::optional<ElementContents> contents_;
};
