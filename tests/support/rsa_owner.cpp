/*
 * Makes an RSA key, wraps its public half in a certificate and decrypts with the private half.
 */
#include "tests/support/rsa_owner.h"

#include <openssl/rsa.h>
#include <openssl/x509.h>

RsaOwner::RsaOwner(int bits) : key_(EVP_RSA_gen(bits), EVP_PKEY_free) {}

QByteArray RsaOwner::certificate() const {
    const std::shared_ptr<X509> certificate(X509_new(), X509_free);
    // Valid from 20 to 10 seconds before now, so it is already over when it is made.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -20);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), -10);
    X509_set_pubkey(certificate.get(), key_.get());
    X509_sign(certificate.get(), key_.get(), EVP_sha256());
    // The first call only measures. The second writes and moves the pointer it is given, hence the
    // separate variable.
    QByteArray der(i2d_X509(certificate.get(), nullptr), 0);
    auto* out = reinterpret_cast<uchar*>(der.data());
    i2d_X509(certificate.get(), &out);
    return der;
}

QByteArray RsaOwner::decrypt(const QByteArray& cipher) const {
    const std::shared_ptr<EVP_PKEY_CTX> context(EVP_PKEY_CTX_new(key_.get(), nullptr), EVP_PKEY_CTX_free);
    QByteArray plain(EVP_PKEY_get_size(key_.get()), 0);
    // Goes in as the room available, 256 bytes for 2048 bits, and comes out as the length of the
    // plain text.
    size_t size = plain.size();
    EVP_PKEY_decrypt_init(context.get());
    EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING);
    const bool isRead = EVP_PKEY_decrypt(context.get(), reinterpret_cast<uchar*>(plain.data()), &size,
                                         reinterpret_cast<const uchar*>(cipher.data()), cipher.size()) > 0;
    return isRead ? plain.left(size) : QByteArray();
}
