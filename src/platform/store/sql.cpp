#include "platform/store/sql.h"

#include <sqlite3.h>

#include <QFileInfo>
#include <QStorageInfo>
#include <QTemporaryFile>
#include <QUrl>

#include "platform/core/journal.h"
#include "platform/store/resources.h"

namespace {

// For another program that has opened the file, too.
constexpr int waitForOthersMs = 2000;

// One copy of the app runs, and has one connection: its only lock is asked for here. A log needs no wait for the disk
// after each change, and in this mode no memory that is shared with others.
constexpr auto keepToItself = "pragma locking_mode=exclusive; pragma journal_mode=wal; pragma synchronous=normal";

// Another machine may have the same folders, and not learn of the locks here. So each change is in the file itself,
// which is looked at anew before the next. Only whoever has the file to itself can end its log.
constexpr auto shareWithOtherMachines =
    "pragma locking_mode=exclusive; pragma journal_mode=truncate; pragma locking_mode=normal";

using Prepared = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

// Gives each list as many marks as it has elements. A "?" in quotes is no mark.
QByteArray withMarksForLists(const QByteArray& statement, const QList<Json>& values) {
    QByteArray result;
    qsizetype marks = 0;
    char openQuote = 0;
    for (const char character : statement) {
        if (character == openQuote)
            openQuote = 0;
        else if (!openQuote && (character == '\'' || character == '"'))
            openQuote = character;
        const Json value = !openQuote && character == '?' ? values.value(marks++) : Json();
        result += value.isList() ? QByteArrayList(value.count(), "?").join(',') : QByteArray(1, character);
    }
    return result;
}

Json withListsSpread(const QList<Json>& values) {
    Json spread = Json::list();
    for (const Json& value : values)
        value.isList() ? spread.appendAll(value) : spread.append(value.isAbsent() ? Json::null() : value);
    return spread;
}

int bindValue(sqlite3_stmt* statement, int place, const Json& value) {
    if (value.isNothing()) return sqlite3_bind_null(statement, place);
    if (value.kind() == Json::Kind::Float) return sqlite3_bind_double(statement, place, value.toFloat());
    if (value.isNumber()) return sqlite3_bind_int64(statement, place, value.toInt());
    const QByteArray text = value.isText() ? value.toText().toUtf8() : value.serialize();
    return sqlite3_bind_text(statement, place, text.constData(), int(text.size()), SQLITE_TRANSIENT);
}

Json columnValue(sqlite3_stmt* statement, int column) {
    switch (sqlite3_column_type(statement, column)) {
        case SQLITE_NULL: return Json::null();
        case SQLITE_INTEGER: return sqlite3_column_int64(statement, column);
        case SQLITE_FLOAT: return sqlite3_column_double(statement, column);
    }
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return QString::fromUtf8(text, sqlite3_column_bytes(statement, column));
}

Json currentRow(sqlite3_stmt* statement) {
    Json row = Json::dict();
    for (int column = 0; column < sqlite3_column_count(statement); ++column)
        row.set(QString::fromUtf8(sqlite3_column_name(statement, column)), columnValue(statement, column));
    return row;
}

bool hasRun(sqlite3* connection, const char* statements) {
    return sqlite3_exec(connection, statements, nullptr, nullptr, nullptr) == SQLITE_OK;
}

// SQLite takes a refused lock for one that somebody else holds. Nobody else knows this empty file, and reading it needs
// no room on the disk.
bool areLocksRefused(const QTemporaryFile& file) {
    sqlite3* connection = nullptr;
    sqlite3_open(qUtf8Printable(file.fileName()), &connection);
    const bool isRefused = !hasRun(connection, "pragma schema_version");
    sqlite3_close(connection);
    return isRefused;
}

// The device is a "server:/folder" or "//server/folder" there.
bool isOnNetwork(const QString& path) {
    const QByteArray device = QStorageInfo(path).device();
    return device.contains(':') || device.startsWith("//");
}

bool matchesWhole(const QString& text, const QString& pattern) {
    return QRegularExpression(QRegularExpression::anchoredPattern(pattern)).match(text).hasMatch();
}

}  // namespace

Sql::Sql(const QString& path) {
    // One without tables stays empty, which counts as missing at the next start.
    if (!open(path) || QFileInfo(path).size() == 0) return;
    if (hasRun(connection_, isOnNetwork(path) ? shareWithOtherMachines : keepToItself)) {
        sqlite3_busy_timeout(connection_, waitForOthersMs);
        return;
    }
    // Where nothing can be written, there is no place for the log. Reading goes on.
    QTemporaryFile trial(path);
    if (!QFileInfo(path).isWritable() || !trial.open()) {
        open(path, "?immutable=1");
        return;
    }
    if (areLocksRefused(trial)) {
        log("No locks can be had for " + path);
        if (open(path, "?vfs=unix-none")) hasRun(connection_, shareWithOtherMachines);
        return;
    }
    // Another program reads it, or the disk is full: this run shares the file, as earlier versions did.
    sqlite3_busy_timeout(connection_, waitForOthersMs);
    hasRun(connection_, "pragma locking_mode=normal");
}

