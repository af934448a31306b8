#pragma once

#include "platform/kits/kit_answer.h"

// The shop's backend object store, with its cloud functions. Any thread.
class ObjectStoreKit {
public:
    // With the application id and the server of the settings.
    static void configure(bool keepsLocalData);
    static void save(const QString& className, const Json& fields, const KitCompletion& completion = {});
    static void saveInstallation(const QByteArray& deviceToken, const Json& fields);
    static void callFunction(const QString& name, const Json& parameters, const KitCompletion& completion = {});
};
