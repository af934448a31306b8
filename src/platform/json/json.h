#pragma once

#include <QAnyStringView>
#include <QByteArray>
#include <QString>
#include <QStringList>
#include <initializer_list>

// Replies, records and stored settings. Copied by value, cheaply; keeps the order of its keys. Reading never fails.
//
//     Json params = {{"page", 2}, {"ids", Json::list({7, 9})}};
//     for (const Json& row : reply.rows()) …
//     for (const auto& [key, value] : params.entries()) …
class Json {
public:
    enum class Kind : unsigned char { Absent, Null, Bool, Int, Float, Text, List, Dict };
    struct Entry;

    Json() = default;
    Json(bool value);
    Json(int value);
    Json(unsigned value);
    Json(long value);
    Json(long long value);
    Json(double value);
    Json(const char* text);
    Json(const QString& text);
    Json(const QStringList& texts);
    Json(std::initializer_list<Entry> entries);
    Json(const void*) = delete;
    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(const Json& other);
    Json& operator=(Json&& other) noexcept;
    ~Json();

    static Json null();
    static Json list(std::initializer_list<Json> elements = {});
    static Json dict();

    // Absent for anything that is not one whole JSON value.
    static Json parse(const QByteArray& utf8);
    static Json parse(const QString& text);
    static Json parse(const char* utf8);
    // Absent values are left out of dictionaries and are null in lists.
    QByteArray serialize(bool indented = false) const;

    Kind kind() const { return kind_; }
    bool isAbsent() const { return kind_ == Kind::Absent; }
    bool isNull() const { return kind_ == Kind::Null; }
    bool isNothing() const { return isAbsent() || isNull(); }
    bool isBool() const { return kind_ == Kind::Bool; }
    bool isNumber() const { return kind_ == Kind::Bool || kind_ == Kind::Int || kind_ == Kind::Float; }
    bool isText() const { return kind_ == Kind::Text; }
    bool isList() const { return kind_ == Kind::List; }
    bool isDict() const { return kind_ == Kind::Dict; }

    const Json operator[](QAnyStringView key) const;
    const Json at(qsizetype index) const;
    const Json path(QAnyStringView dottedPath) const;
    bool has(QAnyStringView key) const;
    // Elements of a list, keys of a dictionary, else 0.
    int count() const;
    QStringList keys() const;
    // The place of an equal element in a list, or -1.
    int indexOf(const Json& element) const;
    bool contains(const Json& element) const { return indexOf(element) >= 0; }

    // The elements of a list; nothing for any other kind.
    const Json* begin() const;
    const Json* end() const;
    // A copy, so that it may be walked on a temporary and while the dictionary changes.
    QList<Entry> entries() const;

    qint64 toInt() const;
    double toFloat() const;
    bool toBool() const;
    // A text as it is, a number as its decimal text, all else "".
    QString toText() const;
    // toText() of each element of a list.
    QStringList toTexts() const;
    Json toList() const;
    Json toDict() const;

    // These change this copy only. What is no dictionary (or no list) becomes an empty one first.
    // Setting an absent value removes the key.
    Json& set(const QString& key, const Json& value);
    Json& setPath(const QString& dottedPath, const Json& value);
    Json& remove(QAnyStringView key);
    Json& merge(const Json& other);
    Json& append(const Json& element);
    Json& appendAll(const Json& list);
    Json& insert(qsizetype index, const Json& element);
    Json& setAt(qsizetype index, const Json& element);
    Json& removeAt(qsizetype index);

    // Deep. 12 equals 12.0 but not "12"; the order of keys does not count.
    bool operator==(const Json& other) const;

    // The tests and getters of the shop's replies. Their bodies stand in src/app/net.
    bool isOK() const;
    bool isError() const;
    bool isHttpError() const;
    bool isErrorOrRowsEmpty() const;
    bool isErrorOrResultIsNotJson() const;
    Json result() const;
    Json rows() const;
    Json mutableRows() const;
    QString msg() const;
    QString errorTips() const;
    QString errorMsg() const;
    QString firstKey() const;
    Json firstValue() const;

    QString safeString(QAnyStringView key) const;
    QString safeStringTrim(QAnyStringView key) const;
    Json safeStringKeyPath(QAnyStringView dottedPath) const;
    int safeIntKeyPath(QAnyStringView dottedPath) const;
    float safeFloatKeyPath(QAnyStringView dottedPath) const;
    double safeDoubleKeyPath(QAnyStringView dottedPath) const;
    QString safeFloatTwoKeyPath(QAnyStringView dottedPath) const;
    int intValueForKey(QAnyStringView key) const;
    float floatValueForKey(QAnyStringView key) const;
    Json safeDict(QAnyStringView key) const;
    Json safeArray(QAnyStringView key) const;
    Json safeArrayKeyPath(QAnyStringView dottedPath) const;
    Json safeMutableArray(QAnyStringView key) const;
    bool safeBool(QAnyStringView key) const;
    bool isMockItem() const;
    Json objectAtIndexCheck(qsizetype index) const;
    bool isTrueArray() const { return isList(); }
    bool isTrueDictionary() const { return isDict(); }

    QString kq_productId() const;
    QString kq_productSku() const;
    QString kq_productName() const;
    QString kq_productImageUrl() const;
    QString kq_productPriceFinal() const;
    QString kq_productPriceSrc() const;
    QString kq_productPriceOriginal() const;
    float kq_finalPriceFloat() const;
    QString kq_productPriceUsd() const;
    QString kq_productPriceUsdFormatted() const;
    int kq_discount() const;
    QString kq_prod_cate_id() const;
    float kq_isSelected() const;
    QString kq_ga_productName() const;

    // The shared body of a text, list or dictionary.
    struct Data;

private:
    Kind kind_ = Kind::Absent;
    union {
        qint64 integer_ = 0;
        double real_;
        Data* data_;
    };
};

struct Json::Entry {
    Entry(QString key, Json value) : key(std::move(key)), value(std::move(value)) {}

    QString key;
    Json value;
};
