#pragma once

#include <array>

#include "toolkit/text/font.h"
#include "toolkit/view/view.h"

// A title, a picture or both that the customer presses. What a state lacks it takes from the normal one.
class Button : public View {
public:
    enum class Look { Normal, Highlighted, Selected };

    explicit Button(QRectF frame = {});

    QString title(Look look = Look::Normal) const;
    void setTitle(const QString& title, Look look = Look::Normal);
    // Without one the title has the tint, or is white.
    void setTitleColor(QColor color, Look look = Look::Normal);
    Font font() const { return font_; }
    void setFont(const Font& font);
    Image image(Look look = Look::Normal) const;
    void setImage(const Image& image, Look look = Look::Normal);
    void setBackgroundImage(const Image& image, Look look = Look::Normal);
    QMarginsF insets() const { return insets_; }
    void setInsets(QMarginsF insets);
    QColor tint() const { return tint_; }
    void setTint(QColor color);

    bool selected() const { return selected_; }
    void setSelected(bool selected);
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);
    bool highlighted() const { return highlighted_; }

    // The finger went up inside. The recogniser that the action gets answers this button as its view.
    void onTap(Action action) override;
    using View::onTap;
    Callback<void(Button&)> onDown, onUpOutside, onDragOut, onDragIn, onCancel;

    QSizeF sizeThatFits(QSizeF size) const override;
    QString shownText() const override;
    bool takesTap(QPointF point) const override { return true; }
    void touchesBegan(const Touch& touch) override;
    void touchesMoved(const Touch& touch) override;
    void touchesEnded(const Touch& touch) override;
    void touchesCancelled(const Touch& touch) override;

protected:
    void draw(QPainter& painter) override;

private:
    struct Face {
        QString title;
        QColor titleColor;
        Image image;
        Image background;
    };

    Face& changeFace(Look look);
    Face shownFace() const;
    bool isNear(const Touch& touch);
    void setHighlighted(bool highlighted);
    bool endPress();

    std::array<Face, 3> faces_;
    Font font_;
    QMarginsF insets_;
    QColor tint_;
    bool selected_ = false;
    bool enabled_ = true;
    bool pressed_ = false;
    bool highlighted_ = false;
    Action action_;
    Ref<Recognizer> tap_;
};
