#include "platform/net/web_address.h"

QUrl urlAsWritten(const QString& address) {
    // One stray "%" would make QUrl encode every good escape a second time.
    static const QRegularExpression strayPercent("%(?![0-9A-Fa-f]{2})");
    return QUrl::fromEncoded(QString(address).replace(strayPercent, "%25").toUtf8());
}
