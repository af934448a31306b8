#include "demo/records/secrets.h"

#include <openssl/evp.h>
#include <openssl/pem.h>

namespace {

// Belongs to resources/data/public_key.der and protects nothing: a real shop ships a certificate of its own.
constexpr char privateKey[] = R"(-----BEGIN PRIVATE KEY-----
MIICdgIBADANBgkqhkiG9w0BAQEFAASCAmAwggJcAgEAAoGBAJ/r4FDo5faRfqR1
KM45lwnBevUCTgrwU7vdjvScHU8W26Fy3vc7Pzq+UIbYImjS1W0ez5mOIs/QAumb
RFiU+ru4qzajqQRp/05vOkhUQUcRtQ/ogBUXgUz5wsT+1JRmRFgVOtLwMlmE5cN/
BYlhDY0npAB2Szmm9B+Oo0Mr6+cXAgMBAAECgYBievkKGkHzEynv0I4uYNyYD2PO
mXrB1blayVeNXs3VtHfP9lND4GJRpH0mbNbTwnHX3s9s+lCJtMj2Xr0555R3KE3J
aPJsqT4BCAa4NkFdouXzBH5Psfl0x1zSz02wOlDvWjDkSZhqM8gtPjZ4jKgvH5Et
sHfEMfdwaA2+0bXTQQJBAMvlQm+rVzR7H7X3mwb0vUD6i8TZDZf9kI2lC1hLkgaU
/pPjFxHRs5zeOGXJhya34LT1DMzVJhi7mxHeSrmP5lECQQDIydm4x/bx4XBc+xK2
F384cWeXiOkS/MKR79zRC1pXdO477v3PTTN16ZJKEP8tDBszy3NG+s+B0NQpWuF8
2NTnAkEAid+xGQnnohlPzCBuuDlucC37rVSImKphwSZFkaMoT0MZEq+Qvf/rULwD
rvCjb08Pp828phXL+RWDOoXySaBAwQJAdrt19eC5VHs9GJ6Xh/oJDvVwjpk1SjcR
T38Jkswl1gWdQu+mQsmiHp3KFeZLHvZDt7MdLeHuhxNYAkRthogqDQJAccBGr6FJ
fi6uNYiMisfUNnnj/+xWWQPAFo+6a0NXU+53WgsEq3bEgolE23hgolfnlwylkqza
WLTJPkgipxHytw==
-----END PRIVATE KEY-----
)";

}  // namespace

QString decrypted(const QString& base64) {
    const std::unique_ptr<BIO, decltype(&BIO_free)> text(BIO_new_mem_buf(privateKey, -1), BIO_free);
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        PEM_read_bio_PrivateKey(text.get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(EVP_PKEY_CTX_new(key.get(), nullptr),
                                                                              EVP_PKEY_CTX_free);

    const QByteArray cipher = QByteArray::fromBase64(base64.toLatin1());
    QByteArray plain(EVP_PKEY_get_size(key.get()), Qt::Uninitialized);
    size_t size = plain.size();
    const bool isRead = EVP_PKEY_decrypt_init(context.get()) > 0 &&
                        EVP_PKEY_decrypt(context.get(), reinterpret_cast<uchar*>(plain.data()), &size,
                                         reinterpret_cast<const uchar*>(cipher.data()), cipher.size()) > 0;
    return isRead ? QString::fromUtf8(plain.left(size)) : QString();
}

DemoCredentials DemoCredentials::of(const DemoRequest& request) {
    const QString text = decrypted(request.param("data"));
    return {.email = text.section("|||", 0, 0), .secret = text.section("|||", 1, -2)};
}
