/*
 * Lets zbar find the codes in a picture. `read` flattens the picture to greys, copies the rows
 * without padding and scans them with a scanner made for that one call, so calls share no state.
 */
#include "platform/device/barcodes.h"

#include <zbar.h>

namespace {

// Transparent parts count as paper.
QImage greysOf(const QImage& picture) {
    if (!picture.hasAlphaChannel()) return picture.convertToFormat(QImage::Format_Grayscale8);
    QImage paper(picture.size(), QImage::Format_RGB32);
    paper.fill(Qt::white);
    QPainter(&paper).drawImage(paper.rect(), picture);
    // This second call takes the first line, since RGB32 has no alpha channel.
    return greysOf(paper);
}

// The reader takes rows without padding.
QByteArray packedRows(const QImage& greys) {
    QByteArray bytes;
    bytes.reserve(qsizetype(greys.width()) * greys.height());
    // QImage pads rows to four bytes: a grey picture 5 wide has rows 8 bytes apart, of which 5 are
    // copied.
    for (int y = 0; y < greys.height(); ++y)
        bytes.append(reinterpret_cast<const char*>(greys.constScanLine(y)), greys.width());
    return bytes;
}

}  // namespace

QList<Barcodes::Symbol> Barcodes::read(const QImage& picture, const QList<Kind>& switchedOff) {
    if (picture.isNull()) return {};

    zbar::ImageScanner scanner;
    for (const Kind kind : switchedOff) scanner.set_config(zbar::zbar_symbol_type_t(kind), zbar::ZBAR_CFG_ENABLE, 0);
    const QByteArray greys = packedRows(greysOf(picture));
    // The image points to these bytes without copying them, so `greys` must outlive it.
    zbar::Image image(picture.width(), picture.height(), "Y800", greys.constData(), greys.size());
    scanner.scan(image);

    QList<Symbol> symbols;
    for (auto symbol = image.symbol_begin(); symbol != image.symbol_end(); ++symbol)
        symbols.append({Kind(symbol->get_type()), QString::fromStdString(symbol->get_data())});
    return symbols;
}
