#pragma once

#include <QMap>
#include <memory>

#include "platform/core/callback.h"

// Where the keychain's content rests between runs. Called on the keychain's thread, and answers there or never.
class SecretStore {
public:
    enum class Status { Found, NotFound, Failed };

    virtual ~SecretStore() = default;

    virtual void read(const QString& entry, Callback<void(Status, const QString& text)> completion) = 0;
    virtual void write(const QString& entry, const QString& text, Callback<void(bool written)> completion) = 0;
    // Real seconds of silence after which the store counts as missing. She may have to look for its password.
    virtual double patience() const { return 60; }

    // The desktop's secret store, unless another was set.
    static std::shared_ptr<SecretStore> current();
    // Counts from the next run on.
    static void setCurrent(std::shared_ptr<SecretStore> store);
};

// Keeps its entries for as long as it lives: for the tests, and for a demo that leaves the desktop alone.
class MemorySecretStore : public SecretStore {
public:
    void read(const QString& entry, Callback<void(Status, const QString& text)> completion) override;
    void write(const QString& entry, const QString& text, Callback<void(bool written)> completion) override;

    QMap<QString, QString> entries;
};
