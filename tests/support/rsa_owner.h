#pragma once

#include <QByteArray>
#include <memory>

struct evp_pkey_st;

// Somebody for whom secrets can be encrypted, with a new key of this many bits.
class RsaOwner {
public:
    explicit RsaOwner(int bits);

    // As DER. It has expired.
    QByteArray certificate() const;
    QByteArray decrypt(const QByteArray& cipher) const;

private:
    const std::shared_ptr<evp_pkey_st> key_;
};
