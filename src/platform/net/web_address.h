#pragma once

#include <QUrl>

// The address as it is written: brackets, "&&" and good escapes stay, a stray "%" is escaped.
QUrl urlAsWritten(const QString& address);
