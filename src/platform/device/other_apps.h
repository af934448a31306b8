#pragma once

#include <QString>

// Hands addresses to other programs. The desktop gets only web, mail and phone addresses; those of phone apps (the
// setting "device.appSchemes") are only noted in the journal; all others are refused.
class OtherApps {
public:
    static bool canOpen(const QString& address);
    static bool open(const QString& address);

    static QString settingsPageAddress();
    static QString storePageAddress();
};
