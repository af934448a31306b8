#pragma once

#include <QPolygonF>

#include "toolkit/text/label.h"

class Button;

// The colours and parts that make the controls one family.
class ControlLook {
public:
    static constexpr QColor ink{0x1c, 0x1c, 0x1e};
    static constexpr QColor quietInk{0x63, 0x63, 0x6b};
    static constexpr QColor faintInk{0xb4, 0xb4, 0xba};
    static constexpr QColor line{0xe4, 0xe4, 0xe9};
    static constexpr QColor fill{0xf2, 0xf2, 0xf5};
    static constexpr QColor dim{0x10, 0x10, 0x18, 0x66};
    static constexpr QColor darkCard{0x2c, 0x2c, 0x30};
    static constexpr QColor accent{0xff, 0x66, 0x00};
    static constexpr QColor good{0x5a, 0xbf, 0x41};
    static constexpr QColor bad{0xe5, 0x39, 0x3c};

    static constexpr double cardRadius = 18;
    static constexpr double buttonRadius = 12;
    static constexpr double disabledAlpha = 0.4;
    static constexpr double changeSeconds = 0.2;
    static constexpr Shadow cardShadow{.offset = {0, 4}, .radius = 12, .opacity = 0.16, .color = {0, 0, 0}};

    // Of any number of lines.
    static Ref<Label> label(const QString& text, Font font, QColor color, Alignment alignment = Alignment::Center);
    // Puts a label below `top`, as high as its text, and answers its bottom. Without a text it takes no gap either.
    static double stack(Label& label, double x, double top, double width, double gap = 0);

    static Ref<Button> button(const QString& title, Font font, QColor titleColor, Callback<> action);
    static Ref<Button> filledButton(const QString& title, QColor titleColor, QColor background, Callback<> action);
    static Ref<Button> signButton(const QString& identifier, const Image& sign, Callback<> action);
    // Makes the font as large as fits the button's width, from `size` down.
    static void fitTitle(Button& button, int size, int smallest = 11);
    // One size for all: the largest that fits each.
    static void fitTitles(const QList<Ref<Button>>& buttons, int size, int smallest);
    // Round strokes on a square of 24 points.
    static Image sign(const QList<QPolygonF>& strokes, QColor color = ink, double width = 1.8);
    static Image cross(QColor color = ink) { return sign({{{6, 6}, {18, 18}}, {{18, 6}, {6, 18}}}, color); }
    // Points against the direction of reading in that view.
    static Image backSign(const View& parent);
};
