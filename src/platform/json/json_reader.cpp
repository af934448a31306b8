/*
 * Parses UTF-8 JSON in one recursive pass, building the Json bodies as it goes. The Reader's
 * methods share a cursor, which moves past what they accept, and a failure at any depth travels up
 * until the whole document is absent. Keys without escapes go through a small cache that points
 * into the source, so the source must outlive the Reader.
 */
#include <array>
#include <charconv>
#include <cstring>
#include <limits>

#include "platform/json/json_data.h"
#include "platform/text/charset.h"

namespace {

// Bounds the recursion, and with it the stack: 500 nested containers are read, a 501st makes the
// document absent.
constexpr int mostLevels = 500;

// The rows of a reply repeat their keys, so each is decoded and stored once.
class KeyCache {
public:
    const QString& decoded(std::string_view bytes) {
        // Each key has one possible slot. Two keys that meet in it push each other out, which
        // costs a new decoding but never gives a wrong key. The reference is good until the next
        // call.
        Slot& slot = slots_[std::hash<std::string_view>()(bytes) % slots_.size()];
        if (slot.bytes != bytes) slot = {bytes, QString::fromUtf8(bytes.data(), bytes.size())};
        return slot.key;
    }

private:
    struct Slot {
        std::string_view bytes;
        QString key;
    };

    std::array<Slot, 256> slots_;
};

// Each read answers absent, or nothing, for what is malformed. The source ends in a zero byte, as every QByteArray
// does, and no rule passes over one: that spares a test for the end at each step.
class Reader {
public:
    explicit Reader(const QByteArray& source) : at_(source.begin()), end_(source.end()) {}

    Json document() {
        // Passes over a UTF-8 byte order mark.
        skipWord("\xEF\xBB\xBF");
        Json json = value(0);
        skipBlanks();
        // Compares with the real end, so a zero byte within the source does not count as one.
        return at_ == end_ ? json : Json();
    }

private:
    Json value(int level) {
        if (skip('"')) {
            std::optional<QString> read = text();
            return read ? Json::Data::adopt(Json::Kind::Text, new Json::Data::Text{{}, std::move(*read)}) : Json();
        }
        if (skip('{')) return level < mostLevels ? dict(level + 1) : Json();
        if (skip('[')) return level < mostLevels ? list(level + 1) : Json();
        if (skipWord("true")) return true;
        if (skipWord("false")) return false;
        if (skipWord("null")) return Json::null();
        return number();
    }

    Json list(int level) {
        Json json;
        std::vector<Json>& elements = Json::Data::ownList(json).elements;
        if (skip(']')) return json;
        do {
            // Also refuses a comma before the bracket: in [1,] the second value is absent.
            if (elements.emplace_back(value(level)).isAbsent()) return {};
        } while (skip(','));
        return skip(']') ? json : Json();
    }

    Json dict(int level) {
        Json json;
        Json::Data::Dict& entries = Json::Data::ownDict(json);
        if (skip('}')) return json;
        entries.reserve(lastSizes_[level % lastSizes_.size()]);
        do {
            std::optional<QString> name = skip('"') ? key() : std::nullopt;
            Json read = name && skip(':') ? value(level) : Json();
            if (read.isAbsent()) return {};
            // A repeated key keeps its first place and takes the last value.
            entries.set(std::move(*name), std::move(read));
        } while (skip(','));
        // Merely a hint for reserve(), so it may be wrong: 300 keys are stored as 44 in the byte,
        // and levels 1 and 9 share a place.
        lastSizes_[level % lastSizes_.size()] = entries.entries().size();
        return skip('}') ? json : Json();
    }

    std::optional<QString> key() {
        const char* const from = at_;
        const std::string_view bytes = plainRun();
        if (*at_ == '"') {
            ++at_;
            return keys_.decoded(bytes);
        }
        // An escape or a missing quote ended the run, so the key is read again from its start as
        // an ordinary text.
        at_ = from;
        return text();
    }

