/*
 * Implements a JSON value as a kind with either a number held inline or a pointer to a counted
 * body that copies share. Changes first pass through Data::own(), which replaces a body of another
 * kind and copies one that others hold, so the other copies do not see them. A dictionary keeps
 * its entries in order in a vector; a hash index for large ones and a list view, made on demand,
 * are derived from it and must be renewed or dropped when it changes.
 */
#include "platform/json/json.h"

#include "platform/json/json_data.h"

namespace {

constexpr size_t mostKeysWithoutIndex = 48;

// Relies on the order of Kind: Text, List and Dict come last, and only they use data_.
bool hasBody(Json::Kind kind) {
    return kind >= Json::Kind::Text;
}

qsizetype lengthInUtf16(auto text) {
    return text.size();
}

// Keys are stored in UTF-16, so beyond ASCII the byte count will not do: "é" is two bytes but one
// unit. Pure ASCII is spared the conversion.
qsizetype lengthInUtf16(QUtf8StringView text) {
    return std::ranges::all_of(text, [](char byte) { return uchar(byte) < 0x80; }) ? text.size()
                                                                                   : text.toString().size();
}

// Keys are unique within a dictionary, so with equal sizes looking up one side's keys in the other
// is enough.
bool sameEntries(const Json::Data::Dict& one, const Json::Data::Dict& other) {
    return one.entries().size() == other.entries().size() &&
           std::ranges::all_of(one.entries(), [&other](const Json::Entry& entry) {
               const Json* value = other.find(entry.key);
               return value && *value == entry.value;
           });
}

// A list applies the rest of the path to each element and drops the absent answers: "a.b" on {"a":
// [{"b": 1}, {"c": 2}, {"b": 3}]} gives [1, 3]. With no match at all the answer is an empty list,
// not absent.
Json follow(const Json& json, QStringView path) {
    if (json.isList()) {
        Json found = Json::list();
        for (const Json& element : json)
            if (const Json value = follow(element, path); !value.isAbsent()) found.append(value);
        return found;
    }
    const qsizetype dot = path.indexOf(u'.');
    return dot < 0 ? json[path] : follow(json[path.left(dot)], path.mid(dot + 1));
}

}  // namespace

const QString& Json::Data::text(const Json& json) {
    return static_cast<const Text*>(json.data_)->text;
}

const Json::Data::List& Json::Data::list(const Json& json) {
    return *static_cast<const List*>(json.data_);
}

const Json::Data::Dict& Json::Data::dict(const Json& json) {
    return *static_cast<const Dict*>(json.data_);
}

template <class Body>
Body& Json::Data::own(Json& json, Kind kind) {
    // The kind is tested first, since data_ is no pointer in a value without a body. A copied body
    // starts with one holder of its own, because Data's copy constructor does not take over the
    // count.
    if (json.kind_ != kind)
        json = adopt(kind, new Body);
    else if (json.data_->holders > 1)
        json = adopt(kind, new Body(*static_cast<Body*>(json.data_)));
    return *static_cast<Body*>(json.data_);
}

Json::Data::List& Json::Data::ownList(Json& json) {
    // Keeps the values of a dictionary whose keys are all numbers: {"0": 5, "2": 7} becomes [5,
    // 7]. Other dictionaries become an empty list.
    if (json.isDict()) json = json.toList();
    return own<List>(json, Kind::List);
}

Json::Data::Dict& Json::Data::ownDict(Json& json) {
    return own<Dict>(json, Kind::Dict);
}

// Takes over the one holder a new body starts with. The kind must match the body's real type,
// since reading and deleting cast by it.
Json Json::Data::adopt(Kind kind, Data* data) {
    Json json;
    json.kind_ = kind;
    json.data_ = data;
    return json;
}

const Json* Json::Data::Dict::find(QAnyStringView key) const {
    const qsizetype place = placeOf(key);
    // The pointer holds only until the dictionary is next changed.
    return place < 0 ? nullptr : &entries_[place].value;
}

bool Json::Data::Dict::isList() const {
    const auto isDigit = [](QChar character) { return character >= u'0' && character <= u'9'; };
    return std::ranges::all_of(
        entries_, [&](const Entry& entry) { return !entry.key.isEmpty() && std::ranges::all_of(entry.key, isDigit); });
}

const std::vector<Json>& Json::Data::Dict::elements() const {
    if (const auto* made = elements_.load()) return *made;
    auto* made = new std::vector<Json>;
    // For other keys the empty vector is kept as well, so the test runs once until the next
    // change.
    if (isList())
        for (const Entry& entry : entries_) made->push_back(entry.value);
    const std::vector<Json>* other = nullptr;
    // Several threads may get here at once. The first to store its vector wins; the others delete
    // theirs and use the stored one, so pointers already handed out stay valid.
    if (elements_.compare_exchange_strong(other, made)) return *made;
    delete made;
    return *other;
}

