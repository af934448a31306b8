#pragma once

#include <QUrl>

// The address as it is written: brackets, "&&" and good escapes stay, a stray "%" is escaped.
QUrl urlAsWritten(const QString& address);
// Whether its host is that domain or lies below it. A dot at the host's end changes nothing.
bool isOnDomain(const QUrl& url, const QString& domain);
bool isOnDomain(QString host, const QString& domain);