    std::optional<QString> text() {
        const std::string_view start = plainRun();
        QString text = QString::fromUtf8(start.data(), start.size());
        // skipWord() and not skip(), which would swallow blanks that belong to the text.
        if (skipWord("\"")) return text;
        while (skipWord("\\")) {
            const std::optional<char16_t> unit = escape();
            if (!unit) return std::nullopt;
            const std::string_view run = plainRun();
            text += QChar(*unit);
            if (!run.empty()) text += QString::fromUtf8(run.data(), run.size());
        }
        // Only the joined text can be checked for lone halves, since a surrogate pair arrives as
        // two escapes.
        return skipWord("\"") ? std::optional(withoutLoneHalves(std::move(text))) : std::nullopt;
    }

    std::string_view plainRun() {
        const char* const from = at_;
        // Stops at the closing zero too, so a text without its end quote fails in the caller. Raw
        // line breaks are accepted.
        at_ += std::strcspn(at_, "\"\\");
        return {from, at_};
    }

    std::optional<char16_t> escape() {
        constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        if (skipWord("u")) return hexUnit();
        const size_t found = letters.find(*at_);
        if (found == letters.npos) return std::nullopt;
        ++at_;
        // Both strings run in step: 'n' is at 5 in the first, the line feed at 5 in the second.
        return meanings[found];
    }

    char16_t hexUnit() {
        const char* const from = at_;
        quint16 unit = 0;
        at_ = std::from_chars(from, from + std::min<qsizetype>(4, end_ - from), unit, 16).ptr;
        // Fewer than four hex digits do not fail the text. They give U+FFFD, and reading goes on
        // behind the digits that were taken.
        return at_ - from == 4 ? unit : quint16(QChar::ReplacementCharacter);
    }

    Json number() {
        const char* const from = at_;
        skipWord("-");
        // Nothing may follow a leading zero but a fraction or exponent: "012" leaves "12" unread,
        // which the caller refuses.
        if (!skipWord("0") && !skipDigits()) return {};
        const char* const endOfWhole = at_;
        if (skipWord(".") && !skipDigits()) return {};
        if (skipWord("e") || skipWord("E")) {
            if (*at_ == '+' || *at_ == '-') ++at_;
            if (!skipDigits()) return {};
        }
        // A number without fraction or exponent stays an integer if it fits; 9223372036854775808
        // is one too large and becomes a double.
        if (qint64 whole = 0; at_ == endOfWhole && std::from_chars(from, at_, whole).ec == std::errc()) return whole;
        constexpr double largest = std::numeric_limits<double>::max();
        return std::clamp(QString::fromLatin1(from, at_ - from).toDouble(), -largest, largest);
    }

    bool skipDigits() {
        const char* const from = at_;
        while (*at_ >= '0' && *at_ <= '9') ++at_;
        return at_ != from;
    }

    void skipBlanks() {
        while (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t') ++at_;
    }

    bool skip(char sign) {
        // Blanks are passed even when the sign does not match, so value() can test for words right
        // after its calls to skip().
        skipBlanks();
        if (*at_ != sign) return false;
        ++at_;
        return true;
    }

    bool skipWord(const char* word) {
        const char* at = at_;
        for (; *word; ++word, ++at)
            if (*at != *word) return false;
        at_ = at;
        return true;
    }

    const char* at_;
    const char* const end_;
    KeyCache keys_;
    // By level: a row is likely to have as many keys as the one before it.
    std::array<quint8, 8> lastSizes_{};
};

}  // namespace

Json Json::parse(const QByteArray& utf8) {
    if (utf8.isEmpty()) return {};
    // Bytes that a QByteArray only borrows may lack the closing zero.
    const bool borrowed = utf8.capacity() == 0;
    // The copy lives until the statement ends, and so outlasts the Reader that points into it.
    return Reader(borrowed ? QByteArray(utf8.data(), utf8.size()) : utf8).document();
}

Json Json::parse(const QString& text) {
    return parse(text.toUtf8());
}

Json Json::parse(const char* utf8) {
    return parse(QByteArray(utf8));
}
