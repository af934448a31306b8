#pragma once

#include <QImage>
#include <QPainter>

// The EAN-8 code 96385074 on a transparent ground whose width is no multiple of four.
inline QImage barCode() {
    const QString bars =
        "101"
        "0001011"
        "0101111"
        "0111101"
        "0110111"
        "01010"
        "1001110"
        "1110010"
        "1000100"
        "1011100"
        "101";
    QImage image(301, 60, QImage::Format_ARGB32);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    for (int i = 0; i < bars.size(); ++i)
        if (bars[i] == '1') painter.fillRect(50 + 3 * i, 5, 3, 50, Qt::black);
    return image;
}
