#pragma once

#include <QStringList>
#include <optional>

// Secret texts by service and account. Answered from memory and kept in the desktop's secret store; where there is
// none they last for the run. Any thread.
class Keychain {
public:
    // Starts to read the store without waiting. The first use waits for that read, 5 seconds at most.
    static void open();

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
