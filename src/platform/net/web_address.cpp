#include "platform/net/web_address.h"

QUrl urlAsWritten(const QString& address) {
    // One stray "%" would make QUrl encode every good escape a second time.
    static const QRegularExpression strayPercent("%(?![0-9A-Fa-f]{2})");
    return QUrl::fromEncoded(QString(address).replace(strayPercent, "%25").toUtf8());
}

bool isOnDomain(const QUrl& url, const QString& domain) {
    return isOnDomain(url.host(), domain);
}

bool isOnDomain(QString host, const QString& domain) {
    while (host.endsWith(u'.')) host.chop(1);
    return (u'.' + host).endsWith(u'.' + domain);
}
