/*
 * Turns a Json value into UTF-8 text by walking it recursively. Json::serialize makes a Writer for
 * one call; value() picks the form for the type, and lists and dicts go through enclose(), which
 * comes back to value() for their members. The text gathers in out_, and level_ holds the depth
 * for the indentation.
 */
#include "platform/json/json_data.h"

namespace {

class Writer {
public:
    explicit Writer(bool indented) : indented_(indented) {}

    QByteArray document(const Json& json) {
        value(json);
        // Moves the buffer out, so a Writer serves for one document.
        return std::move(out_);
    }

private:
    void value(const Json& json) {
        if (json.isDict()) return dict(json);
        if (json.isList()) return list(json);
        if (json.isText()) return text(Json::Data::text(json));
        // NaN and the infinities have no form in JSON, so they become null.
        if (json.isBool())
            out_ += json.toBool() ? "true" : "false";
        else if (json.isNumber() && std::isfinite(json.toFloat()))
            out_ += json.toText().toLatin1();
        else
            out_ += "null";
    }

    void list(const Json& json) {
        enclose('[', json, ']', [this](const Json& element) { value(element); });
    }

    void dict(const Json& json) {
        enclose('{', Json::Data::dict(json).entries(), '}', [this](const Json::Entry& entry) {
            text(entry.key);
            out_ += indented_ ? ": " : ":";
            value(entry.value);
        });
    }

    void enclose(char open, const auto& members, char close, auto write) {
        out_ += open;
        ++level_;
        bool any = false;
        for (const auto& member : members) {
            // The old flag is false for the first member, so no comma goes before it.
            if (std::exchange(any, true)) out_ += ',';
            newLine();
            write(member);
        }
        // Lowered before the last line break, so that the closing bracket lines up with the line
        // that opened it. An empty list stays "[]" even when indented.
        --level_;
        if (any) newLine();
        out_ += close;
    }

    void newLine() {
        if (indented_) out_.append('\n').append(2 * level_, ' ');
    }

    void text(const QString& text) {
        out_ += '"';
        for (const char byte : text.toUtf8()) {
            // Where char is signed, the bytes of non-ASCII letters are negative; without the cast
            // they would pass for control characters.
            if (byte == '"' || byte == '\\' || uchar(byte) < ' ')
                escape(byte);
            else
                out_ += byte;
        }
        out_ += '"';
    }

    void escape(char byte) {
        constexpr std::string_view meanings = "\"\\\n\r\t", letters = "\"\\nrt";
        out_ += '\\';
        if (const size_t found = meanings.find(byte); found != meanings.npos)
            out_ += letters[found];
        else
            out_ += "u00" + QByteArray(1, byte).toHex();
    }

    const bool indented_;
    int level_ = 0;
    QByteArray out_;
};

}  // namespace

QByteArray Json::serialize(bool indented) const {
    return Writer(indented).document(*this);
}
