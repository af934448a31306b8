#pragma once

#include <QHash>
#include <QList>
#include <QString>

// Where the elements of one name end in a text, and what they hold. One pass finds all ends, and long contents share
// their characters: a stranger's text may nest thousands of elements, or never close them.
class ElementContents {
public:
    struct Content {
        QString text;
        // After the closing tag that belongs to the element, or the end of the text.
        qsizetype end;
    };

    ElementContents(const QString& html, const QString& opening, const QString& closing);

    // Of the element whose opening tag ends before `start`. Blanks at the start and after inner closing tags are lost.
    Content from(qsizetype start) const;

private:
    struct Closing {
        qsizetype inHtml;
        qsizetype inTight;
    };

    qsizetype openingsBefore(qsizetype place) const;
    qsizetype afterBlanks(qsizetype place) const;

    const QString html_;
    const qsizetype closingLength_;
    // The text up to its last closing tag, without the blanks that follow one.
    QString tight_;
    QList<qsizetype> openings_;
    QList<Closing> closings_;
    // The numbers of the closing tags, by how many elements are open just before them.
    QHash<qsizetype, QList<qsizetype>> closingsByDepth_;
};
