#pragma once

#include <QStringList>

#include "platform/core/ref.h"

// What the customer has searched for, newest first, kept between runs. It changes through Notify::searchKeyAdd.
class SearchHistory : public Counted {
public:
    // Announced in place of a text, it empties the history.
    static constexpr auto clearingKey = "!_!";

    SearchHistory();

    QStringList words() const { return words_; }

private:
    void onNotifySearchKeyAdd(const QString& key);
    void store() const;

    QStringList words_;
};
