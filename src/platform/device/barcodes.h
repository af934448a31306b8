#pragma once

#include <QList>
#include <QString>

class QImage;

// Reads bar codes and QR codes in a picture. Any thread.
class Barcodes {
public:
    // The numbers are those of the reading library; a symbol may have others.
    enum class Kind { Ean8 = 8, Ean13 = 13, Interleaved2Of5 = 25, Code39 = 39, QrCode = 64, Code128 = 128 };

    struct Symbol {
        Kind kind;
        QString text;
    };

    static QList<Symbol> read(const QImage& picture, const QList<Kind>& switchedOff = {});
};
