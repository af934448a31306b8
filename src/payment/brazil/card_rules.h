#pragma once

#include <QDate>
#include <QString>

struct CardBrand {
    // By the digits typed so far. Where none fits: one without a name, with the usual lengths.
    static const CardBrand& of(const QString& digits);

    bool isKnown() const { return !name.isEmpty(); }

    QString name;
    QString image = "bt_card_highlighted";
    int shortest = 16;
    int longest = 16;
    int codeLength = 3;
};

// As it is typed: "05/27".
struct CardExpiry {
    enum class Problem { None, Month, Year };

    static CardExpiry of(const QString& text);

    // A card is good from this month until less than twenty years ahead.
    Problem problem(QDate today) const;

    int month = 0;
    // 0 until both of its digits are there.
    int year = 0;
};

// The text of a field, with a caret that stays behind its digit while separators come and go.
struct GroupedDigits {
    // Only the characters 0 to 9.
    static QString digitsOf(const QString& text);

    GroupedDigits asCardNumber() const;
    // A first digit that no month begins with gets its zero.
    GroupedDigits asExpiry() const;
    GroupedDigits asCpf() const;

    bool operator==(const GroupedDigits&) const = default;

    QString text;
    int caret = 0;
};
