/*
 * Takes the RSA key out of a DER certificate and encrypts one block with it through OpenSSL.
 * Failures show only as an empty key or empty bytes; OpenSSL's error queue is cleared after each
 * attempt, so that later calls on the thread do not meet old errors.
 */
#include "platform/core/public_key.h"

#include <openssl/err.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

PublicKey PublicKey::fromCertificate(const QByteArray& der) {
    const auto* bytes = reinterpret_cast<const uchar*>(der.data());
    X509* certificate = d2i_X509(nullptr, &bytes, der.size());
    // The key comes with a reference of its own, so it outlives the certificate freed next.
    const std::shared_ptr<EVP_PKEY> key(X509_get_pubkey(certificate), EVP_PKEY_free);
    X509_free(certificate);
    ERR_clear_error();

    PublicKey result;
    if (key && EVP_PKEY_is_a(key.get(), "RSA")) result.key_ = key;
    return result;
}

int PublicKey::blockSize() const {
    return key_ ? EVP_PKEY_get_size(key_.get()) : 0;
}

QByteArray PublicKey::encrypt(const QByteArray& plain) const {
    if (!key_) return {};
    // With this padding the cipher fills the block: a 2048-bit key gives 256 bytes and takes at
    // most 245.
    QByteArray cipher(blockSize(), 0);
    size_t size = cipher.size();
    EVP_PKEY_CTX* context = EVP_PKEY_CTX_new(key_.get(), nullptr);
    const bool done = EVP_PKEY_encrypt_init(context) > 0 &&
                      EVP_PKEY_CTX_set_rsa_padding(context, RSA_PKCS1_PADDING) > 0 &&
                      EVP_PKEY_encrypt(context, reinterpret_cast<uchar*>(cipher.data()), &size,
                                       reinterpret_cast<const uchar*>(plain.data()), plain.size()) > 0;
    EVP_PKEY_CTX_free(context);
    ERR_clear_error();
    return done ? cipher : QByteArray();
}
