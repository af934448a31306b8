/*
 * Builds a P-256 key and a certificate signed with it, then carries both from OpenSSL to Qt as DER
 * bytes.
 */
#include "tests/support/self_signed.h"

#include <openssl/ec.h>
#include <openssl/x509v3.h>

#include <QHostAddress>
#include <QSslCertificate>
#include <QSslKey>
#include <memory>

namespace {

// Called twice: without a buffer the encoder returns the length, then it fills the bytes and moves
// the pointer it was given.
template <class T>
QByteArray der(int (*encode)(const T*, uchar**), const T* object) {
    QByteArray bytes(encode(object, nullptr), 0);
    auto* place = reinterpret_cast<uchar*>(bytes.data());
    encode(object, &place);
    return bytes;
}

}  // namespace

QSslConfiguration selfSigned(const QStringList& hosts) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    QByteArrayList names;
    for (const QString& host : hosts) names.append((QHostAddress(host).isNull() ? "DNS:" : "IP:") + host.toLatin1());
    const std::unique_ptr<X509_EXTENSION, decltype(&X509_EXTENSION_free)> extension(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, names.join(',')), X509_EXTENSION_free);
    // Extensions such as the list of hosts exist only from version 3 on.
    X509_set_version(certificate.get(), X509_VERSION_3);
    X509_add_ext(certificate.get(), extension.get(), -1);
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uchar*>("Test"), -1, -1, 0);
    // The same name as subject and issuer marks the certificate as self-signed.
    X509_set_issuer_name(certificate.get(), name);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_set_pubkey(certificate.get(), key.get());
    // Comes last, since the signature covers all the fields set above.
    X509_sign(certificate.get(), key.get(), EVP_sha256());

    QSslConfiguration configuration = QSslConfiguration::defaultConfiguration();
    configuration.setLocalCertificate(QSslCertificate(der(i2d_X509, certificate.get()), QSsl::Der));
    configuration.setPrivateKey(QSslKey(der(i2d_PrivateKey, key.get()), QSsl::Ec, QSsl::Der));
    // As a server it asks its clients for no certificate.
    configuration.setPeerVerifyMode(QSslSocket::VerifyNone);
    return configuration;
}
