#pragma once

#include <QStringList>
#include <optional>

#include "platform/core/callback.h"

// Secret texts by service and account. Answered from memory and kept in the desktop's secret store; where there is
// none they last for the run. Any thread.
class Keychain {
public:
    // Reads the store without waiting, and calls back on the main thread. The desktop may first have to ask for the
    // store's password. Any other use before that waits for it, until the store counts as missing.
    static void open(const Callback<>& done = {});

    static std::optional<QString> get(const QString& service, const QString& account);
    static void set(const QString& service, const QString& account, const QString& text);
    static void remove(const QString& service, const QString& account);
    static void removeAll();

    struct Account {
        QString service;
        QString name;

        bool operator==(const Account&) const = default;
    };
    static QList<Account> accounts();
};
