#pragma once

#include <QSslConfiguration>
#include <QStringList>

// A server's certificate for these hosts, made anew and signed by itself, with its key.
QSslConfiguration selfSigned(const QStringList& hosts);