Sql::~Sql() {
    sqlite3_close(connection_);
}

bool Sql::open(const QString& path, const char* options) {
    sqlite3_close(connection_);
    const QByteArray address = QUrl::fromLocalFile(path).toEncoded() + options;
    constexpr int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_URI;
    if (sqlite3_open_v2(address.constData(), &connection_, flags, nullptr) == SQLITE_OK) return true;
    log("Could not open " + path + ": " + sqlite3_errmsg(connection_));
    sqlite3_close(std::exchange(connection_, nullptr));
    return false;
}

bool Sql::isSound() {
    const Json findings = query("pragma quick_check(1)");
    if (findings.isList()) return findings.at(0)["quick_check"] == "ok";
    const int reason = sqlite3_errcode(connection_) & 0xff;
    return reason != SQLITE_CORRUPT && reason != SQLITE_NOTADB;
}

void Sql::rollBack() {
    if (openTransactions_ == 0) return;
    isSpoiled_ = true;
    if (error_.isEmpty()) error_ = "the transaction was rolled back";
}

bool Sql::createTable(const QString& table) {
    const QByteArray beginning = "CREATE TABLE IF NOT EXISTS " + table.toUtf8() + " (";
    for (const QByteArray& line : Resources::data("schema.sql").split('\n'))
        if (line.startsWith(beginning)) return query(line).isList();
    return fail("the schema has no such table", beginning).isList();
}

bool Sql::hasColumn(const QString& table, const QString& column) {
    return rows("select 1 from pragma_table_info(?) where name = ? collate nocase", table, column).count() > 0;
}

bool Sql::addColumn(const QString& table, const QString& column, const QString& type) {
    const QString name = R"([A-Za-z_]\w*+)";
    const bool isPlain =
        matchesWhole(table, name) && matchesWhole(column, name) && matchesWhole(type, R"([\w ]*+(\(\d++\)[\w ]*+)?)");
    if (!isPlain) return fail("a name or type is not plain", "ALTER TABLE").isList();
    return query(QString(R"(ALTER TABLE "%1" ADD COLUMN "%2" %3)").arg(table, column, type).toUtf8()).isList();
}

Json Sql::bound(const QDateTime& date) {
    return date.isValid() ? Json(double(date.toMSecsSinceEpoch()) / 1000) : Json();
}

Json Sql::query(const QByteArray& statement, const QList<Json>& values) {
    // A full disk can end the transaction by itself; what followed would then be written on its own.
    if (isSpoiled_) return {};
    if (!connection_) return fail("the database file could not be opened", statement);

    const QByteArray text = withMarksForLists(statement, values);
    sqlite3_stmt* handle = nullptr;
    const char* rest = nullptr;
    int status = sqlite3_prepare_v2(connection_, text.constData(), -1, &handle, &rest);
    const Prepared prepared(handle, sqlite3_finalize);
    if (status != SQLITE_OK) return fail(sqlite3_errmsg(connection_), statement);
    if (!handle || !QByteArray(rest).trimmed().isEmpty()) return fail("not exactly one statement", statement);

    const Json spread = withListsSpread(values);
    if (spread.count() != sqlite3_bind_parameter_count(handle)) return fail("marks and values differ", statement);
    for (int index = 0; index < spread.count() && status == SQLITE_OK; ++index)
        status = bindValue(handle, index + 1, spread.at(index));

    Json rows = Json::list();
    if (status == SQLITE_OK)
        while ((status = sqlite3_step(handle)) == SQLITE_ROW) rows.append(currentRow(handle));
    if (status != SQLITE_DONE) return fail(sqlite3_errmsg(connection_), statement);
    error_.clear();
    return rows;
}

Json Sql::fail(const QString& reason, const QByteArray& statement) {
    error_ = reason;
    rollBack();
    log("Database: " + reason + " in: " + statement);
    return {};
}

void Sql::beginTransaction() {
    if (openTransactions_++ == 0) query("BEGIN IMMEDIATE");
}

bool Sql::endTransaction() {
    if (openTransactions_ == 1) query("COMMIT");
    if (--openTransactions_ > 0) return !isSpoiled_;
    if (connection_ && !sqlite3_get_autocommit(connection_))
        sqlite3_exec(connection_, "ROLLBACK", nullptr, nullptr, nullptr);
    return !std::exchange(isSpoiled_, false);
}
