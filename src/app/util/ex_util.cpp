/*
 * Keeps small facts between runs, in UserDefaults or the keychain, and answers questions from
 * them: how often a thing was done, whether it was done today, whether an advert's rule allows it
 * now. Several of these questions also record that they were asked, so the same call can say yes
 * and then no. The rest stands apart: text cleaning, digests, and column work on a database file.
 */
#include "app/util/ex_util.h"

#include <QCryptographicHash>
#include <QFileInfo>
#include <QMessageAuthenticationCode>
#include <QTimeZone>

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/store/cache_handler.h"
#include "app/util/file_utils.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/core/random.h"
#include "platform/queues/clock.h"
#include "platform/store/database.h"
#include "platform/store/keychain.h"
#include "platform/store/user_defaults.h"
#include "platform/text/format.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

namespace {

constexpr qint64 secondsFrom1970To2001 = 978'307'200;

qint64 uses(const QString& key) {
    return UserDefaults::get(key).toInt();
}

// Counts a use only while some are left. With 2 allowed, three calls answer yes, yes, no, and the
// stored count stays at 2. A negative count answers no.
bool takeOneOfTheFirstUses(const QString& key, int allowed) {
    const qint64 used = uses(key);
    if (used < 0 || used >= allowed) return false;
    UserDefaults::set(key, used + 1);
    return true;
}

// No when there is no such file, which opening would make.
bool askDatabaseFile(const QString& fileName, const Callback<bool(Sql&)>& question) {
    const QString path = FileUtils::documentPath(fileName);
    if (!QFileInfo(path).isFile()) return false;
    // The callback writes this by reference, so run has to call it before returning.
    bool answer = false;
    const auto ask = [&](Sql& sql) { answer = question(sql); };
    // The app's own file has one connection.
    CacheHandler& stores = *IContext::getCtx()->cacheHandler;
    // The paths are compared as text, so documentPath must spell the app's own file just as dbPath
    // does.
    path == stores.dbPath ? stores.mainDBQueue.run(ask) : Database(path).run(ask);
    return answer;
}

}  // namespace

Json EXUtil::safeString(const Json& value) {
    return value.isList() || value.isDict() ? value : Json(value.toText());
}

QString EXUtil::stripPattern(const QString& pattern, const QString& input) {
    return QString(input).remove(QRegularExpression(pattern));
}

QString EXUtil::stripNonDigits(const QString& text) {
    return stripPattern("[^0-9]", text);
}

QString EXUtil::getEncoding(const QString& name) {
    if (name == "big5") return "Big5-HKSCS";
    if (name == "gbk") return "GB18030";
    if (name == "gb2312") return "HZ";
    return name == "utf8" ? "UTF-8" : "ISO-8859-1";
}

QString EXUtil::getVal(const QString& key) {
    const QString text = UserDefaults::get(key).toText();
    return text.isNull() ? "" : text;
}

// Stores a number or a truth value as text; lists and dictionaries keep their form. setKeyWithVals
// stores the value unchanged.
void EXUtil::setKey(const QString& key, const Json& value) {
    UserDefaults::set(key, safeString(value));
}

Json EXUtil::getVals(const QString& key) {
    return UserDefaults::get(key);
}

void EXUtil::setKeyWithVals(const QString& key, const Json& value) {
    if (!key.isNull() && !value.isAbsent()) UserDefaults::set(key, value);
}

void EXUtil::delKey(const QString& key) {
    UserDefaults::remove(key);
}

bool EXUtil::isFirstTimeUse(const QString& key) {
    return takeOneOfTheFirstUses(key, 1);
}

bool EXUtil::isTwoTimeUse(const QString& key) {
    return takeOneOfTheFirstUses(key, 2);
}

bool EXUtil::isThreeTimeUse(const QString& key) {
    return takeOneOfTheFirstUses(key, 3);
}

// Counts without a limit and answers no each time. isTimeUse reads the same count.
bool EXUtil::increaseTimeUse(const QString& key) {
    UserDefaults::set(key, uses(key) + 1);
    return false;
}