void Json::Data::Dict::set(QString key, Json value) {
    // The list view would be out of date after the change. Pointers from begin() into it end here.
    if (elements_.load()) delete elements_.exchange(nullptr);
    if (const qsizetype place = placeOf(key); place >= 0) {
        entries_[place].value = std::move(value);
        return;
    }
    entries_.emplace_back(std::move(key), std::move(value));
    // The index covers either no entries or all of them. The 49th key finds it empty and indexes
    // all 49; the 50th adds only itself.
    indexFrom(places_.size());
}

void Json::Data::Dict::remove(QAnyStringView key) {
    if (elements_.load()) delete elements_.exchange(nullptr);
    const qsizetype place = placeOf(key);
    if (place < 0) return;
    entries_.erase(entries_.begin() + place);
    // Every later entry has moved down by one, so the index is rebuilt, or left empty once 48 or
    // fewer remain.
    places_.clear();
    indexFrom(0);
}

qsizetype Json::Data::Dict::placeOf(QAnyStringView key) const {
    // A miss in the index is final, which is why it must cover every entry.
    if (!places_.isEmpty()) return places_.value(key.toString(), -1);
    const Entry* const first = entries_.data();
    const qsizetype count = entries_.size();
    const qsizetype length = key.visit([](auto view) { return lengthInUtf16(view); });
    // Comparing lengths first rules out most keys cheaply.
    for (qsizetype place = 0; place < count; ++place)
        if (first[place].key.size() == length && QAnyStringView(first[place].key) == key) return place;
    return -1;
}

void Json::Data::Dict::indexFrom(qsizetype place) {
    if (entries_.size() <= mostKeysWithoutIndex) return;
    for (; place < std::ssize(entries_); ++place) places_.insert(entries_[place].key, place);
}

Json::Json(bool value) : kind_(Kind::Bool), integer_(value) {}
Json::Json(int value) : kind_(Kind::Int), integer_(value) {}
Json::Json(unsigned value) : kind_(Kind::Int), integer_(value) {}
Json::Json(long value) : kind_(Kind::Int), integer_(value) {}
Json::Json(long long value) : kind_(Kind::Int), integer_(value) {}
Json::Json(double value) : kind_(Kind::Float), real_(value) {}
Json::Json(const char* text) : Json(QString::fromUtf8(text)) {}
Json::Json(const QString& text) : kind_(Kind::Text), data_(new Data::Text{{}, text}) {}

Json::Json(const QStringList& texts) : Json(list()) {
    Data::ownList(*this).elements.assign(texts.begin(), texts.end());
}

Json::Json(std::initializer_list<Entry> entries) : Json(dict()) {
    // Through set(), so absent values are left out and a repeated key keeps its first place but
    // takes the last value.
    for (const Entry& entry : entries) set(entry.key, entry.value);
}

// Copying integer_ carries the whole union, be it a number or the body's pointer; a body then
// gains a holder.
Json::Json(const Json& other) : kind_(other.kind_), integer_(other.integer_) {
    if (hasBody(kind_)) ++data_->holders;
}

Json::Json(Json&& other) noexcept : kind_(other.kind_), integer_(other.integer_) {
    // Leaves the source without a body, so its destructor releases nothing.
    other.kind_ = Kind::Absent;
}

Json& Json::operator=(const Json& other) {
    return *this = Json(other);
}

Json& Json::operator=(Json&& other) noexcept {
    // Emptying the source first makes self-assignment harmless and lets it lie inside this value's
    // own body: the old body is released only when `taken` dies, after the swap.
    Json taken(std::move(other));
    std::swap(kind_, taken.kind_);
    std::swap(integer_, taken.integer_);
    return *this;
}

Json::~Json() {
    // The last holder deletes. The cast to the real type is needed because Data has no virtual
    // destructor.
    if (!hasBody(kind_) || --data_->holders > 0) return;
    if (isText())
        delete static_cast<Data::Text*>(data_);
    else if (isList())
        delete static_cast<Data::List*>(data_);
    else
        delete static_cast<Data::Dict*>(data_);
}

Json Json::null() {
    Json json;
    json.kind_ = Kind::Null;
    return json;
}

Json Json::list(std::initializer_list<Json> elements) {
    return Data::adopt(Kind::List, new Data::List{{}, elements});
}

Json Json::dict() {
    return Data::adopt(Kind::Dict, new Data::Dict);
}

const Json Json::operator[](QAnyStringView key) const {
    const Json* value = isDict() ? Data::dict(*this).find(key) : nullptr;
    return value ? *value : Json();
}

const Json Json::at(qsizetype index) const {
    return index >= 0 && index < end() - begin() ? begin()[index] : Json();
}

const Json Json::path(QAnyStringView dottedPath) const {
    return follow(*this, dottedPath.toString());
}

