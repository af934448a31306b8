#pragma once

#include <QString>

// Says so when a login has changed what a guest is about to pay: her account's cart, prices and coupons join her own.
class LoginTotal {
public:
    void didLogIn(const QString& totalShown);
    // With each total of the shop that may hold.
    void didLoad(const QString& total);

private:
    // Until a total has come since.
    QString before_;
};