bool EXUtil::isTimeUse(const QString& key, int maxTime) {
    return uses(key) >= maxTime;
}

QString EXUtil::forDate(const QDateTime& date) {
    return date.toTimeZone(Clock::timeZone()).date().toString(Qt::ISODate);
}

bool EXUtil::isDayTaskDone(const QString& key) {
    // The stored date stops matching at midnight in the device's time zone, so nothing has to
    // reset it.
    return getVal(key) == forDate(Clock::date());
}

bool EXUtil::isDayTaskDoneThenSetDone(const QString& key) {
    if (isDayTaskDone(key)) return true;
    setKey(key, forDate(Clock::date()));
    return false;
}

bool EXUtil::isMoreThanOneDay(const QString& key) {
    // "2016-05-01" becomes 20160501, so later days are greater numbers. A new calendar day is
    // enough: 23:59 and then 00:01 both answer yes. A stored day in the future answers no until it
    // has passed.
    const Json today = forDate(Clock::date()).remove('-');
    if (getVals(key).toInt() >= today.toInt()) return false;
    setKey(key, today);
    return true;
}

bool EXUtil::isShowPopAD(const Json& rule) {
    // An advert without a rule is always allowed.
    if (IContext::debugLevel() > 10 || TextUtil::isEmpty(rule)) return true;
    const QString text = rule.toText();
    const QString word = text.toLower();
    if (word == "every") return true;
    if (word == "guest") return IContext::getCtx()->user->isGuest();
    // The key is shared, so all adverts with this rule have one showing a day between them.
    if (word == "everyday") return isMoreThanOneDay("POPEvent");
    if (word == "first") return IContext::getCtx()->state->isFirstUseApp;
    // The whole text is the key, so "once1" and "once2" are counted apart. Unlike the words above,
    // "once" must be in small letters. An unknown rule answers no.
    return text.startsWith("once") && isFirstTimeUse(text);
}

bool EXUtil::isHasKeyChain(const QString& name) {
    return getKeyChainValue(name) == "1";
}

void EXUtil::setKeyChainMark(const QString& name) {
    setKeyChainValue(name, "1");
}

std::optional<QString> EXUtil::getKeyChainValue(const QString& name) {
    return Keychain::get(KeychainItem::service, name);
}

void EXUtil::setKeyChainValue(const QString& name, const QString& value) {
    Keychain::set(KeychainItem::service, name, value);
}

bool EXUtil::isKeyChainFirst(const QString& name) {
    // While debugging, each call counts as the first and no mark is set.
    if (IContext::debugLevel() > 0) return true;
    if (isHasKeyChain(name)) return false;
    setKeyChainMark(name);
    return true;
}

void EXUtil::resetKeyChain() {
    log("warning: keychain data reseted!");
    Keychain::removeAll();
}

QString EXUtil::md5HexDigest(const QString& text) {
    return QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Md5).toHex();
}

QString EXUtil::hmacForSecret(const QString& secret, const QString& data) {
    return QMessageAuthenticationCode::hash(data.toUtf8(), secret.toUtf8(), QCryptographicHash::Sha256).toHex();
}

QString EXUtil::getRandomStr() {
    // The two random numbers are not padded, so the length of the result varies.
    return format("%ld%ld%ld", qint64(Clock::now()) - secondsFrom1970To2001, Random::below(10000),
                  Random::below(10000));
}

// Also no when the file is missing, so a no does not prove that the table lacks the column.
bool EXUtil::checkColumnExists(const QString& fileName, const QString& table, const QString& column) {
    return askDatabaseFile(fileName, [&](Sql& sql) { return sql.hasColumn(table, column); });
}

bool EXUtil::alterDB(const QString& fileName, const QString& table, const QString& column, const QString& type) {
    return askDatabaseFile(fileName, [&](Sql& sql) { return sql.addColumn(table, column, type); });
}
