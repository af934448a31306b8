#pragma once

#include "toolkit/text/label.h"
#include "toolkit/text/rich_text.h"

// A label for simple HTML: links, bold, underline, fonts, breaks and paragraphs. It never loads anything.
class HtmlLabel : public Label {
public:
    explicit HtmlLabel(QRectF frame = {});

    QString html() const { return html_; }
    void setHtml(const QString& html);
    // Drops the HTML.
    void setText(const QString& text) override;
    QString plainText() const { return text(); }

    TextStyle linkStyle() const { return linkStyle_; }
    void setLinkStyle(const TextStyle& style);
    void setPressedLinkStyle(const TextStyle& style);
    // Yes: bare addresses are links too.
    bool findsLinks() const { return findsLinks_; }
    void setFindsLinks(bool finds);

    // At that width, without a limit of lines.
    QSizeF sizeThatFits(QSizeF size) const override;
    static QSizeF measure(const QString& html, const Font& font, double width, double lineHeight = 1);

    // The heights of the shop's rows of reviews, questions and posts. No limit of lines holds for any of them.
    static double sizeThatFitsHTMLString12(const QString& html, const Font& font, QSizeF constraints, int lines = 0);
    static double sizeThatFitsHTMLString(const QString& html, const Font& font, double lineHeight, double width);
    static double sizeThatFitsHTMLString12WithURL(const QString& html, const Font& font, QSizeF constraints);
    static double sizeThatFitsHTMLString15WithURL(const QString& html, const Font& font, QSizeF constraints);
    // Shrinks the font, down to 7, until the text fits the lines; links turn white.
    void MDAutoFontSize();
    // Takes the height of the text and answers it.
    double MDAutoHeight();

protected:
    void linkPressed(int position) override;

private:
    void restyle(int pressedPosition = -1);
    void show(int pressedPosition = -1);

    QString html_;
    // Before and after the links got their look.
    RichText source_, shown_;
    TextStyle linkStyle_;
    TextStyle pressedLinkStyle_;
    bool findsLinks_ = false;
};