bool Json::has(QAnyStringView key) const {
    return isDict() && Data::dict(*this).find(key);
}

int Json::count() const {
    // Counts keys even where a walk finds nothing: {"a": 1} has count 1, but its begin() equals
    // its end().
    return isDict() ? int(Data::dict(*this).entries().size()) : int(end() - begin());
}

QStringList Json::keys() const {
    QStringList keys;
    if (isDict())
        for (const Entry& entry : Data::dict(*this).entries()) keys.append(entry.key);
    return keys;
}

int Json::indexOf(const Json& element) const {
    const Json* found = std::find(begin(), end(), element);
    return found == end() ? -1 : int(found - begin());
}

const Json* Json::begin() const {
    // The pointers lead into the shared body, so they last only while a holder keeps it unchanged.
    if (isDict()) return Data::dict(*this).elements().data();
    return isList() ? Data::list(*this).elements.data() : nullptr;
}

const Json* Json::end() const {
    if (isDict()) return begin() + Data::dict(*this).elements().size();
    return isList() ? begin() + Data::list(*this).elements.size() : nullptr;
}

QList<Json::Entry> Json::entries() const {
    if (!isDict()) return {};
    const std::vector<Entry>& entries = Data::dict(*this).entries();
    return QList<Entry>(entries.begin(), entries.end());
}

// The changing operations copy their argument first: it may be this value or lie inside it.

Json& Json::set(const QString& key, const Json& value) {
    Json held = value;
    // Comes before the test for absence, so even removing a key turns a value of another kind into
    // an empty dictionary.
    Data::Dict& dict = Data::ownDict(*this);
    if (held.isAbsent())
        dict.remove(key);
    else
        dict.set(key, std::move(held));
    return *this;
}

Json& Json::setPath(const QString& dottedPath, const Json& value) {
    const qsizetype dot = dottedPath.indexOf(u'.');
    if (dot < 0) return set(dottedPath, value);
    const QString key = dottedPath.left(dot);
    // Works on a copy of the inner value and stores it back, level by level. On an empty
    // dictionary, "a.b" set to 1 makes {"b": 1} first and then {"a": {"b": 1}}. An absent value
    // still leaves {"a": {}}.
    Json inner = (*this)[key];
    return set(key, inner.setPath(dottedPath.mid(dot + 1), value));
}

Json& Json::remove(QAnyStringView key) {
    Data::ownDict(*this).remove(key);
    return *this;
}

Json& Json::merge(const Json& other) {
    const QList<Entry> entries = other.entries();
    Data::Dict& dict = Data::ownDict(*this);
    // Known keys keep their place and take the other's value; new ones go to the end.
    for (const Entry& entry : entries) dict.set(entry.key, entry.value);
    return *this;
}

Json& Json::append(const Json& element) {
    return insert(count(), element);
}

Json& Json::appendAll(const Json& list) {
    // Also makes appending a list to itself work: the second holder forces a fresh body, so the
    // range read is not the one that grows.
    const Json held = list;
    std::vector<Json>& elements = Data::ownList(*this).elements;
    elements.insert(elements.end(), held.begin(), held.end());
    return *this;
}

Json& Json::insert(qsizetype index, const Json& element) {
    Json held = element;
    std::vector<Json>& elements = Data::ownList(*this).elements;
    // The clamp also serves append(): {"a": 1} counts 1 but has become an empty list by now, so
    // the index drops to 0.
    elements.insert(elements.begin() + std::clamp<qsizetype>(index, 0, elements.size()), std::move(held));
    return *this;
}

Json& Json::setAt(qsizetype index, const Json& element) {
    Json held = element;
    std::vector<Json>& elements = Data::ownList(*this).elements;
    // An index outside the list changes no element.
    if (index >= 0 && index < std::ssize(elements)) elements[index] = std::move(held);
    return *this;
}

Json& Json::removeAt(qsizetype index) {
    std::vector<Json>& elements = Data::ownList(*this).elements;
    if (index >= 0 && index < std::ssize(elements)) elements.erase(elements.begin() + index);
    return *this;
}

bool Json::operator==(const Json& other) const {
    // Booleans are numbers here, so true equals 1. Two integers are compared exactly, without
    // rounding through double.
    if (isNumber() && other.isNumber())
        return kind_ == Kind::Float || other.kind_ == Kind::Float ? toFloat() == other.toFloat()
                                                                  : integer_ == other.integer_;
    if (kind_ != other.kind_) return false;
    // Copies that share a body are equal without a walk through it.
    if (isNothing() || data_ == other.data_) return true;
    if (isText()) return Data::text(*this) == Data::text(other);
    if (isList()) return Data::list(*this).elements == Data::list(other).elements;
    return sameEntries(Data::dict(*this), Data::dict(other));
}
