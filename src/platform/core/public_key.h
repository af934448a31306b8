#pragma once

#include <QByteArray>
#include <memory>

struct evp_pkey_st;

// The RSA key of a certificate, to encrypt short secrets for its owner.
class PublicKey {
public:
    // Empty when the bytes are no X.509 certificate with an RSA key. Issuer and dates are not looked at.
    static PublicKey fromCertificate(const QByteArray& der);

    explicit operator bool() const { return bool(key_); }
    // In bytes; 0 for an empty key.
    int blockSize() const;
    // One block, padded by PKCS #1 v1.5. Empty when the bytes do not fit.
    QByteArray encrypt(const QByteArray& plain) const;

private:
    std::shared_ptr<evp_pkey_st> key_;
};
