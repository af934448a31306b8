#pragma once

#include "routing/web/tt_dom.h"

// Splits the HTML of a product description, however broken, into texts, pictures, films and tables, in their order.
// Of a table inside a table only the outer one counts.
class TTHtml {
public:
    explicit TTHtml(const QString& htmlCode);

    const QList<TTDom>& getDoms() const { return doms_; }
    // The HTML as the split rewrote it.
    QString getContent() const { return content_; }
    void printNodes() const;
    // The room that a cell of a table needs for a text.
    static double getTextWidth(const QString& text);

private:
    void parse();
    void addText(const QString& stretch);
    void addTextNotLoop(QString text);

    QString content_;
    QList<TTDom> doms_;
};

// A simpler split: every line is a text of its own, with no markup but links, and tables are text too.
class HTMLRender {
public:
    static QList<TTDom> parseToDoms(const QString& html);
};
