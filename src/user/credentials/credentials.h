#pragma once

#include <QString>

#include "platform/core/callback.h"

// What the forms for a new password and a new e-mail address share.
class Credentials {
public:
    // The shop made it up for an account without an address of its own.
    static bool isOfAutomaticAccount(const QString& mail);

    // Each tells the customer what is wrong and answers no. `mail` is the account's.
    static bool checkNewPassword(const QString& mail, const QString& password, const QString& repetition);
    static bool checkNewMail(const QString& mail);
    // Whether a login can carry the two. The shop takes longer ones too, with which the app could never log in.
    static bool checkLength(const QString& mail, const QString& password);

    // After the shop has taken the change, so that the automatic login goes on working. A social login keeps its own.
    static void storePassword(const QString& password);
    static void storeMail();
    // Also where the shop has ended her session: the next start would try the former one.
    static void storeResetPassword(const QString& mail, const QString& password);
    // The shop may have taken the change: its answer was lost. See UserHandler::tryUnconfirmedPassword().
    static void storeUnconfirmedPassword(const QString& password);

    // Asks the shop for the account's address, and keeps it. After a change whose answer was lost it may be the new
    // one, and the shop would refuse to make the change again. Answers "" when the shop does not.
    static void findOutMail(const Callback<void(const QString& mail)>& done);
};
