#pragma once

#include "platform/text/format.h"
#include "toolkit/text/font.h"
#include "toolkit/view/view.h"

class RichText;

enum class Alignment { Natural, Left, Center, Right, Justified };

// A view that shows a text, plain or with runs of their own look.
class Label : public View {
public:
    explicit Label(QRectF frame = {});
    ~Label() override;

    QString text() const;
    virtual void setText(const QString& text);
    RichText richText() const;
    void setRichText(const RichText& text);
    Font font() const;
    virtual void setFont(const Font& font);
    QColor color() const;
    // A colour that is not valid reads as black.
    void setColor(QColor color);
    // 0 allows any number.
    int lines() const;
    void setLines(int lines);
    double lineHeight() const;
    void setLineHeight(double multiple);
    Alignment alignment() const;
    void setAlignment(Alignment alignment);

    // Where the text stands, in the bounds.
    virtual QRectF textRect() const;
    // Yes when the text as drawn ends in "…".
    bool isCutOff() const;
    QSizeF sizeThatFits(QSizeF size) const override;
    void sizeToFit() override;
    QString shownText() const override;

    // The target of the link at a point, or "".
    QString linkAt(QPointF point) const;
    bool takesTap(QPointF point) const override;
    void touchesBegan(const Touch& touch) override;
    void touchesMoved(const Touch& touch) override;
    void touchesEnded(const Touch& touch) override;
    void touchesCancelled(const Touch& touch) override;
    Callback<void(Label&, const QString& target)> onLink;

    // ---- The shop's operations of look and arrangement. Their bodies stand in src/ui/style. ----

    // Style strings: font, colour, then options.
    void setCss(const Style& style) override;
    void setCssa(const Style::Tokens& tokens) override;
    template <class... Arguments>
    void text(const QString& pattern, const Arguments&... arguments) {
        setText(format(pattern, arguments...));
    }
    using View::css;
    template <class... Arguments>
    void css(const Style& style, const QString& pattern, const Arguments&... arguments) {
        setCss(style);
        setText(format(pattern, arguments...));
    }
    void setLinkCss(int fontSize, QColor link, QColor pressedLink = {});

    // Fitting the label to its text.
    int autoMaxWidth(int maxWidth);
    int autoMaxWidth(int maxWidth, int pad);
    int autoLayoutRightMaxWidth(int maxWidth, int pad);
    void floatAtParentRightWithMargin(int margin, int pad);
    void floatAtParentRightWithMarginNew(int margin, int pad);
    double getFontMaxRightPosX() const;
    double getFontMaxLeftPosX() const;
    int currentTextWidth() const;
    int autoHeight(int maxHeight = 9999);
    void fitHtmlHeight();
    void fitWidth(double extra = 0);
    void fitSizeHeight();

    // Fitting the text to the label.
    void autoFontSize();
    int autoFontSize(int width, int pad);
    void autoBoldFontSize();
    void autoFontSizeFix(int width, int fromSize);

    void attachLongTapCopyEvt();
    void popTextColor(QColor color, Callback<> complete = {});
    void popTextColorTwice(QColor color);

    // What only the view layer's own sources reach.
    struct Text;

protected:
    void draw(QPainter& painter) override;
    // Draws the text into a rectangle, in the middle of its height. draw() gives it the bounds.
    virtual void drawText(QPainter& painter, QRectF rect);
    void didMoveToWindow() override;
    // A finger went down on the link that holds this position of the text, or (-1) left it.
    virtual void linkPressed(int position) {}

private:
    Text* text_;
};
