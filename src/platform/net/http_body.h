#pragma once

#include <QIODevice>

struct HttpRequest;

// Turns the fields of a request into its body and "Content-Type".
void encodeFields(HttpRequest& request);

// A body that cannot be rewound. Qt sends any other request a second time, a POST too, when the connection closes
// without an answer; so every request has one of these, be it empty.
class OneWayBody : public QIODevice {
public:
    explicit OneWayBody(const QByteArray& bytes);

    bool isSequential() const override { return true; }
    bool reset() override { return false; }
    qint64 bytesAvailable() const override { return bytes_.size() - position_; }
    // Newer versions of Qt leave an empty one aside. Only the request's header tells the length.
    qint64 size() const override { return std::max<qint64>(bytes_.size(), 1); }

private:
    qint64 readData(char* data, qint64 most) override;
    qint64 writeData(const char*, qint64) override { return -1; }

    QByteArray bytes_;
    qint64 position_ = 0;
};
