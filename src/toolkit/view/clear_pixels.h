#pragma once

#include <QImage>

// Transparent and premultiplied; null where the memory is lacking.
QImage clearPixels(QSize size);
