#pragma once

#include <QStringList>
#include <optional>

// Which tags HtmlUtil looks for. All but the name is optional:
//
//     @name{*parent}+parentEnd>attribute,attribute`inner text!excluded,excluded>value
//
// The name is met as a prefix and in any case: "p" also finds <PRE>. "meta>content>charset" finds the meta tags whose
// "content" holds "charset".
struct TagSelector {
    // "/" in front of the name asks for the element's content as text, "@" or ":" as HTML.
    enum class Content { None, Text, Html };

    struct Parent {
        QString name;
        // Written with the closing brace.
        bool isRequired = false;
        // Written with "*"; otherwise the parent has to open shortly before the tag.
        bool isAnywhere = false;
        // What stands before the ">" of its opening tag.
        QString end;
    };

    explicit TagSelector(const QString& selector);

    // How a tag of that name begins.
    QString opening() const;
    QString closing() const { return "</" + name + '>'; }
    bool isForm() const { return content == Content::None && name == u"form"; }

    Content content = Content::None;
    QString name;
    std::optional<Parent> parent;
    // One of the comma-separated names has to stand somewhere in the opening tag, also inside a value.
    QString attributes;
    QStringList excluded;
    QString innerText;
    std::optional<QString> value;
};
