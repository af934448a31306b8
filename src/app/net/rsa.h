#pragma once

#include <QString>

#include "platform/core/public_key.h"

// Encrypts short secrets for the shop, with the key of the shipped certificate. Every failure answers empty, and the
// request that wanted the value must then not be sent.
class RSA {
public:
    RSA();
    explicit operator bool() const { return bool(publicKey_); }

    // One block is all that the shop takes. Without a key nothing is known to be too long.
    bool isTooLong(const QByteArray& plain) const;

    QByteArray encryptWithData(const QByteArray& plain) const;
    QByteArray encryptWithString(const QString& plain) const;
    // As Base64.
    QString encryptToString(const QString& plain) const;
    static QString base64forData(const QByteArray& data);

    // The plain texts as the shop splits them, stamped with the present time. The secret is a password, or the user
    // id of a social account.
    static QString credentialText(const QString& mail, const QString& secret);
    static QString rewardText(const QString& deviceId, int credits, int type, int points);

private:
    int maxPlainLen() const;

    PublicKey publicKey_;
};
