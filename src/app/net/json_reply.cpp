// The envelope of the shop's replies, and the getters that never fail.

#include <limits>

#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/text/format.h"

namespace {

constexpr int successCode = 0;
constexpr int connectionLostCode = 7;

// Codes are compared as numbers, so "00" and 0 both mean success and "07" means 7. The kind is
// tested first, so that a reply with no code at all cannot pass for code 0.
bool hasCode(const Json& reply, int code) {
    const Json value = reply["code"];
    return (value.isText() || value.isNumber()) && value.toInt() == code;
}

// Clamps instead of cutting off the high bits: 3000000000 becomes 2147483647, not a negative
// number.
int toInt32(const Json& value) {
    return std::clamp<qint64>(value.toInt(), std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}

QString serverError(const char* code) {
    return format(KQLanguage::get("MSG.SERVER.ERROR", "Server Error %@"), code);
}

}  // namespace

bool Json::isOK() const {
    return hasCode(*this, successCode);
}

// Whatever is no dictionary, such as a bare list, is not an error here. A caller that needs an
// envelope must test isDict() as well.
bool Json::isError() const {
    return isDict() && !isOK();
}

// True for each envelope built on KQCloud::errorHttpJson(), so also for an unsent request and for
// a visit that is over.
bool Json::isHttpError() const {
    return hasCode(*this, connectionLostCode);
}

// rows() is an empty list for a failed reply, so one count covers both cases.
bool Json::isErrorOrRowsEmpty() const {
    return isDict() && rows().count() == 0;
}

bool Json::isErrorOrResultIsNotJson() const {
    const Json payload = (*this)["result"];
    return isDict() && (isError() || (!payload.isList() && !payload.isDict()));
}

// A failed reply gives an empty dictionary, so its error text cannot be taken for data.
// "group_result" is read when there is no "result".
Json Json::result() const {
    if (!isOK()) return dict();
    return (*this)[has("result") ? "result" : "group_result"];
}

Json Json::rows() const {
    return isOK() ? safeArray("result") : list();
}

Json Json::mutableRows() const {
    return rows();
}

QString Json::msg() const {
    return (*this)["result"].toText();
}

QString Json::errorTips() const {
    return (*this)["error_tips"].toText();
}

// The order matters: the two marker texts of KQCloud must be caught before the general text case,
// or the customer would read "connection lost" untranslated. An empty "result" falls through to
// "msg", and if that is empty too, to the server error EC-000. A visit that is over gives no text,
// so nothing is shown for it.
QString Json::errorMsg() const {
    if (!isDict()) return "";
    const Json payload = (*this)["result"];
    if (payload.isList()) return serverError("EC-103");
    if (payload.isText() && payload.toText() == KQCloud::lostConnection) return KQLanguage::get("MSG.CONNECTION.LOST");
    if (payload.isText() && payload.toText() == KQCloud::visitOver) return "";
    if (payload.isText() && TextUtil::isNotEmpty(payload)) return payload.toText();
    const QString second = safeString("msg");
    return TextUtil::isEmpty(second) ? serverError("EC-000") : second;
}

QString Json::firstKey() const {
    return keys().value(0);
}

Json Json::firstValue() const {
    return isNull() ? Json("") : (*this)[firstKey()];
}

// A dictionary gives the fixed text "Not String" instead of its contents.
QString Json::safeString(QAnyStringView key) const {
    const Json value = (*this)[key];
    return value.isDict() ? "Not String" : value.toText();
}

QString Json::safeStringTrim(QAnyStringView key) const {
    return TextUtil::trim(safeString(key));
}

// A dictionary comes back as it is; everything else is turned into a text.
Json Json::safeStringKeyPath(QAnyStringView dottedPath) const {
    const Json value = path(dottedPath);
    return value.isDict() ? value : Json(value.toText());
}

int Json::safeIntKeyPath(QAnyStringView dottedPath) const {
    return toInt32(path(dottedPath));
}

float Json::safeFloatKeyPath(QAnyStringView dottedPath) const {
    return safeDoubleKeyPath(dottedPath);
}

double Json::safeDoubleKeyPath(QAnyStringView dottedPath) const {
    return path(dottedPath).toFloat();
}

QString Json::safeFloatTwoKeyPath(QAnyStringView dottedPath) const {
    return isNothing() ? "" : format("%.02f", safeFloatKeyPath(dottedPath));
}

int Json::intValueForKey(QAnyStringView key) const {
    return toInt32((*this)[key]);
}

float Json::floatValueForKey(QAnyStringView key) const {
    return (*this)[key].toFloat();
}

Json Json::safeDict(QAnyStringView key) const {
    return (*this)[key].toDict();
}

Json Json::safeArray(QAnyStringView key) const {
    return (*this)[key].toList();
}

Json Json::safeArrayKeyPath(QAnyStringView dottedPath) const {
    return path(dottedPath).toList();
}

// Builds a new list of the dictionaries alone, so positions in it may differ from those in the
// reply.
Json Json::safeMutableArray(QAnyStringView key) const {
    Json dictionaries = list();
    for (const Json& element : (*this)[key])
        if (element.isDict()) dictionaries.append(element);
    return dictionaries;
}

// Accepts the words "true" and "yes" and numbers other than zero: "1" and 2 are true, "0" is
// false.
bool Json::safeBool(QAnyStringView key) const {
    const Json value = (*this)[key];
    const QString word = value.toText();
    return KelbString::isEq(word, "true") || KelbString::isEq(word, "yes") || value.toFloat() != 0;
}

bool Json::isMockItem() const {
    return safeString("mockItem") == u"1";
}

// A null element becomes a default Json(), the value that isAbsent() tests for.
Json Json::objectAtIndexCheck(qsizetype index) const {
    const Json element = at(index);
    return element.isNull() ? Json() : element;
}
