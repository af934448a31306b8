#pragma once

#include <QString>

// Decides what a scanned code means.
class ScanHandler {
public:
    static void handleResult(const QString& code);
};
