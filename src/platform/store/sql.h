#pragma once

#include <QDateTime>

#include "platform/json/json.h"

struct sqlite3;

// The statements of one database, inside a block of Database::run().
//
//     sql.exec("delete from history where prodId in (?) and addTime < ?", ids, Clock::date());
//
// Every value is bound: numbers and texts as they are, a date as seconds since 1970, nothing as NULL, a dictionary as
// its JSON text. A list stands for all its elements, as in "(?)".
class Sql {
public:
    // Only a literal makes one, so that no text from outside becomes part of a statement.
    struct Statement {
        consteval Statement(const char* text) : text(text) {}

        const char* text;
    };

    Sql(const Sql&) = delete;
    ~Sql();

    template <class... Values>
    bool exec(Statement statement, const Values&... values) {
        return query(statement.text, {bound(values)...}).isList();
    }
    // A list of dictionaries by column name; empty after a failure.
    template <class... Values>
    Json rows(Statement statement, const Values&... values) {
        return query(statement.text, {bound(values)...}).toList();
    }

    // Why the last statement failed; "" when it did not.
    QString error() const { return error_; }
    // Inside a transaction: nothing of it is to stay. As after a failure, its further statements are refused.
    void rollBack();

    // As the shipped "schema.sql" lays it out, unless it is there.
    bool createTable(const QString& table);
    // Names are letters, digits and "_"; the type is such words, or one with a length: "VARCHAR(20)".
    bool hasColumn(const QString& table, const QString& column);
    bool addColumn(const QString& table, const QString& column, const QString& type);

private:
    friend class Database;

    explicit Sql(const QString& path);
    bool open(const QString& path, const char* options = "");

    // No when its content can't be read. A full or busy disk is no damage.
    bool isSound();

    static Json bound(const Json& value) { return value; }
    static Json bound(const QDateTime& date);

    // Absent after a failure.
    Json query(const QByteArray& statement, const QList<Json>& values = {});
    Json fail(const QString& reason, const QByteArray& statement);
    void beginTransaction();
    bool endTransaction();

    sqlite3* connection_ = nullptr;
    QString error_;
    int openTransactions_ = 0;
    bool isSpoiled_ = false;
};
