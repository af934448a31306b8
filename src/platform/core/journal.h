#pragma once

#include <QList>

#include "platform/json/json.h"

// A value that must not be written anywhere: wherever it is noted it reads "•••".
class Secret {
public:
    explicit Secret(const QString&) {}
    operator Json() const { return "•••"; }
};

// What the app asked of outside services, and other steps worth looking up, in order. Any thread.
class Journal {
public:
    struct Entry {
        QString service;
        QString call;
        Json arguments;
    };

    static void note(const QString& service, const QString& call, const Json& arguments = {});
    static QList<Entry> entries(const QString& service);
    static QList<Entry> entries();
    // The names alone of one service's calls.
    static QStringList calls(const QString& service);
    static void clear();
};

// One line of plain text on the console. It is also noted in the journal, as a call of the service "log".
void log(const QString& text);
