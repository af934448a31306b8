/*
 * Names itself to PENDING when a kind is switched off.
 */
#include "ui/controls/barcode_reader.h"

#include "platform/core/pending.h"

void BarcodeReader::switchOff(Barcodes::Kind) {
    PENDING("BarcodeReader::switchOff");
}
