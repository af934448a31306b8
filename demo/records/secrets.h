#pragma once

#include "demo/request.h"

// What the app encrypted for the shop; empty when it cannot be read.
QString decrypted(const QString& base64);

struct DemoCredentials {
    // From the field "data".
    static DemoCredentials of(const DemoRequest& request);

    QString email;
    // The password, or the user id of a social account.
    QString secret;
};
