#pragma once

#include <QStringList>

// A token that says "work is under way", so that tests know when the app has come to rest. Whoever hands work on
// takes the next token before letting go of the last. Copies count as tokens of their own. Any thread.
class Busy {
public:
    Busy() = default;
    explicit Busy(const char* what);
    Busy(const Busy& other);
    Busy& operator=(const Busy& other);
    ~Busy();

    void release();

    // What is under way now.
    static QStringList list();

private:
    const char* what_ = nullptr;
};
