/*
 * Encrypts short texts with the public key of a certificate in the app's resources, and builds the
 * stamped texts that are sent that way. The key is loaded once, in the constructor; if that fails,
 * the object tests false and its encryption answers empty. A text passes through UTF-8 and the
 * length check to the cipher, and from there to Base64.
 */
#include "app/net/rsa.h"

#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/kits/rating_kit.h"
#include "platform/queues/clock.h"
#include "platform/store/resources.h"
#include "platform/text/format.h"

namespace {

constexpr int paddingSize = 12;
constexpr int saltedRewardType = 3;

// Each failure is logged and gives an empty key, so construction still completes and the object
// can be tested afterwards.
PublicKey shippedKey() {
    const auto none = [](const char* why) { return log(why), PublicKey(); };
    if (!Resources::exists("public_key", "der")) return none("Can not find pub.der");
    const QByteArray certificate = Resources::data("public_key", "der");
    if (certificate.isEmpty()) return none("Can not read from pub.der");
    const PublicKey key = PublicKey::fromCertificate(certificate);
    return key ? key : none("Can not read certificate from pub.der");
}

int timeStamp() {
    return qint32(qint64(Clock::now()));
}

}  // namespace

RSA::RSA() : publicKey_(shippedKey()) {}

// Counted in bytes of UTF-8, not in characters. With a block of 128 bytes, 116 still pass and 117
// are refused.
int RSA::maxPlainLen() const {
    return publicKey_.blockSize() - paddingSize;
}

bool RSA::isTooLong(const QByteArray& plain) const {
    return publicKey_ && plain.size() > maxPlainLen();
}

QByteArray RSA::encryptWithData(const QByteArray& plain) const {
    if (!publicKey_) return {};
    if (isTooLong(plain)) {
        log(format("content(%ld) is too long, must < %ld", plain.size(), maxPlainLen()));
        return {};
    }
    const QByteArray cipher = publicKey_.encrypt(plain);
    if (cipher.isEmpty()) log(format("SecKeyEncrypt fail. Error Code: %d", -1));
    return cipher;
}

QByteArray RSA::encryptWithString(const QString& plain) const {
    return encryptWithData(plain.toUtf8());
}

QString RSA::encryptToString(const QString& plain) const {
    return base64forData(encryptWithString(plain));
}

QString RSA::base64forData(const QByteArray& data) {
    return QString::fromLatin1(data.toBase64());
}

QString RSA::credentialText(const QString& mail, const QString& secret) {
    return format("%@|||%@|||%i", mail, secret, timeStamp());
}

// For device D1 a text of type 3 starts with D1, a hyphen and a random string, while one of type 2
// starts with plain D1.
QString RSA::rewardText(const QString& deviceId, int credits, int type, int points) {
    const QString claimant = type == saltedRewardType ? deviceId + u'-' + TextUtil::generateRandomStr() : deviceId;
    return format("%@|||%i|||%i|||%i|||%i|||%i", claimant, RatingKit::useCount(), credits, timeStamp(), type, points);
}
